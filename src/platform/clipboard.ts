import { getStringAsync, setStringAsync } from 'expo-clipboard';

/** True once the clipboard holds the text. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await setStringAsync(text);
    return (await getStringAsync()) === text;
  } catch {
    return false;
  }
}
