import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

/** Whose documents stand beneath: numbers and amounts alone don't tell. */
export const CustomerLine = ({ name, note }: { name?: string; note?: string }) =>
  name ? (
    <View style={[pageStyles.line, styles.line]}>
      <Icon icon="user" size={20} color={theme.textSecond} />
      <View style={pageStyles.flex1}>
        <Label bold text={name} />
        {note ? <Label type="gray" size="sm" number text={note} /> : null}
      </View>
    </View>
  ) : null;

const styles = StyleSheet.create({
  line: {
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
    backgroundColor: theme.cardColor,
  },
});
