import type { NetworkState } from './network';

export const readNetwork = async (): Promise<NetworkState> => ({ type: 'wifi', isConnected: true });
export const watchNetwork = (): (() => void) => () => {};
