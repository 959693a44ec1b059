import { beforeEach, expect, test, vi } from 'vitest';
import { dns } from '../context/site';
import { type CoreConfig, wholesale } from '../context/wholesale';
import { StorageUtils } from '../storage/storage';
import { Setting } from './settings';

let replies: Record<string, unknown>;
const server = vi.fn(async (_url: string, { body }: { body: string }) =>
  Response.json(await replies[new URLSearchParams(body).get('ProprietorId') ?? '']),
);
const load = (anew = false) =>
  new Promise<[CoreConfig, boolean]>((resolve) =>
    Setting.Wholesale.loadConfig((settings, ok) => resolve([settings, ok]), { anew }),
  );
const reply = (Content: object) => ({ Success: true, Code: 0, Message: '', Content });

beforeEach(() => {
  server.mockClear();
  vi.stubGlobal('fetch', server);
  Object.assign(dns, { proprietor: 2, proprietorId: 8 });
});

test('settings are asked for once, read from text, and outlast a refused reload', async () => {
  const sent = { PriceDigits: '3', QuantityDigits: 'x', PTInvoiceRate: '', IsRecharge: '', PickingFromCart: 'True' };
  replies = { 8: reply(sent) };
  const [settings] = await load();
  expect(settings).toMatchObject({ PriceDigits: 3, QuantityDigits: 0, PTInvoiceRate: 0, CartName: '购物车' });
  expect([settings.IsRecharge, settings.IsPickingFromCart, settings.ZZInvoiceRate]).toEqual([true, true, undefined]);
  expect(StorageUtils.getItem('setting_cookie_8_2_8_Wholesale', 'json')).toEqual(replies[8]);
  await load();
  // The parts of a page that opens want them anew one after the other.
  await load(true);
  expect(server).toHaveBeenCalledTimes(1);
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  replies = { 8: { Success: false, Message: 'x' } };
  expect(await load(true)).toEqual([settings, false]);
  expect(server).toHaveBeenCalledTimes(2);
  vi.restoreAllMocks();
});

test('a late reply for the site before does not take the place of the new one`s settings', async () => {
  let late = (_: object) => {};
  const waiting = new Promise((resolve) => {
    late = resolve;
  });
  replies = { 9: waiting, 10: reply({ SiteName: 'new' }) };
  dns.proprietorId = 9;
  const before = load();
  dns.proprietorId = 10;
  await load();
  late(reply({ SiteName: 'old' }));
  expect((await before)[0].SiteName).toBe('old');
  expect(wholesale.coreConfig.SiteName).toBe('new');

  // Where the next site's can't be read, the defaults stand, and are asked about again.
  replies = { 11: { Success: false, Message: 'x' } };
  dns.proprietorId = 11;
  expect((await load())[0].SiteName).toBe('');
  replies = { 11: reply({ SiteName: 'next' }) };
  expect((await load())[0].SiteName).toBe('next');
});
