import { addUp, toFloat } from '@/core/utils/numbers';
import { difference } from '@/core/utils/read';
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
  /** The proposed quantity: all that is left to ship, as far as the stock and other lines of the same goods allow. */
  ready: number;
  quantity: number;
  /** The quantity that the user has entered. Another depot may have less. */
  counted?: number;
  /** Of an assignment, the depots that the line may come from. */
  depots: RowDepot[];
  depotId: number;
}

/** Lines of the same goods share the stock of the depot, from top to bottom. No line gets more than its `quantity`. */
function shared(rows: Omit<SendRow, 'ready'>[]): SendRow[] {
  const gone = new Map<string, number>();
  return rows.map((row) => {
    const goods = `${row.item.goodsId} ${row.depotId}`;
    const taken = gone.get(goods) ?? 0;
    const ready = Math.min(Math.max(0, difference(row.stock, taken)), row.left);
    const quantity = Math.min(ready, row.quantity);
    gone.set(goods, taken + quantity);
    return { ...row, ready, quantity };
  });
}

/** The user enters a quantity. If it is the proposed one, nothing counts as entered. */
export const count = (row: SendRow, quantity: number): SendRow => ({
  ...row,
  quantity,
  counted: quantity === row.ready ? undefined : quantity,
});

export const isCounted = ({ counted }: SendRow): boolean => counted !== undefined;

function toRow(line: LineToSend, from?: Pick<SendRow, 'depots' | 'depotId'>) {
  const item = toItemModel('staffGoods', line);
  // Three 斤 are 1.5 kg, also where the site counts whole ones.
  const left = Math.max(0, difference(item.quantity, item.sippingQuantity));
  const { depots = [], depotId = 0 } = from ?? {};
  const stock = from ? (depots.find(({ id }) => id === depotId)?.stock ?? 0) : item.stock;
  return { item, left, stock, quantity: left, depots, depotId };
}

export const orderRows = ({ Data = [] }: GoodsToSend): SendRow[] => shared(Data.map((line) => toRow(line)));

export function assignmentRows(assignment: AssignmentToSend): SendRow[] {
  const { Items = [], VendorId = 0, DepotId = 0, DepotName = '', Depots = [] } = assignment;
  const rows = Items.map((line) => {
    const entry = (id: number, name: string): RowDepot => ({
      id,
      name,
      stock: Math.max(0, Number(line.Stocks?.find((one) => one.DepotId === id)?.Stock) || 0),
    });
    if (VendorId > 0) return toRow(line, { depots: [entry(DepotId, DepotName)], depotId: DepotId });
    const depots = line.Stocks?.length ? Depots.map(({ Id, Name }) => entry(Id, Name)) : [];
    const own = depots.find(({ id }) => id === line.DepotId);
    return toRow(line, { depots, depotId: own?.id ?? 0 });
  });
  return shared(rows);
}

/** The line comes from another depot. */
export const fromDepot = (row: SendRow, { id, stock }: RowDepot): SendRow =>
  shared([{ ...row, depotId: id, stock, quantity: row.counted ?? row.left }])[0];

/** Rows that were loaded again keep the chosen depots and the entered quantities, as far as the stock allows. */
export const asBefore = (rows: readonly SendRow[], before: readonly SendRow[]): SendRow[] =>
  shared(
    rows.map((read) => {
      const was = before.find(({ item }) => item.Id === read.item.Id);
      const depot = read.depots.find(({ id }) => id === was?.depotId);
      const row = { ...read, counted: was?.counted, quantity: was?.counted ?? was?.quantity ?? read.left };
      return depot ? { ...row, depotId: depot.id, stock: depot.stock } : row;
    }),
  );

/** Rows whose quantity went down because of the stock, not because a colleague has shipped a part of them. */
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
export function packageStep({ item: { auxRate }, quantity, ready, stock, left }: SendRow): number {
  const counts = [quantity, ready, Math.min(stock, left)];
  // What comes in no packages, as by the kg or the 斤, may be weighed.
  return auxRate > 1 && counts.every((one) => toFloat(one % auxRate, 6) === 0) ? auxRate : 0;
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

export const rowsOf = (record: ToSend): SendRow[] => ('OrderId' in record ? assignmentRows(record) : orderRows(record));

/** What a record tells apart from its lines. In an assignment each line has depots of its own. */
export function headOf(record: ToSend) {
  if ('OrderId' in record) {
    const { OrderId: orderId, Logistics: couriers = [] } = record;
    return { orderId, hasBatches: false, depots: [], couriers, usualCourier: 0 };
  }
  const { Order: [order] = [], Data = [], IsOpenBatchNumber, depots = [], logistics: couriers = [] } = record;
  const usualCourier = Data.find(({ DeliveryId = 0 }) => DeliveryId > 0)?.DeliveryId ?? 0;
  return { orderId: order?.Id ?? 0, hasBatches: Number(IsOpenBatchNumber) === 1, depots, couriers, usualCourier };
}

export const linesOf = (record: ToSend): readonly LineToSend[] =>
  ('OrderId' in record ? record.Items : record.Data) ?? [];

/** How much of a line has been shipped already. */
export const shippedOf = ({ SippingQuantity }: LineToSend): number => toFloat(SippingQuantity, 6);
