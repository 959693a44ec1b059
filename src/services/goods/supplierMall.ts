import { gifts } from './gifts';
import { management } from './management';

/** The supplier's side of the catalogue. */
export const SupplierMallService = { ...management, ...gifts };
