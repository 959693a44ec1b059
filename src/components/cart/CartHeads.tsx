import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { TrashButton } from '@/components/goods/parts';
import { formatFloat } from '@/core/utils/numbers';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Stepper } from '@/kit/fields/Stepper';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { still } from '@/kit/still';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { CartRule, CartSeller } from '@/models/cart';

const QUANTITY = 1;

interface SellerHeadProps {
  seller: CartSeller;
  checked: boolean;
  onCheck: (checked: boolean) => void;
  onCoupons?: () => void;
  /** Staff delete the ticked goods here. */
  onDelete?: () => void;
}

export const SellerHead = still(({ seller, checked, onCheck, onCoupons, onDelete }: SellerHeadProps) => (
  <View style={styles.ground}>
    <View style={styles.seller}>
      <CheckBox checked={checked} onChange={onCheck} aria-label={`选择${seller.name}的商品`} />
      <Icon icon="icon_mall" size={18} color={theme.textColor} />
      <Label bold style={pageStyles.flex1} text={seller.name} />
      {onCoupons ? <Link arrow text="领取优惠券" onPress={onCoupons} /> : null}
      {onDelete ? <Link text="删除" onPress={onDelete} /> : null}
    </View>
  </View>
));

const Link = still(({ text, onPress, arrow }: { text: string; onPress: () => void; arrow?: boolean }) => (
  <Touch onPress={onPress} reach={{ top: 13, bottom: 13, left: 8, right: 8 }} style={styles.link}>
    <Label size="sm" text={text} />
    {arrow ? <Onward /> : null}
  </Touch>
));

interface PackageHeadProps {
  rule: Pick<CartRule, 'id' | 'discountName' | 'packagePrice' | 'maxBuy' | 'multiple' | 'isChecked'>;
  /** What all its sets cost. */
  total: number;
  priceDigits: number;
  onCheck: (checked: boolean) => void;
  onCount: (count: number) => void;
  onDelete: () => void;
}

/** A package: its goods are bought together, in whole sets. */
export function PackageHead({ rule, total, priceDigits, onCheck, onCount, onDelete }: PackageHeadProps) {
  const { discountName, packagePrice, maxBuy } = rule;
  const multiple = rule.multiple || 1;
  return (
    <View style={styles.rule}>
      <View style={pageStyles.pair}>
        <CheckBox checked={rule.isChecked} onChange={onCheck} aria-label={`选择套餐${discountName}`} />
        <Tag text="套餐" />
        <Label bold style={pageStyles.flex1} text={discountName} />
        <TrashButton onPress={onDelete} />
      </View>
      <View style={[pageStyles.pair, styles.packageCount]}>
        <Price price={packagePrice} priceDigits={priceDigits} style={pageStyles.flex1} />
        <Stepper
          isHeld
          primaryId={rule.id}
          value={multiple}
          min={1}
          max={maxBuy}
          unit="套"
          minAllowZero={false}
          onChange={({ value }) => onCount(value)}
        />
      </View>
      {multiple === 1 ? null : (
        <View style={[pageStyles.pair, styles.right]}>
          <Label type="gray" size="sm" text="小计：" />
          <Price price={total} size="md" tone="default" />
        </View>
      )}
    </View>
  );
}

/** What a promotion gives, and what is missing to its next step. */
export interface Offer {
  name: string;
  text: string;
  difference: number;
  /** `QUANTITY`: so many more are wanted, else so much more money. */
  type: number;
  unit?: string;
}

function OfferText({ name, text, difference, type, unit }: Offer) {
  const left =
    difference > 0 ? `（${type === QUANTITY ? '数量' : '金额'}还差${formatFloat(difference, 2)}${unit ?? ''}）` : '';
  return (
    <>
      <Tag text={name} />
      <Label type="gray" size="xs" numberOfLines={2} style={pageStyles.flex1}>
        {text}
        {left}
      </Label>
    </>
  );
}

/** A promotion that several goods share. */
export function PromotionHead({ rule, onLink }: { rule: Offer & { linkText?: string }; onLink?: () => void }) {
  return (
    <View style={[styles.rule, pageStyles.pair]}>
      <OfferText {...rule} />
      {onLink && rule.linkText ? <Link arrow text={rule.linkText} onPress={onLink} /> : null}
    </View>
  );
}

/** A promotion of one goods, which is counted in `unit`. */
export const GoodsOffer = ({ unit, ...offer }: Offer) => (
  <View style={[styles.rule, pageStyles.pair]}>
    <OfferText {...offer} unit={offer.type === QUANTITY ? unit : '元'} />
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    ground: { paddingHorizontal: theme.cardGap, backgroundColor: theme.groundColor },
    seller: {
      ...lineBelow,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      minHeight: theme.rowHeight,
      paddingVertical: 4,
      paddingHorizontal: theme.cardPadding,
      borderTopLeftRadius: theme.cardRadius,
      borderTopRightRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    link: { flexDirection: 'row', alignItems: 'center' },
    rule: { paddingTop: 8, paddingHorizontal: theme.cardPadding, backgroundColor: theme.cardColor },
    right: { justifyContent: 'flex-end' },
    packageCount: { paddingTop: 6, paddingLeft: 28 },
  }),
);
