import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ClassRow } from '@/components/customers/ClassRow';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { InputRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { type CustomerFilter, NO_FILTER } from './storeKinds';
import { openTagPicker } from './TagPicker';

const CLASSES = [
  ['level', '客户等级', '所有等级', SupplierStoreService.getStoreLevelList],
  ['type', '客户类型', '所有类型', SupplierStoreService.getStoreTypeList],
  ['care', '客情预警分类', '所有分类', SupplierStoreService.getStoreTagList],
] as const;

const DAYS = [3, 7, 15, 30, 90];
const DAY_ROWS = [
  ['noOrderDay', '未下单天数'],
  ['noFollowDay', '未拜访天数'],
] as const;

interface FilterPanelProps {
  keyword: string;
  filter: CustomerFilter;
  onFilter: (keyword: string, filter: CustomerFilter) => void;
}

/** Narrows the customer list; what is set here counts once it is confirmed. */
export function SupplierStoreFilterPanel({ onFilter, ...now }: FilterPanelProps) {
  const [keyword, setKeyword] = useState(now.keyword);
  const [filter, setFilter] = useState(now.filter);
  const change = (part: Partial<CustomerFilter>) => setFilter((before) => ({ ...before, ...part }));

  const reset = () => {
    setKeyword('');
    setFilter(NO_FILTER);
  };
  const confirm = () => onFilter(keyword, filter);

  const classRow = ([name, title, none, ask]: (typeof CLASSES)[number]) => (
    <ClassRow
      key={name}
      title={title}
      none={none}
      bottomSeparator={name === 'care' ? 'none' : 'indent'}
      chosen={filter[name]}
      ask={ask}
      onChange={(chosen) => change({ [name]: chosen })}
    />
  );
  const openTags = () =>
    openTagPicker({ tagIds: filter.tagIds, onSave: (tagIds, tagNames) => change({ tagIds, tagNames }) });

  return (
    <FilterFrame onReset={reset} onConfirm={confirm}>
      <InputRow
        isLast
        title="客户名称"
        value={keyword}
        placeholder="请输入客户名称"
        returnKeyType="search"
        onChangeText={setKeyword}
        onSubmitEditing={confirm}
      />
      <View style={styles.gap} />
      {CLASSES.slice(0, 2).map(classRow)}
      <ListRow title="客户标签" detail={filter.tagNames.join(',')} placeholder="选择客户标签" onPress={openTags} />
      {CLASSES.slice(2).map(classRow)}
      <View style={styles.gap} />
      {DAY_ROWS.map(([name, title]) => (
        <ChoiceRow
          key={name}
          title={title}
          none="请选择"
          items={DAYS.map((days) => `超过${days}天`)}
          index={DAYS.indexOf(filter[name])}
          onSelected={(at) => change({ [name]: DAYS[at] ?? 0 })}
        />
      ))}
      <ListRow
        title="欠款客户"
        bottomSeparator="none"
        detail={
          <SwitchBar
            aria-label="欠款客户"
            value={filter.isArrears}
            onValueChange={(isArrears) => change({ isArrears })}
          />
        }
      />
    </FilterFrame>
  );
}

const styles = StyleSheet.create({ gap: { height: theme.cardGap, backgroundColor: theme.groundColor } });
