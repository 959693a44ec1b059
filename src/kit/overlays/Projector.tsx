import { Children, memo, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { covered } from '@/platform/covered';

export interface ProjectorProps {
  index?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

interface PageProps {
  isShown: boolean;
  children: ReactNode;
}

/** One that cannot be seen is drawn again once it shows: a list there would have the browser lay out all of its rows. */
const Page = memo(
  ({ children }: PageProps) => children,
  (_, next) => !next.isShown,
);

/** A stack of pages that shows one. A page is drawn on its first visit and keeps its state from then on. */
export function Projector({ index = 0, style, children }: ProjectorProps) {
  const [seen] = useState(() => new Set<number>());
  seen.add(index);
  return (
    <View style={[styles.page, style]}>
      {Children.toArray(children).map((page, at) =>
        seen.has(at) ? (
          <View
            key={at}
            aria-hidden={at !== index}
            // "auto" would take presses also where a page that is being sent takes none.
            pointerEvents={at === index ? undefined : 'none'}
            style={at === index ? styles.page : styles.hidden}
          >
            <Page isShown={at === index}>{page}</Page>
          </View>
        ) : null,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  // It keeps its room: without any, a list would lose its place and draw all of its rows.
  hidden: { ...StyleSheet.absoluteFill, ...(covered ?? { opacity: 0 }) },
});
