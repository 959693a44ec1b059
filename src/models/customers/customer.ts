import type { Data } from '@/core/answer';
import { ids, num, text } from '@/core/utils/read';

/** A part of an address; the server writes "-1" for none. */
const region = (name: unknown): string => (String(name) === '-1' ? '' : text(name));

export const toCustomer = (from: Data) => ({
  id: num(from.Id),
  logo: text(from.Logo),
  name: text(from.Name),
  /** The login account, a mobile number. */
  userName: text(from.UserName),
  code: text(from.Code),
  /** 1 approved, 0 waiting for approval, -1 refused. */
  passed: num(from.Passed),
  /** The account is enabled. */
  status: num(from.Status) === 1,
  invoice: num(from.IsInvoice) === 1,
  levelId: num(from.LevelId),
  levelName: text(from.LevelName),
  typeId: num(from.TypeId),
  typeName: text(from.TypeName),
  tagId: num(from.TagId),
  tagName: text(from.TagName),
  province: region(from.Province),
  city: region(from.City),
  area: region(from.Area),
  address: text(from.Address),
  longitude: num(from.Longitude),
  latitude: num(from.Latitude),
  responsible: text(from.Responsible),
  phone: text(from.Tel),
  clerkId: num(from.ClerkId),
  /** Who brought the customer. */
  expandName: text(from.ExpandName),
  /** The customer tags, in one order. */
  selectTagIds: ids(from.WxTagId).map(Number),
  selectTagNames: ids(from.WxTagName),
});

/** A customer as forms edit it. */
export type Customer = ReturnType<typeof toCustomer>;

/** A customer as lists show it; the figures count what is open. */
export interface CustomerRow {
  Id: number;
  ShopName: string;
  Name: string;
  /** The contact person. */
  Responsible?: string;
  Tel?: string;
  Province: string;
  City: string;
  Area: string;
  Address: string;
  Longitude?: number;
  Latitude?: number;
  /** Metres from the position asked with; below 0 when the customer has none. */
  Distance?: number;
  /** Names joined by ",". */
  Tags?: string;
  NoPayAmount?: number;
  NoPayCount?: number;
  NoOrderDay?: number;
  NoFollowDay?: number;
  OrderCount?: number;
  /** Misspelt on the server. */
  OrderTotalAmout?: number;
  DeliveryCount?: number;
}

export const toCustomerRow = (row: Partial<CustomerRow> & { Id: number }): CustomerRow => ({
  ...row,
  ShopName: row.ShopName || row.Name || '',
  Name: row.Name || '',
  Province: region(row.Province),
  City: region(row.City),
  Area: region(row.Area),
  Address: row.Address || '',
});

export const placeOf = ({ Province, City, Area, Address }: CustomerRow): string => Province + City + Area + Address;
