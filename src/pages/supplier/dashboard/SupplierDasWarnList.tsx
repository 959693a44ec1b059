import { StyleSheet, View } from 'react-native';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { present } from '@/core/utils/clock';
import { getNextDate, stampDate } from '@/core/utils/dates';
import { formatFloat } from '@/core/utils/numbers';
import { BasePage } from '@/frame/BasePage';
import { Label, Run } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { DasService, type WarnedCustomer, type WarnKind } from '@/services/figures/das';
import { CustomerCard } from './CustomerCard';

const LOGIN = 1;
const ORDER = 2;
const VISIT = 3;
const DEBT = 4;

const amount = (value?: number) => `${formatFloat(value ?? 0, 2)}元`;

function factsOf(kind: number, customer: WarnedCustomer): [string, string][] {
  const { AddTime, LoginTime, VisitTime, orders = 0, payables, maxPayables } = customer;
  switch (kind) {
    case LOGIN:
      return [
        ['注册时间', stampDate(AddTime)],
        ['最后登录', stampDate(LoginTime)],
      ];
    case ORDER:
      return [
        ['下单笔数', `${orders}笔`],
        ['下单金额', amount(payables)],
      ];
    case VISIT:
      return [['上次拜访时间', stampDate(VisitTime) || '未拜访过该客户']];
    default:
      return [
        ['欠款总金额', amount(payables)],
        ['欠款总笔数', `${orders}笔`],
        ['最大笔金额', amount(maxPayables)],
      ];
  }
}

/** What the customers of the list have in common; the middle part stands out. */
function headOf(type: WarnKind, days: number, count: number): [string, string | number, string] {
  const most = Math.abs(days);
  switch (type) {
    case 1:
      return ['', count, `家最近${most}天登录过`];
    case -1:
      return ['', count, `家最近${days}天未登录过`];
    case 2:
      return ['最近', `${most}天`, `活跃的下单用户${count}家`];
    case -2:
      return ['', count, `家超过${days}天未下单`];
    case 3:
      return ['最近', `${most}天`, `拜访过的客户${count}家`];
    case -3:
      return ['', count, `家超过${days}天未拜访`];
    default:
      return ['欠款超过', days, '天'];
  }
}

/** The customers behind a warning. */
export default class SupplierDasWarnList extends BasePage {
  private type = (Number(this.getNavigationParams<'SupplierDasWarnList'>().type) || LOGIN) as WarnKind;
  private days = Number(this.getNavigationParams<'SupplierDasWarnList'>().days) || 0;
  private count = 0;
  private list = this.pagedList<WarnedCustomer, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => {
      const { type, days } = this;
      DasService.getWarnPage({ type, days, pageIndex, pageSize }, (ok, page) => {
        if (!ok) return answer(false, page);
        this.count = page.total ?? page.rows.length;
        // Of the customers visited lately the server has only one page.
        answer(true, type === VISIT ? { ...page, total: page.rows.length } : page);
      });
    },
  });

  override state = { pageTitle: '客情预警详情' };

  private open = (customer: WarnedCustomer) => {
    const { userId, name, code, tel } = customer;
    if (this.type === DEBT) {
      return NavigateHelper.navigate('SupplierDealingPay', {
        storeId: userId,
        storeName: name,
        status: 7,
        endTime: getNextDate(present(), -this.days),
        refresh: this.refreshAll,
      });
    }
    NavigateHelper.navigate('SupplierDasVisitDetail', { userId, name, code, tel });
  };

  override _render() {
    const { rows, refreshStatus } = this.list.state;
    const isKnown = rows.length > 0 || refreshStatus === ListStatus.empty;
    const [before, big, after] = headOf(this.type, this.days, this.count);
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          {isKnown ? (
            <Label type="white" align="center" number>
              {before}
              <Run size="hero" bold>
                {big}
              </Run>
              {after}
            </Label>
          ) : null}
        </View>
        <RefreshListView
          list={this.list}
          keyExtractor={({ userId }) => String(userId)}
          emptyText="暂无这样的客户"
          contentContainerStyle={pageStyles.cardList}
          renderItem={({ item }) => (
            <CustomerCard customer={item} facts={factsOf(Math.abs(this.type), item)} onPress={() => this.open(item)} />
          )}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: {
    minHeight: 64,
    justifyContent: 'center',
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.primaryColor,
  },
});
