import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** Ten boxes of nuts are left, sold singly, in twos and in threes; no store has any. */
  fewLeft: (state) => {
    const nuts = state.products.find((one) => one.ProductId === 1025);
    const [goods] = nuts?.Goods ?? [];
    const [single] = nuts?.AuxiliaryUnits ?? [];
    if (!nuts || !goods || !single) return;
    goods.Stock = 10;
    const more = { ...single, IsDefaultUnit: 0 as const, IsMinSaleUnit: 0 as const };
    nuts.AuxiliaryUnits.push(
      { ...more, Id: 1, Name: '双', Translated: 2 },
      { ...more, Id: 2, Name: '组', Translated: 3 },
    );
    state.carts.splice(0);
  },
  /** 2,000 products, most of them tea. */
  manyProducts: (state) => {
    const [tea] = state.products;
    for (let i = state.products.length; tea && i < 2000; i += 1) {
      const ProductId = 5000 + i;
      const Goods = tea.Goods.map((one, at) => ({ ...one, ProductId, GoodsId: ProductId * 10 + at }));
      state.products.push({ ...tea, ProductId, ProductName: `${tea.ProductName} ${i}号`, Goods });
    }
  },
  /** Of a product one variant is chosen at a time; stock depends on where it is delivered. */
  oneVariant: () => {},
};
