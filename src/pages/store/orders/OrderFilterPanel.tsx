import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/kit/Button';
import { Input } from '@/components/kit/Input';
import { overlayStyles } from '@/components/overlayStyles';
import { sheetOnUse, theme } from '@/components/theme';
import { footerInset, statusBarHeight } from '@/core/utils/device';
import type { OrderSearch } from './orderTabs';

interface OrderFilterPanelProps {
  /** What is searched for now; what is typed here counts once it is confirmed. */
  search: OrderSearch;
  onFilter: (search: OrderSearch) => void;
}

const FIELDS: [name: keyof OrderSearch, title: string, placeholder: string][] = [
  ['consigneeKeyword', '收货人', '请输入收货人姓名/手机号'],
  ['consigneeAddress', '收货人地址', '请输入收货人地址'],
  ['productKeyword', '商品', '请输入商品编号/名称'],
];

export const NO_SEARCH: OrderSearch = { keyword: '', consigneeKeyword: '', consigneeAddress: '', productKeyword: '' };

export function OrderFilterPanel({ search, onFilter }: OrderFilterPanelProps) {
  const [typed, setTyped] = useState(search);
  const confirmFilter = () => onFilter(typed);

  return (
    <View style={styles.panel}>
      <View style={styles.status} />
      <ScrollView style={styles.fields} keyboardShouldPersistTaps="handled">
        {FIELDS.map(([name, title, placeholder]) => (
          <View key={name}>
            <Text style={styles.name}>{title}</Text>
            <Input
              value={typed[name]}
              placeholder={placeholder}
              aria-label={title}
              returnKeyType="search"
              onChangeText={(text) => setTyped((now) => ({ ...now, [name]: text }))}
              onSubmitEditing={confirmFilter}
            />
          </View>
        ))}
      </ScrollView>
      <View style={[overlayStyles.footer, { paddingBottom: 10 + footerInset() }]}>
        <Button
          size="lg"
          type="secondary"
          title="重置"
          style={overlayStyles.footerBtn}
          onPress={() => setTyped(NO_SEARCH)}
        />
        <Button size="lg" type="primary" title="确定" style={overlayStyles.footerBtn} onPress={confirmFilter} />
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    panel: { flex: 1, backgroundColor: theme.cardColor },
    status: { height: statusBarHeight(), backgroundColor: theme.primaryColor },
    fields: { flex: 1, paddingHorizontal: theme.cardPadding },
    name: {
      marginTop: 18,
      marginBottom: 8,
      color: theme.textColor,
      fontSize: theme.labelFontSizeMD,
      fontWeight: '600',
    },
  }),
);
