import { StyleSheet, View } from 'react-native';
import { CouponPicker } from '@/components/marketing/CouponPicker';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { NumberRow } from '@/kit/fields/InputRow';
import { NumberInput } from '@/kit/fields/NumberInput';
import { PullPicker } from '@/kit/fields/pickers';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { Checkout } from './checkout';
import { discountKinds } from './costs';
import { couponsText, decorateCoupon } from './draft';
import { money, TermRow } from './sections';

interface Props {
  checkout: Checkout;
}

const onShowCoupon = (checkout: Checkout) =>
  checkout.openSheet({
    title: '优惠券',
    height: '50%',
    render: (close) => (
      <CouponPicker
        coupons={decorateCoupon(checkout.draft.couponIds, checkout.draft.coupons)}
        callback={(coupon) => checkout.fees.onSelectCoupon(coupon) && close()}
      />
    ),
  });

/** What the buyer can take off: a coupon and points. */
export function MarketingCard({ checkout }: Props) {
  const { draft, fees } = checkout;
  const { useGrade, useIntegral, deductionTotal, accountIntegral, maxUseIntegral } = draft;
  const hasPoints = draft.deductionIntegral > 0 && accountIntegral > 0;
  return (
    <Card>
      <TermRow title="优惠券" value={couponsText(draft)} isLast={!hasPoints} press={() => onShowCoupon(checkout)} />
      {hasPoints ? (
        <ListRow title="积分抵扣" bottomSeparator={useGrade ? 'indent' : 'none'}>
          <SwitchBar value={useGrade} aria-label="积分抵扣" onValueChange={(on: boolean) => fees.onSwitchGrade(on)} />
        </ListRow>
      ) : null}
      {hasPoints && useGrade ? (
        <View style={styles.points}>
          <View style={styles.row}>
            <Label style={styles.label} text="使用" />
            <NumberInput
              size="sm"
              value={useIntegral}
              digits={0}
              placeholder="请输入积分数量"
              refusal="请输入正整数！"
              onChange={(points) => fees.onChangeIntegral(points)}
              style={styles.pointsInput}
            />
            <Label style={[styles.label, pageStyles.flex1]} text="积分抵扣" />
            <Label number text={money(deductionTotal)} />
          </View>
          <Label
            type="gray"
            size="sm"
            style={styles.hint}
            text={`您有${accountIntegral}积分，可用${maxUseIntegral}积分`}
          />
        </View>
      ) : null}
    </Card>
  );
}

/** What staff can take off the whole order. */
export function DiscountRows({ checkout: { draft, fees } }: Props) {
  const { discount_index, orderDiscountValue } = draft;
  const { name, value } = discountKinds[discount_index];
  const isRate = value === 'Rebate';
  const names = discountKinds.map((one) => one.name);
  const choose = () =>
    void PullPicker.show('整单优惠', names, discount_index, (_, at) => fees.onOrderDiscountTabChange(at));
  return (
    <>
      <TermRow title="整单优惠" value={name} isLast={!value} press={choose} />
      {value ? (
        <NumberRow
          isLast
          title={isRate ? '打折率' : '立减金额'}
          value={orderDiscountValue}
          digits={4}
          most={isRate ? 1 : undefined}
          placeholder={isRate ? '如八五折输入数字0.85' : '请输入减价金额'}
          refusal="请输入正确的数据"
          onChange={(entered) => fees.onOrderDiscountInputChange(entered)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  points: { padding: theme.cardPadding },
  row: { flexDirection: 'row', alignItems: 'center' },
  label: { marginRight: 12 },
  pointsInput: { width: 120, marginRight: 12 },
  hint: { marginTop: 4 },
});
