import type { Call, Operations } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { day } from '../dates.ts';
import { cents } from '../money.ts';
import { promisedOf, stockIn } from './stock.ts';

/** Delivery times of the depot for long keeping: code, name, where they are offered, and what a kilogram costs. */
const TIMES = [
  { code: 'SAMEDAY', name: '当日达', within: '浙江省杭州市', rate: 1.2 },
  { code: 'NEXTDAY', name: '次日达', within: '浙江省', rate: 0.8 },
  { code: 'ECONOMY', name: '经济配送', within: '', rate: 0.5 },
];

const timesFor = (place: string) =>
  TIMES.map(({ code, name, within }) => ({
    agingProduct: code,
    agingProductName: name,
    IsQy: place.startsWith(within) ? 1 : 0,
    orderStartTime: day(0, '08:00:00'),
    orderEndTime: day(0, '18:00:00'),
  }));

function freight(call: Call, items: { GoodsId: number; Quantity: number }[]) {
  const rate = TIMES.find((one) => one.code === call.text('CustomerAgingCode'))?.rate ?? 0.5;
  const weigh = ({ GoodsId, Quantity }: (typeof items)[number]) =>
    (findGoods(call.state, GoodsId)?.product.Weight ?? 0) * Quantity;
  return { tatolmoney: items.length ? cents(8 + rate * items.reduce((sum, one) => sum + weigh(one), 0)) : 0 };
}

const orderOf = (call: Call) => call.state.orders.find((one) => one.Id === call.number('OrderId'));

/** Stands below the depots: what of their goods buyers wait for. */
const PROMISED = { Id: 99, Name: '其中已订未发' };

function distribution(call: Call) {
  const words = call.text('Keyword');
  const rows = call.state.products.flatMap(({ ProductName, Goods }) =>
    Goods.filter(
      (goods) =>
        (ProductName + goods.GoodsCode + goods.BarCode).includes(words) &&
        (goods.Stock + promisedOf(goods) > 0 || call.number('ShowNoStock') === 1),
    ).map((goods) => ({
      GoodsId: goods.GoodsId,
      ProductName,
      DefaultPic: goods.DefaultPic,
      SpecValue: goods.SpecValue,
      StockDetail: [
        ...call.state.depots.map(({ Id }) => ({ DepotId: Id, Stock: stockIn(goods, Id) })),
        { DepotId: PROMISED.Id, Stock: promisedOf(goods) },
      ],
    })),
  );
  return call.counted(rows);
}

/** Depots, what lies in them, and how they ship. */
export const operations: Operations = {
  'annex.depot.list': (call) => call.state.depots,
  'supplier.depot.list': (call) => [...call.state.depots, PROMISED],
  'supplier.stock.distribution': distribution,
  'supplier.manager.getprostockbypid': (call) =>
    call.list('GoodsIds').flatMap((id) => {
      const goods = findGoods(call.state, Number(id))?.goods;
      return goods ? [{ GoodsId: goods.GoodsId, Stock: stockIn(goods, call.number('DepotId')) }] : [];
    }),

  'supplier.getprescription': (call) => timesFor(call.text('Province') + call.text('City')),
  'supplier.getprescriptionbyorderid': (call) => {
    const order = orderOf(call);
    return order ? timesFor(order.Province + order.City) : [];
  },
  'supplier.getpredictfreight': (call) =>
    freight(
      call,
      call
        .xml('Products')
        .all('Goods')
        .map((one) => ({ GoodsId: Number(one.get('GoodsId')), Quantity: Number(one.get('Quantity')) })),
    ),
  'supplier.getpredictfreightbyorderid': (call) => freight(call, orderOf(call)?.Children ?? []),
};
