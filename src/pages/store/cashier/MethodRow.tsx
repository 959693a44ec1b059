import { StyleSheet, Text, View } from 'react-native';
import { QrCode } from '@/components/sharing/QrCode';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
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
  onSelect: () => void;
  /** Leads to where the balance is filled up. */
  onRecharge: () => void;
}

const CODE_SIZE = 150;

function Code({ codeText, codeErrorText, due }: PayCode & { due: number }) {
  return (
    <View style={styles.code}>
      {codeText ? <QrCode value={codeText} size={CODE_SIZE} /> : <View style={styles.noCode} />}
      <Text style={styles.scan}>
        扫一扫向我付款：<Text style={styles.money}>{amountText(due)}</Text>
      </Text>
      {codeErrorText ? (
        <Text role="alert" style={styles.error}>
          {codeErrorText}
        </Text>
      ) : null}
    </View>
  );
}

/** A way to pay, with what is left on it. */
export function MethodRow({ method, record, isSelected, onSelect, onRecharge, ...code }: MethodRowProps) {
  const left = leftText(method, record);
  const isEnterprise = method.KindId === PayKind.enterprise;
  const toRecharge = method.KindId === PayKind.balance && !covers(method, record);
  return (
    <Card>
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
            <Icon icon={payIcon(method.Icon)} size={26} />
            <Text style={styles.name}>{method.PaymentName}</Text>
          </>
        )}
        {left ? (
          <Text
            numberOfLines={1}
            role={toRecharge ? 'link' : undefined}
            onPress={toRecharge ? onRecharge : undefined}
            style={styles.left}
          >
            {left}
          </Text>
        ) : null}
        <View style={styles.space} />
        <Icon icon={isSelected ? 'radio_on' : 'radio'} size={22} />
      </Touch>
      {isEnterprise ? <EnterpriseNotes /> : null}
      {isSelected && byCode(method) ? <Code {...code} due={dueOf(record)} /> : null}
      {method.KindName === '线下支付' ? <OfflineVoucher /> : null}
    </Card>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 56,
      paddingHorizontal: theme.cardPadding,
    },
    name: { color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '600' },
    left: { flexShrink: 1, paddingVertical: 12, color: theme.priceColor, fontSize: theme.labelFontSizeSM, ...tabular },
    space: { flex: 1 },
    code: { alignItems: 'center', gap: 10, paddingTop: 4, paddingBottom: 18 },
    noCode: { width: CODE_SIZE, height: CODE_SIZE, borderRadius: 6, backgroundColor: theme.fieldColor },
    scan: { color: theme.textColor, fontSize: theme.labelFontSizeMD },
    money: { color: theme.priceColor, fontWeight: '600', ...tabular },
    error: { color: theme.priceColor, fontSize: theme.labelFontSizeSM },
  }),
);
