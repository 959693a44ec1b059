import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { callList, callRecord } from '@/core/http/http';
import { userToken } from '@/services/identity';

const V3 = { version: '3.0' };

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

/** A delivery time that the depot offers for an order. */
export interface AgingProduct {
  agingProduct?: string;
  agingProductName?: string;
  /** 1: can be chosen. */
  IsQy?: number;
  orderStartTime?: string;
  orderEndTime?: string;
}

export const SupplierService = {
  getManagerInfo: (done: Done<ManagerInfo>): void =>
    callRecord('account.clerk.parsetoken', { Token: userToken() }, done, V3),

  /** The suppliers that serve an area, the nearest one first. */
  getSupplierByArea: (Province: string, City: string, done: Done<Supplier[]>): void =>
    callList('supplier.supplier.getsupplierbyarea', { Province, City }, done),

  /** The delivery times for an order that stands already, and what the freight would be with one. */
  getPrescriptionByOrderId: (orderId: number, done: Done<AgingProduct[]>): void =>
    callList('supplier.getprescriptionbyorderid', { SupplierId: user.fkId, OrderId: orderId }, done, V3),

  getPredictFreightByOrderId: (orderId: number, code: string, done: Done<{ tatolmoney?: number }>): void =>
    callRecord(
      'supplier.getpredictfreightbyorderid',
      { SupplierId: user.fkId, OrderId: orderId, CustomerAgingCode: code },
      done,
      V3,
    ),
};
