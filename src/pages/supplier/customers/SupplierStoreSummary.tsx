import { ScrollView, StyleSheet, View } from 'react-native';
import { ClerkCustomer } from '@/components/customers/ClerkCustomer';
import { callCustomer, showCustomerPlace } from '@/components/customers/reach';
import { VisitBody } from '@/components/customers/VisitBody';
import { Price } from '@/components/goods/Price';
import { FuncSec, type MenuEntry } from '@/components/site/FuncSec';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { present } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';
import { formatFloat } from '@/core/utils/numbers';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { Customer } from '@/models/customers/customer';
import { ClerkService, type LatestDeeds, type MonthFigures } from '@/services/customers/clerk';
import { isClerk } from '@/services/identity';
import { orderState } from './latestOrder';

interface State extends FrameState {
  customer?: Customer;
  counts: { DeliveryCount?: number; ReceivablesCount?: number };
  month: string;
  /** Of the month, once they have been read. */
  figures?: MonthFigures;
  latest: LatestDeeds;
}

const may = (code: string) => wholesale.canOperate(code);

/** One customer at a glance, with all that can be done for it. */
export default class SupplierStoreSummary extends BasePage<State> {
  private storeId = Number(this.getNavigationParams<'SupplierStoreSummary'>().storeId) || 0;

  override state: State = {
    pageTitle: '客户概况',
    menuRightIcon: 'icon_detail',
    counts: {},
    month: formatDate(present(), 'yyyy-MM'),
    latest: {},
  };

  override _componentDidMount() {
    this.refresh();
    this.keepFresh();
  }

  override refresh() {
    const { storeId } = this;
    this.load(
      (done) => ClerkService.getStoreInfo(storeId, done),
      (customer: Customer) => this.setState({ customer }),
      (message) => message || '获取客户信息失败！',
    );
    ClerkService.getStoreLast(
      storeId,
      this.latest('deeds', (ok, latest) => ok && this.setState({ latest })),
    );
    this.loadFigures(this.state.month);
    this.withRights(() => {
      this.redraw();
      this.loadCounts();
    });
  }

  private loadCounts() {
    if (!may('YD_M_SH') && !may('XS_DD_SK')) return;
    ClerkService.getStoreOrderCount(
      this.storeId,
      this.latest('counts', (ok, counts) => ok && this.setState({ counts })),
    );
  }

  private loadFigures(month: string) {
    ClerkService.getStoreStatistics(
      this.storeId,
      month,
      this.latest('figures', (ok, answer) => {
        if (ok) this.setState({ figures: answer });
        // Until the customer has been read, the page says why not.
        else if (this.state.customer) Toast.outdated(answer);
      }),
    );
  }

  private chooseMonth = (month: string) => {
    if (month === this.state.month) return;
    this.setState({ month, figures: undefined });
    this.loadFigures(month);
  };

  override onRightPress() {
    NavigateHelper.navigate('SupplierStoreDetail', { storeId: this.storeId, refresh: this.refreshAll });
  }

  private ids() {
    const { customer } = this.state;
    const [id, name] = [customer?.id || this.storeId, customer?.name ?? ''];
    return { storeId: id, storeName: name, buyerId: id, buyerName: name, refresh: this.refreshAll };
  }

  private openOrders = (dateTime?: string) =>
    may('YD_M_OV') && NavigateHelper.navigate('SupplierOrderList', { ...this.ids(), dateTime });

  private openReturns = () => may('YD_M_TH') && NavigateHelper.navigate('SupplierRetreatList', this.ids());

  private renderHead(customer: Customer) {
    const { id: storeId, name, longitude, latitude, responsible, phone } = customer;
    const place = customer.province + customer.city + customer.area + customer.address;
    const edit = () => NavigateHelper.navigate('SupplierStoreAdd', { storeId, refresh: this.refreshAll });
    return (
      <ClerkCustomer
        type="detail"
        company={name}
        levelName={customer.levelName}
        typeName={customer.typeName}
        tagName={customer.tagName}
        showTag={isOn(wholesale.authorityConfig.function?.CustomTag)}
        name={responsible}
        phone={phone}
        addr={place}
        phonePress={() => callCustomer(phone)}
        locPress={() => showCustomerPlace(responsible, longitude, latitude, place)}
        onPress={may('KH_LB_XG') ? edit : undefined}
        style={styles.head}
      />
    );
  }

  private renderMenu() {
    const { counts } = this.state;
    const linkParameter = this.ids();
    const entries: MenuEntry[] = [
      { title: '开单', icon: 'icon_retail', link: 'SupplierRetailMain', linkParameter, show: may('YD_M_KD') },
      { title: '退货', icon: 'icon_retreat', link: 'SupplierRetreatApply', linkParameter, show: may('XS_TH_XST') },
      {
        title: '送货',
        icon: 'icon_send',
        link: 'SupplierSendList',
        linkParameter,
        show: may('YD_M_SH'),
        dot: counts.DeliveryCount,
      },
      {
        title: '收款',
        icon: 'icon_receivables',
        link: 'SupplierReceivableList',
        linkParameter,
        dot: counts.ReceivablesCount,
        show: may('XS_DD_SK'),
      },
      {
        title: '拜访',
        icon: 'icon_callon',
        link: 'SupplierVisitAdd',
        linkParameter,
        show: may('YD_M_BF') && isClerk(),
      },
      { title: '往来', icon: 'icon_dealing', link: 'StoreDealingMain', linkParameter, show: may('YD_M_WL') },
    ];
    const count = entries.filter(({ show }) => show).length;
    return <FuncSec hasTitle={false} columns={count > 5 ? 3 : count} style={styles.menu} itemSource={entries} />;
  }

  private renderFigures() {
    const { month, figures } = this.state;
    const count = (field: keyof MonthFigures) => (figures ? (figures[field] ?? 0) : '-');
    const money = (field: keyof MonthFigures) => (figures ? formatFloat(figures[field] ?? 0, 2) : '-');
    const orders = () => this.openOrders(month);
    return (
      <Card
        title={
          <View style={pageStyles.pair}>
            <DateSelect type="month" currentDate={month} placeholder="请选择时间" onChanged={this.chooseMonth} />
            <Icon icon="calendar-line" size={18} color={theme.textSecond} />
          </View>
        }
      >
        <View style={styles.figures}>
          {(
            [
              ['订单数（笔）', count('OrderCount'), orders],
              ['进货总额（元）', money('TotalPayables'), orders],
              ['退换货（笔）', count('RetreatCount'), this.openReturns],
              ['退款总额（元）', money('RetreatTotalPayables'), this.openReturns],
            ] as const
          ).map(([name, value, press]) => (
            <Touch key={name} role="link" style={styles.figure} onPress={press}>
              <Figure text={value} />
              <Label type="gray" size="sm" text={name} />
            </Touch>
          ))}
        </View>
      </Card>
    );
  }

  private renderOrder() {
    const { Order: order } = this.state.latest;
    if (!order?.OddNumber || !may('YD_M_OV')) return null;
    const [state, tone] = orderState(order);
    const { Payables, PayableIntegral, DeductionIntegral, PayName } = order;
    return (
      <Card
        title={
          <View style={pageStyles.line}>
            <Label role="heading" size="lg" bold text="最近一次下单" />
            {state ? <Tag text={state} tone={tone} /> : null}
          </View>
        }
        more="查看所有订单"
        onMore={() => this.openOrders()}
      >
        <Facts>
          <Fact wide name="订单编号" value={order.OddNumber} />
          <Fact name="下单时间" value={order.AddTime} />
          <Fact
            name="订单金额"
            value={
              <View style={styles.amount}>
                <Price price={Payables} grade={PayableIntegral} diGrade={DeductionIntegral} enableZero />
                <Label type="gray" size="sm" text={PayName} />
              </View>
            }
          />
        </Facts>
      </Card>
    );
  }

  private renderVisit() {
    const { Record: visit } = this.state.latest;
    if (!visit?.AddTime || !may('YD_M_BF')) return null;
    const all = () => NavigateHelper.navigate('SupplierVisitList', this.ids());
    return (
      <Card inside title="最近一次拜访" more="查看所有拜访" onMore={all}>
        <VisitBody visit={visit} />
      </Card>
    );
  }

  override _render() {
    const { customer } = this.state;
    if (!customer) return null;
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        {this.renderHead(customer)}
        {this.renderMenu()}
        {this.renderFigures()}
        {this.renderOrder()}
        {this.renderVisit()}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  head: { borderRadius: theme.cardRadius, overflow: 'hidden' },
  menu: { paddingTop: 8 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', paddingBottom: 8 },
  figure: { width: '50%', alignItems: 'center', gap: 2, paddingVertical: 10 },
  amount: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: 8 },
});
