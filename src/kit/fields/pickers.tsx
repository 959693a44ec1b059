import { useContext } from 'react';
import { FlatList, type LayoutRectangle, StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { LayerKey, useTitleId } from '@/kit/overlays/layers';
import { Overlay } from '@/kit/overlays/Overlay';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';

export type PickerItem = string | number;

/** What entries come from that have to be asked for (`askedBlock`): neither there nor refused, they are on their way. */
export interface AskedItems {
  content?: unknown;
  fault?: string;
  load: () => void;
}

/** Stands for the entries that are still to come. */
const Missing = ({ fault, load }: AskedItems) => (
  <Touch disabled={!fault} onPress={load} style={styles.missing}>
    <Label type="gray" size="sm" align="center" text={fault ?? '正在加载…'} />
    {fault ? <Label type="link" size="sm" text="点击重新加载" /> : null}
  </Touch>
);

interface ListProps<T extends PickerItem> {
  items: readonly T[];
  selectedIndex: number;
  choose: (index: number) => void;
  asked?: AskedItems;
  compact?: boolean;
}

function PickerList<T extends PickerItem>({ items, selectedIndex, choose, asked, compact }: ListProps<T>) {
  const missing = asked && asked.content === undefined ? <Missing {...asked} /> : null;
  return (
    <FlatList
      data={items}
      role={listbox}
      aria-labelledby={useTitleId()}
      style={compact ? styles.compactList : styles.list}
      keyExtractor={(_, index) => String(index)}
      getItemLayout={(_, index) => ({ length: ROW, offset: ROW * index, index })}
      initialScrollIndex={selectedIndex > 4 ? selectedIndex - 2 : 0}
      ListEmptyComponent={
        missing ? null : <Label type="lightgray" size="sm" align="center" style={styles.empty} text="暂无数据" />
      }
      ListFooterComponent={missing}
      renderItem={({ item, index }) => {
        const on = index === selectedIndex;
        return (
          <Touch role="option" aria-selected={on} onPress={() => choose(index)} style={styles.row}>
            <Label type={on ? 'accent' : 'default'} bold={on} style={styles.text} text={item} />
            {on ? <Icon icon="check-line" size={18} color={theme.primaryColor} /> : null}
          </Touch>
        );
      }}
    />
  );
}

type Chosen<T> = (item: T, index: number) => void;

interface SheetProps<T extends PickerItem> extends Omit<ListProps<T>, 'choose' | 'compact'> {
  title: string;
  chosen: Chosen<T>;
}

/** Slides up from the bottom; a press on an entry closes it and hands the entry back. */
export function PickerSheet<T extends PickerItem>({ title, items, chosen, ...list }: SheetProps<T>) {
  const key = useContext(LayerKey);
  const titleId = useTitleId();
  const choose = (index: number) => {
    Overlay.hide(key);
    chosen(items[index], index);
  };
  return (
    <Overlay.PullView>
      <View style={styles.head}>
        <Label id={titleId} size="lg" bold align="center" role="heading" style={styles.title} text={title} />
        <Touch onPress={() => Overlay.hide(key)} style={styles.cancel}>
          <Label type="gray" text="取消" />
        </Touch>
      </View>
      <PickerList {...list} items={items} choose={choose} />
    </Overlay.PullView>
  );
}

/** Opens the sheet for entries that are there. Those that have to be asked for are chosen in a `ChoiceRow`. */
export const PullPicker = {
  show: <T extends PickerItem>(title: string, items: readonly T[], selectedIndex: number, chosen: Chosen<T>): number =>
    Overlay.show(<PickerSheet title={title} items={items} selectedIndex={selectedIndex} chosen={chosen} />),
};

/** The same list in a popover beside the control whose bounds in the window are given. */
export const PopoverPicker = {
  show<T extends PickerItem>(
    title: string,
    from: LayoutRectangle,
    items: readonly T[],
    selectedIndex: number,
    chosen: Chosen<T>,
  ): number {
    const choose = (index: number) => {
      Overlay.hide(key);
      chosen(items[index], index);
    };
    const key = Overlay.show(
      <Overlay.PopoverView name={title} fromBounds={from} popoverStyle={{ minWidth: Math.max(from.width, 120) }}>
        <PickerList compact items={items} selectedIndex={selectedIndex} choose={choose} />
      </Overlay.PopoverView>,
    );
    return key;
  },
};

const ROW = 48;
// The role of a list to choose from, which the type of phones does not know.
const listbox = 'listbox' as 'list';

const styles = StyleSheet.create({
  head: { ...lineBelow, height: 50, justifyContent: 'center' },
  title: { marginHorizontal: 64 },
  cancel: { position: 'absolute', right: 0, height: 50, paddingHorizontal: 16, justifyContent: 'center' },
  list: { flexGrow: 0, flexShrink: 1, maxHeight: ROW * 8 },
  compactList: { flexGrow: 0, maxHeight: ROW * 6, borderRadius: 8 },
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: ROW,
    paddingHorizontal: 16,
    paddingVertical: 6,
  },
  text: { flexShrink: 1 },
  empty: { paddingVertical: 32 },
  missing: { alignItems: 'center', gap: 8, paddingVertical: 24, paddingHorizontal: 16 },
});
