import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Tap } from '@/components/goods/Tap';
import { formatFloat } from '@/core/utils/common';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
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
  isUseabled?: Flag;
  describes?: readonly CouponNote[];
  /** Offers the notes on use. */
  showDescribe?: Flag;
  discountText?: string;
  /** Where the coupon is valid. */
  useTxt?: string;
  /** On the strip of a "custom" card, which may be a button. */
  statusTxt?: string;
  hasBtn?: Flag;
  /** Stamps the coupon as received. */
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

function Value({ coupon, colour }: { coupon: CouponFace; colour: string }) {
  const isRate = coupon.showType === 1;
  return (
    <Label size="hero" bold number adjustsFontSizeToFit style={{ color: colour }}>
      {isRate ? null : <Run size="md">{currency()}</Run>}
      {formatFloat(coupon.discountValue, 2, 1)}
      {isRate ? <Run size="md">折</Run> : null}
    </Label>
  );
}

function NormalCoupon(props: CouponsProps) {
  const { index, name, discountName, discountTime, receiveStatus = 0, onClickNavigate, onBindClick } = props;
  const [notes, setNotes] = useState(props.describes ?? []);
  const [open, setOpen] = useState(false);
  const state = STATES[receiveStatus] ?? {};
  const off = isOff(props.isUseabled);
  const ribbon = off ? '不可用' : state.text;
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
      <View style={styles.card}>
        <Tap quiet onPress={press} style={[styles.left, (off || state.faded) && styles.faded]}>
          <Value coupon={props} colour={theme.textInverse} />
          <Label type="white" size="xs" align="center" numberOfLines={2} text={discountName} />
        </Tap>
        <View style={styles.right}>
          <View style={styles.row}>
            <Tap onPress={press} style={styles.about}>
              <Label bold numberOfLines={2} style={ribbon ? styles.besideRibbon : null} text={name} />
              <Label type="gray" size="xs" number numberOfLines={2} text={discountTime} />
            </Tap>
            {state.button ? (
              <Button type="primary" size="sm" title={state.button} onPress={() => props.onClickEvent?.(index)} />
            ) : null}
          </View>
          {isOn(props.showDescribe) ? (
            <Touch onPress={toggle} aria-expanded={open} reach={{ top: 6, bottom: 10 }} style={styles.toggle}>
              <Label type="gray" size="xs" number text="使用说明" />
              <Icon icon={open ? 'up' : 'down'} size={14} color={theme.textSecond} />
            </Touch>
          ) : null}
          {ribbon ? (
            <Label
              type={state.chosen && !off ? 'white' : 'gray'}
              size="xxs"
              wrap
              style={[styles.ribbon, state.chosen && !off && styles.chosen]}
              pointerEvents="none"
              text={ribbon}
            />
          ) : null}
        </View>
      </View>
      {open ? (
        <View style={styles.notes}>
          {[...notes, { name: '使用时间', value: discountTime ?? '' }].map((note) => (
            <Label type="gray" size="xs" number wrap key={note.name} text={`${note.name}：${note.value}`} />
          ))}
        </View>
      ) : null}
    </View>
  );
}

function CentreCoupon(props: CouponsProps) {
  const { index, name, discountName, discountText, discountTime, useTxt = '', statusTxt = '', receiveStatus } = props;
  // A letter a line: the text runs downwards.
  const status = (
    <Label
      type={isOn(props.hasBtn) ? 'white' : 'gray'}
      bold={!!isOn(props.hasBtn)}
      align="center"
      wrap
      text={[...statusTxt].join('\n')}
    />
  );
  return (
    <View style={[styles.card, props.style]}>
      <View style={[styles.right, styles.wide]}>
        <View style={styles.worth}>
          <Value coupon={props} colour={theme.labelDangerColor} />
          <View style={styles.about}>
            {discountText ? <Label type="danger" size="sm" wrap text={discountText} /> : null}
            <Label type="gray" size="xs" number numberOfLines={2} text={discountName} />
          </View>
        </View>
        <Label bold text={name} />
        <Label type="gray" size="xs" number wrap text={`使用终端：${useTxt}`} />
        <Label type="gray" size="xs" number text={discountTime} />
        {isOn(props.showReceive) ? (
          <Icon icon="lingqu" size={60} color={theme.textDisabled} style={styles.stamp} />
        ) : null}
      </View>
      {isOn(props.hasBtn) ? (
        <Touch
          aria-label={statusTxt}
          onPress={() => props.onClickButton?.(index, receiveStatus)}
          style={[styles.strip, styles.stripOn]}
        >
          {status}
        </Touch>
      ) : (
        <View style={styles.strip}>{status}</View>
      )}
    </View>
  );
}

/** One coupon. Its two parts are rounded towards each other: the notch of a ticket, on any ground. */
export const Coupons = (props: CouponsProps) =>
  props.mode === 'custom' ? <CentreCoupon {...props} /> : <NormalCoupon {...props} />;

const styles = sheetOnUse(() => {
  const edge = { borderRadius: theme.cardRadius, overflow: 'hidden' } as const;
  return StyleSheet.create({
    card: { flexDirection: 'row' },
    left: {
      ...edge,
      width: '30%',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 2,
      padding: 8,
      backgroundColor: theme.primaryColor,
    },
    faded: { backgroundColor: theme.textHint },
    right: {
      ...edge,
      flex: 1,
      gap: 6,
      padding: theme.cardPadding,
      borderWidth: theme.hairline,
      borderColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
    wide: { gap: 3 },
    row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
    about: { flex: 1, gap: 4 },
    besideRibbon: { paddingRight: 40 },
    toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start' },
    ribbon: {
      position: 'absolute',
      top: 0,
      right: 0,
      paddingHorizontal: 8,
      borderBottomLeftRadius: 8,
      overflow: 'hidden',
      backgroundColor: theme.groundColor,
    },
    chosen: { backgroundColor: theme.primaryColor },
    notes: {
      marginHorizontal: 6,
      padding: theme.cardPadding,
      borderBottomLeftRadius: theme.cardRadius,
      borderBottomRightRadius: theme.cardRadius,
      backgroundColor: theme.fieldColor,
    },
    worth: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    stamp: { position: 'absolute', top: 6, right: 8, transform: [{ rotate: '-30deg' }] },
    strip: {
      ...edge,
      width: 60,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.hairlineColor,
    },
    stripOn: { backgroundColor: theme.primaryColor },
  });
});
