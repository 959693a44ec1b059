import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { FitLabel } from '@/kit/FitLabel';
import { Label, Run } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface GiftShadowProps {
  /** The coupons of the package. */
  dataSource?: readonly { value?: string | number; unit?: string; name?: string }[];
  title?: string;
  btnTxt?: string;
  onClickReceive?: () => void;
  onClickClose?: () => void;
}

/** A package of coupons over the dimmed page; its owner takes it away. */
export function GiftShadow(props: GiftShadowProps) {
  const { dataSource = [], title = '注册送优惠券', btnTxt = '立即领取', onClickReceive, onClickClose } = props;
  return (
    <View style={styles.layer} role="dialog" aria-modal aria-label={title}>
      <View style={styles.gift}>
        <View style={styles.flap} />
        <FitLabel type="white" size="hero" bold style={styles.title} text={title} />
        <ScrollView style={styles.coupons} contentContainerStyle={styles.list}>
          {dataSource.map(({ value, unit, name }, i) => (
            <View key={`${i} ${name}`} style={styles.coupon}>
              <Label type="danger" size="xxl" bold number align="center" style={styles.value}>
                {value}
                <Run size="lg"> {unit}</Run>
              </Label>
              <View style={styles.seam} />
              <Label size="lg" style={styles.name} text={name} />
              <View style={[styles.notch, styles.above]} />
              <View style={[styles.notch, styles.under]} />
            </View>
          ))}
        </ScrollView>
        <Button type="secondary" size="lg" title={btnTxt} style={styles.button} onPress={onClickReceive} />
      </View>
      <Touch onPress={onClickClose} aria-label="关闭" reach={6} style={styles.close}>
        <Label type="white" size="hero" text="×" />
      </Touch>
    </View>
  );
}

const NOTCH = 16;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    layer: {
      ...StyleSheet.absoluteFill,
      zIndex: 9999,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(0, 0, 0, 0.7)',
    },
    gift: {
      width: '82%',
      maxWidth: 340,
      alignItems: 'center',
      paddingTop: 32,
      paddingBottom: 24,
      borderRadius: 20,
      overflow: 'hidden',
      backgroundColor: theme.primaryColor,
    },
    // The round flap of a red envelope.
    flap: {
      position: 'absolute',
      top: -520,
      width: 640,
      height: 620,
      borderRadius: 320,
      backgroundColor: 'rgba(255, 255, 255, 0.1)',
    },
    title: { paddingHorizontal: 16 },
    coupons: { alignSelf: 'stretch', height: 240, marginVertical: 20 },
    list: { gap: 10, paddingHorizontal: 18 },
    coupon: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 70,
      borderRadius: 8,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    value: { width: '35%', paddingHorizontal: 6 },
    seam: { height: 38, borderLeftWidth: 1, borderStyle: 'dashed', borderColor: theme.textDisabled },
    name: { flex: 1, paddingHorizontal: 12 },
    notch: {
      position: 'absolute',
      left: '35%',
      width: NOTCH,
      height: NOTCH,
      marginLeft: -NOTCH / 2,
      borderRadius: NOTCH / 2,
      backgroundColor: theme.primaryColor,
    },
    above: { top: -NOTCH / 2 },
    under: { bottom: -NOTCH / 2 },
    button: { minWidth: 200 },
    close: { width: 40, height: 40, marginTop: 20, alignItems: 'center', justifyContent: 'center' },
  }),
);
