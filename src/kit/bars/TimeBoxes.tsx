import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

interface TimeBoxesProps {
  /** Hours, minutes and seconds; days may stand before them. */
  parts: readonly (number | string)[];
  /** On a coloured ground. */
  light?: boolean;
}

/** The parts of a time, each in a box with at least two digits. */
export const TimeBoxes = ({ parts, light }: TimeBoxesProps) => (
  <View style={styles.row}>
    {parts.map((part, at) => [
      at > 0 ? (
        <Label
          key={`${at}-`}
          type={light ? 'white' : 'default'}
          size="xs"
          bold
          text={parts.length - at === 3 ? '天' : ':'}
        />
      ) : null,
      <View key={at} style={[styles.box, light && styles.light]}>
        <Label type={light ? 'default' : 'white'} size="xs" number text={String(part).padStart(2, '0')} />
      </View>,
    ])}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 3 },
    box: {
      minWidth: 20,
      alignItems: 'center',
      paddingHorizontal: 3,
      borderRadius: 4,
      backgroundColor: theme.textColor,
    },
    light: { backgroundColor: theme.cardColor },
  }),
);
