import { StyleSheet, Text, View } from 'react-native';
import { Html } from '@/components/site/Html';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { sheetOnUse, theme } from '@/kit/theme';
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
        {source || !model.productId ? null : <Text style={styles.none}>暂无内容</Text>}
      </View>
    );
  }
  return (
    <View style={styles.content}>
      {model.paramMap.map(({ name, value, isTitle }, at) =>
        isTitle ? (
          <Text key={at} role="heading" style={styles.title}>
            {name}
          </Text>
        ) : (
          <View key={at} style={styles.row}>
            <Text style={styles.name}>{name}</Text>
            <Text style={styles.value}>{value}</Text>
          </View>
        ),
      )}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    content: { minHeight: 160, padding: theme.cardPadding, backgroundColor: theme.cardColor },
    none: { paddingVertical: 40, color: theme.textHint, fontSize: theme.labelFontSizeSM, textAlign: 'center' },
    title: { paddingTop: 12, paddingBottom: 6, color: theme.textColor, fontSize: 14, fontWeight: '600' },
    row: {
      flexDirection: 'row',
      gap: 12,
      paddingVertical: 8,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    name: { width: 96, color: theme.textHint, fontSize: theme.labelFontSizeSM, lineHeight: 18 },
    value: { flex: 1, color: theme.textColor, fontSize: theme.labelFontSizeSM, lineHeight: 18 },
  }),
);
