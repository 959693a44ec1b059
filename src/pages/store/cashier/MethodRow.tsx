import { StyleSheet, View } from 'react-native';
import { QrCode } from '@/components/sharing/QrCode';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { AppliedPayment, PayMethod } from '@/services/payment/payment';
import { EnterpriseLogo, EnterpriseNotes } from './Enterprise';
import { byCode, covers, dueOf, leftText, PayKind, payIcon } from './methods';
import { OfflineVoucher } from './OfflineVoucher';

export interface PayCode {
  codeText: string;
  codeErrorText: string;
}

interface MethodRowProps extends PayCode {
  method: PayMethod;
  record: AppliedPayment;
  isSelected: boolean;
  isLast: boolean;
  onSelect: () => void;
  /** Leads to where the balance is filled up. */
  onRecharge: () => void;
}

const CODE_SIZE = 150;

function Code({ codeText, codeErrorText, due }: PayCode & { due: number }) {
  return (
    <View style={styles.code}>
      {codeText ? <QrCode value={codeText} size={CODE_SIZE} /> : <View style={styles.noCode} />}
      <Label>
        扫一扫向我付款：
        <Run type="danger" bold number>
          {amountText(due)}
        </Run>
      </Label>
      {codeErrorText ? <Label type="danger" size="sm" role="alert" text={codeErrorText} /> : null}
    </View>
  );
}

/** A way to pay, with what is left on it. */
export function MethodRow({ method, record, isSelected, isLast, onSelect, onRecharge, ...code }: MethodRowProps) {
  const left = leftText(method, record);
  const isEnterprise = method.KindId === PayKind.enterprise;
  const toRecharge = method.KindId === PayKind.balance && !covers(method, record);
  return (
    <View style={!isLast && styles.line}>
      <Touch
        role="radio"
        aria-checked={isSelected}
        aria-label={[method.PaymentName, left].filter(Boolean).join(' ')}
        onPress={onSelect}
        style={styles.row}
      >
        {isEnterprise ? (
          <EnterpriseLogo />
        ) : (
          <>
            <Icon icon={byCode(method) ? 'qrcode-2-fill' : payIcon(method.Icon)} size={26} />
            <Label text={method.PaymentName} />
          </>
        )}
        {left ? (
          <Label
            type={toRecharge ? 'link' : 'gray'}
            size="sm"
            number
            role={toRecharge ? 'link' : undefined}
            onPress={toRecharge ? onRecharge : undefined}
            style={styles.left}
            text={left}
          />
        ) : null}
        <View style={styles.space} />
        <Icon icon={isSelected ? 'radio_on' : 'radio'} size={22} />
      </Touch>
      {isEnterprise ? <EnterpriseNotes /> : null}
      {isSelected && byCode(method) ? <Code {...code} due={dueOf(record)} /> : null}
      {method.KindName === '线下支付' ? <OfflineVoucher /> : null}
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
