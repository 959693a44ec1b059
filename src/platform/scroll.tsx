import { createContext, type Ref, useContext, useState } from 'react';
import { Dimensions, ScrollView as Scroller, type ScrollViewProps, type View, type ViewStyle } from 'react-native';

/** How a row rests that has been scrolled away; nothing where the platform sees to that by itself. */
export const resting: ViewStyle | undefined = undefined;

type Look = () => void;

/** Who waits inside a scroll view to come into sight. */
const Waiting = createContext<Set<Look> | null>(null);

interface Props extends ScrollViewProps {
  ref?: Ref<Scroller>;
}

/** A scroll view for long rows, which come as they near. */
export function ScrollView({ onScroll, onLayout, onContentSizeChange, ...others }: Props) {
  const [waiting] = useState(() => new Set<Look>());
  const moved =
    <T extends unknown[]>(then?: ((...news: T) => void) | null) =>
    (...news: T) => {
      for (const look of [...waiting]) look();
      then?.(...news);
    };
  return (
    <Waiting value={waiting}>
      <Scroller
        scrollEventThrottle={50}
        {...others}
        onScroll={moved(onScroll)}
        onLayout={moved(onLayout)}
        onContentSizeChange={moved(onContentSizeChange)}
      />
    </Waiting>
  );
}

/**
 * Returns a function that runs `step`, maybe more than once, when `view` has come into sight, and returns what ends the
 * wait. It looks in one direction only: the list around sees to the other.
 */
export function useWhenSeen(horizontal = false): (view: View, step: () => void) => () => void {
  const waiting = useContext(Waiting);
  return (view, step) => {
    const look = () => {
      const screen = Dimensions.get('window');
      view.measureInWindow((x, y, width, height) => {
        const [begin, size, end] = horizontal ? [x, width, screen.width] : [y, height, screen.height];
        if (begin < end && begin + size > 0) step();
      });
    };
    // Where much is missing, the next comes with the next frame.
    const first = requestAnimationFrame(waiting ? look : step);
    waiting?.add(look);
    return () => {
      cancelAnimationFrame(first);
      waiting?.delete(look);
    };
  };
}
