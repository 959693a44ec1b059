import { CartDiscount } from '@/models/cart/records';
import { amountText } from '@/models/goods/prices';
import type { Offer, OrderGoods } from './goodsLines';

/** A goods as confirmations and group orders hold it, under the server's names. */
export interface GoodsRecord {
  GoodsId: number;
  DefaultPic?: string;
  ProductName?: string;
  /** Its name in a group order. */
  GoodsName?: string;
  SpecValue?: string;
  ModelSpec?: string;
  Manufacturer?: string;
  Med_ProductionDate?: string;
  Med_EffectivePeriod?: string;
  IsGift?: number;
  /** In base units. */
  Quantity?: number;
  Unit?: string;
  AuxPrice?: number;
  AuxQty?: number;
  AuxUnit?: string;
  AuxSalesIntegral?: number;
  Discount?: string | number;
  DiscountType?: CartDiscount;
  BuyRemark?: string;
  GroupPrice?: number;
  Earnest?: number;
  Flag?: number;
  GroupType?: number;
}

export interface SupplierGroup {
  Products?: {
    Goods?: GoodsRecord[] | null;
    Other?: { EditionInfo?: { ModelSpec?: string; Manufacturer?: string } | null } | null;
    ProGifts?: { Name?: string; Quantity?: number }[] | null;
  }[];
}

const toLine = (goods: GoodsRecord): OrderGoods => ({
  goodsId: goods.GoodsId,
  defaultPic: goods.DefaultPic,
  productName: goods.ProductName,
  specValue: goods.SpecValue,
  modelSpec: goods.ModelSpec,
  manufacturer: goods.Manufacturer,
  productionDate: goods.Med_ProductionDate,
  effectivePeriod: goods.Med_EffectivePeriod,
  quantity: goods.Quantity,
  unit: goods.Unit,
  buyRemark: goods.BuyRemark,
});

const isPackage = ({ DiscountType }: GoodsRecord) => DiscountType === CartDiscount.Package;

/** The goods of a confirmation, each with what its product says of it. */
export function confirmLines(suppliers: readonly SupplierGroup[]): OrderGoods[] {
  return suppliers
    .flatMap((supplier) => supplier.Products ?? [])
    .flatMap(({ Goods, Other, ProGifts }) => {
      const { ModelSpec: modelSpec, Manufacturer: manufacturer } = Other?.EditionInfo ?? {};
      const all = Goods ?? [];
      const bearer = all.find((goods) => !isPackage(goods));
      return all.map((goods) => {
        const isGift = goods.IsGift === 1;
        const offers: Offer[] = [];
        const detail = String(goods.Discount || '');
        if (detail) offers.push({ name: isPackage(goods) ? '优惠套餐' : '优惠信息', detail });
        if (goods === bearer) {
          for (const gift of ProGifts ?? []) offers.push({ name: '赠品', detail: `${gift.Name} X${gift.Quantity}` });
        }
        return {
          ...toLine(goods),
          specValue: isGift ? '' : goods.SpecValue,
          modelSpec,
          manufacturer,
          auxPrice: goods.AuxPrice,
          auxQty: goods.AuxQty,
          auxUnit: goods.AuxUnit,
          auxSalesIntegral: goods.AuxSalesIntegral,
          offers,
          mayRemark: !isGift && !isPackage(goods),
        };
      });
    });
}

/** The goods of a group buy or presale, with the deposit that is paid for them. */
export const groupLines = (all: readonly GoodsRecord[], digits = 2): OrderGoods[] =>
  all.map((goods) => {
    const { Earnest = 0, Flag, GroupType } = goods;
    const hasDeposit = Earnest > 0 && (Flag === 1 || GroupType === 2);
    return {
      ...toLine(goods),
      auxPrice: goods.GroupPrice,
      auxQty: goods.Quantity,
      auxUnit: goods.Unit,
      offers: hasDeposit ? [{ name: '含定金', detail: amountText(Earnest, digits) }] : [],
      mayRemark: true,
    };
  });

/** Those that were ordered. */
export const groupOrderLines = (all: readonly GoodsRecord[]): OrderGoods[] =>
  groupLines(all).map((line, at) => ({
    ...line,
    productName: all[at].GoodsName,
    unit: '',
    auxUnit: '',
    mayRemark: false,
  }));

/** The records with what was written on their lines. */
export const withRemarks = <T extends GoodsRecord>(all: readonly T[], lines: Iterator<OrderGoods>): T[] =>
  all.map((goods) => ({ ...goods, BuyRemark: lines.next().value?.buyRemark }));

export function confirmWithRemarks(suppliers: readonly SupplierGroup[], lines: readonly OrderGoods[]): SupplierGroup[] {
  const left = lines.values();
  return suppliers.map((supplier) => ({
    ...supplier,
    Products: supplier.Products?.map((product) => ({
      ...product,
      Goods: product.Goods && withRemarks(product.Goods, left),
    })),
  }));
}
