import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { ProductQuery } from '@/services/goods/product';

type ProductField = NonNullable<ProductQuery['sortField']>;

export interface Sort<F extends string = ProductField> {
  sortField: F;
  sortDirect: NonNullable<ProductQuery['sortDirect']>;
}

export const PRODUCT_SORTS: { name: string; field: ProductField }[] = [
  { name: '综合', field: 'sortorder' },
  { name: '销量', field: 'sells' },
  { name: '价格', field: 'minprice' },
];

export const FIRST_SORT: Sort = { sortField: 'sortorder', sortDirect: 'desc' };

/** A press on the field in use turns the order round; another field begins with its highest. */
const next = <F extends string>(now: Sort<F>, sortField: F): Sort<F> => ({
  sortField,
  sortDirect: now.sortField === sortField && now.sortDirect === 'desc' ? 'asc' : 'desc',
});

interface SortBarProps<F extends string> {
  /** What there is to sort by. */
  sorts: readonly { name: string; field: F }[];
  sort: Sort<F>;
  onSort: (sort: Sort<F>) => void;
  onFilter?: () => void;
  /** The filter narrows the list. */
  isNarrowed?: boolean;
}

export function SortBar<F extends string>({ sorts, sort, onSort, onFilter, isNarrowed }: SortBarProps<F>) {
  return (
    <View style={styles.bar}>
      {sorts.map(({ name, field }) => {
        const isOn = field === sort.sortField;
        const colour = (direct: string) =>
          isOn && sort.sortDirect === direct ? theme.primaryColor : theme.textDisabled;
        return (
          <Touch
            key={field}
            aria-pressed={isOn}
            aria-label={isOn ? `${name}，${sort.sortDirect === 'asc' ? '升序' : '降序'}` : name}
            style={styles.cell}
            onPress={() => onSort(next(sort, field))}
          >
            <Label type={isOn ? 'accent' : 'gray'} size="sm" bold={isOn} text={name} />
            <View>
              <View style={[styles.up, { borderBottomColor: colour('asc') }]} />
              <View style={[styles.down, { borderTopColor: colour('desc') }]} />
            </View>
          </Touch>
        );
      })}
      {onFilter ? (
        <Touch aria-pressed={isNarrowed} style={styles.cell} onPress={onFilter}>
          <Icon
            icon={isNarrowed ? 'filter_on' : 'filter'}
            size={16}
            color={isNarrowed ? theme.primaryColor : theme.textSecond}
          />
          <Label type={isNarrowed ? 'accent' : 'gray'} size="sm" text="筛选" />
        </Touch>
      ) : null}
    </View>
  );
}

const triangle = { width: 0, height: 0, borderLeftWidth: 3.5, borderRightWidth: 3.5 } as const;
const sides = { borderLeftColor: 'transparent', borderRightColor: 'transparent' } as const;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: { ...lineBelow, flexDirection: 'row', height: 40, backgroundColor: theme.cardColor },
    cell: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
    up: { ...triangle, ...sides, borderBottomWidth: 4, marginBottom: 2 },
    down: { ...triangle, ...sides, borderTopWidth: 4 },
  }),
);
