import { now } from '@/core/utils/clock';
import { timeToStamp } from '@/core/utils/dates';
import { addUp, toFloat } from '@/core/utils/numbers';
import { setsPrice } from '@/models/cart/packages';
import type { PackageDetail, PackageGoods } from '@/services/cart/packageSale';

/** A row of a package: one goods, or a product with the goods chosen of it. */
export interface PackageLine extends PackageGoods {
  productName: string;
  /** What there is to choose from. */
  variants: PackageGoods[];
  checked: boolean;
}

const FEWEST = 2;

export const isFixed = ({ Type }: PackageDetail): boolean => Type === 1;

export function packageLines(info: PackageDetail): PackageLine[] {
  const rows = (info.ProductList ?? []).flatMap(({ ProductName: productName = '', DefaultPic, GoodsList = [] }) => {
    const own = GoodsList.map((goods) => ({
      ...goods,
      productName,
      variants: [goods],
      DefaultPic: (info.Mode === 1 && goods.DefaultPic) || DefaultPic,
    }));
    return info.Mode === 1 ? own : own.slice(0, 1).map((first) => ({ ...first, variants: GoodsList }));
  });
  return rows.map((row, at) => ({ ...row, checked: isFixed(info) || at < FEWEST }));
}

/** The line with another of its variants. */
export function withVariant(line: PackageLine, variant: PackageGoods): PackageLine {
  const { DefaultPic } = line;
  return { ...line, ...variant, DefaultPic };
}

/** What the ticked lines come to in so many sets. */
export function packageTotals(lines: readonly PackageLine[], sets: number) {
  const ticked = lines.filter(({ checked }) => checked);
  const sum = (of: (line: PackageLine) => number) => addUp(ticked, of);
  const price = (name: 'PackedSalePrice' | 'SalesPrice') =>
    setsPrice(
      ticked.map((line) => ({ price: line[name], count: line.Quantity })),
      sets || 1,
    );
  return {
    amount: price('PackedSalePrice'),
    normal: price('SalesPrice'),
    variants: ticked.length,
    quantity: toFloat(sum(({ Quantity }) => Quantity) * (sets || 1), 6),
  };
}

/** Why the package can't be bought like this; empty when it can. */
export function packageFault(
  { StartTime, EndTime }: PackageDetail,
  lines: readonly PackageLine[],
  sets: number,
): string {
  if (timeToStamp(StartTime) > now()) return '套餐尚未开始';
  if (EndTime && timeToStamp(EndTime) < now()) return '套餐已结束';
  const { variants } = packageTotals(lines, sets);
  if (!variants) return '请勾选套餐商品';
  if (variants < FEWEST) return '至少要勾选2种商品';
  return sets > 0 ? '' : '请输入套餐数量';
}
