import { useState } from 'react';
import { FilterFrame, trimmed } from '@/kit/bars/FilterFrame';
import { InputRow } from '@/kit/fields/InputRow';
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
  const confirmFilter = () => onFilter(trimmed(typed));

  return (
    <FilterFrame onReset={() => setTyped(NO_SEARCH)} onConfirm={confirmFilter}>
      {FIELDS.map(([name, title, placeholder], at) => (
        <InputRow
          key={name}
          title={title}
          isLast={at === FIELDS.length - 1}
          value={typed[name]}
          placeholder={placeholder}
          returnKeyType="search"
          onChangeText={(text) => setTyped((now) => ({ ...now, [name]: text }))}
          onSubmitEditing={confirmFilter}
        />
      ))}
    </FilterFrame>
  );
}
