import type { OrderCountSummary, SupplierFigures } from '@/services/orders/supplierRecords';

/** What the pages of the supplier's home know of the staff member who is logged in, and of the day. */
export interface Desk {
  /** Rights and switches; before the first answer nothing is allowed and no menu shows. */
  operate?: Record<string, unknown>;
  functions: Record<string, unknown>;
  figures?: SupplierFigures;
  counts?: OrderCountSummary;
}

export const emptyDesk = (): Desk => ({ functions: {} });

const is = (record: Record<string, unknown> | undefined, name: string) => Number(record?.[name]) === 1;

/** Whether the staff member holds a right, by its code. */
export const may = ({ operate }: Desk, code: string): boolean => is(operate, code);
/** Whether the site has a function. */
export const has = ({ functions }: Desk, name: string): boolean => is(functions, name);
