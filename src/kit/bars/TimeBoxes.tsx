import { StyleSheet, type TextStyle } from 'react-native';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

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
      <Label
        type="danger"
        size="xs"
        wrap
        key={`${at}-`}
        style={betweenStyle}
        text={parts.length - at === 3 ? '天' : ':'}
      />
    ) : null,
    <Label
      type="white"
      size="xs"
      number
      align="center"
      wrap
      key={at}
      style={[styles.box, boxStyle]}
      text={String(part).padStart(2, '0')}
    />,
  ]);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: {
      minWidth: 20,
      paddingHorizontal: 3,
      borderRadius: 3,
      overflow: 'hidden',
      backgroundColor: theme.primaryColor,
    },
  }),
);
