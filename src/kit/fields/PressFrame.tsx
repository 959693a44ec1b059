import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { leaveFields } from './leave';

/** Stands around the whole app, so that every touch leaves the fields before anything is pressed by it. */
export function PressFrame({ children }: { children: ReactNode }) {
  return (
    <View style={styles.frame} onTouchStart={({ target }) => leaveFields(target)}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1 } });
