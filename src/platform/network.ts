import NetInfo from '@react-native-community/netinfo';

// Otherwise an iPhone asks a server of Google's every few seconds whether it can be reached, which it can't in China.
NetInfo.configure({ reachabilityShouldRun: () => false });

export interface NetworkState {
  /** The kind of connection as the platform names it: "none", "wifi", "cellular" ... */
  type: string;
  isConnected: boolean;
}

export async function readNetwork(): Promise<NetworkState> {
  const state = await NetInfo.fetch();
  return { type: state.type, isConnected: state.isConnected !== false };
}

export function watchNetwork(changed: (state: NetworkState) => void): () => void {
  return NetInfo.addEventListener((state) => changed({ type: state.type, isConnected: state.isConnected !== false }));
}
