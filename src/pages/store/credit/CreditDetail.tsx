import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '@/core/utils/dates';
import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { theme } from '@/kit/theme';
import { type BillLine, CreditService } from '@/services/payment/credit';

const titles: Record<number, string | undefined> = { 1: '退款金额', 2: '还款金额' };
const parseTitle = (typeId: number) => titles[typeId] ?? '支付金额';

const kinds: Record<number, string | undefined> = { 1: '账单还款', 2: '系统退款', 3: '退至预存款', 4: '退款提示' };
const parseDetailType = (type: unknown) => kinds[num(type)] ?? '订单支付';

/** What stands behind one figure of a bill: its orders, refunds or repayments. */
export default class CreditDetail extends BasePage {
  private params = this.getNavigationParams<'CreditDetail'>();
  private typeId = num(this.params.typeId);
  private list = this.pagedList<BillLine, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => {
      const { billId = 0, accountId = 0 } = this.params;
      CreditService.getBillOrderPage({ pageIndex, pageSize, typeId: this.typeId, billId, accountId }, answer);
    },
  });

  override state = { pageTitle: '账单详情' };

  private renderLine = ({ item }: { item: BillLine }) => (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Label type="gray" size="sm" text={`${parseTitle(this.typeId)}（元）`} />
        <Figure text={toFloat(item.PayAmount)} />
      </View>
      <Facts>
        <Fact name="订单号" value={item.OddNumber} />
        <Fact name="明细标题" value={item.Name} />
        <Fact name="明细类型" value={parseDetailType(item.DetailType)} />
        <Fact name="支付金额" value={toFloat(item.PayAmount)} />
        <Fact name="支付时间" value={formatDateTime(item.PayTime, 'yyyy-MM-dd HH:mm:ss')} wide />
        {item.Remark ? <Fact name="备注" value={item.Remark} wide /> : null}
      </Facts>
    </Card>
  );

  override _render() {
    return <RefreshListView emptyText="暂无明细" list={this.list} renderItem={this.renderLine} />;
  }
}

const styles = StyleSheet.create({
  card: { marginHorizontal: theme.cardGap, marginTop: theme.cardGap },
  head: { gap: 2, padding: theme.cardPadding },
});
