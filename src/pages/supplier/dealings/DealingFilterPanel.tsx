import { useState } from 'react';
import { ClassRow } from '@/components/customers/ClassRow';
import { FilterFrame, trimmed } from '@/kit/bars/FilterFrame';
import { DayRows, type DaySpan } from '@/kit/fields/DayRows';
import { InputRow } from '@/kit/fields/InputRow';
import type { CustomerClass } from '@/services/customers/customerList';
import { SupplierStoreService } from '@/services/customers/supplierStore';

export interface DealingFilter extends DaySpan {
  storeName: string;
  type?: CustomerClass;
  level?: CustomerClass;
}

export const NO_FILTER: DealingFilter = {
  storeName: '',
  type: undefined,
  level: undefined,
  beginTime: '',
  endTime: '',
};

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
        title="客户名称"
        placeholder="请输入客户名称"
        value={chosen.storeName}
        onChangeText={(storeName) => set({ storeName })}
      />
      <ClassRow
        title="客户类型"
        none="所有类型"
        chosen={chosen.type}
        ask={SupplierStoreService.getStoreTypeList}
        onChange={(type) => set({ type })}
      />
      <ClassRow
        title="客户等级"
        none="所有等级"
        chosen={chosen.level}
        ask={SupplierStoreService.getStoreLevelList}
        onChange={(level) => set({ level })}
      />
      <DayRows filter={chosen} set={set} />
    </FilterFrame>
  );
}
