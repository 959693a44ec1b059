import { AppState, ScrollView, StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { type Answer, type Done, isLost, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { flags } from '@/core/context/flags';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { NoData } from '@/kit/lists/NoData';
import { Placeholder } from '@/kit/lists/Placeholder';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { WeChat } from '@/platform/wechat';
import { isClerk } from '@/services/identity';
import { type AppliedPayment, type PayMethod, PaymentService } from '@/services/payment/payment';
import { Counter } from './counter';
import { askToLeave, homeName, homeRoute } from './leaving';
import { MethodRow, type PayCode } from './MethodRow';
import { byCode, covers, dueOf, isPayable, leftOf, offeredMethods, PayKind } from './methods';
import { ResultWatch } from './resultWatch';
import { showEwmShadow } from './showEwmShadow';
import type { End, Till } from './till';
import { Wallets } from './wallets';

const UNREAD = '获取支付方式失败';
const NO_METHODS = '平台暂未开通支付功能，请联系平台管理员解决';

interface State extends FrameState, PayCode {
  record: AppliedPayment | null;
  /** Why there is no record. */
  fault: string;
  payments: PayMethod[];
  selected?: PayMethod;
  /** A payment is being asked for or awaited. */
  isExcuting: boolean;
}

/** The cashier: whatever is to be paid or collected in the app is paid here. */
export default class TradePay extends BasePage<State> implements Till {
  readonly recordToken = this.getNavigationParams<'TradePay'>().recordToken ?? '';
  siteName = '';
  isCompletedPay = false;
  private isPaid = false;
  /** Money may have moved unseen: the record is asked before more is taken. */
  private isInDoubt = false;
  /** What is paid by now may be what was sent from here. */
  private isSent = false;
  private onlyCode = latest();
  private onlyRecord = latest();
  private sheets = new Set<() => void>();
  private endWeChat = () => {};

  private watch = new ResultWatch({
    recordToken: this.recordToken,
    waitingText: () => (isPayable(this.state.record) ? '等待支付结果' : '等待收款结果'),
    changed: (isExcuting) => this.alive && this.setState({ isExcuting }),
    paid: () => this.goSuccess(),
    homeName,
    leave: () => this.leave(homeRoute()),
  });

  private counter = new Counter(this);
  private wallets = new Wallets(this);
  /** From the press until the wallet has answered. */
  private visit = this.writeAction();

  constructor(props: PageProps) {
    super(props);
    const empty = { record: null, fault: '', payments: [], isExcuting: false, codeText: '', codeErrorText: '' };
    this.state = { pageTitle: '收银台', ...empty };
  }

  override _componentDidMount() {
    this.initialize();
    void WeChat.registerApp(ApiConfig.wxAppId, ApiConfig.universalLink);
    // A web page above this one may use WeChat too.
    this.endWeChat = WeChat.onReply((reply) => this.isOnTop() && this.wallets.heard(reply));
    this.onReturn(() => {
      // Another cashier above may have taken this payment.
      this.doubt();
      // A browser hears nothing from a wallet's page that lies on another domain.
      if (this.state.selected?.KindId !== PayKind.enterprise) return;
      PaymentService.monitorPay(this.recordToken, (isPaid) => isPaid && this.goSuccess());
    });
    // Who comes back from a wallet that keeps silent can go on.
    const app = AppState.addEventListener('change', (now) => now === 'active' && this.visit.reset());
    this.ends.push(() => app.remove());
  }

  override _componentWillUnmount() {
    this.isCompletedPay = true;
    this.watch.clearPayTaskTimer();
    this.endWeChat();
    this.closeSheets();
  }

  // ---- the payment and its methods

  initialize = () => {
    this.setState({ fault: '' });
    const done = this.onlyRecord<AppliedPayment>((ok, answer) => {
      if (this.isCompletedPay) return;
      if (ok) this.fill(answer);
      else this.setState({ fault: reasonOf(answer) || UNREAD });
    });
    this.withSettings(({ SiteName }) => {
      this.siteName = SiteName;
      PaymentService.getPayments(this.recordToken, done);
    });
  };

  private fill(record: AppliedPayment) {
    this.show(record, ({ selected, payments }) => {
      if (byCode(selected)) this.getRqCodeText();
      else if (record.PayTypeId === 2 && payments.length === 1) this.start(true);
    });
  }

  private show(record: AppliedPayment, next: (now: State) => void) {
    const payments = offeredMethods(record.Data, { isAlone: flags.isAlone, isClerk: isClerk() });
    const chosen = this.state.selected?.PayId;
    const selected = payments.find(({ PayId }) => PayId === chosen) ?? payments[0];
    this.setState({ record, payments, selected }, () => next(this.state));
  }

  /** Whether what stands here is due: an order may be cancelled, changed or paid elsewhere meanwhile. */
  private askDue = (done: Done<null>): void =>
    PaymentService.isPaid(this.recordToken, (ok, answer) => {
      if (!ok) done(false, answer);
      else if (!answer) this.renew(done);
      else if (this.isSent || isPayable(this.state.record) || byCode(this.state.selected)) this.goSuccess();
      else {
        done(false, '');
        this.tellPaid();
      }
    });

  /** Whoever has taken money by hand gives it back: the customer has paid by himself. */
  private tellPaid() {
    this.closeSheets();
    ask({
      title: '该单据已付款',
      text: '本次收款未入账，请勿重复收取款项。',
      buttons: [{ text: '查看付款结果', main: true, press: () => this.goSuccess() }],
    });
  }

  renew(done: Done<null> = () => {}): void {
    PaymentService.getPayments(this.recordToken, (ok, answer) => {
      if (this.isCompletedPay) return;
      if (!ok && (isLost(answer) || !answer)) return done(false, answer);
      if (!ok) {
        this.end(reasonOf(answer) || UNREAD);
        return done(false, '');
      }
      const { record } = this.state;
      const isSame = dueOf(answer) === dueOf(record);
      // They name the former amounts.
      if (!isSame || leftOf(answer) !== leftOf(record)) this.closeSheets();
      this.show(answer, () => (isSame ? done(true, null) : done(false, '应付金额已变化，请核对后再支付')));
    });
  }

  /** What was paid or cancelled elsewhere is not offered any more: the page says why. */
  private end(fault: string) {
    this.closeSheets();
    this.setState({ record: null, payments: [], fault });
  }

  private closeSheets() {
    for (const close of this.sheets) close();
    this.sheets.clear();
  }

  getRqCodeText() {
    this.setState({ codeText: '', codeErrorText: '' });
    const fail = (why: string) => this.setState({ codeErrorText: reasonOf(why) || '获取失败，请点击重试' });
    const heard = (...[ok, answer]: Answer<string | null>) => {
      if (this.isCompletedPay) return;
      if (!ok) return fail(answer);
      this.doubt();
      this.setState({ codeText: answer ?? '' });
    };
    this.askDue(
      this.onlyCode((ok, why) => {
        if (!ok) return fail(why);
        PaymentService.getCodeText(this.recordToken, this.state.selected?.PayId ?? 0, this.onlyCode(heard));
      }),
    );
  }

  private get isBusy() {
    return this.state.isExcuting || this.visit.running;
  }

  onSelect = (selected: PayMethod) => {
    if (this.isBusy) return void Toast.message('支付请求中，请稍候');
    this.onlyCode.cancel();
    this.setState({ selected }, () => (byCode(selected) ? this.getRqCodeText() : this.start(false)));
  };

  onPay = () => {
    if (!this.state.payments.length) Toast.error(this.state.fault || NO_METHODS, 3);
    else if (this.isBusy) Toast.message('支付请求中，请勿重复点击');
    else this.start(true);
  };

  /** What a tap on a method starts, and what only the button does (`isPressed`). */
  private start(isPressed: boolean) {
    const { record, selected } = this.state;
    if (!record || !selected) return;
    const { KindId } = selected;
    if (KindId === PayKind.balance || KindId === PayKind.credit) {
      if (covers(selected, record)) this.counter.askPassword();
      else if (isPressed) this.whileDue(() => this.payLate(selected));
    } else if (KindId === PayKind.cash) this.counter.showCashPay();
    else if (KindId === PayKind.card) this.counter.showOfflinePay('刷卡确认');
    else if (KindId === PayKind.offline) this.counter.showOfflinePay('线下付款确认');
    else if (KindId === PayKind.remit) this.counter.getRemitPay();
    else if (isPressed) {
      this.visit.run((end) => {
        const over = () => end(false);
        this.whileDue(() => void this.wallets.open(selected).finally(over), over);
      });
    }
  }

  /** What was too little may have been topped up on another device. */
  private payLate(selected: PayMethod) {
    const { record } = this.state;
    if (record && covers(selected, record)) this.counter.askPassword();
    else Toast.message(selected.KindId === PayKind.balance ? '预存款可用余额不足' : '授信可用额度不足');
  }

  // ---- requests

  /** A question to the server on the way to a payment; meanwhile no other one starts. */
  askServer<T>(load: (done: Done<T>) => void, next: (content: T) => void, words = '', end?: End) {
    this.setState({ isExcuting: true });
    load((...answer) => {
      if (this.isCompletedPay) return;
      this.setState({ isExcuting: false }, () => {
        if (answer[0]) return next(answer[1]);
        end?.(false);
        if (answer[1]) Toast.error(words + reasonOf(answer[1]) || answer[1], 2);
      });
    });
  }

  whileDue(next: () => void, end?: End) {
    this.askServer(this.askDue, next, '', end);
  }

  /** An earlier attempt may have been paid after all: then nothing more is taken. */
  unlessPaid(next: () => void, end?: End) {
    if (this.isInDoubt || !isPayable(this.state.record)) this.whileDue(next, end);
    else next();
  }

  doubt() {
    this.isInDoubt = true;
  }

  startPaying() {
    this.isSent = true;
    this.setState({ isExcuting: true });
    this.watch.showLoadingOverlay();
  }

  stopPaying() {
    this.isSent = false;
    this.watch.clearPayTaskTimer();
  }

  follow(isPaid = false) {
    if (!this.isCompletedPay) this.watch.onMonitorPay(isPaid ? 0 : undefined);
  }

  changeRecord(part: AppliedPayment) {
    if (!this.isCompletedPay) this.setState(({ record }) => ({ record: { ...record, ...part } }));
  }

  keep(close: (() => void) | undefined) {
    if (close) this.sheets.add(close);
  }

  // ---- the end

  private leave(...link: PageLink) {
    if (this.isCompletedPay) return;
    this.isCompletedPay = true;
    this.watch.clearPayTaskTimer();
    if (this.isOnTop()) this.goToBack();
    else this.goFromBeneath();
    NavigateHelper.follow(link);
  }

  /** A notice may have opened a page above this one while the payment was awaited: that page stays. */
  private goFromBeneath() {
    const { navigation, route } = this.props;
    navigation?.dispatch({ type: 'GO_BACK', source: route?.key, target: navigation.getState().key });
  }

  /** Every payment that has come through ends here, once. */
  goSuccess(isRemitted = false) {
    this.isPaid = true;
    const ways = { refresh: this.refreshAll, callback: () => this.goToBack() };
    this.leave('TradeSuccess', { recordToken: this.recordToken, isRemitted, ...ways });
  }

  tellLate: Done<unknown> = (ok, answer) => {
    // The result page has told it.
    if (this.isPaid) return;
    this.refreshNavigation();
    if (ok) Toast.success(isPayable(this.state.record) ? '支付成功' : '收款成功', 2);
    // Without a reply it is neither done nor failed.
    else if (answer) (isLost(answer) ? Toast.message : Toast.error)(answer, 3);
  };

  protected override detour() {
    return this.askToLeave;
  }

  private askToLeave = () => {
    const takeBack = askToLeave((...link) => this.leave(...link));
    this.keep(takeBack);
    // Who has paid by the code, or in a wallet that kept silent, sees the result instead.
    if (!this.isInDoubt) return;
    PaymentService.monitorPay(this.recordToken, (isPaid) => {
      if (!isPaid || this.isCompletedPay) return;
      takeBack();
      this.goSuccess();
    });
  };

  private toRecharge = () => this.leave('Recharge');

  // ---- the page

  private renderMethods() {
    const { record, fault, payments, selected, codeText, codeErrorText } = this.state;
    if (fault) return <Placeholder state="failed" text={fault} again={this.initialize} />;
    if (!record) return <NoData text="支付方式，加载中..." />;
    if (!payments.length) return <NoData text={NO_METHODS} />;
    return (
      <View role="radiogroup" style={styles.list}>
        {payments.map((method, at) => (
          <MethodRow
            key={method.PayId}
            method={method}
            record={record}
            isLast={at === payments.length - 1}
            isSelected={method.PayId === selected?.PayId}
            codeText={codeText}
            codeErrorText={codeErrorText}
            onSelect={() => this.onSelect(method)}
            onRecharge={this.toRecharge}
          />
        ))}
      </View>
    );
  }

  override _render() {
    const { isBusy } = this;
    const { record, fault, selected } = this.state;
    const isPayer = !record || isPayable(record);
    const idle = isPayer ? '立即支付' : '立即收款';
    const busy = isPayer ? '支付中...' : '收款中...';
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <View style={styles.head}>
            <Label type="gray">
              应付金额：
              <Figure type="danger" size="hero" text={record ? amountText(dueOf(record)) : '--'} />
            </Label>
            <Label type="gray" size="sm" number text={`支付单号：${record?.TradeNumber ?? ''}`} />
          </View>
          <Touch onPress={() => this.keep(showEwmShadow())} style={styles.title}>
            <Label type="gray" size="sm" text="支付方式" />
          </Touch>
          {this.renderMethods()}
        </ScrollView>
        {byCode(selected) ? null : (
          <View style={[pageStyles.footerOrder, styles.footer]}>
            <Label text={isPayer ? '实付：' : '应收：'} />
            <View style={pageStyles.flex1}>{record ? <Price price={dueOf(record)} size="xl" /> : null}</View>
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
