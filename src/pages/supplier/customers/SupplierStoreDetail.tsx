import { ScrollView, StyleSheet, View } from 'react-native';
import { reasonOf } from '@/core/answer';
import { mayBeDone } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { CustomerDetail, CustomerHead } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { AddressesTab } from './AddressesTab';
import { AnalysisTab } from './AnalysisTab';
import { ContactsTab } from './ContactsTab';
import { CustomerHeader } from './CustomerHeader';
import { DetailsTab } from './DetailsTab';
import { FinanceTab } from './FinanceTab';
import { FollowTab } from './FollowTab';
import { CartTab, GoodsTab, OrdersTab } from './GoodsTab';

const TABS = [
  ...['详细资料', '联系人', '收货地址', '客户分析', '成交商品'],
  ...['购物车', '销售订单', '跟进记录', '财务信息'],
];
const [DETAILS, CONTACTS, ADDRESSES, ANALYSIS] = [0, 1, 2, 3];

interface State extends FrameState {
  head?: CustomerHead;
  detail?: CustomerDetail;
  refusal: string;
  tab: number;
  /** By tab: how often it has been opened or written to; each time it loads anew. Those never opened are not drawn. */
  stamps: Record<number, number>;
}

/** Everything about one customer. */
export default class SupplierStoreDetail extends BasePage<State> {
  private storeId = Number(this.getNavigationParams<'SupplierStoreDetail'>().storeId) || 0;
  private binding = this.writeAction();

  override state: State = { pageTitle: '客户详情', refusal: '', tab: DETAILS, stamps: {} };

  override _componentDidMount() {
    // The others have no periods, and would go back to their first page.
    this.onNewDay(() => this.state.tab === ANALYSIS && this.reload(ANALYSIS));
    this.refresh();
  }

  override refresh() {
    this.load(
      (done) => SupplierStoreService.getStoreInfo(this.storeId, done),
      (head: CustomerHead) => this.setState({ head }),
    );
    this.loadDetail();
    const { tab } = this.state;
    if (tab !== DETAILS) this.reload(tab);
  }

  private loadDetail = () =>
    SupplierStoreService.getStoreDetail(
      this.storeId,
      this.latest('detail', (ok, answer) => {
        if (ok) this.setState({ detail: answer, refusal: '' });
        else if (this.state.detail) Toast.outdated(answer);
        else this.setState({ refusal: reasonOf(answer) || '加载失败' });
      }),
    );

  /** The details tell when staff last dealt with the customer. */
  private readHead = () =>
    SupplierStoreService.getStoreInfo(
      this.storeId,
      this.latest('head', (ok, head) => ok && this.setState({ head })),
    );

  private edit = () =>
    NavigateHelper.navigate('SupplierStoreAdd', { storeId: this.storeId, passed: 1, refresh: this.refreshAll });

  private show = (tab: number) => {
    this.setState({ tab });
    if (tab !== DETAILS) this.reload(tab);
    else if (!this.state.detail) this.loadDetail();
  };

  private reload = (tab: number) =>
    this.alive && this.setState(({ stamps }) => ({ stamps: { ...stamps, [tab]: (stamps[tab] ?? 0) + 1 } }));

  private bind = (wxUserId: number) =>
    this.commit(
      this.binding,
      // Bound twice it is the same contact.
      (done) => SupplierStoreService.bindWXUserContact(this.storeId, wxUserId, mayBeDone(done)),
      { success: '添加成功', stays: true, again: true },
    );

  private renderFooter() {
    const { storeId } = this;
    if (this.state.tab === CONTACTS) {
      const refresh = () => this.reload(CONTACTS);
      const add = () => NavigateHelper.navigate('StoreContactAdd', { storeId, refresh });
      const find = () => NavigateHelper.navigate('WXUserList', { storeId, callback: this.bind });
      return (
        <FootBar>
          <Button type="secondary" size="lg" title="从微信联系人添加" style={styles.long} onPress={find} />
          <Button type="primary" size="lg" title="新增联系人" onPress={add} />
        </FootBar>
      );
    }
    if (this.state.tab !== ADDRESSES) return null;
    const refresh = () => this.reload(ADDRESSES);
    const add = () => NavigateHelper.navigate('AddressAdd', { fkId: storeId, fkFlag: 1, refresh });
    return (
      <FootBar>
        <Button type="primary" size="lg" title="新增收货地址" onPress={add} />
      </FootBar>
    );
  }

  private renderDetails(head: CustomerHead) {
    const { detail, refusal } = this.state;
    if (detail) return <DetailsTab head={head} detail={detail} />;
    if (refusal) return <Placeholder state="failed" text={refusal} again={this.loadDetail} />;
    return <Placeholder state="loading" shape="cards" />;
  }

  override _render() {
    const { head, tab, stamps } = this.state;
    if (!head) return null;
    const { storeId } = this;
    const tabs = [
      () => this.renderDetails(head),
      (stamp: number) => <ContactsTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => <AddressesTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => <AnalysisTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => <GoodsTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => <CartTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => <OrdersTab storeId={storeId} stamp={stamp} />,
      (stamp: number) => (
        <FollowTab storeId={storeId} storeName={head.name ?? ''} stamp={stamp} added={this.readHead} />
      ),
      (stamp: number) => <FinanceTab storeId={storeId} stamp={stamp} />,
    ];
    return (
      <>
        <ScrollView style={pageStyles.flex1} stickyHeaderIndices={[1]} keyboardShouldPersistTaps="handled">
          <CustomerHeader head={head} edit={this.edit} />
          <SegmentedBar justifyItem="scrollable" activeIndex={tab} onChange={this.show}>
            {TABS.map((title) => (
              <SegmentedBar.Item key={title} title={title} />
            ))}
          </SegmentedBar>
          <View>
            {tabs.map((render, at) =>
              at === DETAILS || stamps[at] ? (
                <View key={TABS[at]} style={at === tab ? pageStyles.cards : styles.hidden}>
                  {render(stamps[at])}
                </View>
              ) : null,
            )}
          </View>
        </ScrollView>
        {this.renderFooter()}
      </>
    );
  }
}

const styles = StyleSheet.create({
  hidden: { display: 'none' },
  // Leaves the text whole on a narrow phone.
  long: { paddingHorizontal: 8 },
});
