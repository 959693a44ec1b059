import { unitAt } from '@/components/stock/documentGoods';
import type { GoodsLine } from '@/components/stock/goodsLine';
import { getImageUrl } from '@/core/utils/images';
import { num } from '@/core/utils/read';
import { specText } from '@/models/goods/specs';
import type { RetreatDetail, RetreatItem } from '@/services/returns/documents';

/** The depot of a document, else that of its goods. */
export function depotOf({ Retreat: { depotId }, RetreatItem: items, ToStorage: depots }: RetreatDetail) {
  const id = depotId || items.find(({ DepotId }) => num(DepotId) > 0)?.DepotId;
  return depots.find((depot) => depot.Id === id);
}

export function fromRetreat(item: RetreatItem): GoodsLine {
  const rate = num(item.Radix) || 1;
  const baseUnit = item.DefaultUnit || item.Unit || '';
  const units = item.AuxiliaryUnits?.length ? item.AuxiliaryUnits : [{ Name: baseUnit, Translated: rate }];
  return {
    id: item.GoodsId,
    productId: item.ProductId ?? 0,
    pic: getImageUrl(item.DefaultPic),
    name: item.GoodsName ?? '',
    spec: specText(item.SpecValue),
    code: item.GoodsCode ?? '',
    auxPrice: num(item.Price),
    ...{ auxSalesIntegral: 0, diGrade: 0, quantity: 0, buyUpperLimit: 0, oddNumber: '' },
    weight: num(item.Weight),
    count: num(item.Quantity) || 1,
    baseUnit,
    auxiliaryunits: units,
    unitindex: unitAt(units, rate),
    orderId: num(item.OrderId),
    orderItemId: num(item.OrderItemId),
  };
}
