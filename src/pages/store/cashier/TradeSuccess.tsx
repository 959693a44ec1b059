import type { ComponentProps } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { isLost, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { pushCommander } from '@/core/events';
import { afterPress } from '@/core/flow/afterPress';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { PaidBy } from '@/models/orders/orderStates';
import { AuthorizeService } from '@/services/account/authorize';
import { PaymentService, type PayRecord } from '@/services/payment/payment';
import { askToLeave, homeName, homeRoute } from './askToLeave';
import { readResult } from './result';

interface State extends FrameState {
  record: PayRecord | null;
  /** Why there is no record. */
  fault: string;
}

/** The page that shows what the store has paid for, by sponsor type. There is none for repayments of credit. */
type FollowUp = readonly [title: string, route: 'Recharge' | 'Group' | 'Presale' | 'OrderList'];
const FOLLOW_UPS: Record<number, FollowUp | undefined> = {
  1: ['查看预存款', 'Recharge'],
  4: undefined,
  14: ['我的拼团', 'Group'],
  15: ['我的预售', 'Presale'],
};

/** The result could not be loaded. That is not shown as a failure: it may be paid, and the user must not pay twice. */
const UNREAD = '暂未收到处理结果，请勿重复下单或支付';

/** How a payment ended, or an order that is paid later. Only the payment's own record says so. */
export default class TradeSuccess extends BasePage<State> {
  private closeQuestion = () => {};

  override state: State = { pageTitle: '支付结果', record: null, fault: '' };

  override _componentDidMount() {
    this.initialize();
  }

  override _componentWillUnmount() {
    this.closeQuestion();
  }

  override app_network_changed() {
    if (this.state.fault && flags.appNetWorkConnected) this.initialize();
  }

  private initialize = () => {
    this.setState({ fault: '' });
    const { recordToken = '', isRemitted } = this.getNavigationParams<'TradeSuccess'>();
    PaymentService.getRecord(
      recordToken,
      this.latest('record', (ok, answer) => {
        if (!ok) return this.setState({ fault: (!isLost(answer) && reasonOf(answer)) || UNREAD });
        // The order may have been placed to be paid otherwise.
        const record = isRemitted ? { ...answer, PayTypeId: PaidBy.remittance, PayName: '' } : answer;
        this.setState({ record, pageTitle: readResult(record).pageTitle });
        // The pages below still show the old amount due.
        this.refreshNavigation();
        if (record.PayStatus === 1) pushCommander('refresh_order_count');
      }),
    );
  };

  // ---- ways on

  private leave = (...link: PageLink) => {
    this.goToBack();
    NavigateHelper.follow(link);
  };

  goHome = () => this.leave(homeRoute());

  private follow(...link: PageLink) {
    this.goToBack();
    // They were told when the record was loaded.
    if (!this.state.record) this.refreshNavigation();
    // A list that stands open may show other states, or what was searched for.
    pushCommander('show_paid', { route: link[0] });
    NavigateHelper.follow(link);
  }

  private goBackTwice = () => {
    this.goToBack();
    // The page that opened this one also goes back one step. So wait until this page is closed.
    afterPress(() => setTimeout(() => this.onNavigationCallBack(undefined)));
  };

  protected override detour() {
    return () => {
      this.closeQuestion();
      this.closeQuestion = askToLeave(this.leave);
    };
  }

  private buttons(): ComponentProps<typeof Button>[] {
    const home = { title: homeName(), onPress: this.goHome };
    const role = AuthorizeService.getFKFlag();
    if (role === 2) {
      return [
        { title: '订单管理', onPress: () => this.follow('SupplierOrderList') },
        home,
        { type: 'defgray', title: '返回', onPress: this.goBackTwice },
      ];
    }
    if (role !== 1) return [];
    const sponsor = this.state.record?.SponsorTypeId ?? 0;
    const next = sponsor in FOLLOW_UPS ? FOLLOW_UPS[sponsor] : (['查看订单', 'OrderList'] satisfies FollowUp);
    return [...(next ? [{ type: 'defgray' as const, title: next[0], onPress: () => this.follow(next[1]) }] : []), home];
  }

  // ---- the page

  private renderResult(record: PayRecord) {
    const { isGood, tradeTitle, tradeMessage, showItems } = readResult(record);
    return (
      <>
        <View style={styles.status}>
          <Icon
            icon={isGood ? 'check-circle-fill' : 'close-circle-fill'}
            size={72}
            color={isGood ? theme.successColor : theme.warningColor}
          />
          {tradeTitle ? (
            <Label type="success" size="lg" bold align="center" numberOfLines={2} text={tradeTitle} />
          ) : null}
          {tradeMessage ? <Label align="center" text={tradeMessage} /> : null}
        </View>
        <Card title="支付信息" inside>
          <View style={styles.facts}>
            {showItems.map(({ name, value, money }) => (
              <Label type="gray" size="sm" number key={name}>
                {name}
                <Run type="default">{value}</Run>
                {money ? (
                  <Run type="danger" bold>
                    {money}
                  </Run>
                ) : null}
              </Label>
            ))}
          </View>
        </Card>
      </>
    );
  }

  override _render() {
    const { record, fault } = this.state;
    return (
      <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
        {record ? (
          this.renderResult(record)
        ) : fault ? (
          <Placeholder state="failed" text={fault} again={this.initialize} />
        ) : (
          <ActivityIndicator size="large" color={theme.primaryColor} style={styles.loading} />
        )}
        <View style={styles.buttons}>
          {this.buttons().map((button) => (
            <Button
              key={String(button.title)}
              size="lg"
              type="primary"
              {...button}
              style={[styles.button, button.type && styles.quiet]}
            />
          ))}
        </View>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  body: { paddingVertical: 28, paddingHorizontal: theme.cardGap },
  facts: { gap: 10 },
  status: { alignItems: 'center', gap: 10, marginBottom: 24 },
  loading: { marginVertical: 60 },
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: 12, marginTop: 24 },
  button: { flex: 1, maxWidth: 160, paddingHorizontal: 4 },
  quiet: { backgroundColor: theme.cardColor },
});
