import { View } from 'react-native';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { DocumentCard } from '@/components/stock/DocumentCard';
import { ALL_DAYS, openDayFilter } from '@/components/stock/openDayFilter';
import { opening, rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { narrows } from '@/kit/bars/FilterFrame';
import { FootBar } from '@/kit/bars/FootBar';
import type { DaySpan } from '@/kit/fields/DayRows';
import { SearchHead } from '@/kit/fields/SearchHead';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { type PurchaseRow, purchases } from '@/services/stock/purchases';
import { deletePurchase, isOpen, purchaseTone } from './purchaseState';

interface Search extends DaySpan {
  keyword: string;
}

/** What the supplier has bought from vendors. */
export default class SupplierPurchaseList extends BasePage {
  private typed = new SearchText();
  private list = this.pagedList<PurchaseRow, Search>({
    query: { keyword: '', ...ALL_DAYS },
    load: (search, pageIndex, pageSize, answer) =>
      purchases.getPurchasePages({ ...search, pageIndex, pageSize }, answer),
  });
  private actions = rowActions<'modify' | 'cancel' | 'delete', PurchaseRow>({
    ...this.pageHooks,
    renew: (row) => this.list.renew(row, 'Id', () => this.list.refresh()),
    flows: {
      modify: opening(({ Id }) => this.openEditor(Id)),
      cancel: ({ Id, BillCode: number }, end) =>
        cancelDocument({ number, send: (done) => purchases.cancelPurchaseStorage(Id, done), end }),
      delete: ({ Id, BillCode: number }, end) =>
        cancelDocument({ what: '删除', number, send: (done) => deletePurchase(Id, done), end }),
    },
  });

  override state = { pageTitle: '采购入库单列表' };

  private openEditor = (inventoryId?: number) =>
    NavigateHelper.navigate('SupplierPurchaseApply', { inventoryId, refresh: this.refresh });

  private search = (part: Partial<Search>) =>
    this.list.refresh({ ...this.list.query, keyword: this.typed.text.trim(), ...part });

  private renderRow = ({ item }: { item: PurchaseRow }) => (
    <DocumentCard
      number={`入库单号：${item.BillCode ?? ''}`}
      state={item.BillStatus}
      tone={purchaseTone(item)}
      time={`入库时间：${formatDateTime(item.BillDate, 'yyyy-MM-dd')}`}
      open={() => NavigateHelper.navigate('SupplierPurchaseDetail', { inventoryId: item.Id, refresh: this.refresh })}
      steps={isOpen(item) ? ['delete', 'cancel', 'modify'] : []}
      run={(step) => this.actions.run(step, item)}
      isBusy={this.actions.isBusy(item)}
    >
      <Label type="gray" size="sm" text={Number(item.BillType) === 5101 ? '采购入库' : '其它入库'} />
    </DocumentCard>
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchHead
          typed={this.typed}
          placeholder="采购入库单号查询"
          onSearch={(keyword) => this.search({ keyword })}
          onFilter={() => openDayFilter(this.list.query, this.search)}
          isNarrowed={narrows(this.list.query, ALL_DAYS)}
        />
        <RefreshListView
          emptyText={none('采购入库单', this.list.query)}
          list={this.list}
          keyExtractor={({ Id }, at) => String(Id || at)}
          contentContainerStyle={pageStyles.cardList}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button size="lg" type="primary" title="采购入库" onPress={() => this.openEditor()} />
        </FootBar>
      </View>
    );
  }
}
