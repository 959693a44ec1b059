import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import type { CoreConfig } from '@/core/context/wholesale';
import { now } from '@/core/utils/clock';
import { formatFloat, timeToStamp, toFloat } from '@/core/utils/common';
import { getImageUrl } from '@/core/utils/images';
import { ids, list, num, text } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import { toXml } from '@/core/utils/xml';
import { amountText } from '@/models/goods/prices';
import { type OrderModel, toOrderModels } from '@/models/orders/orders';
import { FeeService, type FreightQuery } from '@/services/cart/fee';

/** One of the site's own fields as the buyer filled it in. */
interface FilledField {
  name: string;
  value: string;
  pictures: string[];
}

/** The order of the page. Its pay type is the one sent: an order without any can't be paid. */
export interface DetailOrder extends OrderModel {
  FreeFreight: number;
  discounts: string[];
  fields: FilledField[];
  attachments: string[];
  vouchers: string[];
  signatures: string[];
}

export const pictureUrl = (path: unknown): string => getImageUrl(text(path)).uri;

/** The addresses of pictures whose paths are joined by ",". */
export const pictureUrls = (paths: unknown): string[] => ids(paths).map(pictureUrl);

export function readField({ FieldName, FieldType, ChooseValue, Items }: Data): FilledField {
  const name = text(FieldName);
  if (FieldType === 'image') return { name, value: '', pictures: pictureUrls(ChooseValue) };
  const chosen = FieldType === 'radio' && list(Items).find((item) => String(item.id) === String(ChooseValue));
  return { name, value: text(chosen ? chosen.value : ChooseValue), pictures: [] };
}

export function readOrder(from: Data): DetailOrder {
  const [order] = toOrderModels(11, [from]);
  return {
    ...order,
    PayTypeId: num(from.PayTypeId),
    PayName: text(from.PayName),
    BuyerName: text(from.BuyerName),
    // Nor is there anything to comment on in an order without goods.
    IsComment: order.data.length ? order.IsComment : 1,
    FreeFreight: num(from.FreeFreight),
    discounts: order.DiscountDesc.split(/<br\s*\/?>/i).filter((line) => line.trim()),
    fields: order.CustomizeFields.map(readField),
    attachments: order.attachmentTable.filter(({ Url }) => text(Url)).map(({ Url }) => pictureUrl(Url)),
    vouchers: pictureUrls(order.Credentials),
    signatures: pictureUrls(order.SignPicture),
  };
}

/** The milliseconds until a moment of the server's; none once it has passed or where it can't be read. */
export const timeUntil = (moment: string | null, at = now()): number =>
  moment ? Math.max(0, timeToStamp(moment) - at || 0) : 0;

/** Whether the server keeps an order only for a while unless it is paid. */
export const isHeldForPayment = ({ Status, PayStatus, PayTypeId }: DetailOrder): boolean =>
  [0, 3].includes(PayStatus) && ![1, 5].includes(PayTypeId) && ![0, 8].includes(Status);

export const freightQuery = (order: DetailOrder, AddressId: number, FreightMode: number): FreightQuery => ({
  Weight: order.Weight,
  TotalAmount: order.ProductAmount - order.CouponDiscount - order.OrderDiscount,
  AddressId,
  FreightMode,
  FreeFreight: order.FreeFreight,
  SupplierId: order.FKId,
});

const dueOf = ({ ProductAmount, Taxes, OrderDiscount, CouponDiscount }: DetailOrder, Freight: number) =>
  FeeService.calPayables({ ProductAmount, Freight, Taxes, OrderDiscountAmount: OrderDiscount, CouponDiscount });

/** What an order costs with another freight. What points have taken off stays off. */
export function calPayablesAmount(order: DetailOrder, Freight: number): Pick<DetailOrder, 'Freight' | 'Payables'> {
  const byPoints = order.DeductionIntegral > 0 ? dueOf(order, order.Freight) - order.Payables : 0;
  return { Freight, Payables: toFloat(dueOf(order, Freight) - byPoints, 6) };
}

export const remarksXml = (lines: DetailOrder['data']): string =>
  toXml({
    GoodsRemarks: { GoodsRemark: lines.map(({ goodsId, buyRemark }) => ({ GoodsId: goodsId, BuyRemark: buyRemark })) },
  });

type Site = Pick<CoreConfig, 'SiteName' | 'SiteLogo' | 'QuantityDigits'>;

/** How an order presents itself to others. */
export function sharedOrder(order: DetailOrder, { SiteName, SiteLogo, QuantityDigits }: Site) {
  const facts = [
    `订单编号：${order.OddNumber}`,
    `商品种类：${order.data.length}`,
    `数量：${formatFloat(order.ProductNum, QuantityDigits)}`,
    `订单金额：${amountText(order.Payables)}`,
  ];
  return {
    title: `我在${SiteName || ApiConfig.appName}上下了一个订单，赶快来看看吧。`,
    description: facts.join(' '),
    imageUrl: SiteLogo && pictureUrl(SiteLogo),
    linkUrl: `${dns.h5Domain || ApiConfig.h5Domain}/#/store/order/detail/${toBase64(order.OddNumber)}/1`,
  };
}
