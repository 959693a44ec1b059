import { AppState } from 'react-native';
import { getCurrentDate } from '../utils/dates';

const EVERY = 5000;

/** Tells that another day has begun, also when the app comes back from the background; the result ends it. */
export function onNewDay(heard: () => void): () => void {
  let day = getCurrentDate();
  const look = () => {
    const now = getCurrentDate();
    if (now === day) return;
    day = now;
    heard();
  };
  const timer = setInterval(look, EVERY);
  const app = AppState.addEventListener('change', look);
  return () => {
    clearInterval(timer);
    app.remove();
  };
}
