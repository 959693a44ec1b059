import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage } from '@/core/http/http';
import { siteFields, userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';

const V31 = { version: '3.1' };
const ownFields = () => ({ Token: userToken(), ...siteFields() });
const areaId = () => user.area.areaId || 0;

export interface PackageRow {
  Id: number;
  /** Set by staff who order for a store. */
  BuyerId?: number;
  Name?: string;
  StartTime?: string;
  EndTime?: string;
  /** How many goods it holds. */
  Species?: number;
  OriginalPrice?: number;
  PackedSalePrice?: number;
  Top3Goods?: { DefaultPic?: string }[];
}

export interface PackageGoods {
  GoodsId: number;
  ProductId: number;
  SpecValue?: string;
  /** In one package. */
  Quantity: number;
  Unit?: string;
  Translated?: number;
  SalesPrice: number;
  PackedSalePrice: number;
  OriginalTotal?: number;
  PackedSaleTotal?: number;
  DefaultPic?: string;
}

export interface PackageDetail {
  Id?: number;
  Name?: string;
  StartTime?: string;
  EndTime?: string;
  /** 1: every goods is a row; else every product, with a choice among its goods. */
  Mode?: number;
  /** 1: taken as a whole; 0: the buyer ticks. */
  Type?: number;
  RestrictNum?: number;
  Num?: number;
  Proprietor?: number;
  ProprietorId?: number;
  ProductList?: { ProductId: number; ProductName?: string; DefaultPic?: string; GoodsList?: PackageGoods[] }[];
}

export interface InCart {
  packageId: number;
  buyerId?: number;
}

const cartFields = ({ packageId, buyerId = 0 }: InCart): Data => ({
  ...ownFields(),
  UserId: buyerId,
  PackedId: packageId,
});

/** Staff fill a cart of their own, unless the site picks from the customer's. */
export const fillsPicking = () => user.isStaff() && !wholesale.coreConfig.IsPickingFromCart;

/** Goods that are sold together at a price of their own. */
export const PackedSaleService = {
  getPackageSaleList(
    /** Status 1000 running, 1001 about to start. */
    query: { status?: number; storeId?: number; pageIndex?: number; pageSize?: number },
    done: Done<ListPage<PackageRow>>,
  ): void {
    const fields = {
      Status: query.status || 0,
      StoreId: query.storeId || 0,
      AreaId: areaId(),
      ...whichPage(query),
      ...ownFields(),
    };
    callPage('market.packedsale.page', fields, done, V31);
  },

  /** The packages that a product is part of. */
  getProductPackage: (productId: number, done: Done<PackageDetail[]>): void =>
    callList('market.packedsaleproduct.detail', { ...ownFields(), ProductId: productId || 0 }, done),

  getPackageDetail({ packageId, buyerId = 0 }: InCart, done: Done<PackageDetail | null>): void {
    const ordering = user.isStaff() ? { MakeOrder: 1, BuyerId: buyerId } : {};
    const fields = { ...ownFields(), PackedSaleId: packageId || 0, ...ordering };
    callOptional('market.packedsaleproduct.widget', fields, done);
  },

  addPackageToCart(
    /** The chosen goods' ids joined by ",", and the number of sets. */
    { goodsIds = '', packageNum, ...row }: InCart & { goodsIds?: string; packageNum: number },
    done: Done<unknown>,
  ): void {
    const fields = { ...cartFields(row), GoodsIds: goodsIds, Multiple: packageNum || 0 };
    call(fillsPicking() ? 'order.picking.packed.add' : 'order.cart.packed.add', fields, done, V31);
  },

  deletePackageInCart: (row: InCart, done: Done<unknown>): void =>
    call('order.cart.packed.delete', cartFields(row), done, V31),

  changePackageChecked: ({ status, ...row }: InCart & { status: number }, done: Done<unknown>): void =>
    call('order.cart.packed.checked', { ...cartFields(row), Status: status || 0 }, done, V31),

  changePackageMultiple: ({ multiple, ...row }: InCart & { multiple: number }, done: Done<unknown>): void =>
    call('order.cart.packed.change', { ...cartFields(row), AreaId: areaId(), Multiple: multiple || 0 }, done, V31),
};
