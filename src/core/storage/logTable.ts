import type { Data } from '../answer';
import { formatJsonValue } from '../utils/records';
import { type QueryResult, SqliteDatabase } from './database';
import { type ExtraCondition, sqliteConfig } from './tables';

export type Done = (ok: boolean) => void;

export const toText = (value: unknown) => formatJsonValue(value) ?? '';
export const answering = (done?: Done) => ({ success: () => done?.(true), failed: () => done?.(false) });

export function deleteRows(table: string, where: Data, done?: Done): void {
  try {
    SqliteDatabase.delete(sqliteConfig.getDeleteSql(table, where), answering(done));
  } catch {
    done?.(false);
  }
}

/** Log rows for developers. */
export const dblogger = {
  create: (record: Data = {}) => ({
    id: 0,
    fkFlag: record.fkFlag || 1,
    fkId: record.fkId || 0,
    fkWay: record.fkWay || 2,
    status: record.status || 0,
    message: toText(record.message),
    module: record.module || 'default',
    addTime: record.addTime || Date.now(),
  }),

  insert(record: unknown, callback?: Done): void {
    const row = dblogger.create(record && typeof record === 'object' ? (record as Data) : {});
    SqliteDatabase.insert(sqliteConfig.getInsertSql('logger', row), answering(callback));
  },

  delete: (where: Data, callback?: Done): void => deleteRows('logger', where, callback),

  getPageTable(
    start: number,
    size: number,
    where: Data,
    order: Data,
    extra: ExtraCondition | null | undefined,
    callback: (result: QueryResult) => void,
  ): void {
    SqliteDatabase.query(sqliteConfig.getPageSql('logger', where, order, start, size, extra), callback);
  },
};
