import { AppState } from 'react-native';

/** After this time others may have changed what stands on the screen. */
const AWAY = 30_000;

/** Tells that the app is looked at again after a while, until the returned function is called. */
export function onWake(heard: () => void): () => void {
  let leftAt = 0;
  const app = AppState.addEventListener('change', (now) => {
    if (now !== 'active') {
      leftAt ||= Date.now();
      return;
    }
    const isOld = leftAt > 0 && Date.now() - leftAt >= AWAY;
    leftAt = 0;
    if (isOld) heard();
  });
  return () => app.remove();
}
