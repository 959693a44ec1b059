import { addUp, toFloat } from '@/core/utils/numbers';
import { toItemModel } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import type { AssignmentToSend, GoodsToSend, LineToSend } from '@/services/orders/shipping';

interface RowDepot {
  id: number;
  name: string;
  stock: number;
}

/** A line of the order and how much of it goes now, in base units. */
export interface SendRow {
  item: ItemModel;
  /** Still to be shipped. */
  left: number;
  stock: number;
  /** What of the stock goes by itself with other lines of the same goods: a gift is often one more of what was bought. */
  taken: number;
  quantity: number;
  /** Of an assignment, the depots that the line may come from. */
  depots: RowDepot[];
  depotId: number;
}

/** By itself a line ships what is left of it, as far as the depot has it. */
const ready = ({ stock, taken, left }: Omit<SendRow, 'quantity'>): number =>
  Math.min(Math.max(0, toFloat(stock - taken, 6)), left);

const filled = (row: Omit<SendRow, 'quantity'>): SendRow => ({ ...row, quantity: ready(row) });

/** Lines of the same goods share what the depot has, the upper ones first. Of those `before` no more goes than then. */
function shared(rows: SendRow[], before: readonly SendRow[] = []): SendRow[] {
  const gone = new Map<string, number>();
  return rows.map((row) => {
    const goods = `${row.item.goodsId} ${row.depotId}`;
    const next = filled({ ...row, taken: gone.get(goods) ?? 0 });
    const was = before.find(({ item }) => item.Id === row.item.Id);
    if (was) next.quantity = Math.min(next.quantity, was.quantity);
    gone.set(goods, next.taken + next.quantity);
    return next;
  });
}

/** Somebody has set how much goes. */
export const isCounted = (row: SendRow): boolean => row.quantity !== filled(row).quantity;

function toRow(line: LineToSend, digits: number, from?: Pick<SendRow, 'depots' | 'depotId'>): SendRow {
  const item = toItemModel('staffGoods', line);
  const left = Math.max(0, toFloat(item.quantity - item.sippingQuantity, digits));
  const { depots = [], depotId = 0 } = from ?? {};
  const stock = from ? (depots.find(({ id }) => id === depotId)?.stock ?? 0) : item.stock;
  return filled({ item, left, stock, taken: 0, depots, depotId });
}

export const orderRows = ({ Data = [] }: GoodsToSend, digits: number): SendRow[] =>
  shared(Data.map((line) => toRow(line, digits)));

export function assignmentRows(assignment: AssignmentToSend, digits: number): SendRow[] {
  const { Items = [], VendorId = 0, DepotId = 0, DepotName = '', Depots = [] } = assignment;
  const rows = Items.map((line) => {
    const entry = (id: number, name: string): RowDepot => ({
      id,
      name,
      stock: Math.max(0, Number(line.Stocks?.find((one) => one.DepotId === id)?.Stock) || 0),
    });
    if (VendorId > 0) return toRow(line, digits, { depots: [entry(DepotId, DepotName)], depotId: DepotId });
    const depots = line.Stocks?.length ? Depots.map(({ Id, Name }) => entry(Id, Name)) : [];
    const own = depots.find(({ id }) => id === line.DepotId);
    return toRow(line, digits, { depots, depotId: own?.id ?? 0 });
  });
  return shared(rows);
}

/** The line comes from another depot. */
export const fromDepot = (row: SendRow, { id, stock }: RowDepot): SendRow =>
  filled({ ...row, depotId: id, stock, taken: 0 });

/** Rows read again: the depots that were chosen and the quantities that were typed stay as far as there is as much. */
export const asBefore = (rows: readonly SendRow[], before: readonly SendRow[]): SendRow[] => {
  const there = rows.map((read) => {
    const was = before.find(({ item }) => item.Id === read.item.Id);
    const depot = read.depots.find(({ id }) => id === was?.depotId);
    return depot ? fromDepot(read, depot) : read;
  });
  return shared(there, before);
};

/** Of these less goes than before, as the depot has no more. What has left meanwhile is another matter. */
export const shortOf = (rows: readonly SendRow[], before: readonly SendRow[]): SendRow[] =>
  rows.filter(({ item, left, quantity }) => {
    const was = before.find((one) => one.item.Id === item.Id)?.quantity ?? 0;
    return quantity < Math.min(was, left);
  });

/**
 * Goods leave in whole packages. Where there is no whole number of them, because the rest or the stock is smaller or
 * odd, they leave piece by piece: else the last pieces of an order could never be sent. So do pieces that were counted
 * before there was a whole number.
 */
export function packageStep(row: SendRow): number {
  const { auxRate } = row.item;
  const rate = auxRate > 0 ? auxRate : 1;
  const counts = [row.quantity, ready(row), ready({ ...row, taken: 0 })];
  return counts.every((count) => toFloat(count % rate, 6) === 0) ? rate : 0;
}

export const isShipped = ({ left }: SendRow): boolean => left <= 0;

/** How much is shipped now, whether that is the whole order at once, and whether nothing of it stays behind. */
export function sumOf(rows: readonly SendRow[]): { now: number; isFull: boolean; isLast: boolean } {
  const now = addUp(rows, ({ quantity }) => quantity);
  return {
    now,
    isFull: now >= addUp(rows, ({ item }) => item.quantity),
    isLast: rows.every(({ item, quantity }) => toFloat(item.sippingQuantity + quantity, 6) >= item.quantity),
  };
}

/** An assignment has its order's id. */
export type ToSend = GoodsToSend | AssignmentToSend;

export const linesOf = (record: ToSend): readonly LineToSend[] =>
  ('OrderId' in record ? record.Items : record.Data) ?? [];

/** How much of a line has left before. */
export const shippedOf = ({ SippingQuantity }: LineToSend): number => Number(SippingQuantity) || 0;
