import { type Ref, useImperativeHandle, useState } from 'react';
import { View } from 'react-native';
import { Radio } from '@/kit/fields/Radio';
import { TextArea } from '@/kit/fields/TextArea';

const OTHER = '其他';

const reasons = {
  1: [
    '现在不想购买',
    '支付不成功',
    '商品价格较高',
    '等待时间过长',
    '卖家缺货',
    '更换或者添加新商品',
    '错误或者重复下单',
    OTHER,
  ],
  2: ['客户不想购买', '支付超时', '客户要求', '错误或重复下单', OTHER],
};

/** Why an order is cancelled, as the cancel requests name it. */
export interface CancelReason {
  cancelValue: string;
  cause: string;
  otherCause?: string;
}

export interface CancelOrderHandle {
  getSubmitForm(): CancelReason;
}

export interface CancelOrderProps {
  /** 1: the buyer's reasons, 2: the supplier's. */
  cancelRole?: 1 | 2;
  ref?: Ref<CancelOrderHandle>;
}

/** The body of the sheet in which an order is cancelled; its owner reads the reason and sends it. */
export function CancelOrder({ cancelRole = 1, ref }: CancelOrderProps) {
  const [rows] = useState(() => reasons[cancelRole].map((value, at) => ({ id: at + 1, value })));
  const [chosen, setChosen] = useState(rows[0]);
  const [typed, setTyped] = useState<string>();
  const isOther = chosen.value === OTHER;

  useImperativeHandle(ref, () => ({
    getSubmitForm: () => ({
      cancelValue: chosen.value,
      cause: isOther ? '其它原因' : chosen.value,
      otherCause: isOther ? typed : '',
    }),
  }));

  return (
    <View>
      <Radio
        dataOption={rows}
        selectedValue={chosen.id}
        onValueChange={(id) => setChosen(rows.find((row) => row.id === id) ?? chosen)}
      />
      {isOther ? <TextArea placeholder="请输入其他原因" value={typed} onChangeText={setTyped} /> : null}
    </View>
  );
}
