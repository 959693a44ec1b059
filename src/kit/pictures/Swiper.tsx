import { useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Label } from '@/kit/Label';
import { SnapCarousel } from './SnapCarousel';

/** A banner of pictures that moves on by itself, from the last back to the first. */
export function Swiper({ imgList }: { imgList: readonly string[] }) {
  const { width } = useWindowDimensions();
  const [page, setPage] = useState(0);
  return (
    <View>
      <SnapCarousel
        data={imgList}
        sliderWidth={width}
        sliderHeight={200}
        autoplay
        autoplayInterval={2000}
        onSnapToItem={setPage}
        renderItem={({ item }) => <Image source={{ uri: item }} resizeMode="contain" style={styles.picture} />}
      />
      <View style={styles.marks} accessible accessibilityLabel={`第${page + 1}张，共${imgList.length}张`}>
        {imgList.map((_, i) => (
          <Label type={i === page ? 'accent' : 'off'} key={i} style={styles.mark} text="●" />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 200 },
  marks: { flexDirection: 'row', justifyContent: 'center' },
  mark: { marginHorizontal: 2 },
});
