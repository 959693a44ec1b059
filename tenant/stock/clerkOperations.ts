import type { Operations } from '../call.ts';

/** Stock as clerks look it up on the road. */
export const operations: Operations = {
  'clerk.depot.list': (call) => call.state.depots,
  'clerk.stock.distribution': (call) => {
    const word = call.text('Keyword');
    const goods = call.state.products
      .filter((one) => (one.ProductName + one.ProductCode).includes(word))
      .flatMap(({ ProductName, Unit, Goods }) =>
        Goods.map(({ GoodsId, SpecValue, Stock }) => ({ GoodsId, ProductName, SpecValue, Unit, Stock })),
      );
    return call.counted(goods);
  },
};
