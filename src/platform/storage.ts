import AsyncStorage from '@react-native-async-storage/async-storage';

/** Texts under text keys that survive a restart; in the browser its local storage. */
export const keyValueStore = {
  keys: async (): Promise<readonly string[]> => AsyncStorage.getAllKeys(),
  readAll: async (keys: readonly string[]): Promise<readonly (readonly [string, string | null])[]> =>
    AsyncStorage.multiGet(keys),
  read: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  write: (key: string, text: string): Promise<void> => AsyncStorage.setItem(key, text),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
};
