import type { Data } from '@/core/answer';
import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { list, num, record, text } from '@/core/utils/read';
import { deUnicode } from '@/core/utils/text';
import { type ItemOptions, toItemModels } from './item';
import type { ItemModel } from './itemModel';
import { type AuxiliaryUnit, parseAuxiliaryUnits } from './prices';
import type { DetailParamRow, NamedValue } from './productDetail';
import { HEAD_FACTS } from './productDetailRelates';

export function toManagedRow(from: Data) {
  const isDeduction = num(from.IsDeduction);
  const defaultPic = text(from.DefaultPic);
  return {
    sellerId: num(from.FKId),
    productId: num(from.ProductId),
    productName: text(from.ProductName),
    defaultPic,
    imageSource: getImageUrl(defaultPic, 400, 400),
    shelved: num(from.Shelved),
    isDeduction,
    saleMode: num(from.SaleMode),
    salesPrice: num(from.SalesPrice),
    salesIntegral: isDeduction === 1 ? 0 : num(from.SalesIntegral),
    deductPrice: isDeduction === 1 ? num(from.deductPrice) : 0,
    saleCount: num(from.Sells),
    stock: num(from.Stock),
    enableMultiUnit: num(from.EnableMultiUnit),
    /** The stock in all units. */
    equalStockText: text(from.EqualStockText),
    tags: list(from.Tags),
  };
}

/** A product as its supplier's lists show it. */
export type ManagedRow = ReturnType<typeof toManagedRow>;

/** A picture that the product has already. */
export interface KeptPicture {
  imageUri: ImageSource;
  imageUrl: string;
  idKey: string;
  exist: true;
}

/** A way in which a product's goods differ, as it is sent. */
export interface Difference {
  Id: number;
  Name: string;
  ShowType: string;
}

/** A product as its supplier reads and edits it. */
export interface ManagedProduct {
  productId: number;
  productName: string;
  viceTitle: string;
  productCode: string;
  barCode: string;
  categoryId: number;
  categoryName: string;
  /** The names from the top level down, joined by ">" and by ",". */
  categoryText: string;
  categoryValue: string;
  brandId: number;
  brandName: string;
  packageSpec: string;
  unit: string;
  auxiliaryUnits: AuxiliaryUnit[];
  auxiliaryUnitsText: string;
  defaultUnitId: number;
  minSaleUnitId: number;
  sellerId: number;
  buyLowerLimit: number;
  buyUpperLimit: number;
  multipleBuy: number;
  limitText: string;
  /** What it costs in shops. */
  price: number;
  salesPrice: number;
  salesIntegral: number;
  isDeduction: number;
  deductRate: number;
  deductPrice: number;
  saleMode: number;
  stock: number;
  /** 1: whoever looks may see what the goods cost. */
  costAuthorize: number;
  /** 1: units hold another number of pieces for each variant. */
  enableSKUTranslated: number;
  status: number;
  shelved: number;
  intro: string;
  guarantee: string;
  tags: Data[];
  editionInfo: Record<string, NamedValue>;
  images: KeptPicture[];
  specification: Difference[];
  goods: ItemModel[];
  params: DetailParamRow[];
}

/** A product without any has one called "default". */
function toPictures(pictures: Data[]): KeptPicture[] {
  return pictures.flatMap(({ VirtualPath }, at) => {
    const imageUrl = text(VirtualPath);
    if (!imageUrl || imageUrl === 'default') return [];
    return [{ imageUri: getImageUrl(imageUrl, 800, 800), imageUrl, idKey: `exist${at}`, exist: true as const }];
  });
}

function toParams(from: Data): DetailParamRow[] {
  const coded = ({ Name, Value }: NamedValue) => ({ name: deUnicode(text(Name)), value: deUnicode(text(Value)) });
  const row = (one: { name: string; value: string }): DetailParamRow[] => (one.value ? [{ ...one, isTitle: 0 }] : []);
  const groups = list(from.Params).filter((group) => list(group.Values).length);
  const edition = Object.entries(record<Record<string, NamedValue>>(from.EditionInfo));
  return [
    ...list<NamedValue>(from.Extends).flatMap((one) => row(coded(one))),
    ...groups.flatMap((group) => [
      { name: text(group.GroupName), value: '', isTitle: 1 as const },
      ...list<NamedValue>(group.Values).flatMap((one) => row(coded(one))),
    ]),
    ...edition
      .filter(([key]) => !HEAD_FACTS.includes(key))
      .flatMap(([, one]) => row({ name: deUnicode(text(one?.Name)), value: text(one?.Value) })),
  ];
}

function limitTextOf(lower: number, upper: number, unit: string): string {
  return upper > 0 ? `最少${lower}${unit},最多${upper}${unit}` : `≥${lower}${unit}`;
}

/** The server mixes lower-case and capitalised names; an empty record makes a new product. */
export function getManageProductModel(from: Data = {}, options: ItemOptions = {}): ManagedProduct {
  const nameKey = Object.keys(from).find((key) => key.toLowerCase() === 'productname') ?? '';
  const unit = text(from.unit);
  const auxiliaryUnits = list<AuxiliaryUnit>(from.AuxiliaryUnit);
  const [isDeduction, deductRate] = [num(from.isdeduction), num(from.deductrate)];
  const [lower, upper] = [num(from.BuyLowerLimit), num(from.BuyUpperLimit)];
  const { priceDigits = 2, quantityDigits = 0 } = options;
  return {
    productId: num(from.pid),
    productName: text(from[nameKey]),
    viceTitle: text(from.Vicetitle),
    productCode: text(from.productcode),
    barCode: text(from.barcode),
    categoryId: num(from.categoryid),
    categoryName: text(from.categoryname),
    categoryText: text(from.CategoryText),
    categoryValue: text(from.CategoryValue),
    brandId: num(from.brandid),
    brandName: text(from.brandname),
    packageSpec: text(from.PackageSpec),
    unit,
    auxiliaryUnits,
    auxiliaryUnitsText: parseAuxiliaryUnits(auxiliaryUnits, unit),
    defaultUnitId: num(from.DefaultUnitId),
    minSaleUnitId: num(from.MinSaleUnitId),
    sellerId: num(from.fkid),
    buyLowerLimit: lower,
    buyUpperLimit: upper,
    multipleBuy: num(from.MultipleBuy),
    limitText: limitTextOf(lower, upper, unit),
    price: num(from.price),
    salesPrice: num(from.SalesPrice),
    salesIntegral: num(from.SalesIntegral),
    isDeduction,
    deductRate,
    deductPrice: isDeduction === 1 ? toFloat(num(from.SalesIntegral) * deductRate, 4) : 0,
    saleMode: num(from.salemode),
    stock: num(from.stock),
    costAuthorize: num(from.CostAuthorize),
    enableSKUTranslated: num(from.EnableSKUTranslated),
    status: num(from.Status),
    shelved: num(from.Shelved),
    intro: text(from.intro),
    guarantee: text(from.Guarantee),
    tags: list(from.Tags),
    editionInfo: record(from.EditionInfo),
    images: toPictures(list(from.Pics)),
    specification: list(from.Specification).map(({ Id, Name, ShowType }) => ({
      Id: num(Id),
      Name: text(Name),
      ShowType: text(ShowType) || '文字',
    })),
    goods: toItemModels('editedGoods', from.Goods, {
      priceDigits,
      quantityDigits,
      mustShow: true,
      ladderSetting: true,
    }),
    params: toParams(from),
  };
}
