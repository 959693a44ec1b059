import type { keyValueStore as Phone } from './storage';

const texts = new Map<string, string>();

export const keyValueStore: typeof Phone = {
  keys: async () => [...texts.keys()],
  readAll: async (keys) => keys.map((key) => [key, texts.get(key) ?? null] as const),
  read: async (key) => texts.get(key) ?? null,
  write: async (key, text) => void texts.set(key, text),
  remove: async (key) => void texts.delete(key),
  watch: () => {},
  watchWhileKept: () => {},
};
