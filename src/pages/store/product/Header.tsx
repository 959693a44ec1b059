import { useState } from 'react';
import { ActivityIndicator, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ProductSwiper, pictureHeight } from '@/components/goods/ProductSwiper';
import { Label } from '@/kit/Label';
import { CustomVideo } from '@/kit/pictures/CustomVideo';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import { SellerStatus } from '@/models/goods/productDetail';
import type { DetailData } from './detailData';

const SHOWN = [
  { key: 'img', text: '图片' },
  { key: 'video', text: '视频' },
] as const;

/** The product's pictures and its video. */
export function Header({ data }: { data: DetailData }) {
  const { images, model, site, isGroup, phase } = data;
  const [showHeader, setShowHeader] = useState<'img' | 'video'>('img');
  const window = useWindowDimensions();
  const { videoUrl } = model;
  if (phase === 'ready' && !images.length && !videoUrl) return null;
  const { width } = window;
  const height = pictureHeight(width, window);
  return (
    <View style={[styles.ground, { width, height }]}>
      {phase === 'loading' ? (
        <ActivityIndicator color={theme.primaryColor} accessibilityLabel="正在加载" style={styles.loading} />
      ) : videoUrl && (showHeader === 'video' || !images.length) ? (
        <CustomVideo videoUrl={videoUrl} resizeMode="contain" videoWidth={width} videoHeight={height} />
      ) : (
        <ProductSwiper
          images={images.map((uri) => ({ uri }))}
          waterMark={site.ProprietorWaterMark}
          swiperWidth={width}
          swiperHeight={height}
        />
      )}
      {!isGroup && model.sellerStatus === SellerStatus.OutOfStock ? (
        <View pointerEvents="none" style={styles.veil}>
          <Label type="white" size="xxl" align="center" style={styles.stamp} text="补货中" />
        </View>
      ) : null}
      {videoUrl && images.length ? (
        <View role="tablist" style={styles.chips}>
          {SHOWN.map(({ key, text }) => (
            <Touch
              key={key}
              role="tab"
              aria-selected={key === showHeader}
              reach={8}
              onPress={() => setShowHeader(key)}
              style={[styles.chip, key === showHeader && styles.on]}
            >
              <Label type="white" size="sm" bold={key === showHeader} text={text} />
            </Touch>
          ))}
        </View>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    ground: { backgroundColor: theme.cardColor },
    loading: { flex: 1 },
    veil: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(255, 255, 255, 0.55)',
    },
    stamp: {
      width: 120,
      paddingVertical: 60 - 15 * enlarged(),
      borderRadius: 60,
      overflow: 'hidden',
      backgroundColor: 'rgba(31, 35, 41, 0.6)',
    },
    chips: { position: 'absolute', left: 12, bottom: 12, flexDirection: 'row', gap: 8 },
    chip: {
      height: 28,
      justifyContent: 'center',
      paddingHorizontal: 14,
      borderRadius: 14,
      backgroundColor: 'rgba(31, 35, 41, 0.6)',
    },
    on: { backgroundColor: theme.primaryColor },
  }),
);
