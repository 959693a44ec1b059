import { StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { afterPress } from '@/core/flow/afterPress';
import { type Choice, choice } from '@/core/flow/choice';
import type { PageAnswer } from '@/core/flow/pagedList';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Incoming } from '@/kit/overlays/Incoming';
import { SheetHead } from '@/kit/overlays/Sheet';
import { Part } from '@/kit/Part';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { CustomerClass } from '@/services/customers/customerList';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { type ChosenBy, isChosenBy } from './ranges';

interface Entry {
  id: number;
  name: string;
  /** Tells customers of one name apart. */
  shop?: string;
}

interface InteractionRangeViewProps {
  title: string;
  scopeType: number;
  /** Of the kind that `scopeType` names. */
  chooseIds: readonly number[];
  chooseNames: readonly string[];
  onClosed: () => void;
  onSave: (scopeType: ChosenBy, ids: number[], names: string[]) => void;
}

const TABS: [ChosenBy, string][] = [
  [2, '客户等级'],
  [3, '客户类型'],
  [4, '指定客户'],
];

/** Levels and types come all at once. */
const paged =
  (pageIndex: number, pageSize: number, answer: PageAnswer<Entry>): Done<CustomerClass[]> =>
  (ok, rows) => {
    if (!ok) return answer(false, rows);
    answer(true, { rows: rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize), total: rows.length });
  };

/** Customers to tick: by level, by type or one by one. */
export class InteractionRangeView extends Part<InteractionRangeViewProps, { keyword: string }> {
  override state = { keyword: '' };
  private first: ChosenBy = isChosenBy(this.props.scopeType) ? this.props.scopeType : 2;
  /** An id means something else under each tab. */
  private chosen = Object.fromEntries(TABS.map(([tab]) => [tab, this.chosenAs(tab)])) as Record<
    ChosenBy,
    Choice<Entry>
  >;

  private lists = this.tabbedLists<Entry, string, ChosenBy>({
    tab: this.first,
    query: '',
    load: (tab, keyword, pageIndex, pageSize, answer) => {
      if (tab === 2) return SupplierStoreService.getStoreLevelList(paged(pageIndex, pageSize, answer));
      if (tab === 3) return SupplierStoreService.getStoreTypeList(paged(pageIndex, pageSize, answer));
      SupplierStoreService.getStoreList({ keyword, pageIndex, pageSize, passed: 1, status: '!-1' }, (ok, page) => {
        if (!ok) return answer(false, page);
        const rows = page.rows.map(({ Id, Name, ShopName }) => ({ id: Id, name: Name || ShopName, shop: ShopName }));
        answer(true, { rows, total: page.total });
      });
    },
  });

  override componentDidMount() {
    afterPress(() => this.lists.reload());
  }

  private chosenAs(tab: ChosenBy): Choice<Entry> {
    const { chooseIds, chooseNames } = this.props;
    const ids = tab === this.first ? chooseIds : [];
    const entries = choice<Entry>(ids, ({ id }) => id);
    // Handed back by name, also where its page is never loaded.
    entries.see(ids.map((id, at) => ({ id, name: chooseNames[at] ?? '' })));
    return entries;
  }

  private onSave = () => {
    const { tab } = this.lists;
    const { rows } = this.chosen[tab];
    this.props.onSave(
      tab,
      rows.map(({ id }) => id),
      rows.map(({ name }) => name),
    );
  };

  private renderItem = ({ item }: { item: Entry }) => {
    const { name, shop } = item;
    const chosen = this.chosen[this.lists.tab];
    const isChosen = chosen.has(item);
    const press = () => {
      chosen.toggle(item);
      this.redraw();
    };
    return (
      <Touch role="checkbox" aria-checked={isChosen} onPress={press} style={styles.row}>
        <Label style={styles.name} text={name} />
        {shop && shop !== name ? <Label type="gray" size="sm" style={styles.shop} text={shop} /> : null}
        <View style={[styles.box, isChosen && styles.ticked]}>
          {isChosen ? <Icon icon="check" size={14} color={theme.textInverse} /> : null}
        </View>
      </Touch>
    );
  };

  override render() {
    const { lists } = this;
    return (
      <View style={styles.sheet}>
        <SheetHead title={this.props.title} close={this.props.onClosed} />
        <SegmentedBar
          activeIndex={TABS.findIndex(([tab]) => tab === lists.tab)}
          onChange={(at) => lists.show(TABS[at][0])}
        >
          {TABS.map(([tab, title]) => (
            <SegmentedBar.Item key={tab} title={title} />
          ))}
        </SegmentedBar>
        {lists.tab === 4 ? (
          <SearchBar
            value={this.state.keyword}
            placeholder="请输入客户名称或账号"
            onChangeText={(keyword) => this.setState({ keyword })}
            onPress={(keyword) => lists.search(keyword.trim())}
          />
        ) : null}
        <Incoming>
          <RefreshListView
            key={lists.tab}
            list={lists}
            shape="rows"
            emptyText={lists.tab === 4 ? none('客户', lists.query) : undefined}
            keyExtractor={({ id }) => String(id)}
            renderItem={this.renderItem}
            style={styles.list}
          />
        </Incoming>
        <FootBar>
          <Button size="lg" type="primary" title="确定" onPress={this.onSave} />
        </FootBar>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    sheet: { flex: 1, backgroundColor: theme.cardColor },
    list: { flex: 1, backgroundColor: theme.groundColor },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 50,
      paddingHorizontal: 16,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
    name: { flexShrink: 0, maxWidth: '60%' },
    shop: { flex: 1 },
    box: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      marginLeft: 'auto',
      borderWidth: 1,
      borderColor: theme.textDisabled,
      borderRadius: 10,
    },
    ticked: { borderColor: theme.primaryColor, backgroundColor: theme.primaryColor },
  }),
);
