import { user } from '@/core/context/account';
import { BasePage } from '@/frame/BasePage';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { amountText } from '@/models/goods/prices';
import { PaymentService, type RechargeRow } from '@/services/payment/payment';
import { LedgerRow } from './LedgerRow';

/** The movements of the prepaid balance. */
export default class RechargeDetail extends BasePage {
  private list = this.pagedList<RechargeRow, null>({
    query: null,
    pageSize: 15,
    load: (_, pageIndex, pageSize, answer) => {
      const { fkId, fkFlag } = user;
      PaymentService.getRechargePage({ pageIndex, pageSize, fkId, fkFlag }, answer);
    },
  });

  override state = { pageTitle: '预存款明细' };

  override _render() {
    return (
      <RefreshListView
        list={this.list}
        shape="rows"
        emptyText="暂无预存款明细"
        renderItem={({ item }) => (
          <LedgerRow
            title={item.payName}
            amount={amountText(item.depositMoney)}
            isGain={item.depositMoney > 0}
            text={item.remark}
            time={item.depositTime}
          />
        )}
      />
    );
  }
}
