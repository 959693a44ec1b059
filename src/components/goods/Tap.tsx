import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Touch } from '@/kit/Touch';

interface TapProps {
  onPress?: () => void;
  /** Another area for the same press: screen readers and the keyboard pass it by, and read its text. */
  quiet?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

const QUIET = { role: undefined, accessible: false, tabIndex: -1 } as const;

/** A press area where there is something to press for. */
export const Tap = ({ onPress, quiet, style, children }: TapProps) =>
  onPress ? (
    // Owners bind their goods: the press brings nothing of its own.
    <Touch onPress={() => onPress()} {...(quiet && QUIET)} style={style}>
      {children}
    </Touch>
  ) : (
    <View style={style}>{children}</View>
  );
