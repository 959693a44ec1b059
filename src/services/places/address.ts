import type { Data, Done } from '@/core/answer';
import { dns } from '@/core/context/site';
import { emit } from '@/core/events';
import { call, callList, callOptional, callRecord } from '@/core/http/http';
import { managerToken, siteFields, userToken } from '@/services/identity';
import { ending, worded } from '@/services/refusals';

declare module '@/core/events' {
  interface Commands {
    /** One of a store's addresses has been corrected. */
    address_changed: AreaAddress;
  }
}

/** An address as the server keeps it. */
export interface AddressRow {
  Id: number;
  Name?: string;
  Mobile?: string;
  IsDefault?: number;
  Province?: string;
  City?: string;
  Area?: string;
  Address?: string;
}

export interface AddressInput extends Omit<AreaAddress, 'detail'> {
  /** Whose address it is. */
  fkId: number;
}

export function toAreaAddress(row: AddressRow) {
  const { Id, Name = '', Mobile = '', Province = '', City = '', Area = '', Address = '' } = row;
  return {
    id: Id,
    name: Name,
    mobile: Mobile,
    isDefault: Number(row.IsDefault) === 1,
    province: Province,
    city: City,
    area: Area,
    address: Address,
    /** The four parts run together. */
    detail: Province + City + Area + Address,
  };
}

/** An address as the pages hand it round. */
export type AreaAddress = ReturnType<typeof toAreaAddress>;

/** Whether both say the same. An order says where it goes, but not which address of the book that is. */
export const isSameAddress = (one: Partial<AreaAddress>, other: Partial<AreaAddress>): boolean =>
  (['name', 'mobile', 'detail'] as const).every((part) => one[part] === other[part]);

const typed = ({ name, mobile, province, city, area, address }: AddressInput) => ({
  Name: name,
  Mobile: mobile,
  Province: province,
  City: city,
  Area: area,
  Address: address,
});

const failed = (what: string) => (message: string) => `${what}失败！${message}`;

const send = (api: string, fields: Data, version: string, done: Done<unknown>): void =>
  call(
    api,
    fields,
    (...answer) => {
      if (api.startsWith('store.')) emit('store_address_changed');
      done(...answer);
    },
    { version },
  );

/** Sends a change and answers with what to say of it. */
const change = (api: string, fields: Data, version: string, what: string, done?: Done<string>): void =>
  send(api, fields, version, ending(`${what}成功`, failed(what), done));

const add = (api: string, fields: Data, version: string, done: Done<unknown>): void =>
  send(api, fields, version, worded(done, failed('添加收货地址')));

interface AddressBook {
  loadUserAddressList(owner: { fkId: number; keyword?: string }, done: Done<AddressRow[]>): void;
  addAddress(address: AddressInput, done: Done<unknown>): void;
  modifyAddress(address: AddressInput, done?: Done<string>): void;
  deleteAddress(id: number, done?: Done<string>): void;
}

/** A store's delivery addresses. */
export const StoreAddressService: AddressBook & {
  getBuyerAddress(storeId: number, done: Done<AddressRow | null>): void;
  getDefaultAddress(done: Done<AddressRow | null>): void;
  getRegionDetail(region: string, done: Done<{ AreaCode?: number }[]>): void;
  findAddress(id: number, done: Done<AddressRow>): void;
  setDefault(id: number, done?: Done<string>): void;
} = {
  loadUserAddressList: ({ fkId, keyword = '' }, done) =>
    callList('store.address.list', { Keyword: keyword, StoreId: fkId || 0, ...siteFields() }, done),

  addAddress(address, done) {
    const owner = { StoreId: address.fkId, ...siteFields(), FKFlag: dns.proprietor, FKId: dns.proprietorId };
    const fields = { ...owner, ...typed(address), IsDefault: address.isDefault };
    add('store.address.add', fields, '3.0', done);
  },

  modifyAddress(address, done) {
    const owner = { StoreId: address.fkId, ...siteFields(), FKFlag: dns.proprietor, FKId: dns.proprietorId };
    const fields = { ...owner, ...typed(address), Id: address.id, IsDefault: address.isDefault };
    change('store.address.modify', fields, '3.0', '修改收货地址', done);
  },

  deleteAddress: (id, done) => change('store.address.delete', { ...siteFields(), Id: id }, '3.0', '删除收货地址', done),

  /** Offered to pages still to come: no page of this app calls it. */
  findAddress: (id, done) => callRecord('store.address.get', { Id: id }, done),

  setDefault: (id, done) =>
    change(
      'store.address.default',
      { ...siteFields(), Id: id, Token: userToken() },
      '3.0',
      '设置用户默认收货地址',
      done,
    ),

  /** The store's default address, where it has one. */
  getBuyerAddress(storeId, done) {
    const fields = { StoreId: storeId, Token: userToken(), ...siteFields() };
    callOptional('store.address.getdefaultaddress', fields, done);
  },

  /** The default address of the store that is logged in. */
  getDefaultAddress: (done) =>
    callOptional('store.address.getdefaultaddress', { Token: managerToken(), ...siteFields() }, done),

  /** The platform's id of a region named as province-city-area. */
  getRegionDetail: (region, done) => callList('core.regiondetail.get', { QueryCode: region }, done),
};

/** A supplier's own addresses. */
export const AddressService: AddressBook & {
  getDefaultAddress(done: Done<AddressRow | null>): void;
  findAddress(id: number, done: Done<AddressRow>): void;
  setDefault(id: number, done?: Done<string>): void;
} = {
  getDefaultAddress: (done) =>
    callOptional('supplier.address.getdefaultaddress', { Token: userToken(), ...siteFields() }, done, {
      version: '2.0',
    }),

  /** Offered to pages still to come: no page of this app calls it. */
  findAddress: (id, done) => callRecord('supplier.address.get', { Id: id }, done, { version: '2.0' }),

  setDefault: (id, done) =>
    change(
      'supplier.address.default',
      { Id: id, Token: userToken(), ...siteFields() },
      '2.0',
      '设置用户默认收货地址',
      done,
    ),

  loadUserAddressList: ({ fkId, keyword = '' }, done) =>
    callList(
      'supplier.address.list',
      { Keyword: keyword, FKId: fkId || 0, Token: managerToken(), ...siteFields() },
      done,
      { version: '2.0' },
    ),

  addAddress(address, done) {
    const fields = {
      FKId: address.fkId,
      Token: userToken(),
      ...siteFields(),
      ...typed(address),
      IsDefault: address.isDefault,
    };
    add('supplier.address.add', fields, '2.0', done);
  },

  modifyAddress(address, done) {
    const owner = { FKId: address.fkId, Token: userToken(), ...siteFields() };
    const fields = { ...owner, ...typed(address), Id: address.id, IsDefault: address.isDefault };
    change('supplier.address.modify', fields, '2.0', '修改收货地址', done);
  },

  deleteAddress: (id, done) =>
    change('supplier.address.delete', { ...siteFields(), Id: id }, '2.0', '删除收货地址', done),
};
