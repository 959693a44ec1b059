import { joinLines, type Versions } from '@/core/flow/joinLines';
import type { SelectImage } from '@/core/utils/fileUtils';
import { toFloat } from '@/core/utils/numbers';
import { regular } from '@/core/utils/validation';
import { typedCode } from '@/models/goods/barCode';
import type { Difference, ManagedProduct } from '@/models/goods/managedProduct';
import { isOpen, newStep, type PriceStep } from '@/models/goods/priceSteps';
import { NO_END } from '@/models/goods/prices';
import type { ProductSaveRecord } from '@/services/goods/management';
import { copySteps, type EditedGoods, toEditedGoods } from './specGoods';
import { sentUnits, toUnitModel, type UnitModel } from './units';

/** A product while it is written. */
export interface ProductDraft {
  productId: number;
  productName: string;
  barCode: string;
  categoryId: number;
  categoryName: string;
  categoryText: string;
  brandId: number;
  brandName: string;
  packageSpec: string;
  units: UnitModel;
  buyLowerLimit: number | null;
  buyUpperLimit: number | null;
  multipleBuy: number | null;
  /** It comes in several variants, each with prices of its own. */
  multiSpec: boolean;
  specification: Difference[];
  goods: EditedGoods[];
  /** The goods that stays when the product comes in one variant only. */
  firstGoodsId: number;
  /** Of a product with one variant. */
  price: number | null;
  priceRule: PriceStep[];
  images: SelectImage[];
  intro: string;
  guarantee: string;
  shelved: boolean;
}

export interface Digits {
  price: number;
  quantity: number;
}

export function toDraft(product: ManagedProduct): ProductDraft {
  const goods = product.goods.map(toEditedGoods);
  const variants = goods.filter((one) => one.SpecValue.length > 0);
  const steps = goods[0]?.PriceRule ?? [];
  return {
    productId: product.productId,
    productName: product.productName,
    barCode: product.barCode,
    categoryId: product.categoryId,
    categoryName: product.categoryName,
    categoryText: product.categoryText,
    brandId: product.brandId,
    brandName: product.brandName,
    packageSpec: product.packageSpec,
    units: toUnitModel(product.unit, product.auxiliaryUnits, product),
    buyLowerLimit: product.buyLowerLimit || null,
    buyUpperLimit: product.buyUpperLimit || null,
    multipleBuy: product.multipleBuy || null,
    multiSpec: variants.length > 0,
    specification: product.specification,
    goods: variants,
    firstGoodsId: goods[0]?.Id ?? 0,
    price: product.price || null,
    priceRule: steps.length ? copySteps(steps) : [newStep()],
    images: product.images,
    intro: product.intro,
    guarantee: product.guarantee,
    shelved: product.shelved === 1,
  };
}

/** What is wrong with a ladder; `of` names its goods. */
export function ladderFault(steps: readonly PriceStep[], digits: number, of: string): string {
  if (!steps.length) return `请设置阶梯价格信息！${of}`;
  for (const { MaxQuantity: end, Price: price } of steps) {
    if (Number(end) > 0 && !regular.isInt(end, '+')) {
      return `阶梯销售价中，设置的数量(${end})格式不正确！仅支持整数${of}`;
    }
    const isSet = price !== '' && price !== null && price !== undefined;
    if (!isSet || !regular.formatDecimal(price, digits)) {
      return `阶梯销售价中，设置的价格${isSet ? `(${price})` : ''}格式不正确！仅支持${digits}位小数${of}`;
    }
  }
  return '';
}

/** What is wrong with a product, as the user reads it. */
export function productFault(draft: ProductDraft, digits: Digits): string {
  const { buyLowerLimit: least, buyUpperLimit: most, goods } = draft;
  if (!draft.productName.trim()) return '商品名称不能为空！';
  if (draft.categoryId < 1) return '请设置商品目录信息！';
  if (!draft.units.unit) return '请设置商品基础单位！';
  if (most && (least ?? 0) > most) return '起订量，最小值不能大于最大值！';
  if (!draft.multiSpec) return ladderFault(draft.priceRule, digits.price, '');
  if (!goods.length) return '请先设置规格信息!';
  return goods.map((one) => ladderFault(one.PriceRule, digits.price, `(${one.GoodsText})`)).find(Boolean) ?? '';
}

/** The ladder as it is sent, and the goods' lowest price with the fewest points that go with it. */
function sold(steps: readonly PriceStep[]) {
  const PriceRule = steps.map((step, at) => {
    // An open range ends where the next one starts: no quantity has two prices.
    const next = Number(steps[at + 1]?.MinQuantity);
    const end = next > Number(step.MinQuantity) ? next - 1 : NO_END;
    return { ...step, MaxQuantity: isOpen(step) ? end : Number(step.MaxQuantity) };
  });
  const SalesPrice = Math.min(...steps.map((step) => toFloat(step.Price, 4)));
  const lowest = steps.filter((step) => toFloat(step.Price, 4) === SalesPrice);
  return { PriceRule, SalesPrice, SalesIntegral: Math.min(...lowest.map((step) => Number(step.Integral) || 0)) };
}

/** The product as it is sent, once its pictures are stored. */
export function toSaveRecord(draft: ProductDraft): ProductSaveRecord {
  const { productName, price, shelved, units } = draft;
  const barCode = typedCode(draft.barCode);
  const pictures = draft.images.map(({ imageUrl }) => imageUrl);
  const single = {
    Id: draft.firstGoodsId,
    Name: productName,
    BarCode: barCode,
    Price: price ?? 0,
    Shelved: shelved,
    GoodsKey: null,
    GoodsText: null,
    SpecValue: [],
    ...sold(draft.priceRule),
  };
  const variants = draft.goods.map((one) => ({
    ...one,
    Name: `${productName}[${one.GoodsText}]`,
    BarCode: typedCode(one.BarCode),
    Price: one.Price ?? '',
    ...sold(one.PriceRule),
    SpecValue: one.SpecValue.map(({ id, name, value, imagePath }) => ({
      Id: id,
      Name: name,
      Value: value,
      ImagePath: imagePath,
    })),
  }));
  return {
    Id: draft.productId,
    ProductName: productName,
    PackageSpec: draft.packageSpec,
    BarCode: barCode,
    Category: draft.categoryName,
    CategoryId: draft.categoryId,
    Brand: draft.brandName,
    BrandId: draft.brandId,
    Unit: units.unit,
    DefaultPic: pictures[0] ?? '',
    Pics: pictures.map((Content, Reorder) => ({ Content, Reorder })),
    BuyLowerLimit: draft.buyLowerLimit ?? 0,
    BuyUpperLimit: draft.buyUpperLimit ?? 0,
    MultipleBuy: draft.multipleBuy ?? 0,
    Guarantee: draft.guarantee,
    Intro: draft.intro,
    Price: price ?? 0,
    Status: 1,
    Shelved: shelved,
    ...sentUnits(units),
    Specification: draft.multiSpec ? draft.specification : [],
    Goods: draft.multiSpec ? variants : [single],
  };
}

const ladderOf = (steps: readonly PriceStep[]) =>
  sold(steps).PriceRule.map((step) =>
    [step.MinQuantity, step.MaxQuantity, step.Price, step.Integral].map((value) => Number(value) || 0),
  );

/** The variants of two people put together, each for itself, as long as the product still differs in the same. */
export function joinVariants({ was, mine, theirs }: Versions<ProductDraft>) {
  const kindOf = (draft: ProductDraft) => draft.multiSpec && draft.specification.map(({ Id }) => Id).join();
  if (!kindOf(was) || [mine, theirs].some((draft) => kindOf(draft) !== kindOf(was))) return {};
  const lists = { was: was.goods, mine: mine.goods, theirs: theirs.goods };
  const goods = joinLines(lists, (one) => [one.GoodsKey, one.BarCode, one.Price, ladderOf(one.PriceRule)]);
  const kept = <T>(value: T) => ({ mine: value, theirs: value, isClear: true });
  return {
    goods,
    multiSpec: kept(true),
    specification: kept(mine.specification),
    priceRule: kept(mine.priceRule),
    price: kept(mine.price === was.price ? theirs.price : mine.price),
  };
}

/** What somebody has written of each part. Ids and stock come by themselves, a name with its id. */
export function writtenIn(draft: ProductDraft): { [part in keyof ProductDraft]: unknown } {
  const { categoryId, brandId, images } = draft;
  const price = draft.price || 0;
  const { AuxiliaryUnit, MinSaleUnit, DefaultSaleUnit } = sentUnits(draft.units);
  const rates = AuxiliaryUnit.map(({ Name, Translated }) => [Name, Translated]);
  // The variants, and what they cost, are one matter.
  const variants = draft.multiSpec
    ? draft.goods.map((one) => [one.GoodsKey, typedCode(one.BarCode), one.Price || price, ladderOf(one.PriceRule)])
    : [price, ladderOf(draft.priceRule)];
  return {
    ...draft,
    barCode: typedCode(draft.barCode),
    categoryName: categoryId,
    categoryText: categoryId,
    brandName: brandId,
    units: [draft.units.unit, rates, MinSaleUnit.Name, DefaultSaleUnit.Name],
    multiSpec: variants,
    specification: variants,
    goods: variants,
    firstGoodsId: 0,
    price: variants,
    priceRule: variants,
    images: images.map(({ imageUrl }) => imageUrl.slice(imageUrl.lastIndexOf('/') + 1)),
  };
}
