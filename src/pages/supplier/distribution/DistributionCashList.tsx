import { BasePage } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Fact, Facts } from '@/kit/lists/Facts';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { DistributionService, type Withdrawal } from '@/services/distribution/distribution';
import { amountIn } from './amounts';

const PAID = 3;
const WAITING = 1;
const TABS = [
  { key: WAITING, name: '审核中' },
  { key: 2, name: '同意提现' },
  { key: PAID, name: '提现成功' },
  { key: 0, name: '拒绝提现' },
] as const;

type Status = (typeof TABS)[number]['key'];

/** The user's withdrawals by state. */
export default class DistributionCashList extends BasePage {
  private lists = this.tabbedLists<Withdrawal, null, Status>({
    tab: WAITING,
    query: null,
    alwaysFresh: true,
    load: (status, _, pageIndex, pageSize, answer) =>
      DistributionService.getDistributionCashListPage({ status, pageIndex, pageSize }, answer),
  });

  override state = { pageTitle: '提现记录' };

  private renderItem = ({ item }: { item: Withdrawal }) => {
    const { tab } = this.lists;
    return (
      <Card
        title="提现金额"
        side={<Figure text={amountIn(Number(item.DistributionMode) === 2, item.Amount)} />}
        style={pageStyles.listCard}
      >
        <Facts>
          <Fact name="提现编号" value={item.OddNumber} />
          <Fact name="提现方式" value={item.Name} />
          <Fact name="申请时间" value={item.AddTime} />
          {tab === WAITING ? null : (
            <Fact
              name={tab === PAID ? '确认时间' : '审核时间'}
              value={tab === PAID ? item.ConfirmTime : item.AuditTime}
            />
          )}
          {tab === WAITING ? null : (
            <Fact
              wide
              name={tab === PAID ? '确认说明' : '审核说明'}
              value={tab === PAID ? item.ConfirmReason : item.AuditReason}
            />
          )}
        </Facts>
      </Card>
    );
  };

  override _render() {
    return (
      <TabbedListView
        lists={this.lists}
        tabs={TABS}
        emptyText="暂无提现记录"
        keyExtractor={({ OddNumber }, at) => OddNumber || String(at)}
        renderItem={this.renderItem}
      />
    );
  }
}
