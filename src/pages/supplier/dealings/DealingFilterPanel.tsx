import { useEffect, useState } from 'react';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { DayRows, type DaySpan } from '@/kit/fields/DayRows';
import { InputRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';
import type { CustomerClass } from '@/services/customers/customerList';
import { SupplierStoreService } from '@/services/customers/supplierStore';

export interface DealingFilter extends DaySpan {
  storeName: string;
  typeId: number;
  levelId: number;
}

export const NO_FILTER: DealingFilter = { storeName: '', typeId: 0, levelId: 0, beginTime: '', endTime: '' };

interface DealingFilterPanelProps {
  /** What the list is narrowed by now; what is changed here counts once it is confirmed. */
  filter: DealingFilter;
  onFilter: (filter: DealingFilter) => void;
}

export function DealingFilterPanel({ filter, onFilter }: DealingFilterPanelProps) {
  const [chosen, setChosen] = useState(filter);
  const [classes, setClasses] = useState<{ typeId: CustomerClass[]; levelId: CustomerClass[] }>({
    typeId: [],
    levelId: [],
  });
  const set = (part: Partial<DealingFilter>) => setChosen((now) => ({ ...now, ...part }));
  useEffect(() => {
    let isHere = true;
    const take = (key: keyof typeof classes) => (ok: boolean, rows: CustomerClass[] | string) => {
      if (ok && isHere) setClasses((now) => ({ ...now, [key]: rows }));
    };
    SupplierStoreService.getStoreTypeList(take('typeId'));
    SupplierStoreService.getStoreLevelList(take('levelId'));
    return () => {
      isHere = false;
    };
  }, []);

  const classRow = (key: keyof typeof classes, title: string, all: string) => {
    const names = [all, ...classes[key].map((one) => one.name)];
    const at = classes[key].findIndex((one) => one.id === chosen[key]) + 1;
    const choose = () =>
      PullPicker.show(`选择${title}`, names, at, (_, index) => set({ [key]: classes[key][index - 1]?.id ?? 0 }));
    return <ListRow title={title} detail={at > 0 && names[at]} placeholder={all} onPress={choose} />;
  };
  return (
    <FilterFrame onReset={() => setChosen(NO_FILTER)} onConfirm={() => onFilter(chosen)}>
      <InputRow
        title="客户名称"
        placeholder="请输入客户名称"
        value={chosen.storeName}
        onChangeText={(storeName) => set({ storeName })}
      />
      {classRow('typeId', '客户类型', '所有类型')}
      {classRow('levelId', '客户等级', '所有等级')}
      <DayRows filter={chosen} set={set} />
    </FilterFrame>
  );
}
