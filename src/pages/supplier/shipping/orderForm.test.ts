import { expect, test } from 'vitest';
import { takenOut } from '@/models/orders/goodsLines';
import { toOrderModels } from '@/models/orders/orderRecord';
import { merge, type OrderForm, toForm } from './orderForm';
import { NO_DISCOUNT } from './orderSums';

type Row = [id: number, goods: number, count: number, price: number];
const tea = (count: number, id = 1): Row => [id, 11, count, 10];
const rice = (count: number, id = 2): Row => [id, 12, count, 30];
const salt = (count: number, id = 3): Row => [id, 13, count, 5];

const costOf = (rows: Row[]) => rows.reduce((sum, [, , count, price]) => sum + count * price, 0);

/** An order of tea and rice for 50 yuan, sent for 8. */
const order = (rows = [tea(2), rice(1)], head: object = {}) =>
  toOrderModels('orderLine', [
    {
      ProductAmount: costOf(rows),
      Freight: 8,
      Payables: costOf(rows) + 8,
      BuyRemark: '早上送',
      RealName: '王女士',
      Children: rows.map(([Id, GoodsId, AuxQty, AuxPrice]) => ({ Id, GoodsId, AuxQty, AuxPrice, AuxRate: 1 })),
      ...head,
    },
  ])[0];
const formOf = (of = order()): OrderForm => ({ ...toForm(of), discount: NO_DISCOUNT });

test.each<[what: string, theirs: Row[], mine: Row[], merged: Row[], isFreightOpen: boolean]>([
  ['each has changed a line', [tea(5), rice(1)], [tea(2), rice(3)], [tea(5), rice(3)], true],
  ['both have changed the same line', [tea(5), rice(1)], [tea(3), rice(1)], [tea(3), rice(1)], true],
  ['both have made the same of it', [tea(5), rice(1)], [tea(5), rice(1)], [tea(5), rice(1)], false],
  [
    'each has added goods',
    [tea(2), rice(1), salt(1)],
    [tea(2), rice(1), tea(1, 0)],
    [tea(2), rice(1), salt(1), tea(1, 0)],
    true,
  ],
  ['only here something was changed', [tea(2), rice(1)], [tea(2), rice(3)], [tea(2), rice(3)], false],
  ['what was changed here is gone', [rice(1)], [tea(3), rice(1)], [rice(1)], false],
  ['what was changed there is taken out here', [tea(5), rice(1)], [tea(0), rice(1)], [tea(0), rice(1)], true],
  [
    'what was added here is in the order',
    [tea(2), rice(1), salt(1)],
    [tea(2), rice(1), salt(1, 0)],
    [tea(2), rice(1), salt(1)],
    false,
  ],
  [
    'and was changed since',
    [tea(2), rice(1), salt(1)],
    [tea(2), rice(1), salt(4, 0)],
    [tea(2), rice(1), salt(4)],
    true,
  ],
])('goods: %s', (_what, theirs, mine, merged, isFreightOpen) => {
  const lines = formOf(order(mine)).lines.map((line) => (line.auxQty ? line : takenOut(line)));
  const form = merge(order(), order(theirs), { ...formOf(), lines });
  const rows = form.lines.map(({ orderItemId, goodsId, auxQty, auxPrice }) => [orderItemId, goodsId, auxQty, auxPrice]);
  expect([rows, form.isFreightOpen]).toEqual([merged, isFreightOpen]);
  expect(form.sums.Payables).toBe(costOf(merged) + 8);
});

const lowered = { type: 'Mins', value: 20 } as const;
const sums = (part: object) => ({ sums: { ...formOf().sums, ...part } });
const onCredit = { Id: 3, TypeName: '月结' };

test.each<[what: string, theirs: object, mine: Partial<OrderForm>, merged: object]>([
  ['a remark of theirs', { BuyRemark: '晚上送' }, {}, { remark: '晚上送' }],
  ['a remark of either', { BuyRemark: '晚上送' }, { remark: '轻放' }, { remark: '轻放' }],
  ['an address of theirs', { RealName: '李先生' }, {}, { consignee: { name: '李先生' } }],
  ['an address of either', { RealName: '李先生' }, { consignee: { id: 7 } }, { consignee: { id: 7 } }],
  ['a freight of theirs', { Freight: 9, Payables: 59 }, {}, { sums: { Freight: 9, Payables: 59 } }],
  ['a freight of either', { Freight: 9, Payables: 59 }, sums({ Freight: 3 }), { sums: { Freight: 3, Payables: 53 } }],
  [
    'a freight of mine, where points have paid a part',
    { DeductionIntegral: 500, Payables: 53 },
    sums({ Freight: 3 }),
    { sums: { Freight: 3, Payables: 48 } },
  ],
  [
    'a freight of mine, where a coupon has paid a part',
    { CouponDiscount: 10, Payables: 48 },
    sums({ Freight: 3 }),
    { sums: { Freight: 3, Payables: 43 } },
  ],
  ['a discount of mine', { BuyRemark: '晚上送' }, { discount: lowered }, { discount: lowered, sums: { Payables: 38 } }],
  [
    'a discount of either, which may be the same',
    { OrderDiscount: 20, Payables: 38 },
    { discount: lowered, ...sums({ Freight: 3 }) },
    { discount: NO_DISCOUNT, sums: { OrderDiscount: 20, Freight: 8, Payables: 38 } },
  ],
  ['another way to pay', { BuyRemark: '晚上送' }, { payType: onCredit }, { payType: onCredit }],
  [
    'an order that was paid meanwhile',
    { PayStatus: 1 },
    { payType: onCredit, discount: lowered, remark: '轻放', ...sums({ Freight: 3 }) },
    { payType: undefined, discount: NO_DISCOUNT, remark: '轻放', sums: { Freight: 8, Payables: 58 } },
  ],
])('takes over what only a colleague has changed: %s', (_what, theirs, mine, merged) => {
  expect(merge(order(), order(undefined, theirs), { ...formOf(), ...mine })).toMatchObject(merged);
});

test('taxes and freight follow when the goods were changed there and the discount or the address here, but if typed', () => {
  const taxed = { TaxRate: 0.1, Taxes: 5, Payables: 63 };
  const theirs = order([tea(5), rice(1)], { TaxRate: 0.1, Taxes: 8, Payables: 96 });
  const here = { ...formOf(), discount: lowered, ...sums({ Taxes: 3 }) };
  expect(merge(order(undefined, taxed), theirs, here)).toMatchObject({
    sums: { Taxes: 6, Payables: 74 },
    isFreightOpen: true,
  });
  const moved = { ...formOf(), consignee: { id: 7 } };
  expect(merge(order(), order([tea(5), rice(1)]), moved).isFreightOpen).toBe(true);
  expect(merge(order(), order(undefined, { BuyRemark: '晚上送' }), moved).isFreightOpen).toBe(false);
  const agreed = { ...here, typed: { Taxes: 3, Freight: 25 } };
  expect(merge(order(undefined, taxed), theirs, agreed)).toMatchObject({
    sums: { Taxes: 3, Freight: 25, Payables: 88 },
    isFreightOpen: false,
  });
});
