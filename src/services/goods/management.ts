import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callNumber, callPage, callRecord, callReply, WRITES } from '@/core/http/http';
import { toFloat } from '@/core/utils/numbers';
import { cdata, toXml } from '@/core/utils/xml';
import { type ItemOptions, toItemModel } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import {
  getManageProductModel,
  type ManagedProduct,
  type ManagedRow,
  toManagedRow,
} from '@/models/goods/managedProduct';
import { userToken } from '@/services/identity';
import { type Paging, readingRows, whichPage } from '@/services/paged';
import { orElse, refusalText } from '@/services/refusals';

const V3 = { version: '3.0' };
const V3_1 = { version: '3.1' };

/** The site whose catalogue it is. */
const catalogue = () => ({ FKId: user.proprietorId, FKFlag: user.proprietor || 2 });
export const catalogueFields = () => ({ ...catalogue(), Token: userToken() });

export interface CatalogueQuery {
  keyword?: string;
  /** 0 or below: all. */
  categoryId?: number;
}

export interface GoodsQuery extends Paging, CatalogueQuery {
  /** For whom the goods are chosen; 0 nobody. */
  storeId?: number;
  /** Where they are delivered. */
  areaId?: number;
}

export interface SpecValue {
  id: number;
  specId: number;
  orderId: number;
  /** The group's name. */
  name: string;
  value: string;
  /** The picture's path, where a value is chosen by its look. */
  imagePath: string;
  /** Orders know it. */
  isInUse?: boolean;
}

/** A way in which goods can differ: colours, sizes. */
export interface SpecGroup {
  id: number;
  name: string;
  /** "图片": its values are pictures. */
  showType: string;
  specValues: SpecValue[];
}

export interface BrandChoice {
  id: number;
  name: string;
  area: string;
}

/** What of a goods can be sold, depot by depot. */
export interface StockRow {
  GoodsId: number;
  ProductName?: string;
  DefaultPic?: string;
  SpecValue?: string;
  StockDetail?: { DepotId: number; Stock?: number }[];
}

/** A product as the editor sends it. */
export interface ProductSaveRecord extends Data {
  ProductName: string;
  CategoryId: number;
  Unit: string;
}

/** Prices and quantities as the site writes them. */
const digits = (): ItemOptions => ({
  priceDigits: wholesale.coreConfig.PriceDigits,
  quantityDigits: wholesale.coreConfig.QuantityDigits,
});

export const toGoods =
  (kind: 'staffGoods' | 'gift') =>
  (page: ListPage<Data>): ListPage<ItemModel> => ({
    ...page,
    rows: page.rows.map((row) => toItemModel(kind, row, digits())),
  });

const narrowed = ({ keyword, categoryId }: CatalogueQuery) => ({
  ...(toFloat(categoryId) > 0 && { categoryid: categoryId }),
  ...(keyword && { keywords: cdata(keyword) }),
});

const LIST_FIELDS =
  'ProductId,ProductGoodsId,ProductName,IsDeduction,SaleMode,SalesPrice,deductPrice,SalesIntegral,Sells,Stock,RealStock,ZoneRealStock,DefaultPic,Shelved,Unit,EnableSKUTranslated,UnitStockText,EqualStockText,EnableMultiUnit,SupplierId,Tags';

const ALL_RIGHTS = { supplierdroit: 1, productdroit: 1, categorydroit: 1, isunitprice: 1 };

interface SpecRow {
  Id: number;
  Name?: string;
  ShowType?: string;
  SpecValues?: { Id: number; SpecId?: number; OrderId?: number; Value?: string; ImagePath?: string }[];
}

const toSpecGroup = ({ Id, Name = '', ShowType = '', SpecValues = [] }: SpecRow): SpecGroup => ({
  id: Id,
  name: Name,
  showType: ShowType,
  specValues: SpecValues.map((one) => ({
    id: one.Id,
    specId: one.SpecId ?? 0,
    orderId: one.OrderId ?? 0,
    name: Name,
    value: one.Value ?? '',
    imagePath: one.ImagePath ?? '',
  })),
});

function faultOf({ ProductName, CategoryId, Unit }: ProductSaveRecord): string {
  if (!ProductName) return '商品名称不能为空！';
  if (toFloat(CategoryId) < 1) return '请设置商品目录信息！';
  return Unit ? '' : '请设置商品基础单位！';
}

/** The products that a supplier manages. */
export const management = {
  getManageProductModel,

  /** How many products are on the shelf, and how many are not. */
  getManageCount(query: CatalogueQuery, done: Done<{ onSaleCount: number; unShelveCount: number }>): void {
    type Counts = { OnSaleCount?: number; UnShelveCount?: number };
    const read = ({ Data: [counts = {}] = [] }: { Data?: Counts[] }) => ({
      onSaleCount: Number(counts.OnSaleCount) || 0,
      unShelveCount: Number(counts.UnShelveCount) || 0,
    });
    const fields = { ...catalogueFields(), Condition: toXml(narrowed(query)) };
    callRecord('Mall.management.productsum', fields, reading(read, done), V3);
  },

  getMallList(
    query: CatalogueQuery & Paging & { listType: 'shelved' | 'noshelved' },
    done: Done<ListPage<ManagedRow>>,
  ): void {
    const listtype = query.listType === 'noshelved' ? 'onlineorshelved' : 'selling';
    const fields = {
      ...whichPage(query),
      ...catalogueFields(),
      Condition: toXml({ listtype, ...narrowed(query) }),
      Orderby: toXml({ sortorder: 'DESC' }),
      fields: LIST_FIELDS,
    };
    callPage('Mall.management.productpage', fields, readingRows(toManagedRow, done), V3);
  },

  /** Goods on the shelf, each variant by itself. */
  getGoodsPage(query: GoodsQuery, done: Done<ListPage<ItemModel>>): void {
    const { keyword = '', categoryId = 0, storeId = 0, areaId = 0 } = query;
    const fields = {
      ...whichPage(query),
      ...catalogueFields(),
      Status: 1,
      Shelved: 1,
      GoodsName: keyword,
      Condition: toXml({ UserId: storeId, AreaId: areaId, ...ALL_RIGHTS }),
      CategoryId: categoryId,
      Orderby: toXml({ Id: 'DESC' }),
    };
    callPage('Mall.goods.page', fields, reading(toGoods('staffGoods'), done), V3);
  },

  getManageProductInfo: (productId: number, done: Done<ManagedProduct>): void =>
    callList<Data>(
      'mall.management.productinfo',
      { id: productId, ...catalogueFields() },
      (ok, answer) => {
        if (!ok) return done(false, answer);
        const [product] = answer;
        if (product) done(true, getManageProductModel(product, digits()));
        else done(false, '商品不存在');
      },
      V3,
    ),

  setShelved: (productId: number, shelved: boolean, done: Done<unknown>): void =>
    callReply(
      'Mall.management.setShelved',
      { id: productId, ...catalogue(), shelved: shelved ? 1 : 0 },
      (reply) => (reply.Success ? done(true, reply.Message) : done(false, refusalText(reply, ''))),
      { ...V3, ...WRITES },
    ),

  getBrandList: (done: Done<BrandChoice[]>): void =>
    callList(
      'mall.brand.getBrandList',
      { parentId: 0, ...catalogueFields() },
      reading(
        (rows: { Id: number; Name?: string; Area?: string }[]) =>
          rows.map(({ Id: id, Name: name = '', Area: area = '' }) => ({ id, name, area })),
        done,
      ),
      V3,
    ),

  /** In what goods can differ. */
  getSpecificationList: (done: Done<SpecGroup[]>): void =>
    callList(
      'mall.specification.choose',
      catalogue(),
      reading((rows: SpecRow[]) => rows.map(toSpecGroup), done),
      V3,
    ),

  /** Whether orders know the product already. */
  changeQuoted: (productId: number, done: Done<boolean>): void =>
    callNumber(
      'mall.product.isquoted',
      { ProductId: productId, ...catalogue() },
      reading((count: number) => count === 1, done),
      V3,
    ),

  /** Answers with the text to show, either way. */
  saveProduct(product: ProductSaveRecord, done: Done<string>): void {
    const fault = faultOf(product);
    if (fault) return done(false, fault);
    const fields = { ...catalogue(), product: JSON.stringify(product) };
    callReply(
      'Mall.management.productsave',
      fields,
      (reply) =>
        reply.Success ? done(true, reply.Message || '保存成功') : done(false, refusalText(reply, orElse('保存失败'))),
      { ...V3, ...WRITES },
    );
  },

  getDepotList: (done: Done<{ Id: number; Name: string }[]>): void =>
    callList('supplier.depot.list', { Token: userToken() }, done, V3_1),

  getStockPage(query: Paging & { keyword?: string; showNoStock?: 0 | 1 }, done: Done<ListPage<StockRow>>): void {
    const { keyword = '', showNoStock = 0 } = query;
    const fields = { Token: userToken(), ...whichPage(query), ShowNoStock: showNoStock, Keyword: keyword };
    callPage('supplier.stock.distribution', fields, done, V3_1);
  },
};
