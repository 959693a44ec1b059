import { afterEach, beforeAll, expect, test } from 'vitest';
import type { Data } from '../answer';
import { type QueryResult, SqliteDatabase } from './database';
import { sqliteConfig } from './tables';

const rows = (table: string, where: Data = {}) =>
  new Promise<QueryResult>((done) => SqliteDatabase.query(sqliteConfig.getSearchSql(table, where), done));
const page = (...args: Parameters<typeof sqliteConfig.getPageSql>) =>
  new Promise<QueryResult>((done) => SqliteDatabase.query(sqliteConfig.getPageSql(...args), done));
const ended = (start: (callbacks: { success: () => void; failed: (message: string) => void }) => void) =>
  new Promise<string[]>((done) => {
    const calls: string[] = [];
    const add = (text: string) => {
      calls.push(text);
      setTimeout(() => done(calls), 1);
    };
    start({ success: () => add('success'), failed: add });
  });
const insert = (table: string, values: Data) =>
  ended((callbacks) => SqliteDatabase.insert(sqliteConfig.getInsertSql(table, values), callbacks));
const upsert = (table: string, values: Data, where: Data) =>
  ended((callbacks) => SqliteDatabase.insertOrUpdate(table, values, where, callbacks));
const messages = (result: QueryResult) => result.success && result.message.map((row) => row.message);

beforeAll(async () => {
  // Tables of an older release.
  for (const table of ['users', 'cart'])
    SqliteDatabase.executeSql(`CREATE TABLE ${table} (Id INTEGER PRIMARY KEY AUTOINCREMENT,userName VARCHAR(255))`, []);
  void SqliteDatabase.initialize();
  await ended((callbacks) => SqliteDatabase.executeSql('SELECT 1', [], callbacks));
});

afterEach(() =>
  ended((callbacks) => SqliteDatabase.delete(sqliteConfig.getDeleteSql('logger', { id: '[#]>=[#]0' }), callbacks)),
);

test('every table can be written, and those of an older release get their new columns', async () => {
  for (const name of ['user', 'config', 'logger', 'cache_data', 'cache_product', 'cart']) {
    expect(await insert(name, sqliteConfig.getModel(name))).toEqual(['success']);
  }
  expect(await insert('cart', { quantity: 1.5, auxQty: 0.25 })).toEqual(['success']);
  expect(await rows('cart', { quantity: 1.5 })).toMatchObject({ message: [{ auxQty: 0.25 }] });
  expect(await insert('users', { userName: 'li', apiDomain: 'https://a' })).toEqual(['success']);
});

test('values travel as values: no text can change a statement or turn into an operator', async () => {
  const texts = ["'); DROP TABLE logger; --", '[#]>[#]0', '%', ''];
  for (const message of texts) await insert('logger', { message });
  expect(messages(await rows('logger'))).toEqual(texts);
  expect(messages(await rows('logger', { message: texts[0] }))).toEqual([texts[0]]);
  expect(messages(await rows('logger', { message: '[#]; DROP TABLE logger[#]0' }))).toEqual([]);
  expect(messages(await rows('logger', { message: '[#]like[#]drop' }))).toEqual([texts[0]]);
  await upsert('logger', { message: '[#]=[#]x' }, { message: '%' });
  expect(messages(await rows('logger'))).toContain('[#]=[#]x');
});

test('a page comes in its order, under its own and the further condition', async () => {
  for (const message of ['a', 'b', 'c', 'd']) await insert('logger', { message, module: 'm', status: 1 });
  expect(messages(await page('logger', {}, { Id: 'desc' }, 1, 3))).toEqual(['d', 'c', 'b']);
  expect(messages(await page('logger', {}, { status: 'asc', message: 'asc' }, 3, 20))).toEqual(['c', 'd']);
  const extra = { sql: 'message = ? OR message = ?', params: ['a', 'c'] };
  expect(messages(await page('logger', { message: '[#]!=[#]a' }, { id: 'asc' }, 0, 10, extra))).toEqual(['c']);
  expect(messages(await page('logger', {}, { '(SELECT 1); --': 'desc' }, 1, 1))).toEqual(['a']);
});

test('a record is updated where it matches, keeps its key, and is inserted otherwise', async () => {
  const where = { fkId: 9, module: 'm' };
  expect(await upsert('logger', { id: 0, ...where, message: 'old' }, where)).toEqual(['success']);
  const first = await rows('logger', where);
  expect(await upsert('logger', { id: 0, ...where, message: 'new' }, where)).toEqual(['success']);
  const [{ Id }] = first.message as Data[];
  expect(await rows('logger', where)).toMatchObject({ success: true, message: [{ Id, message: 'new' }] });
});

test('what cannot run is reported once, and conditions without a known field never mean every row', async () => {
  await insert('logger', { message: 'kept' });
  expect(await insert('nothing', { a: 1 })).toEqual(['不存在的表名!']);
  expect(await upsert('logger', { message: 'x' }, { unknown: 1 })).not.toContain('success');
  for (const where of [{}, { fkId: null }]) {
    const calls = await ended((callbacks) =>
      SqliteDatabase.delete(sqliteConfig.getDeleteSql('logger', where), callbacks),
    );
    expect(calls).toHaveLength(1);
    expect(calls).not.toEqual(['success']);
  }
  expect(messages(await rows('logger'))).toEqual(['kept']);
});
