import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Tap } from '@/components/goods/Tap';
import { formatFloat } from '@/core/utils/numbers';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { FitLabel } from '@/kit/FitLabel';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';

export interface CouponNote {
  name: string;
  value: string;
}

interface CouponFace {
  /** Handed back by the callbacks. */
  index?: number;
  name?: string;
  /** Money, or a rate such as 8.5 (折). */
  discountValue?: number | string;
  /** 1: the value is a rate. */
  showType?: number;
  discountName?: string;
  discountTime?: string;
  receiveStatus?: number;
  style?: StyleProp<ViewStyle>;
}

export interface CouponsProps extends CouponFace {
  /** "custom" is the card of the coupon centre. */
  mode?: string;
  isUsable?: Flag;
  describes?: readonly CouponNote[];
  /** Offers the notes on use. */
  showDescribe?: Flag;
  discountText?: string;
  /** Where the coupon is valid. */
  useTxt?: string;
  /** On the button of a "custom" card. */
  statusTxt?: string;
  hasBtn?: Flag;
  /** The coupon has been received. */
  showReceive?: Flag;
  onClickNavigate?: () => void;
  onBindClick?: (coupon: CouponsProps) => void;
  onClickEvent?: (index?: number) => void;
  /** The notes are wanted, and the card has none: the owner delivers them. */
  onExtendDescribe?: (open: boolean, deliver: (notes?: readonly CouponNote[]) => void) => void;
  onClickButton?: (index?: number, receiveStatus?: number) => void;
}

interface State {
  text?: string;
  button?: string;
  faded?: boolean;
  chosen?: boolean;
}

const STATES: Record<number, State | undefined> = {
  1: { button: '立即领取' },
  2: { button: '继续领取' },
  3: { button: '立即使用' },
  4: { text: '已领完' },
  5: { text: '未使用' },
  6: { text: '已使用', faded: true },
  7: { text: '已过期', faded: true },
  8: { text: '已选中', chosen: true },
};

const Value = ({ coupon, faded }: { coupon: CouponFace; faded?: boolean }) => {
  const isRate = coupon.showType === 1;
  return (
    <FitLabel type={faded ? 'gray' : 'danger'} size="hero" bold number>
      {isRate ? null : <Run size="md">{currency()}</Run>}
      {formatFloat(coupon.discountValue, 2, 1)}
      {isRate ? <Run size="md">折</Run> : null}
    </FitLabel>
  );
};

interface TicketProps {
  coupon: CouponsProps;
  faded?: boolean;
  /** In the upper right corner. */
  ribbon?: string;
  ribbonTone?: 'gray' | 'success' | 'accent';
  /** At the right end. */
  action?: ReactNode;
  press?: () => void;
  children?: ReactNode;
}

/** What the coupon is worth, and what it is: a ticket, notched where the two meet. */
const Ticket = ({ coupon, faded, ribbon, ribbonTone = 'gray', action, press, children }: TicketProps) => (
  <View style={styles.card}>
    <Tap quiet onPress={press} style={styles.worth}>
      <Value coupon={coupon} faded={faded} />
      <Label type="gray" size="xs" align="center" numberOfLines={2} text={coupon.discountName} />
    </Tap>
    <View style={styles.seam} />
    <View style={[styles.notch, styles.upper]} />
    <View style={[styles.notch, styles.lower]} />
    <View style={styles.right}>
      {ribbon ? (
        <View style={[styles.ribbon, styles[ribbonTone]]} pointerEvents="none">
          <Label type={ribbonTone} size="xxs" text={ribbon} />
        </View>
      ) : null}
      <View style={styles.row}>
        <Tap onPress={press} style={styles.about}>
          <View style={[styles.title, !!ribbon && (!action || enlarged() > 1) && styles.besideRibbon]}>
            {coupon.discountText ? <Tag tone={faded ? 'gray' : 'accent'} text={coupon.discountText} /> : null}
            <Label type={faded ? 'gray' : 'default'} bold numberOfLines={2} style={styles.name} text={coupon.name} />
          </View>
          {coupon.useTxt ? <Label type="gray" size="xs" text={`使用终端：${coupon.useTxt}`} /> : null}
        </Tap>
        {action ? <View style={!!ribbon && styles.underRibbon}>{action}</View> : null}
      </View>
      <Label type="gray" size="xs" number text={coupon.discountTime} />
      {children}
    </View>
  </View>
);

function NormalCoupon(props: CouponsProps) {
  const { index, receiveStatus = 0, onClickNavigate, onBindClick } = props;
  const [notes, setNotes] = useState(props.describes ?? []);
  const [open, setOpen] = useState(false);
  const state = STATES[receiveStatus] ?? {};
  const off = isOff(props.isUsable);
  const press =
    onClickNavigate || onBindClick
      ? () => {
          onClickNavigate?.();
          onBindClick?.(props);
        }
      : undefined;

  const toggle = () => {
    setOpen(!open);
    if (notes.length) return;
    props.onExtendDescribe?.(!open, (delivered) => {
      if (delivered?.length) setNotes(delivered);
    });
  };

  return (
    <View style={props.style}>
      <Ticket
        coupon={props}
        faded={off || state.faded}
        ribbon={off ? '不可用' : state.text}
        ribbonTone={state.chosen && !off ? 'accent' : 'gray'}
        press={press}
        action={
          state.button ? (
            <Button type="secondary" size="sm" title={state.button} onPress={() => props.onClickEvent?.(index)} />
          ) : null
        }
      >
        {isOn(props.showDescribe) ? (
          <Touch onPress={toggle} aria-expanded={open} reach={{ top: 6, bottom: 10 }} style={styles.toggle}>
            <Label type="gray" size="xs" text="使用说明" />
            <Icon icon={open ? 'up' : 'down'} size={14} color={theme.textSecond} />
          </Touch>
        ) : null}
      </Ticket>
      {open ? (
        <View style={styles.notes}>
          {[...notes, { name: '使用时间', value: props.discountTime ?? '' }].map((note) => (
            <Label key={note.name} type="gray" size="xs" number text={`${note.name}：${note.value}`} />
          ))}
        </View>
      ) : null}
    </View>
  );
}

function CentreCoupon(props: CouponsProps) {
  const { index, statusTxt = '', receiveStatus } = props;
  const canPress = isOn(props.hasBtn);
  return (
    <View style={props.style}>
      <Ticket
        coupon={props}
        faded={!canPress}
        ribbon={isOn(props.showReceive) ? '已领取' : undefined}
        ribbonTone="success"
        action={
          statusTxt ? (
            <Button
              type={canPress ? 'secondary' : 'gray'}
              size="sm"
              disabled={!canPress}
              title={statusTxt}
              onPress={() => props.onClickButton?.(index, receiveStatus)}
            />
          ) : null
        }
      />
    </View>
  );
}

/** One coupon. */
export const Coupons = (props: CouponsProps) =>
  props.mode === 'custom' ? <CentreCoupon {...props} /> : <NormalCoupon {...props} />;

/** How wide the part is on which the value stands. */
const WORTH = 106;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    worth: { width: WORTH, alignItems: 'center', justifyContent: 'center', gap: 2, paddingHorizontal: 6 },
    seam: { width: 0, marginVertical: 12, borderLeftWidth: 1, borderStyle: 'dashed', borderColor: theme.labelOffColor },
    notch: {
      position: 'absolute',
      left: WORTH - 6,
      width: 12,
      height: 12,
      borderRadius: 6,
      backgroundColor: theme.groundColor,
    },
    upper: { top: -6 },
    lower: { bottom: -6 },
    right: { flex: 1, gap: 6, padding: theme.cardPadding },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
    about: { flex: 1, minWidth: 100 * enlarged(), gap: 4 },
    title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    name: { flexShrink: 1 },
    // Large letters put what is pressed on a line of its own, and the name beneath the ribbon.
    besideRibbon: { paddingRight: 30 * enlarged() - 6 },
    underRibbon: { top: 6 },
    toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start' },
    ribbon: { position: 'absolute', top: 0, right: 0, paddingHorizontal: 8, borderBottomLeftRadius: 8 },
    gray: { backgroundColor: theme.groundColor },
    success: { backgroundColor: theme.successTint },
    accent: { backgroundColor: theme.primaryTint },
    notes: {
      marginHorizontal: 6,
      padding: theme.cardPadding,
      borderBottomLeftRadius: theme.cardRadius,
      borderBottomRightRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
  }),
);
