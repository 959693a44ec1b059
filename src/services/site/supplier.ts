import type { Done } from '@/core/answer';
import { callList, callRecord } from '@/core/http/http';
import { userToken } from '@/services/identity';

export interface Supplier {
  Id: number;
  Name: string;
}

/** The staff member who is logged in. */
export interface ManagerInfo {
  Name?: string;
  UserName?: string;
  /** A picture's path. */
  Face?: string;
}

export const SupplierService = {
  getManagerInfo: (done: Done<ManagerInfo>): void =>
    callRecord('account.clerk.parsetoken', { Token: userToken() }, done, { version: '3.0' }),

  /** The suppliers that serve an area, the nearest one first. */
  getSupplierByArea: (Province: string, City: string, done: Done<Supplier[]>): void =>
    callList('supplier.supplier.getsupplierbyarea', { Province, City }, done),
};
