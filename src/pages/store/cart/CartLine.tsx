import { createContext, memo, use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GoodsOffer } from '@/components/cart/CartHeads';
import { Goods } from '@/components/goods/Goods';
import { CheckBox, type CheckBoxProps } from '@/kit/fields/CheckBox';
import type { StepperProps, StepperReport } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { SwiperRow } from '@/kit/pictures/SwiperRow';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { CartDiscount, type CartGoods } from '@/models/cart';

/** What a row does; the same at every draw, so that the row is drawn again only for its goods. */
export interface LineHandlers {
  onCheck: (checked: boolean) => void;
  onClickEvent: () => void;
  onNumChangeEvent: (change: StepperReport) => void;
  onChangeUnit: (name: string, translated: number) => void;
  onFavorite?: () => void;
  onRemove: () => void;
}

interface GoodsLineProps extends Omit<CartGoods, 'key' | 'isChecked'> {
  handlers: LineHandlers;
  /** Its place on the card. */
  isFirst: boolean;
  isLast: boolean;
  priceDigits: number;
  quantityDigits: number;
  onStepperParabolic: StepperProps['onStepperParabolic'];
}

interface ActionProps {
  text: string;
  press: () => void;
  style: StyleProp<ViewStyle>;
}

/** What stands beneath a row, until it slides aside. */
const Action = memo(({ text, press, style }: ActionProps) => (
  <Touch onPress={press} style={[styles.action, style]}>
    <Label type="white" size="sm" align="center" style={styles.actionText} text={text} />
  </Touch>
));

/** Whether the row around is ticked: a tick draws its box alone. */
export const Ticked = createContext(false);

const Tick = (props: Omit<CheckBoxProps, 'checked'>) => <CheckBox {...props} checked={use(Ticked)} />;

/**
 * A row of the cart. Its goods comes field by field: the cart changes it in place, and other rows are not drawn again.
 */
export const GoodsLine = memo(function GoodsLine({ handlers, isFirst, isLast, ...goods }: GoodsLineProps) {
  const { onCheck, onFavorite, onRemove, ...card } = handlers;
  const inPackage = goods.discountType === CartDiscount.Package;
  const actions = inPackage
    ? []
    : [
        ...(onFavorite ? [{ text: '移入收藏', press: onFavorite, style: styles.favourite }] : []),
        { text: '删除', press: onRemove, style: styles.remove },
      ];
  return (
    <View style={[lineFrame, isFirst && styles.first, isLast && styles.last]}>
      <View style={isLast && styles.inside}>
        {goods.marketId > 0 && !goods.isExpire ? (
          <GoodsOffer
            name={goods.marketName}
            text={goods.marketText}
            difference={goods.marketDifference}
            type={goods.marketType}
            unit={goods.auxUnit}
          />
        ) : null}
        <SwiperRow actWidth={ACTION * actions.length}>
          {actions.map((action) => (
            <Action key={action.text} {...action} />
          ))}
          <View style={styles.row}>
            <View style={styles.mark}>
              {goods.isExpire ? (
                <Label type="white" size="xxs" align="center" style={styles.gone} text="失效" />
              ) : (
                <Tick disabled={inPackage} onChange={onCheck} aria-label={`选择${goods.productName}`} />
              )}
            </View>
            <View style={[styles.card, goods.isExpire && styles.faded]}>
              <Goods
                type="cart"
                {...goods}
                {...card}
                isOffer={goods.discountType === CartDiscount.SpecialPrice}
                showSubtotal={!inPackage}
                isSetTimeout={false}
              />
            </View>
          </View>
        </SwiperRow>
      </View>
    </View>
  );
});

const ACTION = 60;

/** What stands on the cart's cards. */
export const lineFrame = {
  marginHorizontal: theme.cardGap,
  overflow: 'hidden',
  backgroundColor: theme.cardColor,
} as const;

const styles = StyleSheet.create({
  first: { borderTopLeftRadius: theme.cardRadius, borderTopRightRadius: theme.cardRadius },
  last: { borderBottomLeftRadius: theme.cardRadius, borderBottomRightRadius: theme.cardRadius },
  // The line below a card's last row is cut off.
  inside: { marginBottom: -theme.hairline },
  row: { flexDirection: 'row', backgroundColor: theme.cardColor },
  // Beside the middle of the picture. The card's own line ends where the card begins.
  mark: { ...lineBelow, width: 34, paddingLeft: theme.cardPadding, paddingTop: theme.cardPadding + 40 },
  card: { flex: 1, minWidth: 0 },
  faded: { opacity: 0.6 },
  gone: { width: 26, marginLeft: -4, borderRadius: 3, backgroundColor: theme.textHint },
  action: { width: ACTION, alignItems: 'center', justifyContent: 'center' },
  favourite: { backgroundColor: theme.textSecond },
  remove: { backgroundColor: theme.primaryColor },
  actionText: { width: 32 },
});
