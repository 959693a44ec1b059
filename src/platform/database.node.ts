import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import type { Database, SqlValue } from './database';

interface SqliteApi {
  vfs_register(files: unknown, isDefault: boolean): void;
  open_v2(name: string): Promise<number>;
  statements(database: number, sql: string): AsyncIterable<number>;
  bind_collection(statement: number, values: readonly SqlValue[]): void;
  step(statement: number): Promise<number>;
  column_names(statement: number): string[];
  row(statement: number): unknown[];
}

const ROW = 100;

export const isKept = async (): Promise<boolean> => true;

/** The browser's SQLite, run in Node.js with its files in memory. */
export async function openDatabase(name: string): Promise<Database> {
  const folder = join(dirname(createRequire(import.meta.url).resolve('expo-sqlite/package.json')), 'web/wa-sqlite');
  const load = (file: string) => import(/* @vite-ignore */ join(folder, file));
  const [wasm, api, memory] = await Promise.all(['wa-sqlite.js', 'sqlite-api.js', 'MemoryVFS.js'].map(load));
  const module = await wasm.default({ wasmBinary: readFileSync(join(folder, 'wa-sqlite.wasm')) });
  const sqlite: SqliteApi = api.Factory(module);
  sqlite.vfs_register(await memory.MemoryVFS.create('memory', module), true);
  const database = await sqlite.open_v2(name);

  const all: Database['all'] = async (sql, values) => {
    const rows: Record<string, unknown>[] = [];
    for await (const statement of sqlite.statements(database, sql)) {
      sqlite.bind_collection(statement, values);
      while ((await sqlite.step(statement)) === ROW) {
        const row = sqlite.row(statement);
        rows.push(Object.fromEntries(sqlite.column_names(statement).map((column, i) => [column, row[i]])));
      }
    }
    return rows;
  };
  return { run: all, all };
}
