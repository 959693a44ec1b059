import { ScrollView, StyleSheet, View } from 'react-native';
import { type Done, isLost, reading } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { askLogin } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Label, Run } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { type CouponReceiveModel, parseCouponModel, parseReceiveStatus } from '@/models/marketing/coupons';
import { CouponService } from '@/services/marketing/coupon';

interface State extends FrameState {
  /** None: it is no longer valid. */
  coupon?: CouponReceiveModel;
}

/** One coupon that the site gives away, as a link leads to it. */
export default class CouponDetail extends BasePage<State> {
  private couponId = num(this.getNavigationParams<'CouponDetail'>().couponId);
  private receiving = this.writeAction();

  override state: State = { pageTitle: '优惠券' };

  override account_login_refresh() {
    this.refresh();
  }

  override refresh() {
    this.load(this.read, (coupon) => this.setState({ coupon }));
  }

  private read = (done: Done<CouponReceiveModel | undefined>) =>
    CouponService.getDetailById(
      this.couponId,
      reading((row) => row && parseCouponModel(0, row), done),
    );

  private receive = () => {
    if (!flags.isLogin) return askLogin();
    const { coupon } = this.state;
    if (!coupon) return;
    const send = (done: Done<unknown>) =>
      CouponService.receiveOnline(coupon.couponId, (...answer) => {
        if (!isLost(answer[1])) return done(...answer);
        // The server's count says whether it was taken.
        this.read((ok, now) => {
          if (ok && now && now.pullCount > coupon.pullCount) done(true, null);
          else done(...answer);
        });
      });
    this.commit(this.receiving, send, { success: '恭喜您，优惠券领取成功！', failure: '', stays: true });
  };

  override _render() {
    const { coupon } = this.state;
    if (!coupon?.id) return <Placeholder text="对不起，该优惠券已失效！" />;
    const { btnShow, btnText, text } = parseReceiveStatus(coupon.receiveStatus);
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.content}>
          <Label size="xl" bold align="center" role="heading" text={coupon.title} />
          <View style={styles.face}>
            <Label type="white" size="clock" bold number>
              <Run size="xl">{coupon.discountType === 1 ? '折' : currency()}</Run>
              {formatFloat(coupon.discountValue, 2, 1)}
            </Label>
            <Label type="white" align="center" text={`${coupon.discountName}(${coupon.terminalText})`} />
            <Label type="white" size="sm" number align="center" text={`使用时间：${coupon.discountTime}`} />
            <View style={[styles.notch, styles.left]} />
            <View style={[styles.notch, styles.right]} />
          </View>
          <Label type="gray" align="center" text={coupon.issueName} />
          <Label type="gray" size="sm" number align="center">
            领取时间：{coupon.pullStartTime}至{coupon.pullEndTime}
          </Label>
        </ScrollView>
        <FootBar>
          <Button
            type={btnShow ? 'primary' : 'gray'}
            size="lg"
            title={btnShow ? btnText : text}
            disabled={!btnShow || this.receiving.busy}
            onPress={this.receive}
          />
        </FootBar>
      </View>
    );
  }
}

const NOTCH = 20;

const styles = StyleSheet.create({
  content: { gap: 12, padding: theme.cardGap, paddingTop: 20 },
  face: {
    alignItems: 'center',
    gap: 6,
    paddingVertical: 20,
    paddingHorizontal: 24,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.primaryColor,
  },
  notch: {
    position: 'absolute',
    top: '50%',
    width: NOTCH,
    height: NOTCH,
    borderRadius: NOTCH / 2,
    backgroundColor: theme.groundColor,
  },
  left: { left: -NOTCH / 2 },
  right: { right: -NOTCH / 2 },
});
