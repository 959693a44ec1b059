import { cartRow } from '../cart/seed.ts';
import { orderItem } from '../orders/order.ts';
import type { Scenarios } from '../scenarios.ts';
import type { State } from '../state.ts';

export const scenarios: Scenarios = {
  /** A picture covers the app's start. */
  startPicture: () => {},
  /** The app serves many sites, which share one login server; invitation codes lead to them. */
  platform: () => {},
  /** The mall has not been set up: there are no goods. */
  emptyMall: (state) => state.products.splice(0),
  /** Everything a large wholesaler has. */
  large,
};

function large(state: State): void {
  const { products, categories, brands, stores, staff, orders, addresses } = state;
  const pick = <T>(rows: readonly T[], at: number): T => rows[at % rows.length] as T;
  const tops = categories.filter((one) => !one.ParentId);
  for (let i = tops.length; i < 30; i += 1) {
    const like = pick(tops, i);
    categories.push({ ...like, Id: 5000 + i, TypeId: 5000 + i, CateName: `${like.CateName}${i}` });
  }
  const heads = categories.filter((one) => !one.ParentId);
  const children = categories.filter((one) => one.ParentId);
  for (let i = categories.length; i < 800; i += 1) {
    const top = pick(heads, i);
    const like = pick(children, i);
    categories.push({ ...like, Id: 10000 + i, ParentId: top.Id, TypeId: top.TypeId, CateName: `${like.CateName}${i}` });
  }
  for (let i = brands.length; i < 300; i += 1) {
    const like = pick(brands, i);
    brands.push({ ...like, Id: i + 1, Name: `${like.Name}${i}` });
  }
  const leaves = categories.filter((one) => one.ParentId);
  const few = products.slice();
  for (let i = products.length; i < 20000; i += 1) {
    const like = pick(few, i);
    const ProductId = 100000 + i;
    // Every tenth is tea.
    const cate = i % 10 ? pick(leaves, i) : leaves[1];
    const brand = pick(brands, i);
    products.push({
      ...like,
      ProductId,
      ProductName: `${like.ProductName} ${i}号`,
      ProductCode: `BC${ProductId}`,
      CategoryId: cate?.Id ?? 0,
      CategoryName: cate?.CateName ?? '',
      BrandId: brand.Id,
      BrandName: brand.Name,
      Goods: like.Goods.map((one, at) => ({ ...one, ProductId, GoodsId: ProductId * 10 + at + 1 })),
    });
  }
  const [tea] = products;
  if (tea)
    tea.Intro = Array.from(
      { length: 500 },
      (_, i) =>
        `<p><img src="/images/${pick(['oolong-tea', 'lemon-tea', 'water', 'cola', 'milk'], i)}.png?n=${i}" /></p>`,
    ).join('');

  const passed = stores.filter((one) => one.Passed === 1 && one.Status === 1);
  for (let Id = 101 + stores.length; stores.length < 1500; Id += 1) {
    const like = pick(passed, Id);
    const near = { Longitude: like.Longitude + (Id % 50) * 0.001, Latitude: like.Latitude + (Id % 30) * 0.001 };
    const Name = `${like.Name}${Id}号店`;
    stores.push({ ...like, ...near, Id, Name, Code: `KH${String(Id).padStart(5, '0')}`, Tel: `139${10000000 + Id}` });
  }
  const people = staff.slice();
  for (let Id = 11 + staff.length; staff.length < 3000; Id += 1) {
    const like = pick(people, Id);
    staff.push({ ...like, Id, Name: `${like.Name}${Id}`, Mobile: `137${10000000 + Id}` });
  }
  const home = addresses.find((one) => one.StoreId === 101);
  for (let Id = 2000; home && Id < 2300; Id += 1)
    addresses.push({ ...home, Id, Name: `${home.Name}${Id}`, IsDefault: 0 });

  const isOpen = (status: number) => [0, 1, 3, 5, 6, 10].includes(status);
  const open = orders.filter((one) => isOpen(one.Status));
  const done = orders.filter((one) => !isOpen(one.Status));
  for (let i = orders.length; i < 12000; i += 1) {
    const like = i < 2000 ? pick(open, i) : pick(done, i);
    const store = i % 10 ? pick(stores, i) : stores[0];
    if (!store) return;
    const who = {
      StoreId: store.Id,
      UserId: store.Id,
      UserName: store.Name,
      BuyerName: store.Name,
      ClerkId: store.ClerkId,
    };
    const Id = 100000 + i;
    orders.push({ ...like, ...who, Id, OddNumber: `${like.AddTime.slice(0, 10).replaceAll('-', '')}${Id}` });
  }
  // The first store's latest orders have 500 lines each.
  for (const order of orders.filter((one) => one.StoreId === 101).slice(0, 16)) {
    order.Children = Array.from({ length: 500 }, (_, i) => {
      const product = pick(products, 7 + i * 3);
      const item = orderItem(
        order.Id * 1000 + i,
        order.Id,
        product,
        product.Goods[0] as (typeof product.Goods)[0],
        1 + (i % 9),
      );
      item.SippingQuantity = order.Status === 6 || order.Status === 7 ? item.Quantity : 0;
      return item;
    });
    for (const one of order.Dispatchs)
      one.Items = order.Children.map((item) => ({ OrderItemId: item.Id, Quantity: item.Quantity }));
    order.ProductNum = order.Children.reduce((sum, one) => sum + one.AuxQty, 0);
  }
  state.carts.splice(0);
  const free = products.filter((one) => !one.BuyLowerLimit && !one.BuyUpperLimit && !one.MultipleBuy);
  for (let i = 0; i < 500; i += 1) {
    const product = pick(free, i);
    state.carts.push(cartRow(i + 1, 101, product, product.Goods[0] as (typeof product.Goods)[0], 1 + (i % 9)));
  }
}
