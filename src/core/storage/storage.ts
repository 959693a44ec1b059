import { keyValueStore } from '@/platform/storage';
import { loadSealKey } from './sealed';

/** In "json" mode the value is kept as its own JSON text. */
export type StorageMode = 'json' | 'object';

export interface StorageEntry {
  data: unknown;
  time: number;
  /** Life span in milliseconds, counted from `stamp`; 0: for ever. */
  expire: number;
  stamp: string;
}

function parseEntry(text: string | null | undefined): StorageEntry | null {
  try {
    const entry: unknown = JSON.parse(text ?? 'null');
    return entry && typeof entry === 'object' ? (entry as StorageEntry) : null;
  } catch {
    return null;
  }
}

/** The same read off the end of an entry's text, so that the start need not parse them all. */
function isOver(text: string): boolean {
  const [, expire, stamp] = /"expire":(\d+),"stamp":"(\d+)"}$/.exec(text.slice(-80)) ?? [];
  return Number(expire) > 0 && Date.now() - Number(stamp) > Number(expire);
}

const isExpired = ({ expire, stamp }: StorageEntry) =>
  typeof expire === 'number' && expire > 0 && Date.now() - Number(stamp) > expire;

function readValue(entry: StorageEntry | null, mode?: StorageMode): unknown {
  const data = entry?.data ?? null;
  if (mode !== 'json' || typeof data !== 'string') return data;
  try {
    return JSON.parse(data);
  } catch {
    return null;
  }
}

const toText = (value: unknown, expire?: number, mode?: StorageMode) =>
  JSON.stringify(StorageUtils.create(mode === 'json' ? JSON.stringify(value) : value, expire));

/** Logins, and writes that have no answer yet: what else has a life span can be asked for again. */
const isNeeded = (key: string) => /^(login|write)_/.test(key);

/** Puts an entry on the phone. Where that is full, what can be asked for again makes room. */
async function put(key: string, text: string): Promise<void> {
  try {
    await keyValueStore.write(key, text);
  } catch {
    for (const [other, kept] of await keyValueStore.readAll(await keyValueStore.keys()))
      if (parseEntry(kept)?.expire && !isNeeded(other)) await keyValueStore.remove(other);
    await keyValueStore.write(key, text);
  }
}

/**
 * The app's lasting key-value store, with a copy in memory for reads while drawing. The plain operations work on
 * the copy and write through; the `Async` ones work on the store alone.
 */
export const StorageUtils = {
  /** Every entry's text as it is stored. */
  cache: Object.create(null) as Record<string, string>,

  /** Fills the memory copy; awaited at start before anything is read. */
  async init(): Promise<void> {
    const sealing = loadSealKey();
    try {
      for (const [key, text] of await keyValueStore.readAll(await keyValueStore.keys())) {
        if (text === null) continue;
        if (isOver(text)) StorageUtils.remove(key);
        else StorageUtils.cache[key] = text;
      }
    } catch {
      // An unreadable store must not keep the app from starting.
    }
    await sealing;
  },

  create: (data: unknown, expire = 0): StorageEntry => ({ data, time: 0, expire, stamp: String(Date.now()) }),

  getItem(key: string, mode?: StorageMode): unknown {
    const entry = parseEntry(StorageUtils.cache[key]);
    if (entry && isExpired(entry)) {
      StorageUtils.remove(key);
      return null;
    }
    return readValue(entry, mode);
  },

  setItem(key: string, value: unknown, expire?: number, mode?: StorageMode): void {
    try {
      const text = toText(value, expire, mode);
      StorageUtils.cache[key] = text;
      put(key, text).catch(() => {});
    } catch {
      // A value without a JSON text is not kept.
    }
  },

  remove(key: string): void {
    delete StorageUtils.cache[key];
    keyValueStore.remove(key).catch(() => {});
  },

  /** Keeps the copy of an entry in step with the app's other tabs, which would write an old one back. */
  follow: (key: string): void =>
    keyValueStore.watch(key, (text) => {
      if (text === null) delete StorageUtils.cache[key];
      else StorageUtils.cache[key] = text;
    }),

  async getItemAsync(key: string | null | undefined, mode?: StorageMode, fallback?: unknown): Promise<unknown> {
    if (key == null) {
      if (fallback) return fallback;
      throw { Success: false, Message: 'No Find Value' };
    }
    const entry = parseEntry(await keyValueStore.read(key));
    if (entry && isExpired(entry)) {
      StorageUtils.removeAsync(key).catch(() => {});
      return fallback;
    }
    return readValue(entry, mode);
  },

  async setItemAsync(
    key: string | null | undefined,
    value: unknown,
    expire?: number,
    mode?: StorageMode,
  ): Promise<true> {
    if (key == null) throw { msg: 'Key and value can not be null' };
    await put(key, toText(value, expire, mode));
    return true;
  },

  removeAsync: (key: string): Promise<void> => keyValueStore.remove(key),
  getAsyncKeys: (): Promise<readonly string[]> => keyValueStore.keys(),
  /** Offered to pages still to come: no page of this app calls it. */
  hasToken: (key?: string): boolean => Boolean(StorageUtils.getItem(key || 'Token')),
};
