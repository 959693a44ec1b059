import { day, stamp } from '../dates.ts';
import type { Product, Step } from '../goods/seed.ts';
import { cents } from '../money.ts';

const OPEN_END = 2147483647;

/** A group buy or presale. Everything counts base units. */
export interface GroupActivity {
  Id: number;
  /** 1 group buy, 2 presale. */
  Flag: 1 | 2;
  /** Of a group buy, 2: the buyer picks one variant. Of a presale, 2: a deposit first, the rest later. */
  GroupType: 1 | 2;
  ProductId: number;
  PromotionTitle: string;
  BeginTime: string;
  EndTime: string;
  /** The price that the joined quantity has reached holds for everybody. */
  PriceRules: Step[];
  /** Deposit for one unit. */
  Earnest: number;
  BuyMinQuantity: number;
  BuyMaxQuantity: number;
  /** Orders that one store may place; 0: as many as it likes. */
  LimitOrders: number;
  /** Customer levels that may take part. */
  LevelIds: string;
  /** When a presale ships. */
  Remark: string;
  Items: GroupItem[];
}

export interface GroupItem {
  /** The goods' place in the activity. */
  GroupItemId: number;
  GoodsId: number;
  /** Offered, and joined so far. */
  Quantity: number;
  ActualQuantity: number;
}

/** Goods at a special price for a while. */
export interface FlashSale {
  Id: number;
  ProductId: number;
  Title: string;
  StartTime: string;
  EndTime: string;
  Goods: FlashGoods[];
}

export interface FlashGoods {
  GoodsId: number;
  /** Of a base unit; `UnitPrices` has that of the others. */
  Price: number;
  CostPrice: number;
  MinQuantity: number;
  MaxQuantity: number;
  /** Offered, and sold so far, in base units. */
  Quantity: number;
  BuyQuantity: number;
  UnitPrices: Record<string, Step[]>;
}

/** Goods that are sold together. */
export interface Package {
  Id: number;
  Name: string;
  StartTime: string;
  EndTime: string;
  /** 1: every goods is a row; 0: a product whose variant the buyer chooses. */
  Mode: 0 | 1;
  /** 1: taken as a whole; 0: the buyer ticks. */
  Type: 0 | 1;
  /** Sets that one store may buy; 0: any number. */
  RestrictNum: number;
  Goods: PackageGoods[];
}

export interface PackageGoods {
  ProductId: number;
  GoodsId: number;
  /** In one set, in the unit that the product shows first; so is the price. */
  Quantity: number;
  PackedSalePrice: number;
}

/** "1:50 80:48.5": 50 each, and 48.5 once 80 have joined. */
function tiers(text: string): Step[] {
  const steps = text.split(' ').map((part) => part.split(':').map(Number));
  return steps.map(([MinQuantity = 1, Price = 0], at) => ({
    MinQuantity,
    MaxQuantity: (steps[at + 1]?.[0] ?? 1) - 1,
    Price,
    Integral: 0,
  }));
}

type Group = [id: number, title: string, days: [number, number], prices: string, joined: number, offered: number];

/** Group buys and presales by product: running, sold out and coming ones. */
const GROUPS: Record<number, [Group, Partial<GroupActivity>?]> = {
  1015: [[101, '东北新米到仓，拼够就降价', [-2, 5], '1:50 80:48.5 150:47', 62, 300]],
  1023: [[102, '年货礼盒一起拼', [-3, 2], '1:26.5 60:25', 60, 60]],
  1044: [[103, '整箱洗衣液，任选一种香型', [-1, 6], '1:28.5 40:27', 12, 80], { GroupType: 2 }],
  1016: [[104, '香米拼团预告', [1, 8], '1:30 60:29', 0, 200]],
  1026: [[201, '新货炭烧腰果，一次付清', [-2, 6], '1:39.5 20:38', 14, 120], { Flag: 2, Earnest: 0 }],
  1028: [[202, '喜糖散装预订', [-1, 9], '1:11.8 50:11', 35, 400], { Flag: 2, GroupType: 2, Earnest: 3 }],
  1047: [[203, '洗护节预订', [2, 10], '1:29.9', 0, 100], { Flag: 2, GroupType: 2, Earnest: 10 }],
};

export const seedGroups = (products: Product[]): GroupActivity[] =>
  Object.entries(GROUPS).map(([ProductId, [[Id, PromotionTitle, [from, to], prices, joined, offered], rest]]) => {
    const goods = products.find((one) => one.ProductId === Number(ProductId))?.Goods ?? [];
    return {
      Id,
      Flag: 1,
      GroupType: 1,
      ProductId: Number(ProductId),
      PromotionTitle,
      BeginTime: day(from, '08:00:00'),
      EndTime: day(to, '22:00:00'),
      PriceRules: tiers(prices),
      // A group buy needs a deposit; a presale only where it says so.
      Earnest: rest?.Flag === 2 ? 0 : 5,
      BuyMinQuantity: 1,
      BuyMaxQuantity: 50,
      LimitOrders: 3,
      LevelIds: '1,2,3',
      Remark: rest?.Flag === 2 ? `预计${day(to + 3).slice(5, 10)}起发货` : '',
      Items: goods.map(({ GoodsId }, at) => ({
        GroupItemId: Id * 10 + at,
        GoodsId,
        Quantity: Math.floor(offered / goods.length),
        ActualQuantity: Math.floor(joined / goods.length),
      })),
      ...rest,
    };
  });

/** product: price in the unit shown first, offered and sold in it, from and to in hours from now. */
const FLASH: Record<number, [price: number, offered: number, sold: number, from: number, to: number]> = {
  1061: [18.8, 100, 62, -6, 8],
  1034: [86.5, 80, 28, -6, 8],
  1062: [32, 100, 88, -6, 8],
  1003: [52.5, 20, 9, -30, 40],
  1056: [79, 90, 90, -20, 28],
  1025: [49.9, 60, 0, 20, 68],
  1037: [149, 30, 0, 20, 68],
};

const soon = (hours: number) => stamp(new Date(Date.now() + hours * 3_600_000));

export const seedFlashSales = (products: Product[]): FlashSale[] =>
  Object.entries(FLASH).flatMap(([id, [price, offered, sold, from, to]], at) => {
    const product = products.find((one) => one.ProductId === Number(id));
    if (!product) return [];
    const { AuxRate: rate, Goods: all } = product;
    const flat = (Price: number) => [{ MinQuantity: 1, MaxQuantity: OPEN_END, Price, Integral: 0 }];
    const share = (count: number) => Math.floor(count / all.length) * rate;
    const Goods = all.map(({ GoodsId }) => ({
      GoodsId,
      Price: cents(price / rate),
      CostPrice: cents(product.SalesPrice / rate),
      MinQuantity: 0,
      MaxQuantity: 10 * rate,
      Quantity: share(offered),
      BuyQuantity: share(sold),
      UnitPrices: { 1: flat(cents(price / rate)), [rate]: flat(price) },
    }));
    const Title = `${product.ProductName.split(' ')[0]}限时特价`;
    return [{ Id: at + 1, ProductId: product.ProductId, Title, StartTime: soon(from), EndTime: soon(to), Goods }];
  });

const packed = (ProductId: number, Quantity: number, PackedSalePrice: number, variant = 1): PackageGoods => ({
  ProductId,
  GoodsId: ProductId * 10 + variant,
  Quantity,
  PackedSalePrice,
});

export const seedPackages = (): Package[] => [
  {
    Id: 1,
    Name: '早餐组合',
    StartTime: day(-4, '00:00:00'),
    EndTime: day(20, '23:59:59'),
    Mode: 1,
    Type: 1,
    RestrictNum: 5,
    Goods: [packed(1031, 2, 54), packed(1024, 1, 88), packed(1012, 1, 72)],
  },
  {
    Id: 2,
    Name: '收银台小食 任选搭配',
    StartTime: day(-2, '00:00:00'),
    EndTime: day(12, '23:59:59'),
    Mode: 0,
    Type: 0,
    RestrictNum: 0,
    Goods: [
      packed(1029, 1, 162),
      packed(1029, 1, 162, 2),
      packed(1029, 1, 165, 3),
      packed(1030, 1, 126),
      packed(1009, 2, 44),
    ],
  },
  {
    Id: 3,
    Name: '春季清洁套餐',
    StartTime: day(3, '00:00:00'),
    EndTime: day(30, '23:59:59'),
    Mode: 1,
    Type: 1,
    RestrictNum: 0,
    Goods: [packed(1044, 1, 108), packed(1046, 1, 48), packed(1052, 2, 43)],
  },
];
