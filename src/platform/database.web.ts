import { newKey } from './pressedLinks';
import { type Database, openFile, type SqlValue } from './sqlite';

interface Question {
  id: string;
  how: keyof Database;
  sql: string;
  values: readonly SqlValue[];
}

interface Reply {
  id: string;
  rows?: unknown;
  error?: string;
}

interface Open {
  question: Question;
  resolve(rows: unknown): void;
  reject(error: Error): void;
}

/** How long another page may take to answer: one in the background may have been put to sleep. */
const PATIENCE = 3000;

/** Whether the browser's private file system holds anything: to find that out takes no SQLite. */
export async function isKept(): Promise<boolean> {
  try {
    for await (const _ of (await navigator.storage.getDirectory()).keys()) return true;
  } catch {
    // Where there are no private files, nothing has been kept.
  }
  return false;
}

/**
 * Opens the SQLite file of that name in the browser's private file system, which hands it to one page at a time. That
 * page answers for the other pages of the app, and when it closes the next one takes the file over.
 */
export async function openDatabase(name: string): Promise<Database> {
  // Where there are no private files, SQLite need not come to say so; in Safari 16 its refusal gets lost.
  await navigator.storage.getDirectory();
  if (!navigator.locks) return openFile(name);
  const pages = new BroadcastChannel(name);
  const open = new Map<string, Open>();
  let file: Promise<Database> | undefined;
  let patience = PATIENCE;

  const work = async (opened: Promise<Database>, { how, sql, values }: Question): Promise<unknown> =>
    (await opened)[how](sql, values);

  pages.onmessage = ({ data }: MessageEvent<Question | Reply | 'opened'>) => {
    if (data === 'opened') {
      for (const { question } of open.values()) pages.postMessage(question);
    } else if (!('sql' in data)) {
      patience = PATIENCE;
      if (data.error === undefined) open.get(data.id)?.resolve(data.rows);
      else open.get(data.id)?.reject(new Error(data.error));
    } else if (file) {
      work(file, data).then(
        (rows) => pages.postMessage({ id: data.id, rows }),
        (error: Error) => pages.postMessage({ id: data.id, error: error.message }),
      );
    }
  };

  navigator.locks.request(name, async () => {
    const opened = openFile(name);
    file = opened;
    await opened.catch(() => {});
    pages.postMessage('opened');
    for (const { question, resolve } of open.values()) resolve(work(opened, question));
    // The file stays with this page until it closes.
    await new Promise(() => {});
  });

  const ask = (how: keyof Database, sql: string, values: readonly SqlValue[]): Promise<unknown> => {
    const question = { id: newKey(), how, sql, values };
    if (file) return work(file, question);
    const { id } = question;
    const reply = new Promise((resolve, reject) => {
      open.set(id, { question, resolve, reject });
      pages.postMessage(question);
      setTimeout(() => {
        if (file || !open.has(id)) return;
        patience = 0;
        reject(new Error('The page that holds the database does not answer.'));
      }, patience);
    });
    return reply.finally(() => open.delete(id));
  };
  return {
    run: (sql, values) => ask('run', sql, values),
    all: async (sql, values) => (await ask('all', sql, values)) as Record<string, unknown>[],
  };
}
