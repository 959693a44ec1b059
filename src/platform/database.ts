export type { Database, SqlValue } from './sqlite';
/** Opens the SQLite file of that name. */
export { openFile as openDatabase } from './sqlite';
