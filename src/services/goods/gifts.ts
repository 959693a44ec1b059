import { type Data, type Done, reading } from '@/core/answer';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage } from '@/core/http/http';
import { getImageUrl } from '@/core/utils/images';
import { num, text } from '@/core/utils/read';
import type { ItemModel } from '@/models/goods/itemModel';
import { callerFields, partyFields } from '@/services/identity';
import { type Paging, readingRows, whichPage } from '@/services/paged';
import { catalogueFields, toGoods } from './management';

const V3 = { version: '3.0' };

const toGiftRow = (from: Data) => ({
  id: num(from.Id),
  productId: num(from.ProductId),
  goodsId: num(from.GoodsId),
  productName: text(from.Name),
  specValue: text(from.SpecValue),
  quantity: num(from.Quantity),
  stock: num(from.Stock),
  salesPrice: num(from.Price),
  imageSource: getImageUrl(text(from.DefaultPic), 400, 400),
  status: num(from.Status),
});

/** A gift as lists show it: of a product's gifts, `id` is that of the bond. */
export type GiftRow = ReturnType<typeof toGiftRow>;

export interface GiftDetail {
  Id: number;
  /** 1 enabled. */
  Status?: number;
  Name?: string;
  BrandName?: string;
  CateName?: string;
  Stock?: number;
  Remark?: string;
}

export interface GiftInput {
  giftId: number;
  name: string;
  quantity: number;
  status: 0 | 1;
  remark: string;
}

interface Search extends Paging {
  keyword?: string;
}

/** Goods that are given along, and the names by which orders call them. */
export const gifts = {
  /** Gifts for an order: enabled, and with something left. */
  getGiftPage(query: Search, done: Done<ListPage<ItemModel>>): void {
    const fields = { ...whichPage(query), ...catalogueFields(), Keyword: query.keyword || '' };
    callPage('mall.gift.page', fields, reading(toGoods('gift'), done), V3);
  },

  /** `status`: -1 all. */
  getGiftPages({ status, ...query }: Search & { status: -1 | 0 | 1 }, done: Done<ListPage<GiftRow>>): void {
    const fields = { Name: query.keyword || '', Status: String(status), ...whichPage(query), ...callerFields() };
    callPage('market.gift.getproducts', fields, readingRows(toGiftRow, done), V3);
  },

  /** Goods that can become gifts. */
  getGiftGoodsPage(query: Search & { categoryId?: number }, done: Done<ListPage<ItemModel>>): void {
    const wanted = { ProductCategoryId: query.categoryId || 0, KeyWord: query.keyword || '' };
    const fields = { ...wanted, ...whichPage(query), ...catalogueFields(), IsMark: 1 };
    callPage('market.gift.getproduct', fields, reading(toGoods('staffGoods'), done), V3);
  },

  /** Makes gifts of goods, given as elements. */
  saveGift: (goodsXml: string, done: Done<unknown>): void =>
    call('market.gift.addgift', { ...callerFields(), Goods: goodsXml }, done, V3),

  getGiftDetail: (giftId: number, done: Done<GiftDetail | null>): void =>
    callOptional('market.gift.getgiftdetail', { Id: giftId, ...callerFields() }, done, V3),

  modifyGift({ giftId, name, quantity, status, remark }: GiftInput, done: Done<unknown>): void {
    const fields = { Id: giftId, Name: name, Stock: quantity, Status: status, Remark: remark, ...callerFields() };
    call('market.gift.updategift', fields, done, V3);
  },

  deleteGift: (giftIds: readonly number[], done: Done<unknown>): void =>
    call('market.gift.delmarkproduct', { Ids: giftIds.join(','), ...callerFields() }, done, V3),

  /** What comes along with a product. */
  getProductGiftPages(
    { status = 1, ...query }: Search & { productId: number; status?: 0 | 1 },
    done: Done<ListPage<GiftRow>>,
  ): void {
    const wanted = { Name: query.keyword || '', Status: status, GproductId: query.productId };
    callPage(
      'market.gift.get',
      { ...wanted, ...whichPage(query), ...catalogueFields() },
      readingRows(toGiftRow, done),
      V3,
    );
  },

  /** Binds these gifts to a product, and no others. */
  setProductGift: (productId: number, giftIds: readonly number[], done: Done<unknown>): void =>
    call(
      'market.gift.savegift',
      { ProductId: productId, MarkProductIds: giftIds.join(','), ...catalogueFields() },
      done,
      V3,
    ),

  /** Offered to pages still to come: no page of this app calls it. */
  setProductGiftQuantity: (id: number, quantity: number, done: Done<unknown>): void =>
    call('supplier.manager.setgiftquantity', { Id: id, Quantity: quantity }, done, V3),

  deleteProductGift: (giftId: number, done: Done<unknown>): void =>
    call('market.gift.delgift', { Id: giftId, ...catalogueFields() }, done, V3),

  getGiftTypePages: (query: Search, done: Done<ListPage<{ Id: number; TypeName?: string }>>): void =>
    callPage(
      'mall.gifttype.listpage',
      { KeyWord: query.keyword || '', ...whichPage(query), ...partyFields() },
      done,
      V3,
    ),

  getGiftTypeList: (done: Done<{ Id: number; Name: string }[]>): void =>
    callList('mall.gifttype.list', partyFields(), done, V3),

  addGiftType: (name: string, done: Done<unknown>): void =>
    call('mall.gifttype.insertgifttype', { ...partyFields(), TypeName: name }, done, V3),

  updateGiftType: (id: number, name: string, done: Done<unknown>): void =>
    call('mall.gifttype.updategifttype', { Id: id, TypeName: name, ...partyFields() }, done, V3),

  deleteGiftType: (id: number, done: Done<unknown>): void =>
    call('mall.gifttype.delgifttype', { Id: id, ...partyFields() }, done, V3),
};
