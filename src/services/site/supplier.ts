import type { Done } from '@/core/answer';
import { callList } from '@/core/http/http';

export interface Supplier {
  Id: number;
  Name: string;
}

export const SupplierService = {
  /** The suppliers that serve an area, the nearest one first. */
  getSupplierByArea: (Province: string, City: string, done: Done<Supplier[]>): void =>
    callList('supplier.supplier.getsupplierbyarea', { Province, City }, done),
};
