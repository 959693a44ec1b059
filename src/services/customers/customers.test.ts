import { beforeEach, expect, test } from 'vitest';
import { getCurrentDate, getNextDate } from '@/core/utils/dates';
import { toCustomer } from '@/models/customers/customer';
import { StoreProfileService } from '@/services/account/profile';
import { ask, login, loginClerk, loginManager, withTenant } from '@/services/testTenant';
import { ClerkService } from './clerk';
import type { CustomerQuery } from './customerList';
import type { CustomerInput } from './saveCustomer';
import { SupplierStoreService } from './supplierStore';

const { fault, control } = withTenant();
beforeEach(loginManager);

async function list(query: Partial<CustomerQuery>) {
  const { rows, total = 0 } = await ask(SupplierStoreService.getStoreList, { passed: 1, ...query });
  return { rows, total };
}
const nuts: CustomerInput = {
  ...toCustomer({}),
  name: '坚果]]>小铺<1号>',
  userName: '13900001234',
  password: 'jianguo88',
  status: true,
  invoice: false,
  levelId: 2,
  typeId: 3,
  tagId: 1,
};

test('the list narrows and sorts as it is asked', async () => {
  const { rows, total } = await list({ sortField: 'NoPayAmount', longitude: 0, latitude: 0, isArrears: -1 });
  expect(total).toBeGreaterThan(rows.length);
  expect(rows[0].NoPayAmount).toBeGreaterThan(rows[1].NoPayAmount ?? 0);
  const cases: [Partial<CustomerQuery>, (row: (typeof rows)[number]) => boolean][] = [
    [{ isArrears: 1 }, (row) => Number(row.NoPayAmount) > 0],
    [{ isArrears: 0 }, (row) => row.NoPayAmount === 0],
    [{ onlyArrears: true, pageType: 2 }, (row) => Number(row.NoPayCount) > 0],
    [{ noOrderDay: 30 }, (row) => Number(row.NoOrderDay) >= 30],
    [{ followUp: 'over' }, (row) => Number(row.NoFollowDay) > 7],
    [{ wxTagIds: '23' }, (row) => String(row.Tags).includes('校园')],
    [{ keyword: '超市', status: '!-1' }, (row) => String(row.ShopName).includes('超市')],
  ];
  for (const [query, fits] of cases) {
    const found = await list(query);
    expect(found.total, JSON.stringify(query)).toBeGreaterThan(0);
    expect(found.total).toBeLessThan(total);
    expect(found.rows.every(fits), JSON.stringify(query)).toBe(true);
  }
  const [first, second] = (await list({ sortField: 'AddTime', status: '1' })).rows;
  expect(first.Id).toBeGreaterThan(second.Id);
});

test('who is listed to collect from has as many orders to pay as the list behind it', async () => {
  const [first] = (await list({ onlyArrears: true, pageType: 2, sortField: 'NoPayCount' })).rows;
  const orders = await ask(ClerkService.getClerkOrderPage, { storeId: first.Id, status: 1 });
  expect(orders.total).toBe(first.NoPayCount);
});

test('what is open with customers is told of the chosen days alone, and all days make the whole', async () => {
  const open = async (beginTime = '', endTime = '') =>
    (await ask(SupplierStoreService.getDealingPage, { beginTime, endTime })).totals;
  const [today, yesterday] = [getCurrentDate(), getNextDate(getCurrentDate(), -1)];
  const [all, before, last] = [await open(), await open('', yesterday), await open(today, today)];
  for (const name of ['amount', 'preAmount', 'payAmount'] as const)
    expect((before?.[name] ?? 0) + (last?.[name] ?? 0)).toBeCloseTo(all?.[name] ?? -1);
  expect(last?.amount).toBeGreaterThan(0);
  expect(last?.amount).toBeLessThan(all?.amount ?? 0);
});

test('a customer is told the same of chosen days as the supplier', async () => {
  const endTime = getNextDate(getCurrentDate(), -10);
  const [shop] = (await ask(SupplierStoreService.getDealingPage, { storeName: '林溪便利店', endTime })).rows;
  const { totals } = await ask(StoreProfileService.getDealingList, { storeId: shop.buyerId, endTime });
  expect(totals).toEqual({ Amount0: shop.amount, Amount1: shop.preAmount, Amount2: shop.payAmount });
  // What it has paid in advance, and what it gets back, it owes no longer.
  expect(shop.preAmount).toBeGreaterThan(0);
  expect(shop.dealingAmount).toBeCloseTo(shop.amount - shop.preAmount - shop.payAmount);
});

test('a customer is added with an account of its own, and keeps its password when it is changed', async () => {
  const refused: [Partial<CustomerInput>, string][] = [
    [{ name: '', userName: '' }, '请输入客户名称或账号！'],
    [{ userName: '057188001234' }, '登录账号,必须为手机号！'],
    [{ password: '' }, '请输入登录密码！'],
    [{ password: '_12345678' }, '登录密码必须是6~20位英文、数字或者下划线！'],
    [{ userName: '13800002046' }, '该登录账号已存在'],
  ];
  for (const [change, text] of refused) {
    await expect(ask(SupplierStoreService.saveStore, { ...nuts, ...change })).rejects.toThrow(text);
  }
  await ask(SupplierStoreService.saveStore, nuts);
  const [row] = (await list({ keyword: ']]>小铺<' })).rows;
  const before = await ask(SupplierStoreService.getStore, row.Id);
  const { name, userName, levelId, typeId, tagId } = nuts;
  expect(before).toMatchObject({ name, userName, levelId, typeId, tagId, passed: 1, status: true, invoice: false });

  await ask(SupplierStoreService.saveStore, { ...nuts, id: row.Id, password: '', selectTagIds: [12, 21] });
  expect((await ask(SupplierStoreService.getStore, row.Id)).selectTagNames).toEqual(['稳定合作', '社区']);
  await login(nuts.userName, nuts.password);
});

test('a customer who waits is let in once, and belongs to its clerk then', async () => {
  const { rows } = await list({ passed: 0 });
  const [waiting] = rows;
  const customer = await ask(SupplierStoreService.getStore, waiting.Id);
  const input = { ...customer, password: '' };
  const audit = { passed: 1, clerkId: 12, reason: '' } as const;
  await expect(ask(SupplierStoreService.saveStore, { ...input, audit })).rejects.toThrow('请输入审核意见！');
  await ask(SupplierStoreService.saveStore, { ...input, audit: { ...audit, reason: '资料齐全' } });
  await expect(ask(SupplierStoreService.auditStore, customer.id, audit)).rejects.toThrow('该客户已审核');
  expect((await list({ passed: 0 })).total).toBe(rows.length - 1);
  await loginClerk();
  expect((await list({ keyword: customer.name })).rows).toHaveLength(1);
});

test('one contact is the default', async () => {
  const of = { storeId: 102 };
  const [owner, helper] = (await ask(SupplierStoreService.getStoreContact, of)).rows;
  const fields = { contactId: helper.Id, name: '刘强', mobile: '13800005103', isDefault: true };
  await ask(SupplierStoreService.updateStoreContact, { ...of, ...fields });
  const after = (await ask(SupplierStoreService.getStoreContact, of)).rows;
  expect(after.map((one) => [one.Id, one.IsDefault])).toEqual([
    [owner.Id, 0],
    [helper.Id, 1],
  ]);
});

test('a visit shows wherever visits are counted, and is not sent without its photos', async () => {
  await loginClerk();
  const storeId = 101;
  const counted = async () => {
    const { total = 0, rows } = await ask(ClerkService.getSignBookList, { storeId });
    const [row] = (await list({ keyword: '林溪' })).rows;
    return { total, content: rows[0].Content, days: row.NoFollowDay };
  };
  const before = await counted();
  const image = { imageUri: { uri: '' }, imageUrl: 'file:///tmp/none.jpg', idKey: '1', exist: false };
  await fault({ operation: '/upload', kind: 'drop' });
  await expect(ask(ClerkService.saveSignBook, { storeId, content: '补货', images: [image] })).rejects.toThrow();
  expect(await counted()).toEqual(before);

  const stored = { ...image, imageUrl: '/images/slip.png', exist: true };
  await ask(ClerkService.saveSignBook, { storeId, content: '补货', images: [stored] });
  expect(await counted()).toEqual({ total: before.total + 1, content: '补货', days: 0 });
  expect((await ask(ClerkService.getStoreLast, storeId)).Record).toMatchObject({ Picture: '/images/slip.png' });
});

test.each([
  ['manager', loginManager],
  ['clerk, whose customers they are,', loginClerk],
  ['clerk with an account of his own', () => login('13800001133', 'waiqin888', 'supplier')],
])('what customers owe a %s adds up, and is exact', async (_, enter) => {
  await enter();
  const { rows, total = 0, totals } = await ask(SupplierStoreService.getDealingPage, { pageSize: 100 });
  expect(rows).toHaveLength(total);
  const sum = rows.reduce((all, row) => all + row.dealingAmount, 0);
  expect(totals?.dealingAmount).toBe(Math.round(sum * 100) / 100);
  const owed = await list({ pageSize: 100 });
  expect(owed.rows.reduce((all, row) => all + Number(row.NoPayAmount), 0)).toBeCloseTo(totals?.amount ?? 0);
  expect(await control('unknown')).toEqual([]);
});
