import type { NetworkState } from './network';

/** Few browsers tell more than whether they are connected, and after a gap some tell "none" a little longer. */
function read(): NetworkState {
  const { onLine: isConnected, connection } = navigator as Navigator & { connection?: { type?: string } };
  const told = connection?.type ?? '';
  const kind = ['wifi', 'cellular'].includes(told) ? told : 'unknown';
  return { type: isConnected ? kind : 'none', isConnected };
}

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
