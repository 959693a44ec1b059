import { AppState, ScrollView, StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { Price } from '@/components/goods/Price';
import { ApiConfig } from '@/core/config/apiConfig';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { NoData } from '@/kit/lists/NoData';
import { Placeholder } from '@/kit/lists/Placeholder';
import { topLayer } from '@/kit/overlays/layers';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { PaidBy } from '@/models/orders/orderStates';
import { WeChat } from '@/platform/wechat';
import type { PayMethod } from '@/services/payment/payment';
import { askToLeave } from './askToLeave';
import { MethodRow } from './MethodRow';
import { byCode, dueOf, isPayable } from './methods';
import { PayCode } from './payCode';
import { showWeChatCode } from './showWeChatCode';
import { Till } from './till';
import { Wallets } from './wallets';
import { waysToPay } from './ways';

const NO_METHODS = '平台暂未开通支付功能，请联系平台管理员解决';

/** The cashier: whatever is to be paid or collected in the app is paid here. */
export default class TradePay extends BasePage {
  private till = new Till(this.getNavigationParams<'TradePay'>().recordToken ?? '', {
    redraw: this.redraw,
    loaded: () => this.begin(),
    goOn: (...link) => this.goOn(...link),
    showResult: (isRemitted) => this.showResult(isRemitted),
    renewBeneath: () => this.refreshNavigation(),
  });
  private code = new PayCode(this.till, this.redraw);
  private wallets = new Wallets(this.till);
  private wayOf = waysToPay(this.till, this.code, this.wallets);

  override state = { pageTitle: '收银台' };

  override _componentDidMount() {
    this.initialize();
    void WeChat.registerApp(ApiConfig.wxAppId, ApiConfig.universalLink);
    // A web page that is open above this one may use WeChat too: then the reply is not for us.
    this.ends.push(WeChat.onReply((reply) => this.isOnTop() && this.wallets.heard(reply)));
    this.onReturn(() => {
      const { till } = this;
      // The user may have paid in another cashier page that was open above this one.
      till.isInDoubt = true;
      if (till.selected && this.wayOf(till.selected).isPage) till.look();
    });
    const app = AppState.addEventListener('change', (now) => now === 'active' && this.till.leaveWallet());
    this.ends.push(() => app.remove());
  }

  override _componentWillUnmount() {
    this.till.close();
  }

  private initialize = () => this.withSettings(this.till.load);

  /** Loads the QR code if that is chosen. If there is only one way to pay, it starts by itself, but over nothing else. */
  private begin() {
    const { record, methods, selected } = this.till;
    const isOnly = record?.PayTypeId === PaidBy.online && methods.length === 1 && !topLayer();
    if (selected && (byCode(selected) || isOnly)) this.wayOf(selected).pay(selected);
  }

  onSelect = (method: PayMethod) => {
    if (this.till.isBusy) return void Toast.message('支付请求中，请稍候');
    this.code.drop();
    this.till.choose(method);
    this.wayOf(method).tap?.(method);
  };

  onPay = () => {
    const { selected, fault, isBusy } = this.till;
    if (fault || !selected) Toast.error(fault || NO_METHODS, 3);
    else if (isBusy) Toast.message('支付请求中，请勿重复点击');
    else this.wayOf(selected).pay(selected);
  };

  // ---- ways on

  private goOn(...link: PageLink) {
    if (this.isOnTop()) this.goToBack();
    else this.goFromBeneath();
    NavigateHelper.follow(link);
  }

  /** A notification has opened another page above the cashier: only the cashier is closed, that page stays open. */
  private goFromBeneath() {
    const { navigation, route } = this.props;
    navigation?.dispatch({ type: 'GO_BACK', source: route?.key, target: navigation.getState().key });
  }

  private showResult(isRemitted: boolean) {
    const ways = { refresh: this.refreshAll, callback: () => this.goToBack() };
    this.goOn('TradeSuccess', { recordToken: this.till.recordToken, isRemitted, ...ways });
  }

  protected override detour() {
    return this.askToLeave;
  }

  private askToLeave = () => {
    const { till } = this;
    till.keep(askToLeave(till.leave));
    // The user may have paid already, by the QR code or in a wallet that has not answered: then the result opens
    // instead.
    if (till.isInDoubt) till.look();
  };

  // ---- the page

  private renderMethods() {
    const { record, fault, methods, selected } = this.till;
    if (fault) return <Placeholder state="failed" text={fault} again={this.initialize} />;
    if (!record) return <NoData text="支付方式，加载中..." />;
    if (!methods.length) return <NoData text={NO_METHODS} />;
    return (
      <View role="radiogroup" style={styles.list}>
        {methods.map((method, at) => (
          <MethodRow
            key={method.PayId}
            method={method}
            way={this.wayOf(method)}
            record={record}
            code={this.code}
            isLast={at === methods.length - 1}
            isSelected={method.PayId === selected?.PayId}
            onSelect={() => this.onSelect(method)}
            onFillUp={this.till.leave}
          />
        ))}
      </View>
    );
  }

  override _render() {
    const { record, fault, selected, isBusy } = this.till;
    const isPayer = !record || isPayable(record);
    const idle = isPayer ? '立即支付' : '立即收款';
    const busy = isPayer ? '支付中...' : '收款中...';
    return (
      <View style={pageStyles.flex1}>
        <CustomerLine name={this.getNavigationParams<'TradePay'>().customer} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <View style={styles.head}>
            <Label type="gray">
              应付金额：
              <Figure type="danger" size="hero" text={record ? amountText(dueOf(record)) : '--'} />
            </Label>
            <Label type="gray" size="sm" number text={`支付单号：${record?.TradeNumber ?? ''}`} />
          </View>
          <Touch onPress={() => this.till.keep(showWeChatCode())} style={styles.title}>
            <Label type="gray" size="sm" text="支付方式" />
          </Touch>
          {this.renderMethods()}
        </ScrollView>
        {byCode(selected) ? null : (
          <View style={[pageStyles.footerOrder, styles.footer]}>
            <View style={pageStyles.footerDue}>
              <Label text={isPayer ? '实付：' : '应收：'} />
              {record ? <Price price={dueOf(record)} size="xl" /> : null}
            </View>
            <Button
              size="lg"
              type="primary"
              title={isBusy ? busy : idle}
              disabled={(!record && !fault) || isBusy}
              onPress={this.onPay}
              style={styles.pay}
            />
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  body: { flexGrow: 1, padding: theme.cardGap },
  head: { alignItems: 'center', gap: 4, padding: 20, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  title: { minHeight: theme.touchSize, justifyContent: 'center', paddingHorizontal: theme.cardPadding },
  list: { paddingHorizontal: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  footer: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: theme.cardPadding, paddingTop: 8 },
  pay: { minWidth: 116, marginBottom: 8 },
});
