export type { Database, SqlValue } from './sqlite';
/** Opens the SQLite file of that name. */
export { openFile as openDatabase } from './sqlite';

/** Whether something may have been kept here before. */
export const isKept = async (): Promise<boolean> => true;
