import { type ReactNode, useLayoutEffect } from 'react';
import { View } from 'react-native';
import { fitAgain } from '@/platform/fit';
import { InsideBars, useInsets } from '@/platform/insets';
import { AboveKeyboard } from './fields/KeyboardSpace';

interface PageRoomProps {
  /** Whether what is being typed belongs to this page. */
  isTyping: () => boolean;
  children: ReactNode;
}

/** A page's body, above the system's buttons and the keyboard: nothing in it has to care for either. */
export function PageRoom({ isTyping, children }: PageRoomProps) {
  const { bottom } = useInsets();
  useLayoutEffect(fitAgain);
  return (
    <AboveKeyboard isTyping={isTyping}>
      <InsideBars bottom>{children}</InsideBars>
      <View style={{ height: bottom }} />
    </AboveKeyboard>
  );
}
