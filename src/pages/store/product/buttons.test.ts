import { expect, test } from 'vitest';
import { ItemDiscount } from '@/models/goods/prices';
import { buttonsOf } from './buttons';

const { GroupBuy, Presale, None } = ItemDiscount;
type State = Partial<{ allowBuy: boolean; limit: number; bought: number; clock: 0 | 1 | 2 | -1; status: number }>;

test.each<[ItemDiscount, boolean, State, string]>([
  [GroupBuy, false, {}, '登录购买! 一键拼团!'],
  [GroupBuy, false, { allowBuy: false }, '登录购买!'],
  [GroupBuy, true, { clock: 1 }, '单独购买! 即将开始!'],
  [GroupBuy, true, { limit: 3, bought: 3 }, '单独购买! 已达购买上限'],
  [GroupBuy, true, { allowBuy: false }, '单独购买! 无购买权限'],
  [Presale, false, {}, '登录购买!'],
  [Presale, true, { clock: 0 }, ''],
  [Presale, true, {}, '立即购买!'],
  [Presale, true, { clock: -1, limit: 1, bought: 1 }, '已经结束'],
  [None, true, { status: 1 }, '加入购物车! 立即购买!'],
  [None, true, { status: 2 }, '无购买权限'],
  [None, true, { status: 4 }, '加入购物车 立即购买'],
])('buttons of an offer of type %i, logged in %s, %j: %s', (pageType, isLogin, state, expected) => {
  const { allowBuy = true, limit = 0, bought = 0, clock = 2, status = 1 } = state;
  const model = { allowBuy, groupLimitOrders: limit, sellerStatus: status };
  const offer = { pageType, groupStatus: clock, limitOrderCount: bought, model };
  const shown = buttonsOf(offer, isLogin, '购物车').map(({ title, deed }) => title + (deed ? '!' : ''));
  expect(shown.join(' ')).toBe(expected);
});
