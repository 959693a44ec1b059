import { refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { cents } from '../money.ts';
import type { State } from '../state.ts';
import type { Goods, Product, Step, Unit } from './seed.ts';

const OPEN_END = 2147483647;

type Text = string | number | undefined;
interface SentStep {
  MinQuantity: Text;
  MaxQuantity: Text;
  Price: Text;
  Integral: Text;
}

/** A product as the editor sends it; numbers may be texts. */
export interface SentProduct {
  Id: Text;
  ProductName: string;
  PackageSpec: string;
  BarCode: string;
  CategoryId: Text;
  BrandId: Text;
  Unit: string;
  DefaultPic: string;
  Pics: { Content: string }[];
  BuyLowerLimit: Text;
  BuyUpperLimit: Text;
  MultipleBuy: Text;
  Guarantee: string;
  Intro: string;
  Price: Text;
  Shelved: boolean;
  AuxiliaryUnit: { Id: number; Name: string; Translated: Text }[];
  MinSaleUnit: { Id: number; Name: string };
  DefaultSaleUnit: { Id: number; Name: string };
  Goods: {
    Id: Text;
    BarCode: string;
    Price: Text;
    SpecValue: { Id: number; Name: string; Value: string; ImagePath: string | { uri: string } }[];
    PriceRule: SentStep[];
  }[];
}

const number = (value: Text) => Number(value) || 0;

function readLadder(rows: SentStep[]): Step[] {
  if (!rows?.length) refuse('请设置阶梯价格信息！');
  return rows.map((row) => ({
    MinQuantity: number(row.MinQuantity) || 1,
    MaxQuantity: number(row.MaxQuantity) || OPEN_END,
    Price: number(row.Price),
    Integral: number(row.Integral),
  }));
}

/** What the ladder of single pieces says of a unit that holds several. */
function ladderOf(steps: Step[], rate: number): Step[] {
  const from = new Map(steps.map((step) => [Math.max(1, Math.ceil(step.MinQuantity / rate)), step]));
  const rows = [...from].sort(([a], [b]) => a - b);
  return rows.map(([MinQuantity, step], at) => ({
    MinQuantity: at ? MinQuantity : 1,
    MaxQuantity: (rows[at + 1]?.[0] ?? OPEN_END + 1) - 1,
    Price: cents(step.Price * rate),
    Integral: Math.round(step.Integral * rate),
  }));
}

function unitsOf(sent: SentProduct, ProductId: number, former?: Product): Unit[] {
  const chosen = (one: { Id: number; Name: string }, { Id, Name }: { Id: number; Name: string }) =>
    one.Id > 0 ? one.Id === Id : one.Name === Name;
  const [shown, least] = [sent.DefaultSaleUnit, sent.MinSaleUnit];
  const unit = (Id: number, Name: string, Translated: number): Unit => {
    const BarCode = former?.AuxiliaryUnits.find((one) => one.Id === Id)?.BarCode ?? (Id ? '' : sent.BarCode);
    const own = { Id, Name };
    return {
      Id,
      Name,
      Translated,
      BarCode,
      IsDefaultUnit: chosen(shown, own) ? 1 : 0,
      IsMinSaleUnit: chosen(least, own) ? 1 : 0,
    };
  };
  const taken = Math.max(ProductId * 10, ...(sent.AuxiliaryUnit ?? []).map((one) => one.Id));
  return [
    unit(0, sent.Unit, 1),
    ...(sent.AuxiliaryUnit ?? []).map((one, at) => {
      const made = unit(one.Id, one.Name, number(one.Translated));
      return { ...made, Id: one.Id || taken + at + 1 };
    }),
  ];
}

function goodsOf(sent: SentProduct, ProductId: number, units: Unit[], former?: Product): Goods[] {
  const taken = Math.max(ProductId * 10, ...(former?.Goods ?? []).map((one) => one.GoodsId));
  const rate = units.find((one) => one.IsDefaultUnit)?.Translated ?? 1;
  return sent.Goods.map((one, at): Goods => {
    const known = former?.Goods.find(({ GoodsId }) => GoodsId === number(one.Id));
    const steps = readLadder(one.PriceRule);
    const isSame = JSON.stringify(known?.UnitPrices[1]) === JSON.stringify(steps);
    // Units that were there keep their own prices as long as the pieces do.
    const UnitPrices = Object.fromEntries(
      units.map(({ Translated }) => [
        Translated,
        (isSame && known?.UnitPrices[Translated]) || ladderOf(steps, Translated),
      ]),
    );
    const [picture] = one.SpecValue.map(({ ImagePath }) =>
      typeof ImagePath === 'string' ? ImagePath : (ImagePath?.uri ?? '').replace(/^https?:\/\/[^/]+/, ''),
    ).filter((path) => path.startsWith('/'));
    return {
      GoodsId: known?.GoodsId ?? taken + at + 1,
      ProductId,
      GoodsCode: known?.GoodsCode ?? `BC${ProductId}-${at + 1}`,
      BarCode: one.BarCode ?? '',
      SpecValue: one.SpecValue.map(({ Value }) => Value).join(' ') || '无',
      Specs: one.SpecValue.map(({ Id, Name, Value }) => ({ Id, SpecName: Name, SpecValue_Text: Value })),
      DefaultPic: known?.DefaultPic ?? picture ?? sent.DefaultPic,
      Stock: known?.Stock ?? 0,
      Depots: known?.Depots ?? {},
      UnitPrices,
      Price: number(one.Price) || number(sent.Price),
      SalesPrice: UnitPrices[rate]?.[0]?.Price ?? 0,
    };
  });
}

/** Writes a product, new or known; a known one keeps its goods' stock. */
export function saveProduct({ products, categories, brands }: State, sent: SentProduct): number {
  if (!sent.ProductName) refuse('商品名称不能为空！');
  const category = categories.find((one) => one.Id === number(sent.CategoryId)) ?? refuse('请设置商品目录信息！');
  if (!sent.Unit) refuse('请设置商品基础单位！');
  const former = products.find((one) => one.ProductId === number(sent.Id));
  if (number(sent.Id) && !former) refuse('商品不存在');
  const ProductId = former?.ProductId ?? Math.max(...products.map((one) => one.ProductId)) + 1;
  const AuxiliaryUnits = unitsOf(sent, ProductId, former);
  const shown = AuxiliaryUnits.find((one) => one.IsDefaultUnit) ?? AuxiliaryUnits[0];
  const Goods = goodsOf(sent, ProductId, AuxiliaryUnits, former);
  const brand = brands.find((one) => one.Id === number(sent.BrandId));
  const plain = { ViceTitle: '', SaleMode: 0, SalesIntegral: 0, IsDeduction: 0, DeductRate: 0, ZeroStockBuy: 0 };
  const product: Product = {
    ...plain,
    ProductCode: `BC${ProductId}`,
    Sells: 0,
    Weight: 0,
    DisplayTags: [],
    AddTime: stamp(new Date()),
    ...former,
    ProductId,
    ProductName: sent.ProductName,
    BarCode: sent.BarCode,
    PackageSpec: sent.PackageSpec,
    CategoryId: category.Id,
    CategoryName: category.CateName,
    BrandId: brand?.Id ?? 0,
    BrandName: brand?.Name ?? '',
    DefaultPic: sent.DefaultPic,
    Pics: sent.Pics.map((one) => one.Content),
    Unit: sent.Unit,
    AuxUnit: shown?.Name ?? sent.Unit,
    AuxRate: shown?.Translated ?? 1,
    AuxiliaryUnits,
    Price: number(sent.Price),
    SalesPrice: Goods[0]?.SalesPrice ?? 0,
    BuyLowerLimit: number(sent.BuyLowerLimit),
    BuyUpperLimit: number(sent.BuyUpperLimit),
    MultipleBuy: number(sent.MultipleBuy),
    Shelved: sent.Shelved ? 1 : 0,
    Status: 1,
    SpecName: '',
    Intro: sent.Intro,
    Guarantee: sent.Guarantee,
    Goods,
  };
  if (former) Object.assign(former, product);
  else products.push(product);
  return ProductId;
}
