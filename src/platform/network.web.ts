import type { NetworkState } from './network';

// A browser tells only whether it is connected; a desktop's connection counts as wifi.
const read = (): NetworkState => ({ type: navigator.onLine ? 'wifi' : 'none', isConnected: navigator.onLine });

export const readNetwork = async (): Promise<NetworkState> => read();

export function watchNetwork(changed: (state: NetworkState) => void): () => void {
  const tell = () => changed(read());
  window.addEventListener('online', tell);
  window.addEventListener('offline', tell);
  tell();
  return () => {
    window.removeEventListener('online', tell);
    window.removeEventListener('offline', tell);
  };
}
