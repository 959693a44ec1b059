import { useEffect, useRef, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { showAlbum } from '@/components/site/album';
import { CustomCarousel } from '@/kit/pictures/CustomCarousel';
import { Imager, type PictureSource } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';

export interface ProductSwiperProps {
  images?: readonly PictureSource[];
  /** The window's width without it. */
  swiperWidth?: number;
  /** 0: as high as the tallest picture. */
  swiperHeight?: number;
  /** The template of the album's addresses; "$1" stands for the image domain, "$2" for the picture's path. */
  waterMark?: string;
}

/** How high a picture may be: on a screen that is low for its width it leaves room for what it belongs to. */
export const pictureHeight = (wanted: number, screen: { width: number; height: number }): number =>
  screen.width > screen.height * 0.7 ? Math.min(wanted, screen.height * 0.6) : wanted;

/** The pictures of a product or post; a press shows them over the whole screen. */
export function ProductSwiper({ images = [], swiperWidth = 0, swiperHeight = 0, waterMark = '' }: ProductSwiperProps) {
  const window = useWindowDimensions();
  const width = swiperWidth > 0 ? swiperWidth : window.width;
  const [tallest, setTallest] = useState(0);
  const frame = useRef<View>(null);
  const pictures = images.map(({ uri = '' }) => uri);
  const addresses = pictures.join('\n');

  useEffect(() => {
    if (swiperHeight > 0 || !addresses) return;
    let here = true;
    for (const uri of addresses.split('\n')) {
      const take = (w: number, h: number) => {
        if (here) setTallest((now) => Math.max(now, w > width ? (width * h) / w : h));
      };
      Image.getSize(uri, take, () => {});
    }
    return () => {
      here = false;
    };
  }, [addresses, swiperHeight, width]);

  // Until the first picture has told its size, the room is that of a square one.
  const height = pictureHeight(swiperHeight || tallest || width, window);
  const open = (index: number) =>
    frame.current?.measureInWindow((x, y, w, h) =>
      showAlbum(pictures, index, { waterMark, from: { x, y, width: w, height: h } }),
    );

  return (
    <View ref={frame} collapsable={false} style={{ width, height }}>
      <CustomCarousel
        datas={pictures}
        control={pictures.length > 1}
        sliderWidth={width}
        sliderHeight={height}
        renderItem={({ item, index }) => (
          <Touch
            aria-label={`查看第${index + 1}张图片`}
            onPress={() => open(index)}
            style={[styles.slide, { width, height }]}
          >
            <Imager source={{ uri: item }} priority={index === 0 ? 'high' : 'normal'} style={StyleSheet.absoluteFill} />
          </Touch>
        )}
      />
    </View>
  );
}

const styles = StyleSheet.create({ slide: { alignItems: 'center', justifyContent: 'center' } });
