import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type Flag, isOff, isOn } from '@/components/goods/rules';
import { Tap } from '@/components/goods/Tap';
import { formatFloat } from '@/core/utils/common';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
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
    <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.value, { color: colour }]}>
      {isRate ? null : <Text style={styles.sign}>{currency()}</Text>}
      {formatFloat(coupon.discountValue, 2, 1)}
      {isRate ? <Text style={styles.sign}>折</Text> : null}
    </Text>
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
          <Text numberOfLines={2} style={styles.condition}>
            {discountName}
          </Text>
        </Tap>
        <View style={styles.right}>
          <View style={styles.row}>
            <Tap onPress={press} style={styles.about}>
              <Text numberOfLines={2} style={[styles.name, !!ribbon && styles.besideRibbon]}>
                {name}
              </Text>
              <Text numberOfLines={2} style={styles.small}>
                {discountTime}
              </Text>
            </Tap>
            {state.button ? (
              <Button type="primary" size="sm" title={state.button} onPress={() => props.onClickEvent?.(index)} />
            ) : null}
          </View>
          {isOn(props.showDescribe) ? (
            <Touch onPress={toggle} aria-expanded={open} reach={{ top: 6, bottom: 10 }} style={styles.toggle}>
              <Text style={styles.small}>使用说明</Text>
              <Icon icon={open ? 'up' : 'down'} size={14} color={theme.textSecond} />
            </Touch>
          ) : null}
          {ribbon ? (
            <Text style={[styles.ribbon, state.chosen && !off && styles.chosen]} pointerEvents="none">
              {ribbon}
            </Text>
          ) : null}
        </View>
      </View>
      {open ? (
        <View style={styles.notes}>
          {[...notes, { name: '使用时间', value: discountTime ?? '' }].map((note) => (
            <Text key={note.name} style={styles.small}>
              {`${note.name}：${note.value}`}
            </Text>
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
    <Text style={[styles.status, isOn(props.hasBtn) && styles.statusOn]}>{[...statusTxt].join('\n')}</Text>
  );
  return (
    <View style={[styles.card, props.style]}>
      <View style={[styles.right, styles.wide]}>
        <View style={styles.worth}>
          <Value coupon={props} colour={theme.labelDangerColor} />
          <View style={styles.about}>
            {discountText ? <Text style={styles.kind}>{discountText}</Text> : null}
            <Text numberOfLines={2} style={styles.small}>
              {discountName}
            </Text>
          </View>
        </View>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        <Text style={styles.small}>{`使用终端：${useTxt}`}</Text>
        <Text style={styles.small}>{discountTime}</Text>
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
    value: { fontSize: 28, fontWeight: '600', ...tabular },
    sign: { fontSize: 14 },
    condition: { color: theme.textInverse, fontSize: 12, textAlign: 'center' },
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
    name: { color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '500', lineHeight: 20 },
    besideRibbon: { paddingRight: 40 },
    small: { color: theme.textSecond, fontSize: 12, lineHeight: 18, ...tabular },
    toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start' },
    ribbon: {
      position: 'absolute',
      top: 0,
      right: 0,
      paddingHorizontal: 8,
      borderBottomLeftRadius: 8,
      overflow: 'hidden',
      backgroundColor: theme.groundColor,
      color: theme.textSecond,
      fontSize: 11,
      lineHeight: 20,
    },
    chosen: { backgroundColor: theme.primaryColor, color: theme.textInverse },
    notes: {
      marginHorizontal: 6,
      padding: theme.cardPadding,
      borderBottomLeftRadius: theme.cardRadius,
      borderBottomRightRadius: theme.cardRadius,
      backgroundColor: theme.fieldColor,
    },
    worth: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    kind: { color: theme.priceColor, fontSize: theme.labelFontSizeSM },
    stamp: { position: 'absolute', top: 6, right: 8, transform: [{ rotate: '-30deg' }] },
    strip: {
      ...edge,
      width: 60,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.hairlineColor,
    },
    stripOn: { backgroundColor: theme.primaryColor },
    status: { color: theme.textSecond, fontSize: theme.labelFontSizeMD, lineHeight: 19, textAlign: 'center' },
    statusOn: { color: theme.textInverse, fontWeight: '600' },
  });
});
