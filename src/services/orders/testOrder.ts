import { FeeService, NO_INVOICE } from '@/services/cart/fee';
import { StoreAddressService } from '@/services/places/address';
import { ask } from '@/services/testTenant';
import type { ConfirmData, OrderParam } from './placing';

/** The choices that a buyer leaves as they stand. */
export async function toOrder(data: ConfirmData, changes: Partial<OrderParam> = {}): Promise<OrderParam> {
  const [to] = await ask(StoreAddressService.loadUserAddressList, { fkId: 101 });
  const { TotalAmount = 0, DiscountAmount = 0, Coupons = [], CouponIds = 0 } = data;
  const CouponDiscount = Coupons.find((one) => one.CouponsId === CouponIds)?.DiscountAmount ?? 0;
  const amounts = { TotalAmount: TotalAmount - DiscountAmount - CouponDiscount, DeliveryId: 1, SupplierId: 8 };
  const Freight = await ask(FeeService.calFreight, { FreightMode: 1, ...amounts });
  return {
    Quantity: data.Quantity ?? 0,
    ProductIds: data.ProductIds ?? '',
    ProductInfo: data.ProductInfo ?? '',
    IsDelivery: 1,
    DeliveryId: 1,
    ConsigneeId: to.Id,
    Consignee: {
      province: to.Province,
      city: to.City,
      area: to.Area,
      address: to.Address,
      name: to.Name,
      mobile: to.Mobile,
    },
    PayTypeId: 2,
    Taxes: 0,
    DiscountAmount,
    CouponIds,
    CouponDiscount,
    UseIntegral: 0,
    DeductionTotal: 0,
    Payables: FeeService.calPayables({ ProductAmount: TotalAmount, Freight, DiscountAmount, CouponDiscount }),
    InvoiceId: 0,
    Invoice: NO_INVOICE,
    Suppliers: data.Suppliers ?? [],
    ...changes,
  };
}
