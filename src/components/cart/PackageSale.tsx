import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Price } from '@/components/goods/Price';
import { getImageUrl } from '@/core/utils/images';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { sheetOnUse, theme } from '@/kit/theme';

export interface PackageSaleProps {
  Name?: string;
  StartTime?: string;
  EndTime?: string;
  /** How many different goods there are. */
  Species?: number;
  PackedSalePrice?: number;
  OriginalPrice?: number;
  Top3Goods?: readonly { DefaultPic?: string }[] | null;
  priceDigits?: number;
  showImage?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Goods that are sold together at a price of their own. */
export function PackageSale(props: PackageSaleProps) {
  const { Species = 0, PackedSalePrice = 0, OriginalPrice = 0, Top3Goods, priceDigits, showImage, style } = props;
  const side = (useWindowDimensions().width - 40) / 3;
  return (
    <View style={[styles.card, style]}>
      <Label size="lg" bold text={props.Name} />
      <View style={styles.row}>
        <Icon icon="time" size={14} color={theme.textSecond} />
        <Label
          type="gray"
          size="xs"
          style={styles.fill}
          text={`${props.StartTime ?? ''}至${props.EndTime ?? ''} 结束`}
        />
      </View>
      <View style={styles.prices}>
        <Price price={PackedSalePrice} priceDigits={priceDigits} size="xl" />
        <Price disabled price={OriginalPrice} priceDigits={priceDigits} />
        <Label type="gray" size="xs" align="right" style={styles.fill} text={`${Species}种商品`} />
      </View>
      {Top3Goods?.length && showImage !== false ? (
        <View style={styles.pictures}>
          {[0, 1, 2].map((place) => {
            const path = Top3Goods[place]?.DefaultPic;
            const slot = [styles.slot, { maxWidth: side }];
            return Top3Goods[place] ? (
              <Imager key={place} source={getImageUrl(path, 400, 400)} style={[slot, styles.picture]} />
            ) : (
              <View key={place} style={slot} />
            );
          })}
        </View>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { gap: 6, padding: 10, backgroundColor: theme.cardColor },
    row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    fill: { flex: 1 },
    prices: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
    pictures: { flexDirection: 'row', gap: 10 },
    slot: { flex: 1, aspectRatio: 1 },
    picture: { borderRadius: 8, backgroundColor: theme.fieldColor },
  }),
);
