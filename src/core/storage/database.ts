import { type Database, openDatabase } from '@/platform/database';
import type { Data } from '../answer';
import { flags } from '../context/flags';
import { feedback } from '../feedback';
import { type SqlResult, sqliteConfig } from './tables';

export interface Callbacks {
  success?: () => void;
  failed?: (message: string) => void;
}

export type QueryResult = { success: true; message: Data[] } | { success: false; message: string };

type Statement = Partial<SqlResult>;

const FILE = '~quor.db';

/** Tells developers what the database did; statements are named, their values never. */
function developer(text = '', detail = ''): void {
  if (flags.isDebugger) console.log('[developer]', `${text}: ${detail}`);
  else if (flags.isDeveloper) feedback.message(`${text}: ${detail}`, 3);
}

let last: Promise<unknown> = Promise.resolve();

/** Statements run one after the other, in the order in which they were asked for. */
function inTurn<T>(work: (database: Database) => Promise<T>): Promise<T> {
  const result = last.then(async () => {
    SqliteDatabase.dataBase ??= await openDatabase(FILE);
    return work(SqliteDatabase.dataBase);
  });
  last = result.catch(() => {});
  return result;
}

function run({ sql, sqlParams = [], message }: Statement, done: string, refused: string, callbacks?: Callbacks): void {
  const running = sql ? inTurn((database) => database.run(sql, sqlParams)) : Promise.reject(new Error(message));
  running.then(
    () => {
      developer(done);
      callbacks?.success?.();
    },
    (error: Error) => {
      developer(refused, error.message);
      callbacks?.failed?.(error.message);
    },
  );
}

/** The app's local SQLite file. */
export const SqliteDatabase = {
  dataBase: null as Database | null,
  developer,

  open(callback?: (database: Database) => void): void {
    inTurn(async (database) => database).then(
      (database) => {
        developer('open success');
        callback?.(database);
      },
      (error: Error) => developer('open ex:', error.message),
    );
  },

  initialize: (): void => SqliteDatabase.tableInitialize(),

  tableInitialize(): void {
    for (const name of Object.keys(sqliteConfig.getTableConfigs())) {
      const sql = sqliteConfig.getCreateTableSql(name);
      const success = name === 'users' ? SqliteDatabase.initUserTable : undefined;
      if (typeof sql === 'string') SqliteDatabase.createTable(name, sql, { success });
    }
  },

  createTable(name: string, sql: string, callbacks?: { success?: (name: string) => void; failed?: () => void }): void {
    run({ sql }, 'create table success', `create table failed:${sql}`, {
      success: () => callbacks?.success?.(name),
      failed: () => callbacks?.failed?.(),
    });
  },

  /** Saved accounts of older versions know no API domain. */
  initUserTable(): void {
    const sql = "SELECT name FROM pragma_table_info('users') WHERE name='apiDomain'";
    SqliteDatabase.query({ sql }, (found) => {
      if (!found.success || found.message.length) return;
      run(
        { sql: 'ALTER TABLE users ADD COLUMN apiDomain VARCHAR(255)' },
        'alter user table success!',
        'alter user table failed:',
      );
    });
  },

  insert: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'insert table success!', 'insert table failed', callbacks),
  update: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'update  success!', 'update  failed:', callbacks),
  delete: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'delete success!', 'delete failed', callbacks),

  /** Updates the rows that match, or inserts the record when there is none. */
  insertOrUpdate(table: string, values: Data, where: Data = {}, callbacks?: Callbacks): void {
    SqliteDatabase.query(sqliteConfig.getSearchSql(table, where), (found) => {
      if (!found.success) callbacks?.failed?.(found.message);
      else if (found.message.length) SqliteDatabase.update(sqliteConfig.getUpdateSql(table, values, where), callbacks);
      else SqliteDatabase.insert(sqliteConfig.getInsertSql(table, values), callbacks);
    });
  },

  query({ sql, sqlParams = [], message }: Statement, callback?: (result: QueryResult) => void): void {
    const rows = sql ? inTurn((database) => database.all(sql, sqlParams)) : Promise.reject(new Error(message));
    rows.then(
      (list) => callback?.({ success: true, message: list }),
      (error: Error) => {
        developer('query failed', error.message);
        callback?.({ success: false, message: '查询数据失败！' });
      },
    );
  },

  executeSql: (sql: string, sqlParams: SqlResult['sqlParams'], callbacks?: Callbacks): void =>
    run({ sql, sqlParams }, 'execute Sql success!', 'execute Sql failed:', {
      success: callbacks?.success,
      failed: () => callbacks?.failed?.(''),
    }),
};
