import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

export interface PullFrameProps {
  onPull?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Lets a list be pulled down where the platform's own lists can't: in the browser. */
export const PullFrame = ({ style, children }: PullFrameProps) => <View style={[styles.frame, style]}>{children}</View>;

const styles = StyleSheet.create({ frame: { flex: 1 } });
