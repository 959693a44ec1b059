import { createContext, type ReactNode, use, useEffect, useRef, useState } from 'react';
import { Keyboard, type KeyboardEvent, Platform, View } from 'react-native';
import { useInsets } from '@/platform/insets';
import { showField } from './showField';
import { onAsked, showMeant } from './showMeant';

const HasRoom = createContext(false);

interface SpaceProps {
  /** Whether what is being typed belongs to what stands above; the others stay as they are. */
  isTyping?: () => boolean;
}

/**
 * Takes as much room as the keyboard covers beyond the system's buttons, so that what stands above it stays in sight.
 * Every page and overlay ends with one; inside of them it takes nothing.
 */
export function KeyboardSpace({ isTyping }: SpaceProps) {
  const inset = useInsets().bottom;
  const hasRoom = use(HasRoom);
  const [covered, setCovered] = useState(0);
  const space = useRef<View>(null);
  const asked = useRef(isTyping);
  asked.current = isTyping;

  useEffect(() => {
    if (hasRoom || Platform.OS === 'web') return;
    const makeRoom = (top: number) =>
      space.current?.measureInWindow((_x, y, _width, height) => setCovered(Math.max(0, y + height - top)));
    const show = (event: KeyboardEvent) => {
      if (asked.current?.() === false) return;
      Keyboard.scheduleLayoutAnimation(event);
      makeRoom(event.endCoordinates.screenY);
    };
    const hide = (event: KeyboardEvent) => {
      Keyboard.scheduleLayoutAnimation(event);
      setCovered(0);
    };
    const open = Keyboard.metrics();
    if (open && asked.current?.() !== false) makeRoom(open.screenY);
    // Only an iPhone tells before the keyboard moves.
    const when = Platform.OS === 'ios' ? 'Will' : 'Did';
    const watches = [
      Keyboard.addListener(`keyboard${when}Show`, show),
      Keyboard.addListener(`keyboard${when}Hide`, hide),
    ];
    return () => {
      for (const watch of watches) watch.remove();
    };
  }, [hasRoom]);

  useEffect(() => {
    if (hasRoom) return;
    return onAsked((name) => {
      const room = (space.current as HTMLElement | null)?.parentElement;
      if (room && asked.current?.() !== false) showMeant(room, name);
    });
  }, [hasRoom]);

  if (hasRoom) return null;
  return (
    <View
      ref={space}
      collapsable={false}
      style={{ height: Math.max(0, covered - inset) }}
      onLayout={() => covered > 0 && showField()}
    />
  );
}

/** What stands above the keyboard. */
export const AboveKeyboard = ({ children, isTyping }: SpaceProps & { children: ReactNode }) => (
  <>
    <HasRoom value={true}>{children}</HasRoom>
    <KeyboardSpace isTyping={isTyping} />
  </>
);
