import type { Shipping } from '@/components/stock/ShippingRows';
import { user } from '@/core/context/account';
import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { cdata, toXml } from '@/core/utils/xml';
import type { ItemModel } from '@/models/goods/itemModel';
import { specText } from '@/models/goods/specs';
import type { DepotRow } from '@/services/orders/annex';
import type { InventoryItem } from '@/services/stock/stockDocuments';

/** A goods of a stock document, counted in base units. */
export interface StockLine {
  id: number;
  productId: number;
  name: string;
  spec: string;
  code: string;
  pic?: ImageSource;
  unit: string;
  quantity: number;
  /** What somebody has set, where the depot holds less: another one may have as much. */
  wanted?: number;
  /** What lies in the depot; null until it is known. */
  stock: number | null;
  /** What the goods' list, or the document, told of it. */
  told: number;
}

export const fromGoods = (goods: ItemModel, quantity: number): StockLine => ({
  id: goods.goodsId,
  productId: goods.productId || 0,
  name: goods.productName,
  spec: specText(goods.specValue),
  code: goods.goodsCode || '',
  pic: getImageUrl(goods.defaultPic),
  unit: goods.unit,
  quantity,
  stock: null,
  told: goods.stock || 0,
});

export const fromItem = (item: InventoryItem): StockLine => ({
  id: item.GoodsId,
  productId: item.ProductId ?? 0,
  name: item.ProductName ?? '',
  spec: specText(item.SpecValue),
  code: item.GoodsCode ?? '',
  pic: getImageUrl(item.DefaultPic),
  unit: item.Unit ?? '',
  quantity: num(item.Quantity),
  stock: null,
  told: num(item.PreStock),
});

/** Nothing more leaves a depot than lies in it. */
export const fitted = (line: StockLine, isOut: 0 | 1): StockLine =>
  isOut && line.stock !== null && line.quantity > line.stock
    ? { ...line, quantity: Math.max(0, line.stock), wanted: line.wanted ?? line.quantity }
    : line;

/** What lies in the depot once the document is posted. */
export const stockAfter = ({ stock, quantity }: StockLine, isOut: 0 | 1): number | null =>
  stock === null ? null : toFloat(isOut ? stock - quantity : stock + quantity, 6);

export const goodsXml = (lines: readonly StockLine[], isOut: 0 | 1): string =>
  toXml({
    Good: lines
      .map((line) => ({ ...line, stock: line.stock ?? line.told }))
      .map((line) => ({
        GoodsId: line.id,
        ProductId: line.productId,
        ProductCode: line.code,
        Name: cdata(line.name),
        PreStock: line.stock,
        AfterStock: stockAfter(line, isOut) ?? 0,
        Quantity: line.quantity,
      })),
  });

interface Head {
  isOut: 0 | 1;
  isDraft: boolean;
  depot: DepotRow;
  shipping: Shipping;
  /** Of an existing document: sent back as it was. */
  carrier: { MoveCode?: string; MoveUnit?: string; ContactMode?: string };
}

export const headXml = ({ isOut, isDraft, depot, shipping, carrier }: Head): string =>
  toXml({
    IsOut: isOut,
    Mode: 1,
    Operator: user.userName,
    EID: user.fkId || '',
    Brokerage: user.userName,
    ShipAddressProvince: shipping.province,
    ShipAddressCity: shipping.city,
    ShipAddressArea: shipping.area,
    ShipAddressDetail: cdata(shipping.address),
    MoveMode: shipping.isPickup ? 'ZT' : 'DELIVERY',
    MoveCode: carrier.MoveCode,
    MoveUnit: carrier.MoveUnit,
    ContactMode: carrier.ContactMode,
    Remark: cdata(shipping.remark),
    DepotId: depot.Id,
    IsDraft: isDraft ? 1 : 0,
    IsDeductStock: 'false',
    DepotCode: depot.Code,
    IsAlone: 1,
  });
