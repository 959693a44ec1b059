import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Input } from '@/kit/fields/Input';
import { ListRow } from '@/kit/lists/ListRow';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { changeOf } from './methods';

interface CashPayFormProps {
  tradeAmount: number;
  onInputChanged: (text: string) => void;
}

/** What the customer hands over in cash, and what he gets back. */
export function CashPayForm({ tradeAmount, onInputChanged }: CashPayFormProps) {
  const [cash, setCash] = useState<string>();
  const change = (text: string) => {
    onInputChanged(text);
    setCash(text);
  };
  return (
    <>
      <ListRow title="应收金额：" detail={<Text style={styles.money}>{amountText(tradeAmount)}</Text>} />
      <ListRow title="现金：">
        <Input
          autoFocus
          value={cash ?? ''}
          keyboardType="decimal-pad"
          placeholder="请输入现金金额"
          onChangeText={change}
          style={styles.input}
        />
      </ListRow>
      <ListRow
        title="找零："
        detail={amountText(cash === undefined ? 0 : changeOf(cash, tradeAmount))}
        detailStyle={styles.change}
        bottomSeparator="none"
      />
    </>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    money: { color: theme.priceColor, fontSize: theme.labelFontSizeMD, fontWeight: '600', ...tabular },
    change: { color: theme.textColor, ...tabular },
    input: { width: 160, textAlign: 'right' },
  }),
);
