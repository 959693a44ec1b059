import { useState } from 'react';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { DateSelect } from '@/kit/fields/DateSelect';
import { InputRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';

export interface DealingFilter {
  keyword: string;
  /** -1 all. */
  orderType: number;
  beginTime: string;
  endTime: string;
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
  const choices = ['所有类型', ...TYPES];
  const chooseType = () =>
    PullPicker.show('选择单据类型', choices, chosen.orderType + 1, (_, at) => set({ orderType: at - 1 }));
  return (
    <FilterFrame onReset={() => setChosen(NO_FILTER)} onConfirm={() => onFilter(chosen)}>
      <InputRow
        title="单据编号"
        placeholder="请输入单据编号"
        value={chosen.keyword}
        onChangeText={(keyword) => set({ keyword })}
      />
      <ListRow title="单据类型" detail={choices[chosen.orderType + 1]} onPress={chooseType} />
      {(
        [
          ['开始时间', 'beginTime'],
          ['结束时间', 'endTime'],
        ] as const
      ).map(([title, field]) => (
        <ListRow
          key={field}
          title={title}
          detail={
            <DateSelect
              aria-label={title}
              currentDate={chosen[field]}
              placeholder={`请选择${title}`}
              onChanged={(date) => set({ [field]: date })}
            />
          }
        />
      ))}
    </FilterFrame>
  );
}
