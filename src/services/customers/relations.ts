import { type Data, type Done, found } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callPage, callRecord } from '@/core/http/http';
import { joinPictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import type { DealingRow, ErpDealingRow } from '@/services/account/profile';
import { firstRow, type Paging, whichPage } from '@/services/paged';

/** What stands above every tab of a customer's record. */
export interface CustomerHead {
  name?: string;
  logo?: string;
  contacts?: string;
  phone?: string;
  address?: string;
  longitude?: number;
  latitude?: number;
  tag?: string[];
  addtime?: string;
  /** Who brought the customer, and by which way it came. */
  references?: string;
  creatorterminal?: string;
  /** The smallest order. */
  minSamount?: number;
  IsInvoice?: number;
  Isfreefreight?: string;
  /** The latest order and the latest visit. */
  lastTime?: string;
  latestfollowtime?: string;
}

export interface CustomerDetail {
  Id: number;
  Code?: string;
  Name?: string;
  CustomerLevel?: string;
  CustomerType?: string;
  /** The papers of the company and of its owner; picture paths are joined by ",". */
  company?: Data | null;
  individual?: Data | null;
  /** The fields that the site asks its customers for. */
  customize?: { Name: string; Value?: string; InputType?: string; Items?: Record<string, string>; Tips?: string }[];
}

export interface Contact {
  Id: number;
  Name?: string;
  /** Of the WeChat user behind the contact. */
  nick?: string;
  avatar?: string;
  PhoneNumber?: string;
  Title?: string;
  Remark?: string;
  IsDefault?: number;
}

export interface ContactInput {
  storeId: number;
  name: string;
  mobile: string;
  position?: string;
  remark?: string;
  isDefault: boolean;
}

export interface WeChatContact {
  Id: number;
  name?: string;
  avatar?: string;
  corpfullname?: string;
}

/** This and last month, quarter and year. */
export type StatisticsPeriod = 1 | 2 | 3 | 4 | 5 | 6;
type InPeriod = { storeId: number; date?: StatisticsPeriod };

export interface CustomerTotals {
  OrderCount?: number;
  Payables?: number;
  ReturnOrders?: number;
  RefundAmount?: number;
  AmountReceivable?: number;
}

export interface TrendPoint {
  Time: string;
  OrderCount?: number;
  Payables?: number;
}

export interface TradedGoods {
  DefaultPic?: string;
  Name?: string;
  GoodsCode?: string;
  SpecValue?: string;
  CateName?: string;
  OrderCount?: number;
  SaleNum?: number;
  Payables?: number;
}

export interface CustomerOrder {
  OddNumber: string;
  Payables?: number;
  SourceName?: string;
  OrderType?: string;
  PayStatus?: number;
  Addtime?: string;
}

export interface CustomerCartRow {
  DefaultPic?: string;
  ProductName?: string;
  SpecValue?: string;
  SalesPrice?: number;
  SalesIntegral?: number;
  DeductRate?: number;
  IsDeduction?: number;
  /** 0 money, 1 points, else both. */
  SaleMode?: number;
  AuxQty?: number;
  AuxUnit?: string;
  Addtime?: string;
}

export interface FollowRecord {
  addtime?: string;
  ClerkName?: string;
  /** "1" marks a visit. */
  Typename?: string;
  ContactName?: string;
  Content?: string;
  /** Paths joined by ",". */
  Picture?: string;
}

export interface FollowInput {
  storeId: number;
  /** The contact spoken to; none: 0. */
  contactId?: number;
  followType: number;
  content?: string;
  images?: readonly SelectImage[];
}

/** What a customer has with the supplier: points, money, coupons and credit. */
export interface CustomerAssets {
  AvailableIntegral?: number;
  AvailableRecharge?: number;
  AvailableCoupon?: number;
  CreditQuota?: number;
  AccrualRate?: number;
  CreditRepayment?: number;
}

type OfStore = Paging & { storeId: number };
type Searched = OfStore & { keyword?: string };

const ofStore = (query: OfStore) => ({ StoreId: query.storeId, ...whichPage(query) });
const searched = (query: Searched) => ({
  StoreId: query.storeId,
  KeyWord: query.keyword || '',
  ...whichPage(query),
});
const inPeriod = ({ storeId, date = 1 }: InPeriod) => ({ StoreId: storeId, Date: date });

const contactFields = (contact: ContactInput) => ({
  StoreId: contact.storeId,
  Name: contact.name,
  PhoneNumber: contact.mobile,
  Title: contact.position ?? '',
  Remark: contact.remark ?? '',
  IsDefault: contact.isDefault,
});

/** A customer's record: who it is, what it buys and owes, and what was agreed with it. */
export const customerRelations = {
  getStoreInfo: (storeId: number, done: Done<CustomerHead>): void =>
    callRecord('scrm.head.info', { StoreId: storeId }, done),

  getStoreDetail: (storeId: number, done: Done<CustomerDetail>): void =>
    callRecord('scrm.details.info', { StoreId: storeId }, done),

  getStoreContact: (query: OfStore, done: Done<ListPage<Contact>>): void =>
    callPage('scrm.link.man', ofStore(query), done),

  getContactDetail: (contactId: number, done: Done<Contact>): void =>
    callList('scrm.load.linkmandetail', { Id: contactId }, firstRow(found('联系人不存在', done))),

  addStoreContact: (contact: ContactInput, done: Done<unknown>): void =>
    call('scrm.add.linkman', contactFields(contact), done),

  updateStoreContact: (contact: ContactInput & { contactId: number }, done: Done<unknown>): void =>
    call('scrm.update.linkman', { Id: contact.contactId, ...contactFields(contact) }, done),

  deleteStoreContact: (contactId: number, done: Done<unknown>): void =>
    call('scrm.del.linkman', { Id: contactId }, done),

  /** WeChat users who can become a customer's contact. */
  getWXUserList: (keyword: string, done: Done<ListPage<WeChatContact>>): void =>
    callPage('scrm.select.wxuser', { KeyWord: keyword }, done),

  bindWXUserContact: (storeId: number, wxuserid: number, done: Done<unknown>): void =>
    call('scrm.bind.storemanager', { StoreId: storeId, wxuserid }, done),

  getStoreStatistics: (query: InPeriod, done: Done<CustomerTotals | undefined>): void =>
    callList('scrm.statistics.amountmoney', inPeriod(query), firstRow(done)),

  /** What each category of goods has in the customer's orders, as a ring chart takes it. */
  getStoreProductRatio: (query: InPeriod, done: Done<{ name: string; value: number }[]>): void =>
    callRecord<{ data?: { name: string; value: number }[] }>(
      'scrm.statistics.productcategory',
      inPeriod(query),
      (ok, ratio) => (ok ? done(true, ratio.data ?? []) : done(false, ratio)),
    ),

  getStoreOrderTrend: (query: InPeriod, done: Done<TrendPoint[]>): void =>
    callList('scrm.history.ordertrend', inPeriod(query), done),

  getStoreDealGoods: (query: Searched, done: Done<ListPage<TradedGoods>>): void =>
    callPage('scrm.deal.goods', searched(query), done),

  getStoreOrders: (query: Searched, done: Done<ListPage<CustomerOrder>>): void =>
    callPage('scrm.sale.order', searched(query), done),

  getStoreBuyCart: (query: OfStore, done: Done<ListPage<CustomerCartRow>>): void =>
    callPage('scrm.shopping.cart', ofStore(query), done),

  getStoreAssetList: (storeId: number, done: Done<CustomerAssets | undefined>): void =>
    callList('scrm.asset.list', { StoreId: storeId }, firstRow(done)),

  /** `onlineType`: 1 what was booked here, 2 the bills that the supplier keeps outside. */
  getStoreDealingList: (
    query: OfStore & { onlineType?: 1 | 2 },
    done: Done<ListPage<DealingRow & ErpDealingRow>>,
  ): void => {
    const { storeId, onlineType = 1 } = query;
    callPage(
      'scrm.dealings.list',
      { StoreId: storeId, VisitorFlag: 2, OnlineType: onlineType, ...whichPage(query) },
      done,
    );
  },

  getStoreFollowRecord: (query: OfStore, done: Done<ListPage<FollowRecord>>): void =>
    callPage('scrm.follow.record', ofStore(query), done),

  getFollowTypeList: (done: Done<{ Id: number; TypeName: string }[]>): void =>
    callList('scrm.load.followtype', {}, done),

  getFollowContactList: (storeId: number, done: Done<{ Id: number; Name: string }[]>): void =>
    callList('scrm.load.followcontact', { storeId }, done),

  /** Notes what was said and done; a record whose pictures can't be stored is not sent. */
  saveFollowRecord(
    { storeId, contactId = 0, followType, content = '', images }: FollowInput,
    done: Done<unknown>,
  ): void {
    joinPictures(images, ',', (ok, pictures) => {
      if (!ok) return done(false, pictures);
      const who = { StoreId: storeId, UserId: contactId, ManagerId: user.managerId || user.fkId };
      call('scrm.add.followrecord', { ...who, FollowType: followType, Image: pictures, Content: content }, done);
    });
  },
};
