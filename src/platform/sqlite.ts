export type SqlValue = string | number | boolean | null;

export interface Database {
  /** Runs one statement in a transaction of its own. */
  run(sql: string, values: readonly SqlValue[]): Promise<unknown>;
  all(sql: string, values: readonly SqlValue[]): Promise<Record<string, unknown>[]>;
}

export async function openFile(name: string): Promise<Database> {
  const { openDatabaseAsync } = await import('expo-sqlite');
  const database = await openDatabaseAsync(name);
  // Otherwise what has been deleted, such as the login of somebody who has logged out, stays readable in the file.
  await database.runAsync('PRAGMA secure_delete = ON');
  return {
    run: (sql, values) => database.runAsync(sql, [...values]).then(() => {}),
    all: (sql, values) => database.getAllAsync(sql, [...values]),
  };
}
