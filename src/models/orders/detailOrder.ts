import type { Data } from '@/core/answer';
import { now } from '@/core/utils/clock';
import { timeToStamp } from '@/core/utils/dates';
import { getImageUrl, pictureUrls } from '@/core/utils/images';
import { list, num, text } from '@/core/utils/read';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';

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

export function readField({ FieldName, FieldType, ChooseValue, Items }: Data): FilledField {
  const name = text(FieldName);
  if (FieldType === 'image') return { name, value: '', pictures: pictureUrls(ChooseValue) };
  const chosen = FieldType === 'radio' && list(Items).find((item) => String(item.id) === String(ChooseValue));
  return { name, value: text(chosen ? chosen.value : ChooseValue), pictures: [] };
}

/** Who receives an order, and where. */
export const receiverOf = ({ RealName: name, Mobile: mobile, Province, City, Area, Address }: OrderModel) => ({
  name,
  mobile,
  detail: Province + City + Area + Address,
});

export function readOrder(from: Data): DetailOrder {
  const [order] = toOrderModels('orderLine', [from]);
  return {
    ...order,
    PayTypeId: num(from.PayTypeId),
    PayName: text(from.PayName),
    BuyerName: text(from.BuyerName) || order.BuyerName,
    // Nor is there anything to comment on in an order without goods.
    IsComment: order.data.length ? order.IsComment : 1,
    FreeFreight: num(from.FreeFreight),
    discounts: order.DiscountDesc.split(/<br\s*\/?>/i).filter((line) => line.trim()),
    fields: order.CustomizeFields.map(readField),
    attachments: [...new Set(order.attachmentTable.map(({ Url }) => text(Url)).filter(Boolean))].map(pictureUrl),
    vouchers: pictureUrls(order.Credentials),
    signatures: pictureUrls(order.SignPicture),
  };
}

/** The order as staff have left it, with what its store has chosen before it submits it: how it pays, and its remarks. */
export function withChoices(now: DetailOrder, shown: DetailOrder): DetailOrder {
  const before = readOrder(shown.DataSource);
  const { PayTypeId, PayName } = shown.PayTypeId === before.PayTypeId ? now : shown;
  const data = now.data.map((line) => {
    const [own, was] = [shown, before].map((order) => order.data.find(({ Id }) => Id === line.Id)?.buyRemark);
    return own === was ? line : { ...line, buyRemark: own ?? '' };
  });
  return { ...now, PayTypeId, PayName, data };
}

/** The milliseconds until a moment of the server's; none once it has passed or where it can't be read. */
export const timeUntil = (moment: string | null, at = now()): number =>
  moment ? Math.max(0, timeToStamp(moment) - at || 0) : 0;
