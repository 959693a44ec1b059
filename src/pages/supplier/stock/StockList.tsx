import { View } from 'react-native';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { DocumentCard } from '@/components/stock/DocumentCard';
import { ALL_DAYS, openDayFilter } from '@/components/stock/openDayFilter';
import { opening, rowActions } from '@/core/flow/rowActions';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { narrows } from '@/kit/bars/FilterFrame';
import { FootBar } from '@/kit/bars/FootBar';
import type { DaySpan } from '@/kit/fields/DayRows';
import { SearchHead } from '@/kit/fields/SearchHead';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { type InventoryRow, stockDocuments } from '@/services/stock/stockDocuments';
import { draftState, type StockWay } from './ways';

interface Search extends DaySpan {
  keyword: string;
}

/** The documents that brought goods into the depots, or took them out. */
export class StockList extends BasePage {
  private typed = new SearchText();
  private lists = this.tabbedLists<InventoryRow, Search, string>({
    tab: '',
    query: { keyword: '', ...ALL_DAYS },
    load: (tab, search, pageIndex, pageSize, answer) =>
      stockDocuments.getInventoryPages(
        { ...search, isOut: this.way.isOut, mode: tab === '' ? '' : Number(tab), pageIndex, pageSize },
        answer,
      ),
  });
  private actions = rowActions<'modify' | 'cancel', InventoryRow>({
    ...this.pageHooks,
    renew: (row) => this.lists.renew(row, 'Id'),
    flows: {
      modify: opening(({ Id }) => this.way.openEditor({ inventoryId: Id, refresh: this.refresh })),
      cancel: ({ Id, ODDNumber: number }, end) =>
        cancelDocument({ number, send: (done) => stockDocuments.cancelInventory(Id, done), end }),
    },
  });

  constructor(
    props: PageProps,
    private way: StockWay,
  ) {
    super(props);
    this.state = { pageTitle: `${way.word}单列表` };
  }

  override _componentDidMount() {
    this.lists.show('');
  }

  private search = (part: Partial<Search>) =>
    this.lists.search({ ...this.lists.query, keyword: this.typed.text.trim(), ...part });

  private renderRow = ({ item }: { item: InventoryRow }) => {
    const { word, openDetail } = this.way;
    return (
      <DocumentCard
        {...draftState(item.IsDraft)}
        number={`${word}单号：${item.ODDNumber ?? ''}`}
        time={`${word}时间：${formatDateTime(item.AddTime, 'yyyy-MM-dd HH:mm')}`}
        open={() => openDetail({ inventoryId: item.Id, refresh: this.refresh })}
        steps={Number(item.IsDraft) === 1 ? ['cancel', 'modify'] : []}
        run={(step) => this.actions.run(step, item)}
        isBusy={this.actions.isBusy(item)}
      >
        <Label type="gray" size="sm" text={item.ModeName} />
      </DocumentCard>
    );
  };

  override _render() {
    const { word, tabs, openEditor } = this.way;
    return (
      <View style={pageStyles.flex1}>
        <SearchHead
          typed={this.typed}
          placeholder={`${word}单号查询`}
          onSearch={(keyword) => this.search({ keyword })}
          onFilter={() => openDayFilter(this.lists.query, this.search)}
          isNarrowed={narrows(this.lists.query, ALL_DAYS)}
        />
        <TabbedListView
          emptyText={none('单据', this.lists.query)}
          lists={this.lists}
          tabs={tabs}
          keyExtractor={({ Id }, at) => `${Id || at}`}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button
            size="lg"
            type="primary"
            title={`商品${word}`}
            onPress={() => openEditor({ refresh: this.refresh })}
          />
        </FootBar>
      </View>
    );
  }
}
