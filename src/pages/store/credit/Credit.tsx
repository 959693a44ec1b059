import { StyleSheet, View } from 'react-native';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { type CreditAccount, type CreditBill, CreditService } from '@/services/payment/credit';
import { getStatusText, periodOf, SETTLED } from './bills';

interface State extends FrameState {
  account: CreditAccount;
}

const money = (value: unknown) => formatFloat(num(value));

/** What the store may buy on credit, what it owes, and its bills. */
export default class Credit extends BasePage<State> {
  private list = this.pagedList<CreditBill, number>({
    query: 0,
    load: (accountId, pageIndex, pageSize, answer) =>
      CreditService.getBillPage({ pageIndex, pageSize, accountId }, answer),
  });

  override state: State = { pageTitle: '我的授信', account: {} };

  override _componentDidMount() {
    this.refresh();
    this.keepFresh();
  }

  /** The account first: the bills are asked for by its id. */
  override refresh(done?: () => void) {
    this.load<CreditAccount | null>(
      (answer) =>
        CreditService.getAccount((...account) => {
          answer(...account);
          if (!account[0] || !this.alive) return done?.();
          const id = num(account[1]?.Id);
          this.list.refresh(id === this.list.query ? undefined : id, done);
        }),
      (account) => this.setState({ account: account ?? {} }),
    );
  }

  private loadPage = (isReload: boolean, _: boolean, done: () => void) =>
    isReload ? this.refresh(done) : this.list.more(done);

  private renderHeader() {
    const { CreditMoney, EnbBalance } = this.state.account;
    return (
      <View style={styles.top}>
        <UnderHead>
          <Card inside>
            <View style={styles.figures}>
              {(
                [
                  ['授信额度', CreditMoney],
                  ['可用额度', EnbBalance],
                ] as const
              ).map(([name, value]) => (
                <View key={name} style={styles.figure}>
                  <Figure text={money(value)} />
                  <Label type="gray" size="sm" text={name} />
                </View>
              ))}
            </View>
          </Card>
        </UnderHead>
        <Label role="heading" size="lg" bold style={styles.title} text="账单列表" />
      </View>
    );
  }

  private renderBill = ({ item }: { item: CreditBill }) => (
    <Touch
      role="link"
      style={[pageStyles.listCard, styles.bill]}
      onPress={() => NavigateHelper.navigate('CreditBill', { billId: item.Id, accountId: item.AccountId })}
    >
      <View style={styles.about}>
        <Label type="gray" size="sm" number text={`${periodOf(item)}账单`} />
        <View style={styles.tag}>
          <Tag text={getStatusText(item.Status)} tone={num(item.Status) === SETTLED ? 'success' : 'warning'} />
        </View>
      </View>
      <Figure size="lg" text={amountText(item.RepayAmount)} />
      <Onward />
    </Touch>
  );

  override _render() {
    const { CreditMoney, EnbBalance, Id } = this.state.account;
    const owed = toFloat(num(CreditMoney) - num(EnbBalance));
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead title="应还款总额（元）" text={money(owed)}>
          {owed > 0 ? (
            <Button
              type="secondary"
              title="立即还款"
              onPress={() => NavigateHelper.navigate('CreditList', { accountId: num(Id) })}
            />
          ) : (
            <Label type="white" text="已还清" />
          )}
        </BalanceHead>
        <RefreshListView
          list={this.list}
          loadPage={this.loadPage}
          emptyText="暂无账单"
          renderHeader={this.renderHeader()}
          renderItem={this.renderBill}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  top: { padding: theme.cardGap, paddingBottom: 0 },
  figures: { flexDirection: 'row' },
  figure: { flex: 1, alignItems: 'center', gap: 2 },
  title: { paddingTop: 14, paddingBottom: 10 },
  bill: { flexDirection: 'row', alignItems: 'center', gap: 6, padding: theme.cardPadding },
  about: { flex: 1, gap: 6 },
  tag: { flexDirection: 'row' },
});
