import { day } from '../dates.ts';
import { SITE } from '../site/site.ts';

/** Discount modes, of promotions and coupons: 1 money off, 2 rate, 3 gifts above an amount; 4, 5, 6 above a quantity. */
export interface Promotion {
  Id: number;
  FKFlag: number;
  FKId: number;
  Name: string;
  StartTime: string;
  EndTime: string;
  /** 1 ongoing, 2 upcoming, 3 ended. */
  DataType: 1 | 2 | 3;
  DiscountMode: number;
  /** 1: the rule repeats for every multiple of its threshold. */
  DiscountCalcType: 0 | 1;
  /** 1 a single product, else a combination. */
  PromotionType: number;
  EnableSkuMode: 0 | 1;
  Terminal: number;
  /** What it covers; empty: everything. Ids joined by ",". */
  Categorys: string;
  ProductIds: string;
  PromotLadder: {
    Id: number;
    GoodsId: number;
    MinimumValue: number;
    DiscountValue: number;
    /** A threshold of pieces counts this unit, which holds so many base units. */
    Unit: string;
    Translated: number;
    Gifts: string;
    GiftType: number;
    GiftsNum: number;
    GiftsUnit: string;
    Coupons: string;
    FreeFreight: 0 | 1;
  }[];
}

const step = (Id: number, MinimumValue: number, DiscountValue: number, rest: object = {}) => ({
  Id,
  GoodsId: 0,
  MinimumValue,
  DiscountValue,
  Unit: '',
  Translated: 1,
  Gifts: '',
  GiftType: 0,
  GiftsNum: 0,
  GiftsUnit: '',
  Coupons: '',
  FreeFreight: 0 as const,
  ...rest,
});

const promotion = (
  Id: number,
  Name: string,
  [from, to]: [number, number],
  DiscountMode: number,
  PromotLadder: Promotion['PromotLadder'],
  rest: Partial<Promotion> = {},
): Promotion => ({
  Id,
  FKFlag: SITE.Proprietor,
  FKId: SITE.ProprietorId,
  Name,
  StartTime: day(from, '00:00:00'),
  EndTime: day(to, '23:59:59'),
  DataType: from > 0 ? 2 : to < 0 ? 3 : 1,
  DiscountMode,
  DiscountCalcType: 0,
  PromotionType: 2,
  EnableSkuMode: 0,
  Terminal: 0,
  Categorys: '',
  ProductIds: '',
  PromotLadder,
  ...rest,
});

const CASE = { Unit: '箱', Translated: 24 };

/** Pages ask for promotions and coupons by one number, so theirs differ. */
export const seedPromotions = (): Promotion[] => [
  promotion(11, '年货节整箱直降', [-5, 12], 1, [step(1, 500, 30), step(2, 1000, 80)]),
  promotion(12, '乌龙茶单品立减', [-3, 9], 1, [step(3, 200, 10)], { PromotionType: 1, ProductIds: '1001' }),
  promotion(13, '牛奶满件折扣', [-2, 20], 5, [step(4, 10, 0.95, CASE), step(5, 30, 0.9, CASE)], {
    Categorys: '401,402',
  }),
  promotion(
    14,
    '啤酒满十箱送一箱',
    [-1, 15],
    6,
    [step(6, 10, 0, { Gifts: '10361', GiftType: 1, GiftsNum: 1, GiftsUnit: '箱', Unit: '箱', Translated: 12 })],
    {
      PromotionType: 1,
      ProductIds: '1036',
    },
  ),
  promotion(15, '元宵粮油专场', [10, 25], 1, [step(7, 300, 15)], { Categorys: '201,202,203,204' }),
  promotion(16, '双十二纸品专场', [-40, -20], 1, [step(8, 200, 20)], { Categorys: '801,802,803' }),
];

export interface Coupon {
  Id: number;
  CouponId: number;
  FKFlag: number;
  FKId: number;
  Proprietor: number;
  ProprietorId: number;
  Name: string;
  DiscountMode: number;
  DiscountValue: number;
  MinimumValue: number;
  StartTime: string;
  EndTime: string;
  /** 1: valid for `TermDay` days after it was received. */
  TermType: 0 | 1;
  TermDay: number;
  EveryDayNum: number;
  Terminal: number;
  PullStarTime: string;
  PullEndTime: string;
  IssueName: string;
  Brands: string;
  Categorys: string;
  ProductIds: string;
  GoodsIds: string;
  IsApply: number;
  /** Issued, taken by all, taken by the caller, and how many one store may take. */
  Quantity: number;
  DrawCount: number;
  PullCount: number;
  RestrictNum: number;
  IsAgainPull: number;
  IsLogin: number;
}

const coupon = (
  Id: number,
  Name: string,
  less: [mode: number, value: number, above: number],
  rest: Partial<Coupon> = {},
) => ({
  Id,
  CouponId: Id,
  FKFlag: SITE.Proprietor,
  FKId: SITE.ProprietorId,
  Proprietor: SITE.Proprietor,
  ProprietorId: SITE.ProprietorId,
  Name,
  DiscountMode: less[0],
  DiscountValue: less[1],
  MinimumValue: less[2],
  StartTime: day(-6, '00:00:00'),
  EndTime: day(24, '23:59:59'),
  TermType: 0 as const,
  TermDay: 0,
  EveryDayNum: 0,
  Terminal: 0,
  PullStarTime: day(-6, '00:00:00'),
  PullEndTime: day(20, '23:59:59'),
  IssueName: SITE.name,
  Brands: '',
  Categorys: '',
  ProductIds: '',
  GoodsIds: '',
  IsApply: 0,
  Quantity: 500,
  DrawCount: 126,
  PullCount: 0,
  RestrictNum: 1,
  IsAgainPull: 0,
  IsLogin: 1,
  ...rest,
});

export const seedCoupons = (): Coupon[] => [
  coupon(1, '全场满减券', [1, 30, 500]),
  coupon(2, '大单满减券', [1, 80, 1000]),
  coupon(3, '乳品九五折券', [2, 0.95, 200], { Categorys: '401,402,403', RestrictNum: 2 }),
  coupon(4, '新店见面礼', [1, 20, 100], { TermType: 1, TermDay: 15, DrawCount: 31 }),
  coupon(5, '纸品满箱减', [4, 12, 5], { Categorys: '801,802,803', Quantity: 100, DrawCount: 100 }),
];
