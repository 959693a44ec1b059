import { NavigationContext } from '@react-navigation/native';
import { type ContextType, useContext, useState } from 'react';
import { AppState } from 'react-native';

export type Navigation = ContextType<typeof NavigationContext>;

/**
 * Repeats a step for as long as the page is seen around it: what is drawn beneath other pages, or behind other apps, only
 * costs battery. `back` runs on each return, by itself the step that is due. Gives the way to end it.
 */
export function whileSeen(navigation: Navigation, step: () => void, ms: number, back = step): () => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  const look = (isStart = false) => {
    const isSeen = AppState.currentState !== 'background' && navigation?.isFocused() !== false;
    if (isSeen === (timer !== undefined)) return;
    clearInterval(timer);
    timer = isSeen ? setInterval(step, ms) : undefined;
    if (isSeen && !isStart) back();
  };
  const follow = () => look();
  const app = AppState.addEventListener('change', follow);
  const ends = [navigation?.addListener('focus', follow), navigation?.addListener('blur', follow)];
  look(true);
  return () => {
    clearInterval(timer);
    app.remove();
    for (const end of ends) end?.();
  };
}

/** The same for functions: `const repeat = useWhileSeen()`, in an effect `return repeat(step, 1000)`. */
export function useWhileSeen() {
  const navigation = useContext(NavigationContext);
  const [repeat] = useState(
    () => (step: () => void, ms: number, back?: () => void) => whileSeen(navigation, step, ms, back),
  );
  return repeat;
}
