import type { ReactNode } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { noteTouch } from '@/core/flow/afterPress';
import { leaveFields } from './leave';

function begin({ target, nativeEvent: { pageX: x, pageY: y, timestamp: at } }: GestureResponderEvent) {
  noteTouch({ x, y, at });
  leaveFields(target);
}

/** Stands around the whole app, so that every touch leaves the fields before anything is pressed by it. */
export function PressFrame({ children }: { children: ReactNode }) {
  return (
    <View style={styles.frame} onTouchStart={begin}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1 } });
