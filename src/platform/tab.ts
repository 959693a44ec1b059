/** Texts that a browser's tab keeps for itself, also when it is loaded again. Phones have no tabs, and keep none. */
export const tabStore = {
  read(key: string): string | null {
    try {
      return sessionStorage.getItem(key);
    } catch {
      return null;
    }
  },
  write(key: string, text: string): void {
    try {
      sessionStorage.setItem(key, text);
    } catch {
      // The browser refuses to store it: the tab keeps nothing of its own.
    }
  },
};
