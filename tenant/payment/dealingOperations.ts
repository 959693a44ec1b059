import type { Call, Operations } from '../call.ts';
import { clerkOf, customersOf } from '../customers/standing.ts';
import { cents } from '../money.ts';
import { spanAround } from '../periods.ts';
import { SITE } from '../site/site.ts';
import { BRANCHES, balances, bills, dealingsOf } from './dealings.ts';
import { pointsBalance } from './points.ts';
import { balanceOf } from './prestore.ts';

function storePage(call: Call) {
  const StoreId = call.number('StoreId');
  const [from, to, type] = [call.text('BeginTime'), call.text('EndTime'), call.text('OrderType')];
  const rows = dealingsOf(call, [StoreId]).filter(
    (row) =>
      row.OddNumber.includes(call.text('OddNumber')) &&
      (!type || row.Type === Number(type)) &&
      row.AddTime >= from &&
      (!to || row.AddTime.slice(0, 10) <= to),
  );
  return { count: rows.length, data: call.page(rows), properties: balances(call, { from, to: to || '9' })(StoreId) };
}

/** The first day of a time scope, and the one after its last. */
function scopeOf(name: string): [from: string, to: string] {
  const month = (back: number) => spanAround('month', back).from;
  if (name === 'CurrentMonth') return [month(0), '9'];
  if (name === 'LastMonth') return [month(1), month(0)];
  if (name === 'NearlyThreeMonth') return [month(2), '9'];
  return [spanAround('week').from, '9'];
}

const BACK = '销售退货单';

/** What is open of some bills; returned goods lower it. */
const openOf = (rows: { billType: string; NoCompleteTotal: number }[]) =>
  cents(rows.reduce((sum, row) => sum + (row.billType === BACK ? -1 : 1) * row.NoCompleteTotal, 0));

const billsOf = (call: Call, storeId: number, branch = call.number('sid')) =>
  bills(call).filter((row) => row.StoreId === storeId && (!branch || row.sid === branch));

function billPage(call: Call) {
  const [from, to] = scopeOf(call.text('TimeScope', 'Week'));
  const own = billsOf(call, call.number('StoreId'));
  const rows = own.filter((row) => row.BillDate >= from && row.BillDate < to);
  const properties = { Amount0: openOf(own), Amount1: balanceOf(call, call.number('StoreId')), Amount2: openOf(rows) };
  return { count: rows.length, data: call.page(rows), properties, hasStype: 1 };
}

/* The same for the supplier, over its customers. */

function customerPage(call: Call) {
  const [level, type] = [call.number('LevelId'), call.number('TypeId')];
  const standing = balances(call, { from: call.text('BeginTime'), to: call.text('EndTime', '9') });
  // The call says who asks by its fields only.
  const rows = customersOf(call.state, call.number('ClerkId'))
    .filter(
      (store) =>
        store.Passed === 1 &&
        store.Name.includes(call.text('Keyword')) &&
        (!level || store.LevelId === level) &&
        (!type || store.TypeId === type),
    )
    .map((store) => {
      const { Amount0: ReceivableAmount, Amount1: Balance, Amount2: PayableAmount } = standing(store.Id);
      return {
        Name: store.Name,
        UserName: store.Tel,
        StoreId: store.Id,
        SupplierId: SITE.ProprietorId,
        Balance,
        EnbBalance: Balance,
        PayableAmount,
        ReceivableAmount,
        Integral: pointsBalance(call, store.Id),
      };
    });
  const sum = (name: 'Balance' | 'PayableAmount' | 'ReceivableAmount') =>
    cents(rows.reduce((total, row) => total + row[name], 0));
  const Balance = sum('Balance');
  return {
    TotalCount: rows.length,
    Properties: {
      Balance,
      EnbBalance: Balance,
      PayableAmount: sum('PayableAmount'),
      ReceivableAmount: sum('ReceivableAmount'),
    },
    Data: call.page(rows),
  };
}

function customerBills(call: Call) {
  const rows = customersOf(call.state, clerkOf(call))
    .filter((store) => store.Passed === 1 && store.Name.includes(call.xml('Condition').get('Name')))
    .map((store) => {
      const own = billsOf(call, store.Id);
      const amountReceivable = openOf(own.filter((row) => row.billType !== BACK));
      const balance = openOf(own);
      const amountsPayable = cents(amountReceivable - balance);
      return { userName: store.Name, ecShopUserId: store.Id, amountReceivable, amountsPayable, balance };
    });
  return { count: rows.length, data: call.page(rows), showField: 'userName,amountReceivable,amountsPayable,balance' };
}

/** What is open with customers, document by document: also orders that are under way, whatever state the app asks for. */
function openDocuments(call: Call) {
  const [storeId, type] = [call.number('StoreId'), call.text('OrderType')];
  const [from, to] = [call.text('BeginTime'), call.text('EndTime')];
  const stores = customersOf(call.state, clerkOf(call)).filter((one) => !storeId || one.Id === storeId);
  const ids = stores.map((one) => one.Id);
  const rows = dealingsOf(call, ids)
    .map(({ Amount0, Amount1, Amount2, ...row }) => ({
      ...row,
      Amount: Amount0 || Amount1 || Amount2,
      // What went back to the prepaid money is owed to nobody any more.
      Type: Amount1 ? 1 : row.Type,
    }))
    .filter(
      (row) =>
        row.Amount !== 0 &&
        (!type || row.Type === Number(type)) &&
        row.OddNumber.includes(call.text('OddNumber')) &&
        row.AddTime >= from &&
        (!to || row.AddTime.slice(0, 10) <= to.slice(0, 10)),
    );
  return call.counted(rows);
}

export const operations: Operations = {
  'supplier.dealings.detail': openDocuments,
  'store.dealing.list': storePage,
  'store.underline.dealing.list': billPage,
  'store.stype.list': (call) => {
    const rows = BRANCHES.filter((one) => one.stypeName.includes(call.text('StypeName')));
    return { count: rows.length, data: call.page(rows) };
  },
  'supplier.dealings.page': customerPage,
  'supplier.erpdealings.page': customerBills,
  /** Of one customer: what was booked here (1), or the bills kept outside (2). */
  'scrm.dealings.list': (call) => {
    const storeId = call.number('StoreId');
    const rows = call.number('OnlineType') === 2 ? billsOf(call, storeId) : dealingsOf(call, [storeId]);
    return { count: rows.length, data: call.page<object>(rows) };
  },
};
