import { StyleSheet, Text, type TextStyle } from 'react-native';
import { sheetOnUse, tabular, theme } from '@/kit/theme';

interface TimeBoxesProps {
  /** Hours, minutes and seconds; days may stand before them. */
  parts: readonly (number | string)[];
  boxStyle?: TextStyle;
  /** Of what stands between the boxes. */
  betweenStyle?: TextStyle;
}

/** The parts of a time, each in a box with at least two digits. */
export const TimeBoxes = ({ parts, boxStyle, betweenStyle }: TimeBoxesProps) =>
  parts.map((part, at) => [
    at > 0 ? (
      <Text key={`${at}-`} style={[styles.between, betweenStyle]}>
        {parts.length - at === 3 ? '天' : ':'}
      </Text>
    ) : null,
    <Text key={at} style={[styles.box, boxStyle]}>
      {String(part).padStart(2, '0')}
    </Text>,
  ]);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    between: { color: theme.priceColor, fontSize: 12 },
    box: {
      minWidth: 20,
      paddingHorizontal: 3,
      borderRadius: 3,
      overflow: 'hidden',
      backgroundColor: theme.primaryColor,
      color: theme.textInverse,
      fontSize: 12,
      lineHeight: 18,
      textAlign: 'center',
      ...tabular,
    },
  }),
);
