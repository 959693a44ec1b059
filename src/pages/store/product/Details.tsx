import { StyleSheet, View } from 'react-native';
import { ParamList } from '@/components/goods/ParamList';
import { Html } from '@/components/site/Html';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import type { DetailProductModel } from '@/models/goods/productDetail';

const TABS = ['图文详情', '商品参数', '售后保障'];

interface DetailTabsProps {
  tabIndex: number;
  onChange: (index: number) => void;
}

export const DetailTabs = ({ tabIndex, onChange }: DetailTabsProps) => (
  <SegmentedBar activeIndex={tabIndex} onChange={onChange}>
    {TABS.map((title) => (
      <SegmentedBar.Item key={title} title={title} />
    ))}
  </SegmentedBar>
);

/** The product in pictures and words, its parameters, or what the seller vouches for. */
export function Details({ model, tabIndex }: { model: DetailProductModel; tabIndex: number }) {
  if (tabIndex !== 1) {
    const source = tabIndex === 2 ? model.guarantee : model.intro;
    return (
      <View style={styles.content}>
        {source ? <Html key={tabIndex} source={source} /> : null}
        {source || !model.productId ? null : (
          <Label type="lightgray" size="sm" align="center" style={styles.none} text="暂无内容" />
        )}
      </View>
    );
  }
  return (
    <View style={styles.content}>
      <ParamList params={model.paramMap} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { minHeight: 160, padding: theme.cardPadding, backgroundColor: theme.cardColor },
  none: { paddingVertical: 40 },
});
