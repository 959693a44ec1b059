import { type Done, isLost, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { call, callCheck } from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { ProductStorage } from '@/core/storage/productStorage';
import { addUp, toFloat } from '@/core/utils/numbers';
import { record } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import { cdata, Markup, toXml } from '@/core/utils/xml';
import { CartDiscount } from '@/models/cart/records';
import { ItemDiscount } from '@/models/goods/prices';
import { userToken } from '@/services/identity';

/** What buying reads of a goods; an item model is one. */
export interface BuyGoods {
  fkFlag?: number;
  fkId?: number;
  productId?: number;
  goodsId?: number;
  specValue?: string;
  /** In the chosen unit, which holds `translated` base units. */
  cartCount?: number;
  translated?: number;
  auxUnit?: string;
  defaultUnit?: string;
  discountId?: number;
  /** As items number their discounts; goods of a package come with 5. */
  discountType?: ItemDiscount | CartDiscount.Package;
  /** Sets of a package. */
  multiple?: number;
  groupId?: number;
  groupItemId?: number;
  salesPrice?: number;
}

export interface BuyOptions {
  /** 1: a product is bought one goods at a time, and only `selectGoodsId` counts. */
  goodsDisplayMode?: number;
  selectGoodsId?: number;
  quantityDigits?: number;
  /** What the product page sells: 3 a special price. */
  pageType?: number;
}

export interface JoinOptions extends BuyOptions {
  /** A stepper of a list sets the quantity of one goods; 0 takes it out. */
  isStepper?: boolean;
  /** The store in whose name staff fill the cart, and where it is. */
  userId?: number;
  areaId?: number;
}

/** The text to send, or why there is none. */
export interface BuyXmlResult {
  success: boolean;
  message: string;
  /** Of group buys: base units, and the goods' ids joined by ",". */
  totalQuantity?: number;
  goodsIds?: string;
}

const NO_GOODS = '请先选择购买商品规格！';
const NO_QUANTITY = '请确定需要购买的货品数量！';

const refuse = (message: string, rest?: Partial<BuyXmlResult>): BuyXmlResult => ({ success: false, message, ...rest });

const oneAtATime = (options: BuyOptions) => options.goodsDisplayMode === 1;
const lacksGoods = (options: BuyOptions) => oneAtATime(options) && !options.selectGoodsId;
/** The goods that count: all, or the one that is selected. */
export const offeredGoods = <T extends BuyGoods>(goodsList: readonly T[], options: BuyOptions): readonly T[] =>
  oneAtATime(options) ? goodsList.filter((goods) => goods.goodsId === options.selectGoodsId) : goodsList;

/** Carts number a special price in their own way. */
export const discountOf = ({ discountType = 0 }: BuyGoods, { pageType }: BuyOptions) =>
  [pageType, discountType].includes(ItemDiscount.SpecialPrice) ? CartDiscount.SpecialPrice : discountType;

export function getJoinBuyXml(goodsList: readonly BuyGoods[], options: JoinOptions = {}): BuyXmlResult {
  if (lacksGoods(options)) return refuse(NO_GOODS);
  const digits = options.quantityDigits ?? 0;
  const rows = offeredGoods(goodsList, options)
    .map((goods) => ({ goods, count: toFloat(goods.cartCount, digits) }))
    .filter(({ count }) => options.isStepper || count >= 0);
  if (!options.isStepper && !rows.some(({ count }) => count > 0)) return refuse(NO_QUANTITY);
  const text = rows.map(({ goods, count }) =>
    toXml({
      Goods: {
        FKFlag: goods.fkFlag ?? 0,
        FKId: goods.fkId ?? 0,
        ProductId: goods.productId ?? 0,
        GoodsId: goods.goodsId ?? 0,
        Quantity: toFloat(count * (goods.translated ?? 0), digits),
        SpecValue: cdata(goods.specValue),
        DiscountId: goods.discountId ?? 0,
        DiscountType: discountOf(goods, options),
        AuxUnit: goods.auxUnit,
        AuxQty: count,
        AuxRate: goods.translated ?? 0,
      },
    }),
  );
  return { success: true, message: text.join('') };
}

/** What the cart holds after a change, each product in the unit in which lists show it. */
export interface JoinResult {
  Products?: { ProductId: number; Quantity: number }[];
}

/** Sends goods to the buyer's cart, or to the picking cart that staff fill for a store. */
export function sendGoods(
  goodsList: readonly BuyGoods[],
  { areaId = user.area.areaId, ...options }: JoinOptions,
  done: Done<JoinResult | null>,
): void {
  const { message: Product } = getJoinBuyXml(goodsList, options);
  const fields = { Product, Token: userToken(), UserId: options.userId || 0 };
  const answered: Done<unknown> = (...answer) => {
    // They may lie in the cart all the same.
    if (isLost(answer[1])) pushCommander('refresh_cart_product');
    // Some servers say other things than what lies there now.
    reading(record<JoinResult>, done)(...answer);
  };
  if (!user.isStaff() || wholesale.coreConfig.IsPickingFromCart) {
    call('order.speed.join', { ...fields, FKFlag: 2 }, answered);
  } else {
    call('order.picking.add', { ...fields, AreaId: areaId || 0 }, answered, { version: '3.1' });
  }
}

/** Puts goods into the cart. */
export function joinBuy(goodsList: readonly BuyGoods[], options: JoinOptions, done?: Done<JoinResult | null>): void {
  const { success, message } = getJoinBuyXml(goodsList, options);
  if (!success) return done?.(false, message);
  const goodsIds = offeredGoods(goodsList, options).map(({ goodsId = 0 }) => goodsId);
  ProductStorage.writing(goodsIds, (answered) => sendGoods(goodsList, options, answered), done);
}

/** Buy flag 1 writes the goods of a product page, any other those of a cart. The text is Base64. */
export function getOnceBuyXml(buyFlag: number, goodsList: readonly BuyGoods[], options: BuyOptions = {}): BuyXmlResult {
  if (lacksGoods(options)) return refuse(NO_GOODS);
  const text = offeredGoods(goodsList, options)
    .filter(({ cartCount = 0 }) => cartCount > 0)
    .map((goods) => {
      const { fkId = 0, cartCount = 0, discountType } = goods;
      const place =
        buyFlag === 1
          ? { depotid: 0, BuyType: 'Product', StoreId: fkId }
          : { FlagId: 2, BuyType: 'Cart', SupplierId: fkId };
      return toXml({
        Goods: {
          ...place,
          BuyTypeId: 0,
          DiscountId: goods.discountId ?? 0,
          DiscountType: discountOf(goods, options),
          productid: goods.productId ?? 0,
          goodsid: goods.goodsId ?? 0,
          specvalue: cdata(goods.specValue),
          quantity: toFloat(cartCount * (goods.translated || 1), options.quantityDigits ?? 0),
          AuxUnit: goods.auxUnit || 0,
          AuxRate: goods.translated ?? 0,
          AuxQty: cartCount,
          ...(discountType === CartDiscount.Package && { Multiple: goods.multiple ?? 0 }),
        },
      });
    })
    .join('');
  return text ? { success: true, message: toBase64(text) } : refuse('请确定货品购买数量！');
}

/** Buys without the cart: opens the order's confirmation. `leaving` runs just before, to close a panel. */
export function onceBuy(
  buyFlag: number,
  goodsList: readonly BuyGoods[],
  options: BuyOptions,
  leaving?: () => void,
): void {
  const { success, message } = getOnceBuyXml(buyFlag, goodsList, options);
  if (!success) return feedback.message(message, 2);
  leaving?.();
  NavigateHelper.navigate('OrderConfirm', { worker: false, productinfo: message });
}

/** The goods of a group buy (flag 1) or presale (2). In a group buy of type 2 each goods is an item of its own. */
export function getGroupBuyXml(groupFlag: number, groupType: number, goodsList: readonly BuyGoods[]): BuyXmlResult {
  const rows = goodsList
    .filter(({ cartCount = 0 }) => cartCount > 0)
    .map((goods) => ({ goods, quantity: toFloat((goods.cartCount ?? 0) * (goods.translated || 1), 6) }));
  if (!goodsList.length) return refuse(NO_QUANTITY);
  const totalQuantity = addUp(rows, ({ quantity }) => quantity);
  if (!rows.length) return refuse(NO_QUANTITY, { totalQuantity });
  const text = rows.map(({ goods, quantity }) =>
    toXml({
      ...(groupFlag === 1 && groupType === 2 && { GroupItemId: goods.groupItemId ?? 0 }),
      Good: {
        FlagId: groupFlag === 1 ? 1 : 2,
        SupplierId: goods.fkId ?? 0,
        GroupId: goods.groupId ?? 0,
        ProductId: goods.productId ?? 0,
        GoodsId: goods.goodsId ?? 0,
        Price: goods.salesPrice,
        Quantity: quantity,
        AuxUnit: goods.defaultUnit || 0,
        AuxRate: goods.translated ?? 0,
        AuxQty: goods.cartCount ?? 0,
      },
    }),
  );
  const goodsIds = rows.map(({ goods }) => goods.goodsId ?? 0).join(',');
  return { success: true, message: text.join(''), totalQuantity, goodsIds };
}

export interface GroupBuyRequest {
  fkWay?: number;
  /** The seller. */
  fkId?: number;
  /** 1 a group buy, else a presale. */
  marketType?: number;
  groupId?: number;
  groupType?: number;
  /** The buyer. */
  userId?: number;
  token?: string;
  goodModels: readonly BuyGoods[];
}

/** Asks whether the buyer may take part; answers with what the group order's confirmation takes. */
export function groupBuy(request: GroupBuyRequest, done: Done<Pages['GroupOrderComfirm']>): void {
  const { fkId = 0, groupId = 0, groupType = 1, userId = 0, token = '' } = request;
  const groupFlag = request.marketType === 1 ? 1 : 2;
  const goods = getGroupBuyXml(groupFlag, groupType, request.goodModels);
  if (!goods.success) return done(false, goods.message);
  const root = {
    GroupId: groupId,
    GoodsIds: goods.goodsIds,
    SupplierId: fkId,
    GroupType: groupType,
    Flag: groupFlag,
    TotalQuantity: goods.totalQuantity,
    Goods: new Markup(goods.message),
  };
  const order: Pages['GroupOrderComfirm'] = { groupFlag, productinfo: toBase64(toXml({ root })) };
  const fields = {
    FKWay: request.fkWay === 1 ? 1 : 2,
    GroupId: groupId,
    GoodsInfo: order.productinfo,
    SellerFKId: fkId,
    BuyerFKId: userId,
    token,
  };
  callCheck(
    'Market.groupBuy.canBuy',
    fields,
    reading(() => order, done),
    { version: '2.0' },
  );
}
