import { type CartGoods, type CartRule, type CartSeller, RowStatus } from '@/models/cart';

export interface CartLine {
  seller: CartSeller;
  rule: CartRule;
  goods: CartGoods;
  /** True for the first row of a promotion, above which the promotion's head is drawn. */
  isFirst: boolean;
}

/** A seller's goods, or with no seller those that cannot be bought any more. */
export interface CartSection {
  key: string;
  seller?: CartSeller;
  data: CartLine[];
}

export function cartSections(tree: readonly CartSeller[]): CartSection[] {
  const gone: CartLine[] = [];
  const sections = tree.map((seller): CartSection => {
    const data: CartLine[] = [];
    for (const rule of seller.data) {
      let isFirst = true;
      for (const goods of rule.products.flatMap((product) => product.goods)) {
        if (goods.showStatus === RowStatus.Hidden) continue;
        if (goods.isExpire) {
          gone.push({ seller, rule, goods, isFirst: false });
          continue;
        }
        data.push({ seller, rule, goods, isFirst });
        isFirst = false;
      }
    }
    return { key: seller.key, seller, data };
  });
  return [...sections, { key: 'gone', data: gone }].filter(({ data }) => data.length);
}
