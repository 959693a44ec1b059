import { StyleSheet, View } from 'react-native';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Label, Run } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';

type Amount = number | string;

export interface DealingItemProps {
  /** "default" and "order" name the document, "list" and "erp" the customer. */
  mode?: 'default' | 'list' | 'erp' | 'order';
  hasCheckBox?: boolean;
  /** 1: ticked. */
  checkStatus?: number;
  name?: string;
  orderNumber?: string;
  typeText?: string;
  /** What is open between both sides. */
  dealingAmount?: Amount;
  amount?: Amount;
  preAmount?: Amount;
  payAmount?: Amount;
  onChange?: (checked: boolean) => void;
  onClickItem?: () => void;
}

const bodies = {
  default: { 应收: 'amount', 预收: 'preAmount', 应付: 'payAmount' },
  list: { 应收: 'amount', 预收: 'preAmount', 应付: 'payAmount' },
  order: { 应付: 'payAmount', 预付: 'preAmount', 应收: 'amount' },
  erp: { 应收: 'amount', 应付: 'payAmount' },
} as const;

/** One line of receivables and payables. */
export function DealingItem({ mode = 'default', ...props }: DealingItemProps) {
  const { hasCheckBox, checkStatus, name, orderNumber, typeText, dealingAmount = 0, onChange, onClickItem } = props;
  const isCustomer = mode === 'list' || mode === 'erp';
  return (
    <View style={pageStyles.listCard}>
      <View style={styles.head}>
        {hasCheckBox ? (
          <CheckBox aria-label="选择" size="sm" checked={Number(checkStatus) === 1} onChange={onChange} />
        ) : null}
        <Label bold={isCustomer} text={isCustomer ? name : orderNumber} style={styles.title} />
        {isCustomer ? (
          <Label type="gray" size="sm">
            往来：
            <Label type={Number(dealingAmount) < 0 ? 'danger' : 'success'} size="sm" text={amountText(dealingAmount)} />
          </Label>
        ) : (
          <Label type="gray" size="sm" text={typeText} />
        )}
      </View>
      <Touch
        disabled={mode !== 'list'}
        role={mode === 'list' ? 'button' : 'none'}
        onPress={onClickItem}
        style={styles.body}
      >
        <View style={styles.cells}>
          {Object.entries(bodies[mode]).map(([title, field]) => (
            <Label type="lightgray" size="sm" key={title} style={styles.cell}>
              {title}：
              <Run type="default" number>
                {amountText(props[field])}
              </Run>
            </Label>
          ))}
        </View>
        {isCustomer ? <Onward /> : null}
      </Touch>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: {
      ...lineBelow,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      minHeight: 40,
      marginHorizontal: theme.cardPadding,
      paddingVertical: 8,
    },
    title: { flex: 1 },
    body: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: theme.cardPadding, paddingVertical: 10 },
    cells: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', rowGap: 6 },
    cell: { width: '50%' },
  }),
);
