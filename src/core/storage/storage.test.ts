import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/storage';
import { openText, sealText } from './sealed';
import { StorageUtils } from './storage';

const HOUR = 3600000;

beforeEach(() => void vi.useFakeTimers({ now: 1700000000000 }));
afterEach(() => void vi.useRealTimers());

test('an entry lives for its life span, then goes from memory and from the phone', async () => {
  StorageUtils.setItem('site', { id: 7 }, HOUR);
  StorageUtils.setItem('printer', 'A4');
  StorageUtils.setItem('login', 'x', -1);
  vi.advanceTimersByTime(HOUR);
  expect(StorageUtils.getItem('site')).toEqual({ id: 7 });
  vi.advanceTimersByTime(1);
  expect(StorageUtils.getItem('site')).toBeNull();
  expect(await keyValueStore.keys()).not.toContain('site');
  vi.advanceTimersByTime(HOUR * 9999);
  expect([StorageUtils.getItem('printer'), StorageUtils.getItem('login')]).toEqual(['A4', 'x']);
});

test('the start clears away what has expired meanwhile', async () => {
  StorageUtils.setItem('page', { rows: [1] }, HOUR);
  StorageUtils.setItem('kept', { rows: [2] });
  StorageUtils.cache = {};
  vi.advanceTimersByTime(HOUR + 1);
  await StorageUtils.init();
  expect(StorageUtils.getItem('kept')).toEqual({ rows: [2] });
  expect(await keyValueStore.keys()).not.toContain('page');
});

test('where the phone is full, what can be asked for again makes room for what must not be lost', async () => {
  const { write } = keyValueStore;
  const lasting = ['login_token', 'write_order', 'printer'];
  StorageUtils.setItem('list', 'x'.repeat(900), HOUR);
  for (const key of lasting) StorageUtils.setItem(key, 1, key === 'printer' ? 0 : HOUR);
  vi.spyOn(keyValueStore, 'write').mockImplementation(async (key, text) => {
    const all = await keyValueStore.readAll(await keyValueStore.keys());
    if (all.reduce((sum, [, kept]) => sum + (kept?.length ?? 0), text.length) > 1500) throw new Error('full');
    return write(key, text);
  });
  await StorageUtils.setItemAsync('write_payment', 'y'.repeat(600), HOUR);
  expect(await keyValueStore.keys()).toEqual(expect.arrayContaining([...lasting, 'write_payment']));
  expect(StorageUtils.getItem('list'), 'the running app still has it').toHaveLength(900);
  await expect(StorageUtils.setItemAsync('huge', 'z'.repeat(2000))).rejects.toThrow('full');
  vi.restoreAllMocks();
});

test('a stored entry keeps its form, and json mode encodes the value twice', async () => {
  StorageUtils.setItem('map', { a: 1 }, 0, 'json');
  expect(await keyValueStore.read('map')).toBe('{"data":"{\\"a\\":1}","time":0,"expire":0,"stamp":"1700000000000"}');
  expect(StorageUtils.getItem('map', 'json')).toEqual({ a: 1 });
  expect(StorageUtils.getItem('map')).toBe('{"a":1}');
});

test('what cannot be read or written gives nothing and never throws', async () => {
  const loop: Record<string, unknown> = {};
  loop.self = loop;
  StorageUtils.setItem('loop', loop);
  await keyValueStore.write('foreign', 'not { json');
  await StorageUtils.init();
  expect(['loop', 'foreign', 'constructor', 'missing'].map((key) => StorageUtils.getItem(key, 'json'))).toEqual([
    null,
    null,
    null,
    null,
  ]);
  expect(StorageUtils.hasToken()).toBe(false);
});

test('the asynchronous operations work on the phone alone until the next start', async () => {
  StorageUtils.setItem('count', 1);
  expect(await StorageUtils.setItemAsync('count', 2, HOUR)).toBe(true);
  expect(StorageUtils.getItem('count')).toBe(1);
  expect(await StorageUtils.getItemAsync('count')).toBe(2);
  await StorageUtils.init();
  expect(StorageUtils.getItem('count')).toBe(2);
  vi.advanceTimersByTime(HOUR + 1);
  expect(await StorageUtils.getItemAsync('count', 'object', 'old')).toBe('old');
  expect(await keyValueStore.read('count')).toBeNull();
  expect(await StorageUtils.getItemAsync('never', 'object', 'default')).toBeNull();
  expect(await StorageUtils.getItemAsync(null, 'object', 'default')).toBe('default');
  await expect(StorageUtils.getItemAsync(null)).rejects.toEqual({ Success: false, Message: 'No Find Value' });
  await expect(StorageUtils.setItemAsync(null, 1)).rejects.toEqual({ msg: 'Key and value can not be null' });
});

test('a sealed text opens only unchanged and shows nothing of its content', async () => {
  await StorageUtils.init();
  const sealed = sealText('token 张三');
  expect(openText(sealed)).toBe('token 张三');
  expect(sealText('token 张三')).not.toBe(sealed);
  expect(sealed).not.toContain(Buffer.from('token').toString('hex'));
  const changed = sealed.slice(0, -1) + (sealed.endsWith('0') ? '1' : '0');
  expect([changed, '', 'plain', null].map(openText)).toEqual([null, null, null, null]);
});
