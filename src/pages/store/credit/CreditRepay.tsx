import { ScrollView, StyleSheet, View } from 'react-native';
import { type Done, isLost, reasonOf } from '@/core/answer';
import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { CreditService, type Repayment } from '@/services/payment/credit';
import { PaymentService } from '@/services/payment/payment';

interface State extends FrameState {
  repay: Repayment | null;
  invalidMinutes: number;
}

const kinds: Record<number, string | undefined> = { 1: '[逾期还款]', 2: '[逾期利息]' };

/** How long a repayment can wait for its money. */
const minutesOf = ({ InvalidMinutes }: CoreConfig) => num(InvalidMinutes) || 15;

/** A repayment that has been asked for: it is paid here in time, or cancelled. */
export default class CreditRepay extends BasePage<State> {
  private params = this.getNavigationParams<'CreditRepay'>();
  private writing = this.writeAction();

  override state: State = {
    pageTitle: '授信还款',
    isShowLoadAnim: true,
    repay: null,
    invalidMinutes: minutesOf(wholesale.coreConfig),
  };

  override _componentDidMount() {
    this.withSettings((config) => this.setState({ invalidMinutes: minutesOf(config) }));
    this.refresh();
    this.keepFresh();
  }

  private get repayId() {
    return num(this.params.repayId) || num(this.state.repay?.Id);
  }

  /** What the server no longer takes can't be paid here either. */
  override refresh() {
    const done: Done<Repayment | null> = this.latest('repay', (ok, answer) => {
      if (!ok && isLost(answer) && this.state.repay) return Toast.outdated(answer);
      const repay = ok ? answer : null;
      const fault = ok ? '还款单已失效' : reasonOf(answer) || '加载失败';
      this.setState({ repay, isLoad: false, loadError: repay ? '' : fault });
    });
    CreditService.loadRepay({ billId: num(this.params.billId), repayId: this.repayId }, done);
  }

  onRepay = () => {
    const sign = this.state.repay?.PaySign;
    if (!sign) return void Toast.message('发起还款失败！服务签名信息异常');
    this.commit<string>(this.writing, (done) => PaymentService.getRecordToken(sign.replace('data=', ''), done), {
      failure: '',
      onward: (recordToken) => NavigateHelper.navigate('TradePay', { recordToken }),
    });
  };

  onCancel = () =>
    this.commit(this.writing, (done) => this.cancel(done), {
      success: (said: string) => said,
      failure: '',
      next: () => {
        this.goToBack();
        NavigateHelper.navigate('Credit');
      },
    });

  /** It may have been paid or cancelled elsewhere, or its time is over. */
  override readAgain() {
    this.refresh();
  }

  /** Answers with what to say. Without a reply the server tells whether the repayment is still there, not who has ended it. */
  private cancel(done: Done<string>) {
    const { repayId } = this;
    CreditService.cancelRepay(repayId, (ok, why) => {
      if (ok) return done(true, '取消还款成功！');
      if (!isLost(why)) return done(false, String(why));
      CreditService.loadRepay({ repayId }, (isRead, answer) => {
        const isGone = isRead ? !answer : reasonOf(answer) && !isLost(answer);
        if (isGone) done(true, '还款单已失效，请核对账单');
        else done(false, String(why));
      });
    });
  }

  override _render() {
    const { repay, invalidMinutes } = this.state;
    if (!repay) return null;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.content}>
          <Card>
            <View style={styles.head}>
              <View style={styles.line}>
                <Label type="gray" style={pageStyles.flex1} text="支付金额：" />
                <Label type="gray" size="sm" text={kinds[num(repay.PaidType)] ?? '正常还款'} />
              </View>
              <Figure type="danger" size="hero" text={amountText(repay.RepayAmount)} />
            </View>
            <ListRow title="还款单号" detail={repay.OddNumber} />
            <ListRow title="本金" detail={amountText(repay.TotalAmount)} />
            <ListRow title="利息" detail={amountText(repay.OverdueAmount)} />
            <View style={styles.notice}>
              <Icon icon="information-line" size={16} color={theme.textSecond} />
              <Label
                type="gray"
                size="sm"
                style={pageStyles.flex1}
                text={`请在${invalidMinutes}分钟以内支付，还款单超时作废，作废后，需重新发起还款！`}
              />
            </View>
          </Card>
        </ScrollView>
        <FootBar>
          <Button size="lg" title="取消还款" disabled={this.writing.busy} onPress={this.onCancel} />
          <Button size="lg" type="primary" title="立即还款" disabled={this.writing.busy} onPress={this.onRepay} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  content: { padding: theme.cardGap },
  head: { gap: 4, padding: theme.cardPadding },
  line: { flexDirection: 'row' },
  notice: { flexDirection: 'row', gap: 6, padding: theme.cardPadding },
});
