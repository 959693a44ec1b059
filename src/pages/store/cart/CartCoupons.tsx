import { ScrollView, StyleSheet } from 'react-native';
import { Coupons } from '@/components/marketing/Coupons';
import { feedback } from '@/core/feedback';
import { sendOnce, writeActions } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { openSheet } from '@/kit/overlays/Sheet';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { CartSeller } from '@/models/cart';
import type { CouponReceiveModel } from '@/models/marketing/coupons';
import { CouponService } from '@/services/marketing/coupon';

const USE = 3;
const ALL_TAKEN = 4;

/** Shows a seller's coupons. `received`: the user has taken one. `missed`: that failed, so load the cart again. */
export function onShowCoupon(seller: CartSeller, received: () => void, missed: () => void): void {
  const receive = writeActions();

  const onlineReceivedCoupon = (coupon: CouponReceiveModel, close: () => void) => {
    if (coupon.receiveStatus === USE) {
      close();
      return NavigateHelper.pushTo('ProductList', { ruleId: coupon.id });
    }
    if (coupon.receiveStatus === ALL_TAKEN) return feedback.message('此优惠券已领完！');
    sendOnce(receive(coupon.couponId), (done) => CouponService.receiveOnline(coupon.couponId, done), {
      success: '恭喜您，优惠券领取成功！',
      over(ok, _) {
        if (ok) Object.assign(coupon, { pullCount: coupon.pullCount + 1, receiveStatus: USE });
        if (ok) received();
        else missed();
        close();
      },
    });
  };

  openSheet({
    title: '优惠券',
    height: '50%',
    render: (close) => (
      <ScrollView contentContainerStyle={pageStyles.cards} style={styles.ground}>
        {seller.coupons.map((coupon) => (
          <Coupons {...coupon} key={coupon.index} onClickEvent={() => onlineReceivedCoupon(coupon, close)} />
        ))}
      </ScrollView>
    ),
  });
}

const styles = StyleSheet.create({ ground: { backgroundColor: theme.groundColor } });
