import type { Call } from '../call.ts';
import { day } from '../dates.ts';
import { records } from '../records.ts';
import { fileDocument } from './documents.ts';
import { VENDORS } from './seed.ts';

/** Goods ordered from a vendor. Staff write it; the wholesaler's office posts it when they have come. */
export interface Purchase {
  Id: number;
  BillCode: string;
  BillType: string;
  BillDate: string;
  BillStatus: '草稿' | '已入库' | '已取消';
  IfClosed: 0 | 1;
  /** The vendor. */
  DID: number;
  DName: string;
  EName: string;
  Discount: number;
  Tax: number;
  CutOffMoney: number;
  RealDealMoney: number;
  /** The depot that it is for. */
  SINID: number;
  SINName: string;
  Remark: string;
  /** How it travels, as written. */
  ship: Record<string, string>;
  Bills: PurchaseLine[];
}

export interface PurchaseLine {
  GID: number;
  /** In the chosen unit, which holds `Radix` base units. */
  Qty: number;
  Unit: string;
  Radix: number;
  Price: number;
  TotalMoney: number;
  Weight: number;
  Volume: number;
}

/** Newest first. */
export const purchases = records((state): Purchase[] =>
  Array.from({ length: 24 }, (_, at): Purchase => {
    const vendor = VENDORS[at % VENDORS.length];
    const Bills = [0, 1].slice(0, 1 + (at % 2)).flatMap((i): PurchaseLine[] => {
      const product = state.products[(at * 3 + i * 7) % state.products.length];
      const [goods] = product?.Goods ?? [];
      if (!product || !goods) return [];
      const Qty = 20 + ((at * 10) % 60);
      const Price = Math.round(product.SalesPrice * 80) / 100;
      const size = { Weight: Math.round(product.Weight * product.AuxRate * Qty * 100) / 100, Volume: 0 };
      const unit = { Unit: product.AuxUnit, Radix: product.AuxRate };
      return [
        {
          GID: goods.GoodsId,
          Qty,
          ...unit,
          Price,
          TotalMoney: Math.round(Price * Qty * 100) / 100,
          ...size,
        },
      ];
    });
    const sum = Math.round(Bills.reduce((total, one) => total + one.TotalMoney, 0) * 100) / 100;
    return {
      Id: 324 - at,
      BillCode: `CG${day(-at * 2)
        .slice(0, 10)
        .replaceAll('-', '')}${324 - at}`,
      BillType: '5101',
      BillDate: day(-at * 2, '00:00:00'),
      BillStatus: at ? '已入库' : '草稿',
      IfClosed: at ? 1 : 0,
      DID: vendor?.SupplierId ?? 0,
      DName: vendor?.Name ?? '',
      EName: '沈建平',
      Discount: 0,
      Tax: 0,
      CutOffMoney: 0,
      RealDealMoney: sum,
      SINID: 1,
      SINName: '良渚总仓',
      Remark: '',
      ship: {
        MoveMode: 'DELIVERY',
        ShipAddressProvince: '浙江省',
        ShipAddressCity: '杭州市',
        ShipAddressArea: '萧山区',
        ShipAddressDetail: '临江物流园2号库',
      },
      Bills,
    };
  }),
);

/** What the office does with purchases that are still open: their goods have come and lie in their depots. */
export function receivePurchases(call: Call): void {
  for (const purchase of purchases(call).filter((one) => one.BillStatus === '草稿')) {
    const { SINID: DepotId, BillCode, EName: Operator } = purchase;
    const header = { IsOut: 0, Mode: 8, DepotId, Remark: `采购单${BillCode}`, Operator } as const;
    fileDocument(
      call,
      header,
      purchase.Bills.map((one) => ({ GoodsId: one.GID, Quantity: one.Qty * one.Radix })),
    );
    Object.assign(purchase, { BillStatus: '已入库', IfClosed: 1 });
  }
}
