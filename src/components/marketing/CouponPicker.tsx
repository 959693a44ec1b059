import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { NoData } from '@/kit/lists/NoData';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { Coupons, type CouponsProps } from './Coupons';

/** A coupon as order confirmation offers it. */
export interface PickerCoupon extends Omit<CouponsProps, 'isUsable'> {
  id?: number;
  /** Usable on this order, where it also takes something off. */
  isShow?: boolean | number;
  discountAmount?: number;
  key?: unknown;
}

interface CouponPickerProps<T extends PickerCoupon> {
  coupons?: readonly T[] | null;
  /** A usable coupon was pressed. */
  callback: (coupon: T) => void;
}

const isUsable = ({ isShow, discountAmount = 0 }: PickerCoupon) =>
  (isShow === true || isShow === 1) && discountAmount > 0;

/** The coupons for an order: those that can be used, and the others. */
export function CouponPicker<T extends PickerCoupon>({ coupons, callback }: CouponPickerProps<T>) {
  const [tabIndex, onChangeTabIndex] = useState(0);
  const usable = tabIndex === 0;
  return (
    <View style={pageStyles.flex1}>
      <SegmentedBar activeIndex={tabIndex} onChange={onChangeTabIndex}>
        <SegmentedBar.Item title="可用优惠券" />
        <SegmentedBar.Item title="不可用优惠券" />
      </SegmentedBar>
      <FlatList
        key={tabIndex}
        data={(coupons ?? []).filter((coupon) => isUsable(coupon) === usable)}
        keyExtractor={(coupon, index) => `${coupon.id} ${index}`}
        style={[pageStyles.flex1, pageStyles.bgGray]}
        contentContainerStyle={styles.list}
        ListEmptyComponent={<NoData text={usable ? '暂无可用优惠券' : '暂无不可用优惠券'} />}
        renderItem={({ item }) => {
          const { key: _, ...coupon } = item;
          return <Coupons {...coupon} isUsable={usable} onClickNavigate={usable ? () => callback(item) : undefined} />;
        }}
      />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({ list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap } }),
);
