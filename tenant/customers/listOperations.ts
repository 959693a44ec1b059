import { randomUUID } from 'node:crypto';
import { byMobile, change } from '../account/passwordOperations.ts';
import { type Call, type Operations, refuse } from '../call.ts';
import { daysSince } from '../dates.ts';
import { referrerOf } from '../distribution/distributors.ts';
import { isIn, spanAround } from '../periods.ts';
import type { Xml } from '../xml.ts';
import { CARE, LEVELS, type Store, TAGS, TYPES } from './seed.ts';
import { clerkOf, customersOf, followUpOf, type Standing, standings } from './standing.ts';
import { findStore, openAccount, openStore, ownerOf } from './stores.ts';
import { distance } from './visits.ts';

const tagNames = (store: Store) =>
  TAGS.flatMap((group) => group.data).flatMap((tag) => (store.TagIds.includes(tag.Id) ? [tag.Name] : []));

type Row = ReturnType<typeof toRow>;

function toRow(store: Store, standing: Standing, condition: Xml) {
  const { lastOrder, lastVisit, ...figures } = standing;
  const here = { Longitude: Number(condition.get('lngs')), Latitude: Number(condition.get('lats')) };
  return {
    Id: store.Id,
    ShopName: store.Name,
    Name: store.Contact,
    Responsible: store.Contact,
    Tel: store.Tel,
    Province: store.Province,
    City: store.City,
    Area: store.Area,
    Address: store.Address,
    Longitude: store.Longitude,
    Latitude: store.Latitude,
    ...(here.Latitude > 0 && { Distance: distance(store, here) }),
    Tags: tagNames(store).join(','),
    AddTime: store.AddTime,
    ...figures,
    NoOrderDay: daysSince(lastOrder || store.AddTime),
    NoFollowDay: daysSince(lastVisit || store.AddTime),
  };
}

/** What the elements of a condition, each with its text, ask of a customer; without a text they ask nothing. */
const CONDITIONS: Record<string, (text: string, store: Store, row: Row, of: Standing) => boolean> = {
  Passed: (text, store) => store.Passed === Number(text),
  Keyword: (text, store) => [store.Name, store.Contact, store.Tel, store.Code].some((one) => one.includes(text)),
  Current: (text, store, _row, { lastOrder }) =>
    text === 'month' ? isIn(spanAround('month'), store.AddTime) : isIn(spanAround('day'), lastOrder),
  todayorder: (_text, _store, _row, { lastOrder }) => isIn(spanAround('day'), lastOrder),
  LevelId: (text, store) => store.LevelId === Number(text),
  TypeId: (text, store) => store.TypeId === Number(text),
  TagId: (text, store) => store.TagId === Number(text),
  WXTagIds: (text, store) => text.split(',').some((id) => store.TagIds.includes(Number(id))),
  NoOrderDay: (text, _store, row) => row.NoOrderDay >= Number(text),
  NoFollowDay: (text, _store, row) => row.NoFollowDay >= Number(text),
  ArrearsAmount: (text, _store, row) => row.NoPayAmount > 0 === Number(text) > 0,
};

/** 12 are customers whose account is enabled. Nobody is deleted here, so that every one is other than -1. */
const hasStatus = (store: Store, status: Xml | undefined) =>
  !status || (status.attributes.Oper === '!=' ? true : status.text === '12' && store.Status === 1);

function list(call: Call) {
  const condition = call.xml('Condition');
  const asked = condition.children.filter((one) => one.text);
  const isWaiting = condition.get('Passed') === '0';
  const standing = standings(call);
  const followUp = call.text('FollowUp');
  const forDelivery = call.number('PageType') === 4;
  const isCollecting = call.number('onlyArrears') === 1;
  // Who waits to be let in belongs to nobody yet.
  const stores = isWaiting ? call.state.stores : customersOf(call.state, clerkOf(call, 0));
  const rows = stores.flatMap((store) => {
    const of = standing(store.Id);
    const row = toRow(store, of, condition);
    const fits =
      hasStatus(store, condition.all('Status')[0]) &&
      asked.every((one) => CONDITIONS[one.name]?.(one.text, store, row, of) ?? true) &&
      (!followUp || followUp === followUpOf(store, of)) &&
      (!isCollecting || row.NoPayAmount > 0) &&
      (!forDelivery || row.DeliveryCount > 0);
    return fits ? [row] : [];
  });
  const [order] = call.xml('Orderby').children;
  const by = (order?.name ?? 'Id') as keyof Row;
  const direction = order?.text.toUpperCase() === 'ASC' ? 1 : -1;
  const value = (row: Row) => row[by] ?? 0;
  rows.sort((a, b) => (value(a) < value(b) ? -direction : value(a) > value(b) ? direction : b.Id - a.Id));
  return { TotalCount: rows.length, Data: call.page(rows) };
}

function info(call: Call) {
  const store = findStore(call);
  return {
    ...store,
    UserName: ownerOf(call, store.Id)?.login ?? store.Tel,
    Responsible: store.Contact,
    TagName: CARE.find((one) => one.Id === store.TagId)?.Name ?? '',
    ExpandName: referrerOf(call, store.Id),
    WxTagId: store.TagIds.join(','),
    WxTagName: tagNames(store).join(','),
  };
}

/** The customer that a save describes; texts may come as a CDATA section. */
function described(call: Call): Partial<Store> {
  const words = (name: string) => call.xml(name).text;
  const [LevelId, TypeId] = [call.number('LevelId') || 1, call.number('TypeId')];
  return {
    Name: words('Name'),
    Contact: words('Responsible') || words('Name'),
    Tel: call.text('Tel') || call.text('Mobile'),
    LevelId,
    LevelName: LEVELS.find((one) => one.Id === LevelId)?.Name ?? '',
    TypeId,
    TypeName: TYPES.find((one) => one.Id === TypeId)?.Name ?? '',
    TagId: call.number('TagId'),
    TagIds: call.list('WXTagIds').map(Number),
    Province: call.text('Province'),
    City: call.text('City'),
    Area: call.text('Area'),
    Longitude: call.number('Longitude'),
    Latitude: call.number('Latitude'),
    Address: words('Address'),
    Status: call.number('Status') ? 1 : 0,
    IsInvoice: call.number('IsInvoice') ? 1 : 0,
  };
}

/** Lets a customer in or turns it away, once. */
function audit(call: Call, store: Store): void {
  if (store.Passed !== 0) refuse('该客户已审核，请刷新后查看');
  store.Passed = call.number('Passed') === 1 ? 1 : -1;
  store.ClerkId = call.number('ClerkId');
}

function save(call: Call): number {
  const { managerId, manager } = call.caller;
  const [id, login, password] = [call.number('Id'), call.text('Mobile'), call.text('Password')];
  const known = id ? findStore(call, id) : undefined;
  // Several stores of one owner share a login.
  const own = known && ownerOf(call, known.Id);
  if (login !== own?.login && byMobile(call, false, login)) refuse('该登录账号已存在');
  const fields = described(call);
  if (!known) {
    const ClerkId = manager.DutyType === 1 ? managerId : 0;
    return openStore(call, { login, password, name: fields.Name ?? '' }, { ...fields, ClerkId, Passed: 1 }).partyId;
  }
  if (call.text('Reason')) audit(call, known);
  Object.assign(known, fields);
  // A password that nobody knows, until one is set.
  const owner = { login, password: randomUUID(), name: known.Contact };
  const account = own ?? openAccount(call, known.Id, owner);
  account.login = login;
  if (password) change(call, account, password);
  return known.Id;
}

export const operations: Operations = {
  'supplier.store.list': list,
  'clerk.govern.page': list,
  'store.shop.getinfo': info,
  'supplier.shop.save': save,
  'supplier.shop.audit': (call) => audit(call, findStore(call)),
};
