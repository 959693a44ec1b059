import { RowStatus, RuleType } from './records';
import type { CartGoods, CartProduct, CartRule, CartSeller, CheckMap } from './tree';

const ofSeller = (tree: CartSeller[], sellerId: number) =>
  sellerId === 0 ? tree : tree.filter((seller) => seller.id === sellerId);

const goodsOf = (seller: CartSeller) =>
  seller.data.flatMap((rule) => rule.products.flatMap((product) => product.goods));

/** A node with those above it; looking for a cart row gives its positions too. */
export interface CartItemMatch {
  seller: CartSeller;
  rule?: CartRule;
  product?: CartProduct;
  goods?: CartGoods;
  s?: number;
  r?: number;
  p?: number;
  g?: number;
}

export type GoodsMatch = Required<CartItemMatch>;

/** Every goods of the tree, in its order. */
export function allGoods(tree: CartSeller[]): GoodsMatch[] {
  return tree.flatMap((seller, s) =>
    seller.data.flatMap((rule, r) =>
      rule.products.flatMap((product, p) =>
        product.goods.map((goods, g) => ({ seller, rule, product, goods, s, r, p, g })),
      ),
    ),
  );
}

/** Finds nodes by id: mode 1 products, 2 rules, 3 the seller, 4 goods, 5 cart rows. Seller 0 stands for all. */
export function getItem(tree: CartSeller[], sellerId: number, id: number, mode: 4 | 5): GoodsMatch[];
export function getItem(tree: CartSeller[], sellerId: number, id: number, mode: number): CartItemMatch[];
export function getItem(tree: CartSeller[], sellerId: number, id: number, mode: number): CartItemMatch[] {
  if (mode === 3) return tree.filter((seller) => seller.id === sellerId).map((seller) => ({ seller }));
  if (mode === 4 || mode === 5) {
    return allGoods(tree).filter(
      ({ seller, goods }) =>
        (sellerId === 0 || seller.id === sellerId) && (mode === 4 ? goods.goodsId : goods.id) === id,
    );
  }
  const rules = ofSeller(tree, sellerId).flatMap((seller) => seller.data.map((rule) => ({ seller, rule })));
  if (mode === 2) return rules.filter(({ rule }) => rule.id === id);
  if (mode !== 1) return [];
  return rules.flatMap((match) =>
    match.rule.products.filter((product) => product.productId === id).map((product) => ({ ...match, product })),
  );
}

export function getIds(tree: CartSeller[], sellerId: number) {
  const sellers = ofSeller(tree, sellerId);
  const goods = sellers.flatMap(goodsOf).filter((each) => !each.isExpire);
  return {
    sellerIds: sellers.map((seller) => seller.id),
    productIds: sellers.flatMap((seller) => seller.data.flatMap((rule) => rule.products.map((each) => each.productId))),
    goodsIds: goods.map((each) => each.goodsId),
    cartIds: goods.map((each) => each.id),
  };
}

export const getProduct = (tree: CartSeller[], sellerId: number, productId: number): CartProduct[] =>
  tree
    .filter((seller) => seller.id === sellerId)
    .flatMap((seller) => seller.data.flatMap((rule) => rule.products.filter((each) => each.productId === productId)));

/** The checked rows (mode 0) or those that cannot be bought any more (mode 1); `showStatus` 4 hides them at once. */
export function getCheckeds(
  tree: CartSeller[],
  mode: number,
  checkIds: CheckMap,
  options: { showStatus?: RowStatus } = {},
): { list: CartGoods[]; source: CartSeller[] } {
  const status = options.showStatus ?? 0;
  const isListed = (goods: CartGoods) => (mode === 1 ? goods.isExpire : checkIds[goods.id] === true);
  const list: CartGoods[] = [];
  for (const rule of tree.flatMap((seller) => seller.data)) {
    const goods = rule.products.flatMap((product) => product.goods);
    const listed = goods.filter(isListed);
    list.push(...listed);
    if (status <= 0) continue;
    for (const each of listed) each.showStatus = status;
    if (status === RowStatus.Hidden && listed.length === goods.length) rule.show = false;
  }
  return { list, source: tree };
}

/** Checks or unchecks a seller, or with 0 the whole cart. */
export function selectAllStatus(
  tree: CartSeller[],
  sellerId: number,
  checked: boolean,
  callback: (tree: CartSeller[], checkIds: CheckMap, changed: number[]) => void,
): void {
  const changed: number[] = [];
  for (const seller of ofSeller(tree, sellerId)) {
    seller.checkStatus = checked;
    for (const rule of seller.data) rule.isChecked = checked;
    for (const goods of goodsOf(seller)) {
      if (goods.isExpire) continue;
      goods.isChecked = checked ? 1 : 0;
      changed.push(goods.id);
    }
  }
  const checkIds: CheckMap = {};
  for (const { goods } of allGoods(tree)) if (!goods.isExpire && goods.isChecked === 1) checkIds[goods.id] = true;
  callback(tree, checkIds, changed);
}

export function selectPackageStatus(
  tree: CartSeller[],
  ruleId: number,
  checked: boolean,
  checkIds: CheckMap,
  callback: (tree: CartSeller[], checkIds: CheckMap) => void,
): void {
  for (const { rule, goods } of allGoods(tree)) {
    // A promotion may have the same number.
    if (rule.id !== ruleId || rule.discountType !== RuleType.Package) continue;
    rule.isChecked = checked;
    if (goods.isExpire) continue;
    goods.isChecked = checked ? 1 : 0;
    checkIds[goods.id] = checked;
  }
  callback(tree, checkIds);
}

/** Takes rows out of the tree, and every product, rule and seller that they leave empty. */
export function removeCart(tree: CartSeller[], cartIds: number[], callback: (tree: CartSeller[]) => void): void {
  if (!tree.length) return;
  const gone = new Set(cartIds);
  const keep = <T>(nodes: T[], isKept: (node: T) => boolean) =>
    void nodes.splice(0, nodes.length, ...nodes.filter(isKept));
  for (const seller of tree) {
    for (const rule of seller.data) {
      for (const product of rule.products) keep(product.goods, (goods) => !gone.has(goods.id));
      keep(rule.products, (product) => product.goods.length > 0);
    }
    keep(seller.data, (rule) => rule.products.length > 0);
  }
  keep(tree, (seller) => seller.data.length > 0);
  callback(tree);
}
