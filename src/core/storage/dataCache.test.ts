import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Data } from '../answer';
import { type QueryResult, SqliteDatabase } from './database';
import { dataCache, userConfig } from './dataCache';
import { dblogger } from './logTable';

beforeAll(() => SqliteDatabase.initialize());
afterEach(() => void vi.useRealTimers());

const answer = <T>(ask: (done: (value: T) => void) => void) => new Promise<T>(ask);
const rowsOf = async (ask: (done: (result: QueryResult) => void) => void) => (await answer(ask)).message as Data[];

test('an entry lives for the life it was given, and one that ends at once does not last', () => {
  const now = 1700000000000;
  vi.useFakeTimers({ now });
  const lives: [object, number][] = [
    [{}, 60000],
    [{ expire: 5 }, 10000],
    [{ expireTime: now + 300 }, 300],
    [{ expireTime: now - 300 }, 60000],
    [{ expireTime: 0 }, 0],
  ];
  for (const [options, life] of lives) {
    expect(dataCache.create('a', 1, options).expire - now).toBe(life);
    dataCache.add('a', { b: 1 }, options);
    vi.setSystemTime(now + life);
    if (life) expect(dataCache.get('a')).toBe('{"b":1}');
    vi.setSystemTime(now + life + 2);
    expect(dataCache.get('a', { defaultValue: 'none' })).toBe('none');
    vi.setSystemTime(now);
  }
});

test('entries in the table come back as they went in, texts and records alike', async () => {
  dataCache.writeDb('row', { a: [1] }, { module: 'm' });
  dataCache.writeDb('text', 'plain', { module: 'm' });
  const read = (key: string) =>
    rowsOf((callback) => dataCache.readDb(key, { module: 'm', callback: callback as never }));
  expect(await read('row')).toMatchObject([{ key: 'm_row', value: { a: [1] } }]);
  expect(await read('text')).toMatchObject([{ value: 'plain' }]);
});

test('a setting is kept once a party and key', async () => {
  const setting = { fkId: 7, key: 'gift', type: 'user_gifts' };
  for (const value of [1, 0]) {
    expect(await answer((callback) => userConfig.insert({ ...setting, value, callback }))).toBe(true);
  }
  expect(await answer((callback) => userConfig.insert({ ...setting, fkId: 8, value: { a: 1 }, callback }))).toBe(true);
  const rows = await rowsOf((done) => userConfig.get({ type: 'user_gifts' }, done));
  expect(rows.map(({ fkId, value, proprietor, fkWay }) => [fkId, value, proprietor, fkWay])).toEqual([
    [7, '0', 2, 2],
    [8, '{"a":1}', 2, 2],
  ]);
});

test('the log shows its newest rows first and can be emptied', async () => {
  for (const record of [{ message: 'first' }, { message: { code: 1 }, module: 'http' }, 'no record']) {
    expect(await answer((done) => dblogger.insert(record, done))).toBe(true);
  }
  const page = () => rowsOf((done) => dblogger.getPageTable(1, 2, {}, { id: 'desc' }, null, done));
  expect((await page()).map(({ message, module }) => [message, module])).toEqual([
    ['', 'default'],
    ['{"code":1}', 'http'],
  ]);
  expect(await answer((done) => dblogger.delete({ Id: '[#]>[#]0[#]' }, done))).toBe(true);
  expect(await page()).toEqual([]);
});
