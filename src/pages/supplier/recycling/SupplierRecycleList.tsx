import { View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { DocumentCard } from '@/components/stock/DocumentCard';
import { opening, rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { pageStyles } from '@/kit/pageStyles';
import { getRetreatStatus, type RetreatModel } from '@/models/orders/orderRecord';
import { RetreatKind, retreatTone } from '@/models/returns/retreat';
import { RetreatService } from '@/services/returns/retreat';
import { cancelRecycle, isOpen, recycleState } from './recycleState';

/** What staff have fetched from customers, or are about to. */
export default class SupplierRecycleList extends BasePage {
  private list = this.pagedList<RetreatModel, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      RetreatService.getRetreatList({ reType: RetreatKind.recycling, keyword, pageIndex, pageSize }, answer),
  });
  private actions = rowActions<'modify' | 'cancel', RetreatModel>({
    ...this.pageHooks,
    renew: (row) => this.list.renew(row, 'Id', () => this.list.refresh()),
    flows: {
      modify: opening(({ OddNumber }) => this.openEditor(OddNumber)),
      cancel: ({ DataSource, OddNumber: number }, end) =>
        cancelDocument({ number, send: (done) => cancelRecycle(DataSource, done), end }),
    },
  });

  override state = { pageTitle: '回收单列表' };

  private openEditor = (oddNumber?: string) =>
    NavigateHelper.navigate('SupplierRecycleApply', { oddNumber, refresh: this.refresh });

  private renderRow = ({ item }: { item: RetreatModel }) => {
    const { OddNumber: oddNumber, Status, AddTime, RefundAmount } = item;
    return (
      <DocumentCard
        number={`回收单号：${oddNumber}`}
        state={recycleState(getRetreatStatus(Status))}
        tone={retreatTone(Status)}
        party={item.BuyerName}
        time={`回收时间：${formatDateTime(AddTime)}`}
        open={() => NavigateHelper.navigate('SupplierRecycleDetail', { oddNumber, refresh: this.refresh })}
        steps={isOpen(Status) ? ['cancel', 'modify'] : []}
        run={(step) => this.actions.run(step, item)}
        isBusy={this.actions.isBusy(item)}
      >
        <Label type="gray" size="sm" text="退款金额：" />
        <Price price={RefundAmount} priceDigits={2} />
      </DocumentCard>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchedList
          list={this.list}
          placeholder="回收单号查询"
          emptyText="还没有回收单"
          keyExtractor={({ OddNumber }) => OddNumber}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button size="lg" type="primary" title="回收开单" onPress={() => this.openEditor()} />
        </FootBar>
      </View>
    );
  }
}
