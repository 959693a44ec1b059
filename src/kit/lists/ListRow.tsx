import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label, type LabelType, Run } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { still } from '@/kit/still';
import { Touch, type TouchProps } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface ListRowProps extends Omit<TouchProps, 'reach'> {
  title?: ReactNode;
  detail?: ReactNode;
  /** Stands in grey where there is no detail yet: "请选择". */
  placeholder?: string;
  /** `lightgray` for a hint where nothing is chosen yet, `danger` for an amount to pay. */
  detailType?: LabelType;
  /** The field must be filled. */
  required?: boolean;
  /** "top" puts the detail under the title. */
  titlePlace?: 'left' | 'top' | 'none';
  /** "auto" points onwards when the row can be pressed. */
  accessory?: 'auto' | 'indicator' | 'check' | 'empty' | 'none';
  bottomSeparator?: 'indent' | 'full' | 'none';
  icon?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

const isText = (value: ReactNode): value is string | number =>
  (typeof value === 'string' && value !== '') || typeof value === 'number';

/** A row of a form or menu: title on the left, detail on the right. Typed values: `InputRow`, `TextRow`. */
export const ListRow = still(function ListRow({
  title,
  detail,
  placeholder,
  detailType = 'default',
  required,
  titlePlace = 'left',
  accessory = 'auto',
  bottomSeparator = 'indent',
  icon,
  style,
  children,
  onPress,
  ...others
}: ListRowProps) {
  const mark = accessory === 'auto' ? (onPress ? 'indicator' : 'none') : accessory;
  const stacked = titlePlace === 'top';
  const content = (
    <>
      {icon ? <View style={styles.icon}>{icon}</View> : null}
      <View style={[styles.body, stacked ? styles.stacked : styles.beside]}>
        {titlePlace === 'none' ? null : isText(title) ? (
          <Label style={stacked ? null : detail || placeholder || children ? styles.title : styles.alone}>
            {title}
            {required ? <Run type="danger"> *</Run> : null}
          </Label>
        ) : (
          title
        )}
        {isText(detail) ? (
          stacked ? (
            <Label type="gray" size="sm" text={detail} />
          ) : (
            <Label type={detailType} number align="right" style={styles.right} text={detail} />
          )
        ) : !detail && placeholder ? (
          <Label type="lightgray" align="right" style={styles.right} text={placeholder} />
        ) : detail ? (
          <View style={stacked ? null : styles.element}>{detail}</View>
        ) : null}
        {children}
      </View>
      {mark === 'indicator' ? <Onward /> : null}
      {mark === 'check' ? <Icon icon="check-line" size={18} color={theme.primaryColor} /> : null}
      {mark === 'empty' ? <View style={styles.empty} /> : null}
      {bottomSeparator === 'none' ? null : (
        <View style={[styles.line, bottomSeparator === 'full' && styles.fullLine]} pointerEvents="none" />
      )}
    </>
  );
  if (!onPress) return <View style={[styles.row, style]}>{content}</View>;
  return (
    <Touch {...others} onPress={onPress} style={[styles.row, style]}>
      {content}
    </Touch>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
    backgroundColor: theme.cardColor,
  },
  icon: { marginRight: 4 },
  body: { flex: 1, minWidth: 0 },
  beside: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  stacked: { gap: 4 },
  // A long number keeps its line rather than the title.
  title: { flexShrink: 1, maxWidth: '60%' },
  alone: { flex: 1 },
  // A web address must not push the rest of a remark off the screen.
  right: { flex: 1, maxWidth: '80%' },
  element: { flexShrink: 1, minWidth: 0 },
  empty: { width: 18 },
  line: {
    position: 'absolute',
    left: theme.cardPadding,
    right: theme.cardPadding,
    bottom: 0,
    height: theme.hairline,
    backgroundColor: theme.hairlineColor,
  },
  fullLine: { left: 0, right: 0 },
});
