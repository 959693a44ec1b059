import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { theme } from './theme';

/** Says that a press leads on. It stands at the right end of a row, in line with all that ends there. */
export const Onward = ({ color = theme.textHint }: { color?: string }) => (
  <Icon icon="right-line" size={16} color={color} style={styles.arrow} />
);

// The drawing has room of its own around it.
const styles = StyleSheet.create({ arrow: { marginRight: -5 } });
