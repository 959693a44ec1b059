import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { theme } from './theme';

interface CardProps {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** One of the white cards that pages consist of. */
export const Card = ({ style, children }: CardProps) => <View style={[styles.card, style]}>{children}</View>;

const styles = StyleSheet.create({
  card: { borderRadius: theme.cardRadius, backgroundColor: theme.cardColor, overflow: 'hidden' },
});
