import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { staffOf } from '../orders/finding.ts';
import { records, remove } from '../records.ts';
import { SITE } from '../site/site.ts';
import { goodsRows } from './managementOperations.ts';
import { inCategory } from './rows.ts';

/** A goods that is given along, with a stock of its own. */
interface Gift {
  Id: number;
  GoodsId: number;
  Name: string;
  Stock: number;
  Price: number;
  Status: 0 | 1;
  Remark: string;
}

const gifts = records(({ products }): Gift[] =>
  [1049, 1050, 1062, 1063, 1028, 1053, 1008].flatMap((id, at) => {
    const product = products.find((one) => one.ProductId === id);
    const goods = product?.Goods[0];
    if (!product || !goods) return [];
    const own = { GoodsId: goods.GoodsId, Name: product.ProductName, Price: goods.UnitPrices[1]?.[0]?.Price ?? 0 };
    return [{ ...own, Id: 7 - at, Stock: 40 + at * 15, Status: at === 5 ? 0 : 1, Remark: at ? '' : '新客户首单赠送' }];
  }),
);

/** Which gifts come with a product. */
const bonds = records(() => [
  { Id: 502, ProductId: 1001, GiftId: 6, Quantity: 1 },
  { Id: 501, ProductId: 1001, GiftId: 7, Quantity: 1 },
]);

const types = records(() =>
  ['赠品', '样品', '促销品', '补货'].map((TypeName, at) => ({ Id: at + 1, TypeName })).reverse(),
);

const nextId = (rows: { Id: number }[]) => Math.max(0, ...rows.map((one) => one.Id)) + 1;
const byId = <T extends { Id: number }>(rows: T[], id: number): T =>
  rows.find((one) => one.Id === id) ?? refuse('记录不存在');

/** Gift types are kept without a login: their callers name the supplier. */
function ofSupplier(call: Call): void {
  if (call.number('FKFlag') === 1 || call.number('FKId') !== SITE.ProprietorId) refuse('您没有权限进行此操作');
}

function row(call: Call, gift: Gift) {
  const found = findGoods(call.state, gift.GoodsId);
  const SpecValue = (found?.product.Goods.length ?? 0) > 1 ? found?.goods.SpecValue : '';
  const { ProductId = 0, Unit = '', BrandName = '', CategoryName = '' } = found?.product ?? {};
  const shown = { ProductId, Unit, BrandName, CateName: CategoryName, SpecValue };
  return { ...gift, ...shown, DefaultPic: found?.goods.DefaultPic ?? '', Quantity: gift.Stock };
}

function list(call: Call) {
  staffOf(call);
  const status = call.number('Status', -1);
  const found = gifts(call).filter(
    (one) => one.Name.includes(call.text('Name')) && (status < 0 || one.Status === status),
  );
  return call.counted(found.map((one) => row(call, one)));
}

function add(call: Call): void {
  staffOf(call);
  const sent = call.xml('Goods').all('Goods');
  if (!sent.length) refuse('请选择商品');
  for (const one of sent) {
    const [GoodsId, Stock] = [Number(one.get('GoodsId')), Number(one.get('Quantity'))];
    const { product } = findGoods(call.state, GoodsId) ?? refuse('商品不存在');
    if (gifts(call).some((gift) => gift.GoodsId === GoodsId)) refuse(`${product.ProductName}已是赠品`);
    if (!(Stock > 0)) refuse('请录入数量');
    const own = { GoodsId, Stock, Name: one.get('Name'), Price: Number(one.get('Price')) || 0 };
    gifts(call).unshift({ Id: nextId(gifts(call)), ...own, Status: 1, Remark: '' });
  }
}

function bound(call: Call) {
  const found = bonds(call)
    .filter((one) => one.ProductId === call.number('GproductId'))
    .flatMap(({ Id, GiftId, Quantity }) => {
      const gift = gifts(call).find((one) => one.Id === GiftId && one.Status === call.number('Status'));
      return gift?.Name.includes(call.text('Name')) ? [{ ...row(call, gift), Id, Quantity }] : [];
    });
  return call.counted(found);
}

/** The gifts that are named are the product's from now on, and no others. */
function bind(call: Call): void {
  staffOf(call);
  const ProductId = call.number('ProductId');
  const ids = call.list('MarkProductIds').map(Number);
  for (const id of ids) byId(gifts(call), id);
  remove(bonds(call), (one) => one.ProductId === ProductId && !ids.includes(one.GiftId));
  for (const GiftId of ids) {
    if (bonds(call).some((one) => one.ProductId === ProductId && one.GiftId === GiftId)) continue;
    bonds(call).unshift({ Id: Math.max(500, nextId(bonds(call))), ProductId, GiftId, Quantity: 1 });
  }
}

export const operations: Operations = {
  'mall.gift.page': (call) => {
    staffOf(call);
    const found = gifts(call).filter((one) => one.Status && one.Name.includes(call.text('Keyword')));
    return call.counted(found.map((one) => row(call, one)));
  },
  'market.gift.getproducts': list,
  'market.gift.getproduct': (call) => {
    staffOf(call);
    const taken = gifts(call).map((one) => one.GoodsId);
    const word = call.text('KeyWord');
    const products = call.state.products
      .filter(inCategory(call, call.number('ProductCategoryId')))
      .filter((one) => (one.ProductName + one.ProductCode + one.BarCode).includes(word));
    return call.counted(goodsRows(products).filter((one) => !taken.includes(one.GoodsId)));
  },
  'market.gift.addgift': add,
  'market.gift.getgiftdetail': (call) => {
    staffOf(call);
    return gifts(call)
      .filter((one) => one.Id === call.number('Id'))
      .map((one) => row(call, one));
  },
  'market.gift.updategift': (call) => {
    staffOf(call);
    const gift = byId(gifts(call), call.number('Id'));
    const Status = call.number('Status') ? 1 : 0;
    Object.assign(gift, {
      Name: call.text('Name') || refuse('请输入赠品名称'),
      Stock: call.number('Stock'),
      Status,
      Remark: call.text('Remark'),
    });
  },
  'market.gift.delmarkproduct': (call) => {
    staffOf(call);
    const ids = call.list('Ids').map(Number);
    remove(gifts(call), (one) => ids.includes(one.Id));
    remove(bonds(call), (one) => ids.includes(one.GiftId));
  },

  'market.gift.get': bound,
  'market.gift.savegift': bind,
  'supplier.manager.setgiftquantity': (call) => {
    byId(bonds(call), call.number('Id')).Quantity = call.number('Quantity');
  },
  'market.gift.delgift': (call) => {
    const gone = staffOf(call) && byId(bonds(call), call.number('Id'));
    remove(bonds(call), (one) => one === gone);
  },

  'mall.gifttype.listpage': (call) => {
    const found = types(call).filter((one) => one.TypeName.includes(call.text('KeyWord')));
    return { TotalCount: found.length, Data: call.page(found) };
  },
  'mall.gifttype.list': (call) => types(call).map(({ Id, TypeName }) => ({ Id, Name: TypeName })),
  'mall.gifttype.insertgifttype': (call) => {
    ofSupplier(call);
    const TypeName = call.text('TypeName') || refuse('名称不能为空！');
    if (types(call).some((one) => one.TypeName === TypeName)) refuse('类型名称已存在');
    types(call).unshift({ Id: nextId(types(call)), TypeName });
  },
  'mall.gifttype.updategifttype': (call) => {
    ofSupplier(call);
    byId(types(call), call.number('Id')).TypeName = call.text('TypeName') || refuse('名称不能为空！');
  },
  'mall.gifttype.delgifttype': (call) => {
    ofSupplier(call);
    const gone = byId(types(call), call.number('Id'));
    remove(types(call), (one) => one === gone);
  },
};
