import { Children, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

export interface ProjectorProps {
  index?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A stack of pages that shows one. A page is drawn on its first visit and keeps its state from then on. */
export function Projector({ index = 0, style, children }: ProjectorProps) {
  const [seen] = useState(() => new Set<number>());
  seen.add(index);
  return (
    <View style={[styles.page, style]}>
      {Children.toArray(children).map((page, at) =>
        seen.has(at) ? (
          <View key={at} style={at === index ? styles.page : styles.hidden}>
            {page}
          </View>
        ) : null,
      )}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 }, hidden: { display: 'none' } });
