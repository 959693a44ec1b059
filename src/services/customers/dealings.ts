import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callPage, callRecord } from '@/core/http/http';
import { toFloat } from '@/core/utils/numbers';
import { list, num, record, text } from '@/core/utils/read';
import { toXml } from '@/core/utils/xml';
import { ownClerkId, userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';

/** What is open between the supplier and a customer, or all of them. */
export interface Standing {
  /** Owed by the customer. */
  amount: number;
  /** Paid by it in advance. */
  preAmount: number;
  /** Owed to it. */
  payAmount: number;
  /** What is left when all of it is settled. */
  dealingAmount: number;
}

export interface CustomerDealings extends Standing {
  buyerId: number;
  name: string;
}

export interface DealingsPage extends ListPage<CustomerDealings> {
  /** Over all pages, where the server tells them. */
  totals?: Standing;
}

export interface DealingsQuery extends Paging {
  storeName?: string;
  levelId?: number;
  typeId?: number;
  beginTime?: string;
  endTime?: string;
}

/** A customer's account in the books that the supplier keeps outside the app. */
export interface ErpStanding {
  userName?: string;
  amountReceivable?: number;
  yReceivable?: number;
  amountsPayable?: number;
  yPay?: number;
  balance?: number;
  ecShopUserId?: number;
}

export interface ErpStandingPage extends ListPage<ErpStanding> {
  /** The columns to show. */
  fields: string[];
}

export interface Branch {
  sid: number;
  stypeName: string;
}

function standing(from: Data): Standing {
  const [amount, preAmount, payAmount] = [from.ReceivableAmount, from.Balance, from.PayableAmount].map((one) =>
    toFloat(one),
  );
  return { amount, preAmount, payAmount, dealingAmount: toFloat(amount - payAmount - preAmount) };
}

const toDealings = (from: Data): CustomerDealings => ({
  ...standing(from),
  buyerId: num(from.StoreId),
  name: text(from.Name),
});

export const customerDealings = {
  getDealingPage(query: DealingsQuery, done: Done<DealingsPage>): void {
    const fields = {
      ...whichPage(query),
      Keyword: query.storeName || '',
      LevelId: query.levelId || '',
      TypeId: query.typeId || '',
      BeginTime: query.beginTime || '',
      EndTime: query.endTime || '',
      FKId: user.fkId,
      ClerkId: ownClerkId(),
    };
    const toPage = (page: Data) => ({
      rows: list(page.Data).map(toDealings),
      total: num(page.TotalCount),
      totals: page.Properties ? standing(record(page.Properties)) : undefined,
    });
    callRecord('Supplier.dealings.page', fields, reading(toPage, done), { version: '2.0' });
  },

  /** `stypeId`: the branch. */
  getDealingErpPage(query: Paging & { keyword?: string; stypeId?: number }, done: Done<ErpStandingPage>): void {
    const fields = {
      ...whichPage(query),
      Condition: toXml({ Name: query.keyword || '' }),
      FKId: user.fkId,
      ClerkId: ownClerkId(),
      Token: userToken(),
      sid: query.stypeId || 0,
    };
    const toPage = (page: Data) => ({
      rows: list<ErpStanding>(page.data),
      total: num(page.count),
      fields: text(page.showField).split(',').filter(Boolean),
    });
    callRecord('Supplier.erpdealings.page', fields, reading(toPage, done), { version: '2.0' });
  },

  /** The branches whose bills are kept apart; stores look them up too. */
  getDealingStypePage: (query: Paging & { keyword?: string }, done: Done<ListPage<Branch>>): void =>
    callPage('store.stype.list', { ...whichPage(query), Token: userToken(), StypeName: query.keyword || '' }, done),
};
