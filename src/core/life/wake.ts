import { AppState } from 'react-native';
import { onAttention } from '@/platform/attention';
import { onCommander } from '../events';
import { getNetWorkConnected } from './network';

/** After this time others may have changed what stands on the screen. */
const AWAY = 30_000;

/** Everybody who is to hear of it. The page in front, which was opened last, comes first: phones ask a few things at once. */
const turns = new Set<(isHere: boolean) => void>();
const tell = (isHere: boolean) => {
  for (const turn of [...turns].reverse()) turn(isHere);
};
AppState.addEventListener('change', (now) => tell(now === 'active'));
onAttention(tell);

/**
 * Tells that the app is looked at again after a while, until the returned function is called. Phones often wake without
 * a network: then it tells so once there is one.
 */
export function onWake(heard: () => void): () => void {
  let leftAt = 0;
  let isDue = false;
  const look = () => {
    if (!isDue) return;
    getNetWorkConnected((isConnected) => {
      if (!isDue || !isConnected) return;
      isDue = false;
      heard();
    });
  };
  const turn = (isHere: boolean) => {
    if (!isHere) {
      leftAt ||= Date.now();
      return;
    }
    isDue ||= leftAt > 0 && Date.now() - leftAt >= AWAY;
    leftAt = 0;
    look();
  };
  turns.add(turn);
  const network = onCommander(([command]) => command === 'app_network_changed' && look());
  return () => {
    isDue = false;
    turns.delete(turn);
    network();
  };
}
