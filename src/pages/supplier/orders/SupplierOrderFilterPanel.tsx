import { useState } from 'react';
import { ClassRow } from '@/components/customers/ClassRow';
import { FilterFrame, trimmed } from '@/kit/bars/FilterFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { InputRow } from '@/kit/fields/InputRow';
import type { CustomerClass } from '@/services/customers/customerList';
import { SupplierStoreService } from '@/services/customers/supplierStore';

/** What the list is narrowed by; empty texts narrow nothing. */
export interface OrderFilter {
  keyword: string;
  customerName: string;
  consignee: string;
  mobile: string;
  productKeyword: string;
  level?: CustomerClass;
  type?: CustomerClass;
  orderType: string;
  payTypeId: number | '';
}

export const NO_FILTER: OrderFilter = {
  keyword: '',
  customerName: '',
  consignee: '',
  mobile: '',
  productKeyword: '',
  level: undefined,
  type: undefined,
  orderType: '',
  payTypeId: '',
};

interface Choice {
  id: number | string;
  name: string;
}

const named = (names: string[], idOf: (name: string, at: number) => number | string): Choice[] =>
  names.map((name, at) => ({ id: idOf(name, at), name }));

const ORDER_TYPES = named(
  ['普通订单', '预售订单', '拼团订单', '手工订单', '代下单', '业务员下单', '代发订单'],
  (name) => name,
);
const PAY_TYPES = named(['货到付款', '在线支付', '授信支付', '转账汇款', '线下付款'], (_, at) => at + 1);

const TYPED: [name: 'customerName' | 'consignee' | 'mobile' | 'productKeyword', title: string, placeholder: string][] =
  [
    ['customerName', '客户名称', '请输入客户名称'],
    ['consignee', '收货人', '请输入收货人姓名'],
    ['mobile', '收货人手机', '请输入收货人手机号'],
    ['productKeyword', '商品', '请输入商品编号/名称'],
  ];

interface SupplierOrderFilterPanelProps {
  /** The filter in use. Changes made here are used after 确定. */
  filter: OrderFilter;
  onFilter: (filter: OrderFilter) => void;
}

export function SupplierOrderFilterPanel({ filter, onFilter }: SupplierOrderFilterPanelProps) {
  const [chosen, setChosen] = useState(filter);

  const set = (part: Partial<OrderFilter>) => setChosen((now) => ({ ...now, ...part }));
  const choices: [field: 'orderType' | 'payTypeId', title: string, of: Choice[]][] = [
    ['orderType', '订单类型', ORDER_TYPES],
    ['payTypeId', '支付类型', PAY_TYPES],
  ];

  return (
    <FilterFrame onReset={() => setChosen(NO_FILTER)} onConfirm={() => onFilter(trimmed(chosen))}>
      {TYPED.map(([name, title, placeholder]) => (
        <InputRow
          key={name}
          title={title}
          placeholder={placeholder}
          value={chosen[name]}
          onChangeText={(text) => set({ [name]: text })}
        />
      ))}
      <ClassRow
        title="客户等级"
        placeholder="所有等级"
        chosen={chosen.level}
        ask={SupplierStoreService.getStoreLevelList}
        onChange={(level) => set({ level })}
      />
      <ClassRow
        title="客户类型"
        placeholder="所有类型"
        chosen={chosen.type}
        ask={SupplierStoreService.getStoreTypeList}
        onChange={(type) => set({ type })}
      />
      {choices.map(([field, title, of]) => (
        <ChoiceRow
          key={field}
          title={title}
          placeholder="所有类型"
          items={of.map(({ name }) => name)}
          index={of.findIndex(({ id }) => id === chosen[field])}
          onSelected={(at) => set({ [field]: of[at].id })}
        />
      ))}
    </FilterFrame>
  );
}
