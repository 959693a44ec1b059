import { useState } from 'react';
import { FilterFrame, trimmed } from '@/kit/bars/FilterFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { DayRows, type DaySpan } from '@/kit/fields/DayRows';
import { InputRow } from '@/kit/fields/InputRow';

export interface DealingFilter extends DaySpan {
  keyword: string;
  /** -1 all. */
  orderType: number;
}

export const NO_FILTER: DealingFilter = { keyword: '', orderType: -1, beginTime: '', endTime: '' };

const TYPES = ['订单', '预存款', '退款单'];

export const typeText = (type = 0): string => TYPES[type] ?? '订单';

interface DealingFilterPanelProps {
  /** What the list is narrowed by now; what is changed here counts once it is confirmed. */
  filter: DealingFilter;
  onFilter: (filter: DealingFilter) => void;
}

export function DealingFilterPanel({ filter, onFilter }: DealingFilterPanelProps) {
  const [chosen, setChosen] = useState(filter);
  const set = (part: Partial<DealingFilter>) => setChosen((now) => ({ ...now, ...part }));
  return (
    <FilterFrame onReset={() => setChosen(NO_FILTER)} onConfirm={() => onFilter(trimmed(chosen))}>
      <InputRow
        title="单据编号"
        placeholder="请输入单据编号"
        value={chosen.keyword}
        onChangeText={(keyword) => set({ keyword })}
      />
      <ChoiceRow
        title="单据类型"
        items={['所有类型', ...TYPES]}
        index={chosen.orderType + 1}
        onSelected={(at) => set({ orderType: at - 1 })}
      />
      <DayRows filter={chosen} set={set} />
    </FilterFrame>
  );
}
