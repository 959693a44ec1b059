import type { ViewStyle } from 'react-native';

const still = { userSelect: 'none', WebkitTouchCallout: 'none' };
export const movesSideways = { ...still, touchAction: 'pan-y' } as ViewStyle;
export const movesFreely = { ...still, touchAction: 'none' } as ViewStyle;

export function ignoreNextClick(): void {
  const stop = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  window.addEventListener('click', stop, { capture: true });
  setTimeout(() => window.removeEventListener('click', stop, { capture: true }));
}
