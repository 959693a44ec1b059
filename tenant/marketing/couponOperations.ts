import { type Call, type Operations, refuse } from '../call.ts';
import type { Product } from '../goods/seed.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import { couponsFor, giveCoupon, stateOf, takeCoupon, takenBy } from './coupons.ts';

const split = (text: string) => text.split(',').filter(Boolean).map(Number);

/** Whose coupons: those of the store that the call names. Staff have none. */
const receiver = (call: Call) => (call.number('ReceiveFlag') === 2 ? 0 : call.number('ReceiveId'));

const covers = (call: Call) => {
  const id = call.number('ProductId');
  const product = call.state.products.find((one) =>
    id ? one.ProductId === id : one.Goods.some((goods) => goods.GoodsId === call.number('GoodsId')),
  );
  return (coupon: { Categorys: string; ProductIds: string }) =>
    !product ||
    ((!coupon.Categorys || split(coupon.Categorys).includes(product.CategoryId)) &&
      (!coupon.ProductIds || split(coupon.ProductIds).includes(product.ProductId)));
};

/** The package that greets a store at home, once. */
const GIFT = { Id: 1, Type: 1, GiftPackageName: '新年采购礼包', IsLogin: 1, coupons: [1, 4] };
const gifted = records(() => new Set<number>());
const greets = (call: Call) => call.state.scenario === 'greeting';

/** A promotion with what it covers, as its detail page lists it. */
function promotionDetail(call: Call) {
  const { promotions, products, categories } = call.state;
  return promotions
    .filter((one) => one.Id === call.number('PromId'))
    .map((one) => ({
      ...one,
      PromotLadder: one.PromotLadder.map((step) => {
        const gift = products.find((product) => product.Goods.some((goods) => String(goods.GoodsId) === step.Gifts));
        return { ...step, GiftsList: gift ? [{ Name: gift.ProductName, Num: step.GiftsNum }] : [], CouponsList: [] };
      }),
      EnrollProduct: [],
      CustomerIds: '',
      Customers: [],
      UseLevelIds: '',
      UseLevels: [],
      UseTypeIds: '',
      UseTypes: [],
      ...goodsOf(products.filter((product) => split(one.ProductIds).includes(product.ProductId))),
      Brands: '',
      EnrollScopeToBrand: [],
      EnrollScopeToCategory: categories.filter((category) => split(one.Categorys).includes(category.Id)),
    }));
}

const goodsOf = (products: Product[]) => {
  const Goods = products.flatMap((product) =>
    product.Goods.map((goods) => ({
      Id: goods.GoodsId,
      FKId: SITE.ProprietorId,
      ProductId: product.ProductId,
      Name: product.ProductName,
      SpecValue: goods.SpecValue,
      BarCode: goods.BarCode,
      GoodsCode: goods.GoodsCode,
      AllProductPicUrl: goods.DefaultPic,
      DefaultPic: goods.DefaultPic,
      SalesPrice: goods.SalesPrice,
      SalesIntegral: 0,
    })),
  );
  return { GoodsIds: Goods.map((one) => one.Id).join(','), Goods };
};

export const operations: Operations = {
  'market.coupon.my.list': (call) => {
    const rows = takenBy(call, receiver(call)).filter((row) => stateOf(row) === call.number('Used'));
    return { count: rows.length, data: [{ data: call.page(rows) }] };
  },
  'market.coupon.received.count': (call) => {
    const states = takenBy(call, receiver(call)).map(stateOf);
    const count = (state: number) => states.filter((one) => one === state).length;
    return { UnUsed: count(0), Used: count(1), OverUsed: count(2) };
  },
  'market.coupon.receive.list': (call) => {
    const rows = couponsFor(call, receiver(call)).filter(covers(call));
    return { count: rows.length, data: call.page(rows) };
  },
  'market.coupons.details': (call) => ({
    data: couponsFor(call, receiver(call)).filter((one) => one.Id === call.number('CouponsId')),
  }),
  'market.coupon.receive': (call) => {
    const store = receiver(call);
    if (!call.state.stores.some((one) => one.Id === store)) refuse('请先登录');
    takeCoupon(call, store, call.number('CouponId'));
  },
  'market.coupon.instructions': (call) => {
    const entity = call.state.coupons.find((one) => one.Id === call.number('RuleId')) ?? refuse('优惠券不存在');
    const { brands, categories, products } = call.state;
    return {
      entity,
      brands: brands.filter((one) => split(entity.Brands).includes(one.Id)).map((one) => ({ BrandName: one.Name })),
      categorys: categories
        .filter((one) => split(entity.Categorys).includes(one.Id))
        .map((one) => ({ CategoryName: one.CateName })),
      products: products
        .filter((one) => split(entity.ProductIds).includes(one.ProductId))
        .map((one) => ({ GoodsName: one.ProductName })),
    };
  },
  'market.coupons.list': (call) => call.state.coupons.map((one) => ({ ...one, GrantType: 1 })),

  'market.coupon.getcoupongift': (call) => {
    if (!greets(call) || gifted(call).has(call.number('UserId'))) return [];
    return [{ ...GIFT, Coupons: call.state.coupons.filter((one) => GIFT.coupons.includes(one.Id)) }];
  },
  'market.coupon.receivecoupongift': (call) => {
    const store = call.caller.partyId;
    if (gifted(call).has(store)) refuse('您已领取过该礼包');
    for (const id of GIFT.coupons) giveCoupon(call, store, id);
    gifted(call).add(store);
  },
  'market.coupon.updcount': () => null,

  'market.promotion.list': (call) => {
    const type = call.number('DataType');
    const rows = call.state.promotions.filter((one) => !type || one.DataType === type);
    return { count: rows.length, data: call.page(rows.toSorted((a, b) => b.Id - a.Id)) };
  },
  'market.promotrule.detail': promotionDetail,
  'market.promotion.advertscreen': (call) =>
    greets(call) ? [{ Id: 1, AdvertPic: '/images/gift.png', Link: '/market/promotions.aspx' }] : [],
  'market.promotion.updcount': () => null,
};
