import { StyleSheet, View } from 'react-native';
import { QrCode } from '@/components/sharing/QrCode';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { AppliedPayment, PayMethod } from '@/services/payment/payment';
import { byCode, covers, dueOf, leftText, payIcon } from './methods';
import type { PayCode } from './payCode';
import type { Way } from './ways';

interface MethodRowProps {
  method: PayMethod;
  way: Way;
  record: AppliedPayment;
  code: PayCode;
  isSelected: boolean;
  isLast: boolean;
  onSelect: () => void;
  /** Opens the page where the balance is topped up. */
  onFillUp: (page: 'Recharge') => void;
}

const CODE_SIZE = 150;

function Code({ code: { text, fault }, due }: { code: PayCode; due: number }) {
  return (
    <View style={styles.code}>
      {text ? <QrCode value={text} size={CODE_SIZE} /> : <View style={styles.noCode} />}
      <Label>
        扫一扫向我付款：
        <Run type="danger" bold number>
          {amountText(due)}
        </Run>
      </Label>
      {fault ? <Label type="danger" size="sm" role="alert" text={fault} /> : null}
    </View>
  );
}

/** A way to pay, with what is left on it. */
export function MethodRow({ method, way, record, code, isSelected, isLast, onSelect, onFillUp }: MethodRowProps) {
  const { purse, Head, Notes } = way;
  const left = purse ? leftText(purse, record) : '';
  const toFill = purse && !covers(purse, record) && purse.filledUp;
  return (
    <View style={!isLast && styles.line}>
      <Touch
        role="radio"
        aria-checked={isSelected}
        aria-label={[method.PaymentName, left].filter(Boolean).join(' ')}
        onPress={onSelect}
        style={styles.row}
      >
        {Head ? (
          <Head />
        ) : (
          <>
            <Icon icon={byCode(method) ? 'qrcode-2-fill' : payIcon(method.Icon)} size={26} />
            <Label text={method.PaymentName} />
          </>
        )}
        {left ? (
          <Label
            type={toFill ? 'link' : 'gray'}
            size="sm"
            number
            role={toFill ? 'link' : undefined}
            onPress={toFill ? () => onFillUp(toFill) : undefined}
            style={styles.left}
            text={left}
          />
        ) : null}
        <View style={styles.space} />
        <Icon icon={isSelected ? 'radio_on' : 'radio'} size={22} />
      </Touch>
      {Notes ? <Notes /> : null}
      {isSelected && byCode(method) ? <Code code={code} due={dueOf(record)} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 52 },
  left: { flexShrink: 1, paddingVertical: 12 },
  line: lineBelow,
  space: { flex: 1 },
  code: { alignItems: 'center', gap: 10, paddingTop: 4, paddingBottom: 18 },
  noCode: { width: CODE_SIZE, height: CODE_SIZE, borderRadius: 6, backgroundColor: theme.fieldColor },
});
