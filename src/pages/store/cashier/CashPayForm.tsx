import { useState } from 'react';
import { NumberRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { amountText } from '@/models/goods/prices';
import { changeOf } from './methods';

interface CashPayFormProps {
  tradeAmount: number;
  onInputChanged: (cash: number | null) => void;
}

/** What the customer hands over in cash, and what he gets back. */
export function CashPayForm({ tradeAmount, onInputChanged }: CashPayFormProps) {
  const [cash, setCash] = useState<number | null>(null);
  const change = (typed: number | null) => {
    onInputChanged(typed);
    setCash(typed);
  };
  return (
    <>
      <ListRow title="应收金额：" detail={<Label type="danger" bold number text={amountText(tradeAmount)} />} />
      <NumberRow autoFocus title="现金：" value={cash} placeholder="请输入现金金额" onChange={change} />
      <ListRow
        title="找零："
        detail={amountText(cash === null ? 0 : changeOf(cash, tradeAmount))}
        bottomSeparator="none"
      />
    </>
  );
}
