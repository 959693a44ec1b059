import type { Data } from '../answer';
import { type QueryResult, SqliteDatabase } from './database';
import { answering, type Done, deleteRows, toText } from './logTable';
import { StorageUtils } from './storage';
import { sqliteConfig } from './tables';

export interface CacheOptions {
  module?: string;
  /** Life in seconds: 60 unless given, at least 10. */
  expire?: number;
  /** The moment of expiry in milliseconds; 0: at once. */
  expireTime?: number;
  /** 1: the entry also goes into the table that `type` names. */
  writeDb?: 0 | 1;
  type?: string;
  defaultValue?: unknown;
  callback?: (result: { success: boolean; message: unknown }) => void;
  /** Fetches what is not kept here and hands it to `callback`, which keeps it. */
  requestRemote?: (request: { key: string; callback: (value: unknown, options?: CacheOptions) => void }) => void;
}

const keyOf = (key: string, options: CacheOptions) => `${options.module || 'default'}_${key}`;
const tables: Record<string, string> = {
  cart: 'cart',
  product: 'cache_product',
  user: 'user',
  config: 'config',
  logger: 'logger',
  users: 'users',
};
const tableOf = ({ type = '' }: CacheOptions) => (Object.hasOwn(tables, type) ? tables[type] : 'cache_data');

function expiry({ expire, expireTime }: CacheOptions): number {
  const now = Date.now();
  if (expireTime === 0) return now;
  if (expireTime && expireTime > now) return expireTime;
  return now + Math.max(expire || 60, 10) * 1000;
}

/**
 * Entries of a module, which may lie in a table of the database too. Offered to pages still to come: no page of this app
 * calls it, nor `userConfig` below. What the app keeps goes through `StorageUtils`.
 */
export const dataCache = {
  async clearStorage(callback?: () => void): Promise<void> {
    for (const key of await StorageUtils.getAsyncKeys()) StorageUtils.remove(key);
    callback?.();
  },

  applyCallback(fn: unknown, args?: unknown): void {
    if (typeof fn === 'function') fn(...(Array.isArray(args) ? args : [args]));
  },

  create: (key: string, value: unknown, options: CacheOptions = {}) => ({
    module: options.module || 'default',
    key: keyOf(key, options),
    value: toText(value),
    expire: expiry(options),
  }),

  add(key: string, value: unknown, options: CacheOptions = {}): void {
    const entry = dataCache.create(key, value, options);
    // A life span of 0 would last for ever.
    StorageUtils.setItem(entry.key, entry.value, Math.max(entry.expire - Date.now(), 1));
    if (options.writeDb === 1) writeEntry(entry, options);
  },

  async addAsync(key: string, value: unknown, options: CacheOptions = {}): Promise<void> {
    const entry = dataCache.create(key, value, options);
    if (options.writeDb === 1) writeEntry(entry, options);
    await StorageUtils.setItemAsync(entry.key, entry.value, Math.max(entry.expire - Date.now(), 1));
  },

  writeDb: (key: string, value: unknown, options: CacheOptions = {}): void =>
    writeEntry(dataCache.create(key, value, options), options),

  get: (key: string, options: CacheOptions = {}): unknown =>
    StorageUtils.getItem(keyOf(key, options)) || (options.defaultValue ?? ''),

  getAsync(key: string, options: CacheOptions = {}): void {
    StorageUtils.getItemAsync(keyOf(key, options)).then(
      (message) => options.callback?.({ success: true, message }),
      () => fetchMissing(key, options),
    );
  },

  readDb(key: string, options: CacheOptions = {}): void {
    SqliteDatabase.query(sqliteConfig.getSearchSql(tableOf(options), { key: keyOf(key, options) }), (result) => {
      if (!result.success) fetchMissing(key, options);
      options.callback?.(dataCache.parseResult(result));
    });
  },

  /** Turns the rows' values back into records; a plain text stays as it is. */
  parseResult(result: QueryResult): QueryResult {
    if (!result.success) return result;
    const parse = (value: unknown) => {
      try {
        return value ? JSON.parse(String(value)) : value;
      } catch {
        return value;
      }
    };
    return { success: true, message: result.message.map((row) => ({ ...row, value: parse(row.value) })) };
  },

  remove(key: string, options: CacheOptions = {}): void {
    StorageUtils.remove(keyOf(key, options));
    if (options.writeDb === 1) dataCache.removeDb(key, options);
  },

  async removeAsync(key: string, options: CacheOptions = {}): Promise<void> {
    if (options.writeDb === 1) dataCache.removeDb(key, options);
    await StorageUtils.removeAsync(keyOf(key, options));
  },

  removeDb: (key: string, options: CacheOptions = {}): void =>
    deleteRows(tableOf(options), { key: keyOf(key, options) }),

  isExpire: (expire?: unknown): boolean => !(Number(expire) > 0) || Date.now() > Number(expire),
};

function writeEntry(entry: ReturnType<typeof dataCache.create>, options: CacheOptions): void {
  SqliteDatabase.insertOrUpdate(tableOf(options), entry, { module: entry.module, key: entry.key });
}

function fetchMissing(key: string, options: CacheOptions): void {
  options.requestRemote?.({ key, callback: (value, given = options) => dataCache.add(key, value, given) });
}

/** Settings rows of a party, a value a key. */
export const userConfig = {
  create: (record: Data = {}) => ({
    id: 0,
    proprietor: record.proprietor || 2,
    proprietorId: record.proprietorId || 0,
    fkFlag: record.fkFlag || 1,
    fkId: record.fkId || 0,
    fkWay: record.fkWay || 2,
    type: record.type || 'default',
    key: record.key || '',
    value: record.value === 0 ? '0' : toText(record.value),
    addTime: record.addTime || Date.now(),
  }),

  insert(record: Data & { callback?: Done }): void {
    const row = userConfig.create(record);
    const { proprietor, proprietorId, fkFlag, fkId, fkWay, key } = row;
    const where = { proprietor, proprietorId, fkFlag, fkId, fkWay, key };
    SqliteDatabase.insertOrUpdate('config', row, where, answering(record.callback));
  },

  update(values: Data, where: Data): boolean {
    try {
      SqliteDatabase.update(sqliteConfig.getUpdateSql('config', values, where));
      return true;
    } catch {
      return false;
    }
  },

  delete: (where: Data, callback?: Done): void => deleteRows('config', where, callback),
  get: (where: Data, callback: (result: QueryResult) => void): void =>
    SqliteDatabase.query(sqliteConfig.getSearchSql('config', where), callback),
};
