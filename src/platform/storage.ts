import AsyncStorage from '@react-native-async-storage/async-storage';
import { Platform } from 'react-native';

/** Texts under text keys that survive a restart; in the browser its local storage. */
export const keyValueStore = {
  keys: async (): Promise<readonly string[]> => AsyncStorage.getAllKeys(),
  readAll: async (keys: readonly string[]): Promise<readonly (readonly [string, string | null])[]> =>
    AsyncStorage.multiGet(keys),
  read: (key: string): Promise<string | null> => AsyncStorage.getItem(key),
  write: (key: string, text: string): Promise<void> => AsyncStorage.setItem(key, text),
  remove: (key: string): Promise<void> => AsyncStorage.removeItem(key),
  /** Hears what the app's other tabs in a browser make of an entry. */
  watch(key: string, heard: (text: string | null) => void): void {
    if (Platform.OS === 'web') addEventListener('storage', (event) => event.key === key && heard(event.newValue));
  },
  /** The same for a page that the browser has kept, to show it again as it was; that hears of nothing meanwhile. */
  watchWhileKept(key: () => string, heard: () => void): void {
    if (Platform.OS !== 'web') return;
    const read = () => AsyncStorage.getItem(key()).catch(() => null);
    let before: ReturnType<typeof read>;
    addEventListener('pagehide', () => {
      before = read();
    });
    addEventListener('pageshow', async ({ persisted }) => {
      if (persisted && (await read()) !== (await before)) heard();
    });
  },
};
