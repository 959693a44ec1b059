import { useEffect, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface AdvertProps {
  source: string;
  onClickAdvert: () => void;
  onCloseShadow: () => void;
}

/** One picture over the dimmed page; its owner takes it away. A picture that can't be had closes it. */
export function Advert({ source, onClickAdvert, onCloseShadow }: AdvertProps) {
  const window = useWindowDimensions();
  const [size, setSize] = useState({ width: 0, height: 0 });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the picture is the one that the popup was made for
  useEffect(() => {
    Image.getSize(source, (width, height) => setSize({ width, height }), onCloseShadow);
  }, []);

  if (!size.width) return null;
  const width = Math.min(size.width, window.width * 0.75);
  return (
    <View style={styles.layer} role="dialog" aria-modal aria-label="活动">
      <Touch onPress={onClickAdvert} aria-label="查看活动">
        <Imager
          source={{ uri: source }}
          resizeMode="contain"
          style={{ width, height: (size.height * width) / size.width }}
        />
      </Touch>
      <Touch onPress={onCloseShadow} aria-label="关闭" reach={7} style={styles.close}>
        <Label type="white" size="xl" text="×" />
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    zIndex: 999,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
  },
  close: {
    width: 30,
    height: 30,
    marginTop: 25,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    borderWidth: 1,
    borderColor: theme.textInverse,
  },
});
