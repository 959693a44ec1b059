import { StyleSheet, View } from 'react-native';
import { AmountBoxes } from '@/components/payment/AmountBoxes';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { DealingItem } from '@/components/payment/DealingItem';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { toFloat } from '@/core/utils/common';
import { num } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { Authorize } from '@/services/account/authorize';
import { type DealingRow, type DealingTotals, Profile } from '@/services/account/profile';
import { type DealingFilter, DealingFilterPanel, NO_FILTER, typeText } from './DealingFilterPanel';

interface State extends FrameState {
  totals: DealingTotals;
  isDealingPay: boolean;
}

/** Each side names the three amounts from its own point of view. */
const NAMES = { store: ['应付', '预付', '应收'], supplier: ['应收', '预收', '应付'] };

/** The running account between a store and the supplier. */
export default class StoreDealingMain extends BasePage<State> {
  private storeId = num(this.getNavigationParams<{ storeId: number }>().storeId);
  private isSupplier = Authorize.getFKFlag() === 2;
  private list = this.pagedList<DealingRow, DealingFilter>({
    query: NO_FILTER,
    load: (filter, pageIndex, pageSize, answer) =>
      Profile.getDealingList({ storeId: this.storeId, pageIndex, pageSize, ...filter }, (...page) => {
        if (page[0] && this.alive && filter === this.list.query) this.setState({ totals: page[1].totals });
        answer(...page);
      }),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '往来对账', totals: {}, isDealingPay: !this.isSupplier };
  }

  override _componentDidMount() {
    this.refresh();
    this.onReturn(() => this.refresh());
  }

  override refresh = () => {
    if (!this.alive) return;
    this.loadRights();
    this.list.refresh();
  };

  private loadRights() {
    if (!this.isSupplier) return;
    const { fkFlag, fkId, token } = Authorize.getEntity();
    const taken = this.latest('rights', (_: unknown) =>
      this.setState({ isDealingPay: wholesale.canOperate('XS_DD_SK') }),
    );
    Setting.Wholesale.authorityConfig(taken, true, fkFlag, fkId, token);
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: () => void) => {
    if (isReload) this.loadRights();
    this.list.loadPage(isReload, isHeader, done);
  };

  private openFilter = () => {
    const key = Overlay.show(
      <Overlay.PullView side="right">
        <DealingFilterPanel
          filter={this.list.query}
          onFilter={(filter) => {
            Overlay.hide(key);
            this.list.refresh(filter);
          }}
        />
      </Overlay.PullView>,
    );
  };

  private pay = () =>
    this.isSupplier
      ? NavigateHelper.navigate('SupplierDealingPay', { storeId: this.storeId, refresh: this.refresh })
      : NavigateHelper.navigate('Arrears');

  private renderHeader() {
    const { totals } = this.state;
    const names = NAMES[this.isSupplier ? 'supplier' : 'store'];
    return (
      <View style={styles.top}>
        <UnderHead>
          <Card>
            <AmountBoxes
              amounts={[totals.Amount0, totals.Amount1, totals.Amount2].map((amount, at) => [
                `${names[at]}金额`,
                num(amount),
              ])}
            />
            <ListRow
              title="点击查看线下往来"
              bottomSeparator="none"
              onPress={() => NavigateHelper.navigate('StoreDealingErp', { storeId: this.storeId })}
            />
          </Card>
        </UnderHead>
      </View>
    );
  }

  private renderBill = ({ item }: { item: DealingRow }) => {
    const [first, last] = [toFloat(item.Amount0), toFloat(item.Amount2)];
    const sides = this.isSupplier ? { amount: first, payAmount: last } : { payAmount: first, amount: last };
    return (
      <DealingItem
        mode={this.isSupplier ? 'default' : 'order'}
        orderNumber={item.OddNumber}
        typeText={typeText(item.Type)}
        preAmount={toFloat(item.Amount1)}
        {...sides}
      />
    );
  };

  override _render() {
    const { totals, isDealingPay } = this.state;
    const { rows, refreshStatus } = this.list.state;
    const balance = toFloat(num(totals.Amount0) - num(totals.Amount1) - num(totals.Amount2));
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead title="往来余额" text={amountText(balance)}>
          <Touch reach={12} onPress={this.openFilter} style={styles.filter}>
            <Icon icon="filter" size={18} color={theme.textInverse} />
            <Label type="white" text="筛选" />
          </Touch>
        </BalanceHead>
        <RefreshListView
          data={rows}
          refreshStatus={refreshStatus}
          loadPage={this.loadPage}
          emptyText="暂无往来单据"
          renderHeader={this.renderHeader()}
          renderItem={this.renderBill}
        />
        {isDealingPay ? (
          <FootBar>
            <Button type="primary" size="lg" title={this.isSupplier ? '去收款' : '去付款'} onPress={this.pay} />
          </FootBar>
        ) : null}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    filter: { flexDirection: 'row', alignItems: 'center', gap: 4, alignSelf: 'flex-start' },
    top: { padding: theme.cardGap },
  }),
);
