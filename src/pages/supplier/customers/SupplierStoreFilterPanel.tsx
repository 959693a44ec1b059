import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { InputRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import type { CustomerClass } from '@/services/customers/customerList';
import { type CustomerFilter, NO_FILTER } from './storeKinds';
import { openTagPicker } from './TagPicker';

/** The classes to choose from; each list is empty until it has arrived. */
export interface CustomerClasses {
  level: CustomerClass[];
  type: CustomerClass[];
  care: CustomerClass[];
}

const CLASSES = [
  ['level', '客户等级', '所有等级'],
  ['type', '客户类型', '所有类型'],
  ['care', '客情预警分类', '所有分类'],
] as const;

const DAYS = [0, 3, 7, 15, 30, 90];
const dayText = (days: number) => (days ? `超过${days}天` : '请选择');
const DAY_ROWS = [
  ['noOrderDay', '未下单天数'],
  ['noFollowDay', '未拜访天数'],
] as const;

interface FilterPanelProps {
  keyword: string;
  filter: CustomerFilter;
  classes: CustomerClasses;
  onFilter: (keyword: string, filter: CustomerFilter) => void;
}

/** Narrows the customer list; what is set here counts once it is confirmed. */
export function SupplierStoreFilterPanel({ classes, onFilter, ...now }: FilterPanelProps) {
  const [keyword, setKeyword] = useState(now.keyword);
  const [filter, setFilter] = useState(now.filter);
  const change = (part: Partial<CustomerFilter>) => setFilter((before) => ({ ...before, ...part }));

  const reset = () => {
    setKeyword('');
    setFilter(NO_FILTER);
  };
  const confirm = () => onFilter(keyword.trim(), filter);

  /** A row that opens a list, of which the first entry means "any". */
  const row = (title: string, names: string[], at: number, choose: (at: number) => void, isLast = false) => (
    <ListRow
      key={title}
      title={title}
      detail={at > 0 && names[at]}
      placeholder={names[0]}
      bottomSeparator={isLast ? 'none' : 'indent'}
      onPress={() => PullPicker.show(`选择${title}`, names, at, (_, chosen) => choose(chosen))}
    />
  );
  const classRow = ([name, title, all]: (typeof CLASSES)[number]) => {
    const chosen = filter[name];
    // A list that could not be loaded still shows what was chosen from it.
    const known = classes[name].length || !chosen ? classes[name] : [chosen];
    const names = [all, ...known.map((one) => one.name)];
    const at = known.findIndex((one) => one.id === chosen?.id) + 1;
    return row(title, names, at, (index) => change({ [name]: known[index - 1] }), name === 'care');
  };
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
      {DAY_ROWS.map(([name, title]) =>
        row(title, DAYS.map(dayText), DAYS.indexOf(filter[name]), (at) => change({ [name]: DAYS[at] })),
      )}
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
