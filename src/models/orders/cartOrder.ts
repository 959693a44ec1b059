import { feedback } from '@/core/feedback';
import { toBase64 } from '@/core/utils/text';
import { cdata, toXml } from '@/core/utils/xml';
import { type CartResult, judgeQuantity, toResult } from '@/models/cart/quantity';
import type { CartDiscount } from '@/models/cart/records';
import { allGoods } from '@/models/cart/select';
import type { CartSeller, CheckMap } from '@/models/cart/tree';

export interface CartSubmitItem {
  seller: number;
  sellerId: number;
  productId: number;
  goodsId: number;
  discountType: CartDiscount;
  translated: number;
  /** In the chosen unit. */
  quantity: number;
}

export interface OrderGoods {
  sellerId: number;
  id: number;
  productId: number;
  goodsId: number;
  specValue: string;
  /** In base units. */
  quantity: number;
  discountType: CartDiscount;
  discountId: number;
  auxRate: number;
  auxUnit: string;
  auxQty: number;
  promotionId: number;
  multiple: number;
  /** Set by a clerk: the agreed price, or -1. */
  pickingPrice?: number;
}

/** One goods of the text that order confirmation sends to the server. */
export function goodsXml(goods: OrderGoods): string {
  const fields = {
    SupplierId: goods.sellerId,
    BuyTypeId: 0,
    BuyType: 'Cart',
    Id: goods.id,
    ProductId: goods.productId,
    GoodsId: goods.goodsId,
    SpecValue: cdata(goods.specValue === '无' ? '' : goods.specValue),
    Quantity: goods.quantity,
    DiscountType: goods.discountType,
    DiscountId: goods.discountId,
    AuxRate: goods.auxRate,
    AuxUnit: cdata(goods.auxUnit),
    AuxQty: goods.auxQty,
    Depotid: 0,
    PromotRuleId: goods.promotionId,
    Multiple: goods.multiple,
  };
  const picked = goods.pickingPrice === undefined ? {} : { PickingType: 1, PickingPrice: goods.pickingPrice };
  return toXml({ Goods: { ...fields, ...picked } }, true);
}

/** The checked goods as the text of an order; the first one whose count is not allowed stops it. */
export function decorateOrderData(tree: CartSeller[], checkIds: CheckMap): CartResult<CartSubmitItem> {
  const items: CartSubmitItem[] = [];
  let message = '';
  for (const { rule, goods } of allGoods(tree)) {
    if (checkIds[goods.id] !== true) continue;
    const judged = judgeQuantity(goods, goods.quantity, goods.zeroStockBuy);
    if (!judged.success) return toResult(false, judged.message);
    const { sellerId, productId, goodsId, discountType, auxRate, quantity } = goods;
    items.push({ seller: goods.sellerFlag, sellerId, productId, goodsId, discountType, translated: auxRate, quantity });
    message += goodsXml({ ...goods, quantity: quantity * auxRate, multiple: rule.multiple });
  }
  return items.length ? toResult(true, message, items) : toResult(false, '请选择需要购买的商品！');
}

type Submitted = (
  ...answer: [ok: true, items: CartSubmitItem[], productinfo: string] | [ok: false, tree: CartSeller[], message: string]
) => void;

/** Hands the checked goods over as the Base64 text that opens order confirmation. */
export function submitOrder(tree: CartSeller[], checkIds: CheckMap, callback?: Submitted): void {
  const { success, message, content } = decorateOrderData(tree, checkIds);
  if (success) callback?.(true, content, toBase64(message));
  else if (callback) callback(false, tree, message);
  else feedback.message(message);
}
