import { AppState } from 'react-native';
import { flags } from '../context/flags';
import { getCurrentDate } from '../utils/dates';

const EVERY = 5000;

/**
 * Tells that another day has begun, also when the app comes back from the background, until the returned function is
 * called. Without a network nothing of that day can be read: then it tells so once more as soon as there is one.
 */
export function onNewDay(heard: () => void): () => void {
  let day = getCurrentDate();
  let toldAt = 0;
  let isMissed = false;
  const look = () => {
    const now = getCurrentDate();
    const isOffline = !flags.appNetWorkConnected;
    // A phone that wakes may learn a moment later that it has none.
    if (isOffline && Date.now() - toldAt < 2 * EVERY) isMissed = true;
    if (now === day && (isOffline || !isMissed)) return;
    day = now;
    toldAt = Date.now();
    isMissed = isOffline;
    heard();
  };
  const timer = setInterval(look, EVERY);
  const app = AppState.addEventListener('change', look);
  return () => {
    clearInterval(timer);
    app.remove();
  };
}
