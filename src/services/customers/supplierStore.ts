import { customerList } from './customerList';
import { customerDealings } from './dealings';
import { customerRelations } from './relations';
import { customerWrites } from './saveCustomer';

/** The supplier's customers: the stores that buy from it. */
export const SupplierStoreService = { ...customerList, ...customerRelations, ...customerDealings, ...customerWrites };
