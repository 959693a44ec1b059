import { type Call, type Operations, refuse } from '../call.ts';
import { remove } from '../state.ts';

const ofStore = (call: Call) => {
  const store = call.number('StoreId') || call.storeId;
  return call.state.addresses.filter((row) => row.StoreId === store);
};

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

export const operations: Operations = {
  'store.address.list': (call) => {
    const word = call.text('Keyword');
    return ofStore(call).filter((row) => Object.values(row).some((value) => String(value).includes(word)));
  },
  'store.address.get': one,
  'store.address.getdefaultaddress': (call) => ofStore(call).filter((row) => row.IsDefault),
  'store.address.default': (call) => makeDefault(call, one(call).Id),
  'store.address.add': (call) => {
    const StoreId = call.number('StoreId') || call.storeId;
    if (!call.text('Name') || !call.text('Address')) refuse('请填写完整的收货地址');
    const Id = Math.max(0, ...call.state.addresses.map((row) => row.Id)) + 1;
    call.state.addresses.push({ Id, StoreId, ...typed(call), IsDefault: 0 });
    if (wantsDefault(call)) makeDefault(call, Id);
    return Id;
  },
  'store.address.modify': (call) => {
    const row = Object.assign(one(call), typed(call));
    if (wantsDefault(call)) makeDefault(call, row.Id);
  },
  'store.address.delete': (call) => remove(call.state.addresses, (row) => row.Id === one(call).Id),
};
