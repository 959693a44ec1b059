import { describe, expect, it } from 'vitest';
import {
  addGoods,
  amountsOf,
  caculateProductAmount,
  confirmLines,
  type OrderGoods,
  removeGoods,
  setPrice,
  setQuantity,
  writeRemark,
} from './goodsLines';

it('shows the gifts of a product once, on its first goods outside a package, and keeps one remark a goods', () => {
  const Goods: OrderGoods[] = [
    { GoodsId: 1, DiscountType: 5, Discount: '早餐套餐' },
    { GoodsId: 2, Discount: '满减' },
    { GoodsId: 2 },
  ];
  const lines = confirmLines([{ Products: [{ Goods, ProGifts: [{ Name: '纸巾', Quantity: 2 }] }] }, {}]);
  expect(lines.map((line) => line.market?.map(({ name, detail }) => `${name} ${detail}`))).toEqual([
    ['优惠套餐 早餐套餐'],
    ['优惠信息 满减', '赠品 纸巾 X2'],
    [],
  ]);
  writeRemark(lines, lines[2], '要冰的');
  expect(lines.map((line) => line.BuyRemark)).toEqual([undefined, '要冰的', '要冰的']);
});

describe('an order that is being changed', () => {
  it.each([
    [1.1, 1.1, 3.3],
    [0.3333, 0.3333, 1],
    [null, '', 0],
  ])('costs what is typed: %s', (typed, kept, money) => {
    const line: OrderGoods = { auxPrice: 5, auxQty: 3 };
    setPrice(line, typed);
    expect([line.auxPrice, line.auxPricePre, amountsOf(line).money]).toEqual([kept, 5, money]);
  });

  it('keeps what the order holds when it is taken out, and brings it back when it is chosen again', () => {
    const line: OrderGoods = { orderItemId: 7, goodsId: 1, isGift: 0, auxPrice: 10, auxQty: 2, quotaDiscount: 0.5 };
    const lines = [line];
    setQuantity(line, 2, 12);
    expect([line.quantity, caculateProductAmount(lines)]).toMatchObject([24, { totalMoney: 20, discountMoney: 12 }]);
    removeGoods(lines, line);
    expect(lines).toMatchObject([{ status: -1, auxQty: 0, quantity: 0 }]);
    expect(caculateProductAmount(lines).totalMoney).toBe(0);

    const chosen = { goodsId: 1, isGift: 0 };
    addGoods(lines, [chosen, { ...chosen, isGift: 1, unit: '瓶', auxUnit: '箱', auxRate: 6 }]);
    expect(lines).toMatchObject([
      { status: 1, auxQty: 1, quantity: 12 },
      { orderItemId: 0, quantity: 6, auxiliaryUnits: [{ name: '瓶' }, { name: '箱', translated: 6 }] },
    ]);
    removeGoods(lines, lines[1]);
    expect(lines).toHaveLength(1);
  });
});
