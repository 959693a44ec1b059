import { describe, expect, it } from 'vitest';
import {
  addGoods,
  amountsOf,
  calculateProductAmount,
  isKept,
  type OrderGoods,
  takenOut,
  withPrice,
  withQuantity,
} from './goodsLines';

describe('an order that is being changed', () => {
  it.each([
    [1.1, 1.1, 3.3],
    [0.3333, 0.3333, 1],
    [null, '', 0],
  ])('costs what is typed: %s', (typed, kept, money) => {
    const line = withPrice<OrderGoods>({ auxPrice: 5, auxQty: 3 }, typed);
    expect([line.auxPrice, line.auxPricePre, amountsOf(line).money]).toEqual([kept, 5, money]);
  });

  it('keeps what the order holds when it is taken out, and brings it back when it is chosen again', () => {
    const held: OrderGoods = { orderItemId: 7, goodsId: 1, isGift: 0, auxPrice: 10, auxQty: 2, quotaDiscount: 0.5 };
    const line = withQuantity(held, 2, 12);
    expect([line.quantity, calculateProductAmount([line])]).toMatchObject([24, { totalMoney: 20, discountMoney: 12 }]);
    const removed = takenOut(line);
    expect([isKept(removed), removed]).toMatchObject([true, { status: -1, auxQty: 0, quantity: 0 }]);
    expect(calculateProductAmount([removed]).totalMoney).toBe(0);

    const chosen = { goodsId: 1, isGift: 0 };
    const gift = { ...chosen, isGift: 1, unit: '瓶', auxUnit: '箱', auxRate: 6 };
    const lines = addGoods([removed], [chosen, gift]);
    expect(lines).toMatchObject([
      { status: 1, auxQty: 1, quantity: 12 },
      { orderItemId: 0, quantity: 6, auxiliaryUnits: [{ name: '瓶' }, { name: '箱', translated: 6 }] },
    ]);
    // What was added here and taken out again begins anew.
    const again = addGoods([lines[0], takenOut(lines[1])], [gift]);
    expect(again.map(isKept)).toEqual([true, false, true]);
  });

  it('offers the box to whoever has ordered cans, once it is chosen again', () => {
    const can = { name: '罐', translated: 1 };
    const cans: OrderGoods = {
      orderItemId: 7,
      goodsId: 1,
      auxUnit: '罐',
      auxRate: 1,
      auxQty: 30,
      auxiliaryUnits: [can],
    };
    // The catalogue may call a can otherwise, or not at all.
    const chosen = { goodsId: 1, unit: '', auxUnit: '箱', auxRate: 24 };
    expect(addGoods([cans], [chosen])).toEqual([
      { ...cans, quantity: 30, status: 1, auxiliaryUnits: [can, { name: '箱', translated: 24 }] },
    ]);
  });

  it('takes points alone for what is sold for them, whatever its list price', () => {
    const umbrella = { goodsId: 3, saleMode: 1, auxPrice: 39, auxSalesIntegral: 80 };
    expect(addGoods([], [umbrella])).toMatchObject([{ auxPrice: 0, auxSalesIntegral: 80 }]);
  });
});
