import { bench, describe } from 'vitest';
import { cart } from '@/models/cart';
import { Call } from '../tenant/call.ts';
import { loadOperations } from '../tenant/operations.ts';
import { createState } from '../tenant/state.ts';

const list = (await loadOperations()).get('order.cart.newlist');
const call = new Call({ UserId: '101' }, createState('fullCart'));
const { Sellers } = ((await list?.(call)) ?? { Sellers: [] }) as { Sellers: Parameters<typeof cart.parseList>[0] };
const { sources } = cart.parseList(Sellers);
const checked = Object.fromEntries(call.state.carts.map((row) => [row.Id, true]));

describe.skipIf(!sources.length)('a cart of 500 lines', () => {
  bench('totals', () => {
    cart.calculate(sources, checked);
  });
});
