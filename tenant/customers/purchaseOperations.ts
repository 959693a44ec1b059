import type { Call, Operations } from '../call.ts';
import { ladders, unitPrice } from '../cart/quote.ts';
import { keptOf, owedOf, salesOf, soldOf, sumOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { worthOf } from '../orders/order.ts';
import { isIn, type Span, spanAround, steps } from '../periods.ts';
import { returnsOf } from '../returns/returns.ts';

/** This and last month, quarter and year. */
function spanOfDate(call: Call): Span {
  const at = call.number('Date', 1) - 1;
  return spanAround((['month', 'quarter', 'year'] as const)[at >> 1] ?? 'month', at % 2);
}

const ordersOf = (call: Call, span?: Span) =>
  salesOf(call.state, 0, span).filter((one) => one.StoreId === call.number('StoreId'));

function totals(call: Call) {
  const span = spanOfDate(call);
  const orders = ordersOf(call, span);
  const back = returnsOf(call, call.number('StoreId'), span);
  return {
    OrderCount: orders.length,
    Payables: sumOf(orders, soldOf),
    ReturnOrders: back.length,
    RefundAmount: sumOf(back, (row) => (row.Status === 50 && [1, 4].includes(row.ReType) ? row.Amount : 0)),
    // What is owed is owed today, whatever period is looked at.
    AmountReceivable: sumOf(ordersOf(call), owedOf),
  };
}

const categoryOf = (call: Call, productId: number) =>
  call.state.products.find((one) => one.ProductId === productId)?.CategoryName || '其他';

function ratio(call: Call) {
  const shares = new Map<string, number>();
  for (const item of ordersOf(call, spanOfDate(call)).flatMap((one) => one.Children)) {
    const name = categoryOf(call, item.ProductId);
    shares.set(name, cents((shares.get(name) ?? 0) + worthOf(item, keptOf(item))));
  }
  return { data: [...shares].map(([name, value]) => ({ name, value })).sort((a, b) => b.value - a.value) };
}

function trend(call: Call) {
  const orders = ordersOf(call);
  return steps(spanOfDate(call)).map(({ Label, span }) => {
    const own = orders.filter((one) => isIn(span, one.AddTime));
    return { Time: Label, OrderCount: own.length, Payables: sumOf(own, soldOf) };
  });
}

function tradedGoods(call: Call) {
  const word = call.text('KeyWord');
  const goods = new Map<number, object & { OrderCount: number; SaleNum: number; Payables: number }>();
  for (const item of ordersOf(call).flatMap((one) => one.Children)) {
    if (!(item.ProductName + item.GoodsCode).includes(word)) continue;
    const { DefaultPic, Name, GoodsCode, SpecValue, GoodsId } = item;
    const none = { OrderCount: 0, SaleNum: 0, Payables: 0 };
    const row = goods.get(GoodsId) ?? {
      DefaultPic,
      Name,
      GoodsCode,
      SpecValue,
      CateName: categoryOf(call, item.ProductId),
      ...none,
    };
    row.OrderCount += 1;
    row.SaleNum += keptOf(item);
    row.Payables = cents(row.Payables + worthOf(item, keptOf(item)));
    goods.set(GoodsId, row);
  }
  return call.counted([...goods.values()].sort((a, b) => b.Payables - a.Payables));
}

function orders(call: Call) {
  const word = call.text('KeyWord');
  const rows = ordersOf(call).filter((one) => (one.OddNumber + one.SourceName).includes(word));
  return call.counted(
    rows.map(({ OddNumber, Payables, SourceName, OrderType, PayStatus, AddTime }) => ({
      OddNumber,
      Payables,
      SourceName,
      OrderType,
      PayStatus,
      Addtime: AddTime,
    })),
  );
}

function cart(call: Call) {
  const rows = call.state.carts.filter((one) => one.StoreId === call.number('StoreId'));
  return call.counted(
    rows.flatMap((row) => {
      const product = call.state.products.find((one) => one.ProductId === row.ProductId);
      const goods = product?.Goods.find((one) => one.GoodsId === row.GoodsId);
      if (!product || !goods) return [];
      return [
        {
          DefaultPic: goods.DefaultPic,
          ProductName: product.ProductName,
          SpecValue: goods.SpecValue,
          SalesPrice: unitPrice(ladders(call.state, row.StoreId, goods, row), row.AuxRate, row.AuxQty),
          SalesIntegral: 0,
          DeductRate: 0,
          IsDeduction: 0,
          SaleMode: product.SaleMode,
          AuxQty: row.AuxQty,
          AuxUnit: row.AuxUnit,
          Addtime: row.AddTime,
        },
      ];
    }),
  );
}

/** What a customer has bought and lays by to buy. */
export const operations: Operations = {
  'scrm.statistics.amountmoney': (call) => [totals(call)],
  'scrm.statistics.productcategory': ratio,
  'scrm.history.ordertrend': trend,
  'scrm.deal.goods': tradedGoods,
  'scrm.sale.order': orders,
  'scrm.shopping.cart': cart,
};
