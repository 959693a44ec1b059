import {
  type FlashSale,
  type GroupActivity,
  type Package,
  seedFlashSales,
  seedGroups,
  seedPackages,
} from './seed/activities.ts';
import { type Brand, type Category, type Product, seedBrands, seedCategories, seedProducts } from './seed/catalogue.ts';
import { type Coupon, type Promotion, seedCoupons, seedPromotions } from './seed/market.ts';
import { addDetails } from './seed/orderDetails.ts';
import { type Store, seedAccounts, seedStores } from './seed/parties.ts';
import {
  type Address,
  type CartRow,
  cartRow,
  type Invoice,
  type Order,
  seedAddresses,
  seedCarts,
  seedInvoices,
  seedOrders,
} from './seed/trade.ts';

export { SITE } from './site.ts';

export type Row = Record<string, unknown>;

/** Someone who can log in. */
export interface Account {
  /** How tests name it. */
  role:
    | 'store'
    | 'otherStore'
    | 'newStore'
    | 'chainStore'
    | 'subAccount'
    | 'manager'
    | 'clerk'
    | 'fieldClerk'
    | 'registered';
  login: string;
  password: string;
  /** 1 a store, 2 the supplier's staff, 7 a clerk account. */
  flag: 1 | 2 | 7;
  /** The store's id, or the supplier's. */
  partyId: number;
  managerId: number;
  name: string;
  /** What the account is for, as the list of demo accounts says it. */
  title: string;
  /** Counts password changes; older tokens end. */
  round: number;
  /** Further fields of the login reply's manager record. */
  manager: Row;
}

/** All records of the tenant. A reset replaces them as a whole. */
export interface State {
  scenario: string;
  /** Guests are sent to the login page. */
  mustLogin: boolean;
  accounts: Account[];
  stores: Store[];
  addresses: Address[];
  depots: Depot[];
  categories: Category[];
  brands: Brand[];
  /** With their goods (sorts), units, ladders and stock. */
  products: Product[];
  promotions: Promotion[];
  coupons: Coupon[];
  /** Group buys and presales. */
  groups: GroupActivity[];
  flashSales: FlashSale[];
  packages: Package[];
  carts: CartRow[];
  /** Newest first. */
  orders: Order[];
  /** Stores' invoice details by store. */
  invoices: Map<number, Invoice>;
}

export interface Depot {
  Id: number;
  Name: string;
  Code: string;
  IsDefault: 0 | 1;
}

export type Scenario = (state: State) => unknown;

/** Named changes of the seeded records, for tests: `POST /test/reset {"scenario": "…"}`. */
export const scenarios: Record<string, Scenario> = {
  default: () => {},
  /** Nobody has put anything into a cart. */
  emptyCart: (state) => state.carts.splice(0),
  /** 林溪便利店's cart holds butter that is no longer sold and pears that have run out. */
  staleCart: (state) => {
    for (const id of [1035, 1004]) {
      const product = state.products.find((one) => one.ProductId === id);
      const [goods] = product?.Goods ?? [];
      if (product && goods) state.carts.push(cartRow(id, 101, product, goods, 2));
      if (product && id === 1035) product.Shelved = 0;
    }
  },
  /** 林溪便利店 has two sets of a package in its cart, with a box of tea beside them. */
  packedCart: (state) => {
    state.carts.splice(1);
    const [held] = state.packages;
    for (const item of held?.Goods ?? []) {
      const product = state.products.find((one) => one.Goods.some((goods) => goods.GoodsId === item.GoodsId));
      const [goods] = product?.Goods ?? [];
      if (!product || !goods || !held) continue;
      const row = cartRow(state.carts.length + 1, 101, product, goods, item.Quantity);
      state.carts.push({ ...row, DiscountType: 5, DiscountId: held.Id, Multiple: 2 });
    }
  },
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
  /** A picture covers the app's start. */
  startPicture: () => {},
  /** An advert and a gift package greet stores at home. */
  greeting: () => {},
  /** The supplier has turned down what the new store wrote about itself. */
  rejectedProfile: () => {},
  /** Stores prove their phone at every login. */
  smsLogin: () => {},
  /** The app serves many sites, which share one login server; invitation codes lead to them. */
  platform: () => {},
  /** 2,000 products, most of them tea. */
  manyProducts: (state) => {
    const [tea] = state.products;
    for (let i = state.products.length; tea && i < 2000; i += 1) {
      const ProductId = 5000 + i;
      const Goods = tea.Goods.map((one, at) => ({ ...one, ProductId, GoodsId: ProductId * 10 + at }));
      state.products.push({ ...tea, ProductId, ProductName: `${tea.ProductName} ${i}号`, Goods });
    }
  },
  /** 林溪便利店 has ordered thirty times more, long ago. */
  manyOrders: (state) => {
    const done = state.orders.find((one) => one.StoreId === 101 && one.Status === 7);
    for (let Id = 8000; done && Id > 7970; Id -= 1) {
      state.orders.push({ ...done, Id, OddNumber: `20250618${Id}`, AddTime: '2025-06-18 09:12:00', IsComment: 1 });
    }
  },
  /** Of a product one sort is chosen at a time; stock depends on where it is delivered. */
  oneSort: () => {},
  /** Orders take a moment to be placed. */
  slowOrders: () => {},
  /** Who pays from a balance types a code from a text message too. */
  phoneVerify: () => {},
  /** 林溪便利店 has 500 lines in its cart. */
  fullCart: (state) => {
    state.carts.splice(0);
    const goods = state.products.flatMap((product) => product.Goods.map((one) => ({ product, one })));
    for (let i = 0; i < 500; i += 1) {
      const { product, one } = goods[i % goods.length] as (typeof goods)[number];
      state.carts.push(cartRow(i + 1, 101, product, one, 1 + (i % 9)));
    }
  },
};

export function createState(scenario = 'default'): State {
  const change = scenarios[scenario];
  if (!change) throw new Error(`No scenario ${scenario}; there are ${Object.keys(scenarios).join(', ')}`);
  const stores = seedStores();
  const invoices = seedInvoices(stores);
  const categories = seedCategories();
  const brands = seedBrands();
  const products = seedProducts(categories, brands);
  const addresses = seedAddresses(stores);
  const state: State = {
    scenario,
    mustLogin: false,
    accounts: seedAccounts(),
    stores,
    addresses,
    depots: [
      { Id: 1, Name: '良渚总仓', Code: 'LZ', IsDefault: 1 },
      { Id: 2, Name: '下沙分仓', Code: 'XS', IsDefault: 0 },
    ],
    categories,
    brands,
    products,
    promotions: seedPromotions(),
    coupons: seedCoupons(),
    groups: seedGroups(products),
    flashSales: seedFlashSales(products),
    packages: seedPackages(),
    carts: seedCarts(products),
    orders: addDetails(seedOrders(stores, addresses, products), products, invoices),
    invoices,
  };
  change(state);
  return state;
}

/** Records that belong to one subject: seeded on first use, anew after a reset. Change them in place. */
export function records<T extends object>(seed: (state: State) => T): (of: { state: State }) => T {
  const kept = new WeakMap<State, T>();
  return ({ state }) => {
    const rows = kept.get(state) ?? seed(state);
    kept.set(state, rows);
    return rows;
  };
}

/** Removes the rows that the test picks, in place. */
export function remove<T>(rows: T[], picks: (row: T) => boolean): void {
  const left = rows.filter((row) => !picks(row));
  rows.splice(0, rows.length, ...left);
}
