import { expect, test, vi } from 'vitest';
import { user } from '@/core/context/account';
import { ekeys } from '@/core/context/ekeys';
import { wholesale } from '@/core/context/wholesale';
import { getMentionNewMessage } from '@/core/life/messages';
import { getCartCount, loadCartCount, setCartCount } from '@/core/site/cartCount';
import { StorageUtils } from '@/core/storage/storage';
import { AreaService } from '@/services/places/area';

const contents: Record<string, unknown> = {
  'order.cart.count': 7,
  'oa.moment.getnewmessage': { data: { mention: 2 } },
  'store.address.getdefaultaddress': [{ Id: 1, Province: '浙江', City: '杭州', Area: '余杭' }],
  'core.regiondetail.get': [{ AreaCode: 330110 }],
};

test('what one account holds, or still asks for, is nothing to the next', async () => {
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  vi.stubGlobal('fetch', async (_url: string, { body }: { body: string }) => {
    await answered;
    const method = new URLSearchParams(body).get('method')?.replace('ketu.', '') ?? '';
    return Response.json({ Success: true, Content: contents[method] ?? null });
  });
  const logIn = (fkId: number) => user.set({ proprietor: 2, proprietorId: 8, fkFlag: 2, fkId, token: `${fkId}` });

  logIn(1);
  wholesale.authorityConfig = { operate: { XS_DD_SK: 1 } };
  setCartCount(3);
  loadCartCount();
  getMentionNewMessage(true);
  const area = new Promise((resolve) => AreaService.getDefaultAreaIdByBuyerId(5, false, resolve));
  logIn(2);
  const seen = () => Object.keys(StorageUtils.cache).filter((key) => key.startsWith(ekeys.mention_newmessage_key));
  const held = () => [getCartCount(), seen(), user.area.areaId, wholesale.canOperate('XS_DD_SK')];
  expect(held()).toEqual([0, [], 0, false]);
  answer();
  expect(await area).toBe(330110);
  expect(held()).toEqual([0, [], 0, false]);
});
