/**
 * The services by name. Importing one from here loads them all: pages that open at the start, or that need only one or
 * two, import these from their own files.
 */

export { Setting } from '@/core/site/settings';
export { ProductStorage } from '@/core/storage/productStorage';
export { SupplierCartService } from '@/models/cart/picking';
export { ModelService } from '@/models/ModelService';
export { AddressService } from './address';
export { AnnexService } from './annex';
export { AMapService, AreaService } from './area';
export { CouponService } from './coupon';
export { CreditService } from './credit';
export { DecorateService } from './decorate';
export { FeeService } from './fee';
export { Info } from './info';
export { IntegralService } from './integral';
export { InteractionService } from './interaction';
export { OnlineService } from './online';
export { OrderService } from './order';
export { PaymentService } from './payment';
export { ProductService } from './product';
export { PromotionService } from './promotion';
export { UserService } from './savedAccounts';
export { Squared } from './squared';
