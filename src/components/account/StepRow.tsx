import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

/** How far the user has come with the steps of a reset. */
export const StepRow = ({ titles, step }: { titles: readonly string[]; step: number }) => (
  <View style={styles.row} accessibilityLabel={`第${step + 1}步，${titles[step]}`}>
    {titles.map((title, at) => (
      <Fragment key={title}>
        {at ? <View style={[styles.line, at <= step && styles.reached]} /> : null}
        <View style={styles.step}>
          <View style={[styles.circle, at <= step && styles.reached]}>
            <Label type={at <= step ? 'white' : 'lightgray'} bold number text={at + 1} />
          </View>
          <Label type={at === step ? 'default' : 'gray'} size="sm" align="center" bold={at === step} text={title} />
        </View>
      </Fragment>
    ))}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row' },
    step: { alignItems: 'center', gap: 8, width: 64 },
    circle: {
      width: 30,
      height: 30,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 15,
      borderWidth: 1,
      borderColor: theme.textDisabled,
      backgroundColor: theme.cardColor,
    },
    line: { flex: 1, height: 1, marginTop: 15, marginHorizontal: -12, backgroundColor: theme.textDisabled },
    reached: { borderColor: theme.primaryColor, backgroundColor: theme.primaryColor },
  }),
);
