import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage, callReply, WRITES } from '@/core/http/http';
import { toFloat } from '@/core/utils/numbers';
import { currency } from '@/models/goods/prices';
import { thresholdText } from '@/models/marketing/coupons';
import { isMoneyOff, shownDiscount } from '@/models/marketing/promotionTexts';
import { siteFields, userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';
import { orElse, refusalText } from '@/services/refusals';

/** A coupon as the server lists it; `parseCouponModel` reads the rest of its fields. */
export interface CouponRow extends Data {
  Id?: number;
  CouponId?: number;
  Name?: string;
  DiscountMode?: number;
  DiscountValue?: number;
  MinimumValue?: number;
}

/** One that the store holds. */
export interface MyCouponRow extends CouponRow {
  IssueId?: number;
  IsApply?: number;
  StartTime?: string;
  EndTime?: string;
}

export interface CouponCounts {
  UnUsed?: number;
  Used?: number;
  OverUsed?: number;
}

export interface NamedText {
  name: string;
  value: string;
}

const V2 = { version: '2.0' } as const;

const receiver = () => ({ ReceiveId: user.fkId || 0, ReceiveFlag: user.fkFlag || 0 });
const isLogin = () => (user.fkId > 0 ? 1 : 0);

/** Who takes part in a marketing action. */
export const sideFields = () => ({
  UserId: user.fkId || 0,
  FKFlag: user.fkFlag === 4 ? 1 : 2,
  FKId: dns.proprietorId || 0,
});

const modeOf = (coupon: CouponRow) => Number(coupon.DiscountMode) || 0;

function toGift(from: Data) {
  const coupons = (from.Coupons ?? []) as CouponRow[];
  return {
    id: Number(from.Id) || 0,
    type: Number(from.Type) || 1,
    title: String(from.GiftPackageName || '活动礼包'),
    isLogin: Number(from.IsLogin) || 0,
    coupons,
    items: coupons.map((coupon) => ({
      name: thresholdText(modeOf(coupon), Math.max(0, toFloat(coupon.MinimumValue, 2, 0))),
      value: toFloat(shownDiscount(modeOf(coupon), coupon.DiscountValue), 2, 0),
      unit: isMoneyOff(modeOf(coupon)) ? '元' : '折',
    })),
  };
}

export type GiftPackage = ReturnType<typeof toGift>;

interface InstructionContent {
  entity?: CouponRow & { Terminal?: number };
  brands?: Data[];
  categorys?: Data[];
  products?: Data[];
}

function toInstruction({ entity = {}, brands, categorys, products }: InstructionContent) {
  const mode = modeOf(entity);
  const value = shownDiscount(mode, entity.DiscountValue);
  const names = (rows: Data[] | undefined, field: string, separator = '、') =>
    (rows ?? []).map((row) => String(row[field] ?? '')).join(separator);
  return {
    name: entity.Name ?? '',
    discountValue: isMoneyOff(mode) ? `${currency()}${value}` : `${toFloat(value, 2, 0)}折`,
    discountText: thresholdText(mode, Number(entity.MinimumValue) || 0),
    terminals: { 1: '限PC端', 2: '限移动端' }[Number(entity.Terminal)] ?? '不限终端',
    brands: brands ?? [],
    categorys: categorys ?? [],
    products: products ?? [],
    brandText: names(brands, 'BrandName'),
    categoryText: names(categorys, 'CategoryName'),
    productText: names(products, 'GoodsName', '\r\n'),
  };
}

export type CouponInstruction = ReturnType<typeof toInstruction>;

function describe(of: CouponInstruction): NamedText[] {
  const always = [
    { name: '优惠券名称', value: of.name },
    { name: '优惠券面额', value: of.discountValue },
    { name: '使用限额', value: of.discountText },
    { name: '适用终端', value: of.terminals },
  ];
  const narrowed = [
    { name: '适用品牌', value: of.brandText },
    { name: '适用目录', value: of.categoryText },
    { name: '适用商品', value: of.productText },
  ];
  return [...always, ...narrowed.filter(({ value }) => value)];
}

/** Coupons and gift packages. */
export const CouponService = {
  /** The store's coupons: 0 to use, 1 used, 2 expired. */
  getMyCouponPage(
    query: { used: number; pageIndex?: number; pageSize?: number },
    done: Done<ListPage<MyCouponRow>>,
  ): void {
    const fields = {
      ProprietorId: dns.proprietorId,
      ...receiver(),
      FKWay: 2,
      Used: query.used,
      ...whichPage(query),
      Token: userToken(),
    };
    callOptional<{ count?: number; data?: { data?: MyCouponRow[] }[] }>(
      'Market.coupon.my.list',
      fields,
      // The rows stand in the first row's own list.
      (ok, page) =>
        ok ? done(true, { rows: page?.data?.[0]?.data ?? [], total: Number(page?.count) || 0 }) : done(false, page),
      V2,
    );
  },

  getMyCouponCount: (done: Done<CouponCounts | null>): void =>
    callOptional('market.coupon.received.count', { ...receiver(), FKWay: 2 }, done),

  /** The coupons that can be taken, all or those for a product. */
  getCouponPage(
    query: { pageIndex?: number; pageSize?: number; goodsId?: number; productId?: number },
    done: Done<ListPage<CouponRow>>,
  ): void {
    const { goodsId = 0, productId = 0 } = query;
    const fields = {
      proprietorId: dns.proprietorId || 0,
      ...whichPage(query),
      ...receiver(),
      FKWay: 2,
      isLogin: isLogin(),
      ...(goodsId > 0 && { goodsId }),
      ...(productId > 0 && { productId }),
    };
    callPage('market.coupon.receive.list', fields, done, V2);
  },

  /** Takes a coupon. */
  receiveOnline: (couponId: number, done: Done<unknown>): void =>
    call(
      'market.coupon.receive',
      { CouponId: couponId || 0, ...receiver(), FromFKId: dns.proprietorId, FKWay: 2 },
      done,
    ),

  getCouponInstructions(
    { ruleId, isApply }: { ruleId: number; isApply?: number },
    done: Done<{ describes: NamedText[]; instruction: CouponInstruction }>,
  ): void {
    const fields = { fromFkId: user.fkId || 0, ruleId: ruleId || 0, isApply: isApply || 0 };
    callOptional<InstructionContent>(
      'market.coupon.instructions',
      fields,
      (ok, answer) => {
        if (!ok) return done(false, answer);
        const instruction = toInstruction(answer ?? {});
        done(true, { describes: describe(instruction), instruction });
      },
      V2,
    );
  },

  /** The gift package that waits for the user; nothing when there is none. */
  getGift(done: Done<GiftPackage | undefined>): void {
    const seller = { FKFlag: dns.proprietor || 0, FKId: dns.proprietorId || 0 };
    const fields = { UserId: user.fkId || 0, ...seller, token: userToken() };
    callList<Data>('market.coupon.getcoupongift', fields, (ok, rows) =>
      ok ? done(true, rows?.[0] && toGift(rows[0])) : done(false, rows),
    );
  },

  receiveGift: (giftId: number, done: Done<unknown>): void =>
    callReply(
      'market.coupon.receivecoupongift',
      { Type: 2, CouponGift: giftId || 0, ...sideFields(), token: userToken() },
      (reply) =>
        reply.Success
          ? done(true, reply.Content)
          : done(false, refusalText(reply, orElse('很抱歉，领取失败！请稍后重试'))),
      WRITES,
    ),

  /** Counts a gift package: 1 shown, 2 its button pressed. */
  totalGift: (type: 1 | 2, giftId: number, done?: Done<unknown>): void =>
    call('market.coupon.updcount', { Type: type, CouponGift: giftId || 0, Count: 1, token: userToken() }, done),

  /** One coupon; nothing when it is no longer valid. */
  getDetailById(couponId: number, done: Done<CouponRow | undefined>, fkWay = 2): void {
    const fields = { CouponsId: couponId || 0, FKWay: fkWay === 1 ? 1 : 2, ...receiver(), isLogin: isLogin() };
    callOptional<{ data?: CouponRow[] }>(
      'market.coupons.details',
      { ...fields, token: userToken() },
      (ok, answer) => (ok ? done(true, answer?.data?.[0]) : done(false, answer)),
      V2,
    );
  },

  /** The supplier's own coupons; those with `GrantType` 1 can join a promotion. */
  getSupplierCouponList: (done: Done<(CouponRow & { GrantType?: number })[]>): void =>
    callList('market.coupons.list', { Token: userToken(), ...siteFields() }, done, V2),
};
