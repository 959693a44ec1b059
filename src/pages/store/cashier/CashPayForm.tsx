import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Input } from '@/kit/fields/Input';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { sheetOnUse } from '@/kit/theme';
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
      <ListRow title="应收金额：" detail={<Label type="danger" bold number text={amountText(tradeAmount)} />} />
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
        bottomSeparator="none"
      />
    </>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    input: { width: 160, textAlign: 'right' },
  }),
);
