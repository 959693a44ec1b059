import { type Database, isKept, openDatabase } from '@/platform/database';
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
  else if (flags.isDeveloper) feedback.note(`${text}: ${detail}`, 3);
}

let last: Promise<unknown> = Promise.resolve();

/** Nothing has been kept in this browser yet, and there is no file to open. */
let isUnused = false;

/** Statements run one after the other, in the order in which they were asked for. */
function inTurn<T>(work: (database: Database) => Promise<T>): Promise<T> {
  const result = last.then(async () => {
    SqliteDatabase.dataBase ??= await openDatabase(FILE);
    return work(SqliteDatabase.dataBase);
  });
  last = result.catch(() => {});
  return result;
}

function call<M extends 'run' | 'all'>(database: Database, how: M, statement: Statement): ReturnType<Database[M]> {
  if (!statement.sql) throw new Error(statement.message);
  return database[how](statement.sql, statement.sqlParams ?? []) as ReturnType<Database[M]>;
}

function change(
  work: (database: Database) => Promise<unknown>,
  done: string,
  refused: string,
  callbacks?: Callbacks,
): void {
  SqliteDatabase.prepare();
  inTurn(work).then(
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

const run = (statement: Statement, done: string, refused: string, callbacks?: Callbacks): void =>
  change((database) => call(database, 'run', statement), done, refused, callbacks);

/** The app's local SQLite file. */
export const SqliteDatabase = {
  dataBase: null as Database | null,

  /** A browser that has kept nothing yet starts without SQLite, which is nearly as large as the rest of the start. */
  async initialize(): Promise<void> {
    isUnused = !(await isKept());
    if (!isUnused) SqliteDatabase.tableInitialize();
  },

  /** Opens a database that has not been used yet: something will soon be kept. */
  prepare(): void {
    if (!isUnused) return;
    isUnused = false;
    SqliteDatabase.tableInitialize();
  },

  /** Creates the tables that are not there. One that an earlier release has made gets the columns that it lacks. */
  tableInitialize(): void {
    for (const table of Object.keys(sqliteConfig.getTableConfigs())) {
      const sql = String(sqliteConfig.getCreateTableSql(table));
      const work = async (database: Database) => {
        await database.run(sql, []);
        const columns = await database.all('SELECT name FROM pragma_table_info(?)', [table]);
        const names = columns.map(({ name }) => String(name));
        for (const missing of sqliteConfig.getAddColumnSqls(table, names)) await database.run(missing, []);
      };
      change(work, 'create table success', `create table failed:${sql}`);
    }
  },

  insert: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'insert table success!', 'insert table failed', callbacks),
  update: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'update  success!', 'update  failed:', callbacks),
  delete: (statement: Statement, callbacks?: Callbacks): void =>
    run(statement, 'delete success!', 'delete failed', callbacks),

  /** Updates the rows that match, or inserts the record when there is none; nothing else runs in between. */
  insertOrUpdate(table: string, values: Data, where: Data = {}, callbacks?: Callbacks): void {
    const work = async (database: Database) => {
      const found = await call(database, 'all', sqliteConfig.getSearchSql(table, where));
      const { getUpdateSql, getInsertSql } = sqliteConfig;
      await call(database, 'run', found.length ? getUpdateSql(table, values, where) : getInsertSql(table, values));
    };
    change(work, 'update  success!', 'update  failed:', callbacks);
  },

  query(statement: Statement, callback?: (result: QueryResult) => void): void {
    const found = isUnused ? Promise.resolve([]) : inTurn((database) => call(database, 'all', statement));
    found.then(
      (rows) => callback?.({ success: true, message: rows }),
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
