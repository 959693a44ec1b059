import { expect, test } from 'vitest';
import {
  asBefore,
  assignmentRows,
  count,
  fromDepot,
  isCounted,
  orderRows,
  packageStep,
  type SendRow,
  shippedOf,
  sumOf,
} from './shipment';

const line = { Id: 1, OrderItemId: 1, ProductId: 1, GoodsId: 1, AuxRate: 6 };

test.each([
  [{ Quantity: 12, SippingQuantity: 0, Stock: 40 }, 12, 6, true],
  [{ Quantity: 12, SippingQuantity: 6, Stock: 40 }, 6, 6, false],
  [{ Quantity: 12, SippingQuantity: 9, Stock: 40 }, 3, 0, false],
  [{ Quantity: 12, SippingQuantity: 0, Stock: 8 }, 8, 0, false],
  [{ Quantity: 12, SippingQuantity: 0, Stock: 0 }, 0, 6, false],
  // Weighed, so that 11.8 may go.
  [{ Quantity: 12, SippingQuantity: 0, Stock: 40, AuxRate: 1 }, 12, 0, true],
  [{ Quantity: 12, SippingQuantity: 0, Stock: 40, AuxRate: 0.5 }, 12, 0, true],
  // Five 斤 on a site that counts whole kilos.
  [{ Quantity: 2.5, SippingQuantity: 0, Stock: 40, AuxRate: 0.5 }, 2.5, 0, true],
])('of %o go %d in steps of %i, which is all: %s', (of, quantity, step, isFull) => {
  const [row] = orderRows({ Data: [{ ...line, ...of }] });
  expect([row.quantity, packageStep(row), sumOf([row]).isFull]).toEqual([quantity, step, isFull]);
});

test('the last goods of an order that has begun to leave are a part of it', () => {
  const lines = [6, 0].map((SippingQuantity) => ({ ...line, Quantity: 6, SippingQuantity, Stock: 40 }));
  expect(sumOf(orderRows({ Data: lines }))).toEqual({ now: 6, isFull: false, isLast: true });
  // A fraction stays behind.
  const [half] = orderRows({ Data: [{ ...line, Quantity: 3.4, SippingQuantity: 1, Stock: 40 }] });
  expect(sumOf([count(half, 2)]).isLast).toBe(false);
});

/** Lines of the same goods, of which nothing has left yet. */
const sameGoods = (quantities: number[], of: { AuxRate: number; Stock: number }) =>
  orderRows({ Data: quantities.map((Quantity, Id) => ({ ...line, ...of, Id, Quantity, SippingQuantity: 0 })) });

test('a gift of the same goods goes as far as the bought ones leave some', () => {
  const rows = sameGoods([192, 12], { AuxRate: 12, Stock: 199 });
  expect(rows.map((row) => [row.quantity, packageStep(row)])).toEqual([
    [192, 12],
    [7, 0],
  ]);
});

test('who holds bought goods back can give their loose gift, also after a refusal', () => {
  const rows = sameGoods([110, 5], { AuxRate: 22, Stock: 110 });
  expect(rows.map((row) => [row.quantity, packageStep(row)])).toEqual([
    [110, 22],
    [0, 0],
  ]);
  const counted = rows.map((row, at) => ({ ...row, quantity: [88, 5][at] }));
  expect(asBefore(rows, counted).map(({ quantity }) => quantity)).toEqual([88, 5]);
});

test('what was counted stays, also after a look at a depot that has less', () => {
  const from = (Stock: number) =>
    orderRows({ Data: [{ ...line, AuxRate: 22, Quantity: 110, SippingQuantity: 0, Stock }] });
  const set = (rows: SendRow[], quantity: number) => rows.map((row) => count(row, quantity));
  const next = (Stock: number, rows: SendRow[]) => asBefore(from(Stock), rows.filter(isCounted));
  // Loose cans, where whole boxes can go by now.
  expect(next(500, set(from(50), 10)).map((row) => [row.quantity, packageStep(row)])).toEqual([[10, 0]]);
  const less = next(44, set(from(500), 88));
  expect([less, next(500, less)].map(([row]) => row.quantity)).toEqual([44, 88]);
  // One less and one more again: nothing has been counted.
  expect(next(500, set(set(from(38), 37), 38))[0].quantity).toBe(110);
});

test('what was weighed twice has left as the sum, so that a lost reply is known to be a success', () => {
  expect(shippedOf({ ...line, Quantity: 110, SippingQuantity: 10.1 + 10.2 })).toBe(20.3);
});

test('each line of an assignment has its own stock in a depot', () => {
  const of = { ...line, Quantity: 10, SippingQuantity: 0, DepotId: 1 };
  const rows = assignmentRows({
    OrderId: 1,
    Depots: [
      { Id: 1, Name: '总仓' },
      { Id: 2, Name: '分仓' },
    ],
    Items: [
      { ...of, Stocks: [{ DepotId: 1, Stock: 4 }] },
      { ...of, Id: 2, Stocks: [{ DepotId: 2, Stock: 20 }] },
    ],
  });
  expect(rows.map(({ quantity }) => quantity)).toEqual([4, 0]);
  const chosen = rows.map((row) => fromDepot(row, row.depots[1]));
  expect(chosen.map(({ quantity }) => quantity)).toEqual([0, 10]);
  expect(fromDepot(count(rows[1], 7), rows[1].depots[1]).quantity).toBe(7);
  // Read again after a refusal.
  const typed = chosen.map((row) => ({ ...row, quantity: Math.min(row.quantity, 7) }));
  expect(asBefore(rows, typed).map(({ depotId, quantity }) => [depotId, quantity])).toEqual([
    [2, 0],
    [2, 7],
  ]);
  // What a vendor sends lies in a depot of its own.
  const Items = [{ ...of, DepotId: 9, Stocks: [{ DepotId: 9, Stock: 8 }] }];
  const [sent] = assignmentRows({ OrderId: 1, VendorId: 3, DepotId: 9, DepotName: '厂家仓', Depots: [], Items });
  expect([sent.depotId, sent.quantity]).toEqual([9, 8]);
});
