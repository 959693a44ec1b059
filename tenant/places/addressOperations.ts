import { type Call, type Operations, refuse } from '../call.ts';
import { remove } from '../records.ts';

/** Whose addresses are meant: a store's, or the supplier's own. */
const owner = (call: Call) => call.number('StoreId') || call.number('FKId') || call.storeId;
const owned = (call: Call) => call.state.addresses.filter((row) => row.StoreId === owner(call));

const one = (call: Call) => call.state.addresses.find((row) => row.Id === call.number('Id')) ?? refuse('地址不存在');

const typed = (call: Call) => ({
  Name: call.text('Name'),
  Mobile: call.text('Mobile'),
  Province: call.text('Province'),
  City: call.text('City'),
  Area: call.text('Area'),
  Address: call.text('Address'),
});

function makeDefault(call: Call, id: number): void {
  const chosen = call.state.addresses.find((row) => row.Id === id);
  for (const row of call.state.addresses) if (row.StoreId === chosen?.StoreId) row.IsDefault = row === chosen ? 1 : 0;
}

const wantsDefault = (call: Call) => ['1', 'true'].includes(call.text('IsDefault'));

function list(call: Call) {
  const word = call.text('Keyword');
  return owned(call).filter((row) => Object.values(row).some((value) => String(value).includes(word)));
}

function add(call: Call): number {
  if (!call.text('Name') || !call.text('Address')) refuse('请填写完整的收货地址');
  const Id = Math.max(0, ...call.state.addresses.map((row) => row.Id)) + 1;
  call.state.addresses.push({ Id, StoreId: owner(call), ...typed(call), IsDefault: 0 });
  if (wantsDefault(call)) makeDefault(call, Id);
  return Id;
}

function modify(call: Call): void {
  const row = Object.assign(one(call), typed(call), { IsDefault: 0 });
  if (wantsDefault(call)) makeDefault(call, row.Id);
}

const erase = (call: Call) => remove(call.state.addresses, (row) => row.Id === one(call).Id);

export const operations: Operations = {
  'store.address.list': list,
  'store.address.get': one,
  'store.address.getdefaultaddress': (call) => owned(call).filter((row) => row.IsDefault),
  'store.address.default': (call) => makeDefault(call, one(call).Id),
  'store.address.add': add,
  'store.address.modify': modify,
  'store.address.delete': erase,

  'supplier.address.list': list,
  'supplier.address.get': one,
  'supplier.address.getdefaultaddress': (call) =>
    call.state.addresses.filter((row) => row.StoreId === call.caller.partyId && row.IsDefault),
  'supplier.address.default': (call) => makeDefault(call, one(call).Id),
  'supplier.address.add': add,
  'supplier.address.modify': modify,
  'supplier.address.delete': erase,
};
