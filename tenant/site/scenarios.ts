import { cartRow } from '../cart/seed.ts';
import { stamp } from '../dates.ts';
import { feeds } from '../feed/posts.ts';
import type { Goods, Product } from '../goods/seed.ts';
import { punches } from '../office/attendance.ts';
import { orderItem } from '../orders/order.ts';
import type { Scenarios } from '../scenarios.ts';
import type { State } from '../state.ts';
import { documents } from '../stock/documents.ts';
import { purchases } from '../stock/purchases.ts';

export const scenarios: Scenarios = {
  /** A picture covers the app's start. */
  startPicture: () => {},
  /** The app serves many sites, which share one login server; invitation codes lead to them. */
  platform: () => {},
  /** Prices have one decimal, quantities two. */
  onePriceDigit: () => {},
  /** Prices have three. */
  threePriceDigits: () => {},
  /** Stores pay nothing in advance; what they have is used up. */
  noTopUp: () => {},
  /** The mall has not been set up: there are no goods and no categories. */
  emptyMall: ({ products, categories }) => {
    products.splice(0);
    categories.splice(0);
  },
  /**
   * 300 brands and staff who are all out; the latest orders and documents have 500 goods, a post 200 comments, the first
   * product 60 variants. 林溪便利店's cart holds more of the last of them than there is, and the second, which
   * has run out.
   */
  large,
};

function large(state: State): void {
  const { products, brands, staff, orders, carts } = state;
  const pick = <T>(rows: readonly T[], at: number): T => rows[at % rows.length] as T;
  const upTo = <T>(rows: T[], count: number, like: (one: T, at: number) => T) => {
    const few = rows.slice();
    for (let at = few.length; at < count; at += 1) rows.push(like(pick(few, at), at));
  };
  upTo(brands, 300, (like, at) => ({ ...like, Id: at + 1, Name: `${like.Name}${at}` }));
  upTo(products, 600, (like, at) => {
    const ProductId = 100000 + at;
    const { Id: BrandId, Name: BrandName } = pick(brands, at);
    const Goods = like.Goods.map((one, i) => ({ ...one, ProductId, GoodsId: ProductId * 10 + i + 1 }));
    return { ...like, ProductId, ProductName: `${like.ProductName} ${at}号`, BrandId, BrandName, Goods };
  });
  const [tea] = products as [Product];
  upTo(tea.Goods, 60, (like, at) => ({ ...like, GoodsId: 1001000 + at, SpecValue: `${like.SpecValue}${at}` }));
  const [, second, last] = [...tea.Goods.slice(0, 2), ...tea.Goods.slice(-1)] as [Goods, Goods, Goods];
  second.Stock = 0;
  carts.push(cartRow(100, 101, tea, second, 5), cartRow(101, 101, tea, last, 99));
  upTo(staff, 300, (like, at) => ({ ...like, Id: 1000 + at, Name: `${like.Name}${at}` }));
  const time = `${stamp(new Date()).slice(0, 10)} 00:00:00`;
  const away = {
    type: 2 as const,
    day: time.slice(0, 10),
    time,
    PhotoURL: '',
    Lng: 0,
    Lat: 0,
    LocationTitle: '',
    LocationDetail: '',
    Notes: '',
  };
  for (const { Id } of staff) punches({ state }).push({ ...away, Id: 100000 + Id, StaffId: Id });

  const goods = Array.from({ length: 500 }, (_, at) => pick(products, at + 100));
  for (const order of orders.filter((one) => one.StoreId === 101).slice(0, 5)) {
    order.Children = goods.map((product, at) =>
      orderItem(order.Id * 1000 + at, order.Id, product, product.Goods[0] as Goods, 1 + (at % 9)),
    );
    order.ProductNum = order.Children.reduce((sum, one) => sum + one.AuxQty, 0);
  }
  for (const document of documents({ state }).slice(0, 4))
    document.Items = goods.map(({ Goods: [one] }) => ({ GoodsId: one?.GoodsId ?? 0, Quantity: 12, PreStock: 24 }));
  const [purchase] = purchases({ state });
  const [line] = purchase?.Bills ?? [];
  if (purchase && line) purchase.Bills = goods.map(({ Goods: [one] }) => ({ ...line, GID: one?.GoodsId ?? 0 }));

  const { comments } = feeds({ state });
  const [comment] = comments;
  for (let Id = 100; comment && Id < 500; Id += 1)
    comments.push({ ...comment, Id, CommentId: Id % 2 && Id - 1, Content: `收到${Id}` });
}
