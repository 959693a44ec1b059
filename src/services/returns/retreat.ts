import { getDetail } from './documents';
import { storeReturns } from './storeReturns';
import { supplierReturns } from './supplierReturns';

/** Returns, exchanges and repairs, on both sides of a trade. */
export const RetreatService = { getDetail, ...storeReturns, ...supplierReturns };
