import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { type Done, reading } from '@/core/answer';
import { type Choice, choice } from '@/core/flow/choice';
import { type ListPage, pagedList } from '@/core/flow/pagedList';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { ChosenStaff as Person } from '@/models/office/chosenStaff';

interface Search {
  keywords: string;
  pageIndex: number;
  pageSize: number;
}

const idOf = ({ Id }: Person) => Number(Id);

/** What is ticked in a `StaffChooser`; the page keeps it, to ask before it is lost. */
export function staffChoice(before: readonly Person[] = []): Choice<Person> {
  const chosen = choice<Person>(before.map(idOf), idOf);
  chosen.see(before);
  return chosen;
}

interface StaffChooserProps {
  chosen: Choice<Person>;
  /** Draws the page again. */
  redraw: () => void;
  /** Everybody is. */
  hasAll?: boolean;
  /** Who can't be chosen: the user. */
  without?: number;
  ask: (search: Search, done: Done<ListPage<Person>>) => void;
  /** Gets everyone who is ticked, also those whom the last search did not find. */
  save: (chosen: Person[], isEverybody: boolean) => void;
}

/** Lets the user tick colleagues. "所有人" ticks all that were found, and reads those who are not loaded yet. */
export function StaffChooser({ chosen, redraw, hasAll = false, without = 0, ask, save }: StaffChooserProps) {
  const [typed, setTyped] = useState('');
  const isFilling = useRef(hasAll);
  const [before] = useState(chosen.rows);
  const [list] = useState(() => {
    const seen = ({ rows, total }: ListPage<Person>) => {
      const others = rows.filter((row) => idOf(row) !== without);
      if (isFilling.current) for (const row of others) if (!chosen.has(row)) chosen.toggle(row);
      chosen.see(others);
      return { rows: others, total };
    };
    return pagedList<Person, string>({
      query: '',
      load: (keywords, pageIndex, pageSize, done) => ask({ keywords, pageIndex, pageSize }, reading(seen, done)),
      changed: redraw,
    });
  });

  const { rows } = list.state;
  /** Never before everybody is there: the box would say more than is handed back. */
  const isAll = isFilling.current || (rows.length > 0 && list.isComplete && rows.every(chosen.has));

  /** Who has left the firm is offered no more, but can be unticked. */
  const left = list.isComplete
    ? before.filter(
        (one) => `${one.Name || one.UserName}`.includes(list.query) && !rows.some((row) => idOf(row) === idOf(one)),
      )
    : [];

  const stop = () => {
    isFilling.current = false;
    redraw();
  };
  const fill = () => {
    if (!isFilling.current || list.isComplete) return stop();
    list.more(({ success }) => {
      if (success) return fill();
      stop();
      Toast.message(list.state.message);
    });
  };
  const tickAll = () => {
    for (const row of rows) if (chosen.has(row) === isAll) chosen.toggle(row);
    isFilling.current = !isAll;
    fill();
  };
  const search = (text: string) => {
    isFilling.current = false;
    list.refresh(text.trim());
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the chooser opens
  useEffect(() => {
    list.refresh(undefined, ({ success }) => {
      if (isFilling.current) success ? fill() : stop();
    });
    return list.close;
  }, []);

  return (
    <View style={pageStyles.flex1}>
      <SearchBar value={typed} placeholder="请输入姓名搜索" onChangeText={setTyped} onPress={search} />
      <RefreshListView
        key={list.query}
        list={list}
        data={left.length ? [...rows, ...left] : rows}
        shape="rows"
        emptyText={none('员工', list.query)}
        style={styles.list}
        renderItem={({ item }) => (
          <ChosenFrame chosen={chosen.has(item)} style={styles.frame}>
            <Touch
              role="checkbox"
              aria-checked={chosen.has(item)}
              style={styles.person}
              onPress={() => {
                chosen.toggle(item);
                redraw();
              }}
            >
              <Face path={item.Face} />
              <Label text={item.Name || item.UserName} style={pageStyles.flex1} />
            </Touch>
          </ChosenFrame>
        )}
      />
      <View style={[pageStyles.footer, styles.foot]}>
        <CheckBox title="所有人" checked={isAll} onChange={tickAll} />
        <Button
          type="primary"
          size="lg"
          style={pageStyles.flex1}
          disabled={isFilling.current}
          title={isFilling.current ? '正在读取…' : chosen.ids.length ? `确定（${chosen.ids.length}）` : '确定'}
          onPress={() => save(chosen.rows, isAll && !list.query)}
        />
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    list: { flex: 1, backgroundColor: theme.cardColor },
    frame: { marginHorizontal: 8, marginVertical: 2 },
    person: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56, paddingHorizontal: 8 },
    foot: { gap: 16, paddingHorizontal: theme.cardPadding },
  }),
);
