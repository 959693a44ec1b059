import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Imager, type PictureSource } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';

interface CommentedGoodsProps {
  imageUrl: PictureSource | null;
  productName: string;
  specValue: string;
  onPress?: () => void;
}

/** What a comment is about. */
export const CommentedGoods = ({ imageUrl, productName, specValue, onPress }: CommentedGoodsProps) => (
  <Touch role={onPress ? 'link' : 'none'} disabled={!onPress} onPress={onPress} style={styles.row}>
    <Imager source={imageUrl ?? undefined} style={styles.picture} />
    <View style={styles.details}>
      <Label numberOfLines={2} text={productName} />
      {specText(specValue) ? <Label type="lightgray" size="sm" text={specValue} /> : null}
    </View>
  </Touch>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  picture: { width: 70, height: 70, borderRadius: 8, backgroundColor: theme.fieldColor },
  details: { flex: 1, minWidth: 0, gap: 4 },
});
