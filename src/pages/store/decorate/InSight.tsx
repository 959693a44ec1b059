import { createContext, type ReactNode, startTransition, useContext, useEffect, useRef, useState } from 'react';
import { Dimensions, View } from 'react-native';

/** Tells when the page around has been scrolled; the returned function ends the subscription. */
export type OnScrolled = (listener: () => void) => () => void;

export const Scrolled = createContext<OnScrolled>(() => () => {});

interface InSightProps {
  /** Drawn from the start: it stands on the first screen. */
  first?: boolean;
  /** About how high it will be. */
  height: number;
  children: ReactNode;
}

/** Draws its content once it comes near the screen. */
export function InSight({ first = false, height, children }: InSightProps) {
  const [seen, setSeen] = useState(first);
  const room = useRef<View>(null);
  const onScrolled = useContext(Scrolled);

  useEffect(() => {
    if (seen) return;
    const look = () =>
      room.current?.measureInWindow((_x, y) => {
        // Little by little, so that scrolling stays smooth.
        if (y < 2 * Dimensions.get('window').height) startTransition(() => setSeen(true));
      });
    look();
    return onScrolled(look);
  }, [seen, onScrolled]);

  return seen ? children : <View ref={room} collapsable={false} style={{ height }} />;
}
