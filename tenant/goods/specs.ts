import { records } from '../records.ts';
import type { Goods, Product, SpecPart } from './seed.ts';

export interface SpecGroup {
  Id: number;
  Name: string;
  ShowType: '文字' | '图片';
  SpecValues: { Id: number; SpecId: number; OrderId: number; Value: string; ImagePath: string }[];
}

/** Ways in which goods may differ that no product of the seeds uses. */
const MORE: [name: string, ShowType: SpecGroup['ShowType'], values: string, picture: string][] = [
  ['颜色', '文字', '红色 蓝色 白色 黑色', ''],
  ['容量', '文字', '250ml 500ml 1L 2L', ''],
  ['包装', '图片', '礼盒 简装', '/images/gift.png /images/carrier-bags.png'],
];

/** What staff can choose from when they write a product. */
export const specGroups = records(({ products }): SpecGroup[] => {
  const several = products.filter((one) => one.Goods.length > 1);
  const used = [...new Set(several.map((one) => one.SpecName))].map((name): (typeof MORE)[number] => {
    const values = several.filter((one) => one.SpecName === name).flatMap((one) => one.Goods);
    // Names of variants may hold a blank.
    return [name, '文字', [...new Set(values.map((one) => one.SpecValue.replaceAll(' ', '_')))].join(' '), ''];
  });
  return [...used, ...MORE].map(([Name, ShowType, values, pictures], at) => {
    const SpecId = at + 1;
    const SpecValues = values.split(' ').map((value, i) => ({
      Id: SpecId * 100 + i + 1,
      SpecId,
      OrderId: i,
      Value: value.replaceAll('_', ' '),
      ImagePath: pictures.split(' ')[i] ?? '',
    }));
    return { Id: SpecId, Name, ShowType, SpecValues };
  });
});

/** In what the goods of a product differ. */
export function differencesOf(groups: SpecGroup[], product: Product) {
  const values = product.Goods.flatMap((goods) => specsOf(groups, product, goods));
  return [...new Set(values.map((one) => one.SpecName))].map((Name) => {
    const { Id = 0, ShowType = '文字' } = groups.find((one) => one.Name === Name) ?? {};
    const own = values.filter((one) => one.SpecName === Name).map((one) => one.SpecValue_Text);
    return { Id, Name, ShowType, Specification_Text: [...new Set(own)].join(',') };
  });
}

/** The values that make a goods the variant that it is; none for a product with one goods. */
export function specsOf(groups: SpecGroup[], { SpecName, Goods }: Product, goods: Goods): SpecPart[] {
  if (goods.Specs || Goods.length < 2) return goods.Specs ?? [];
  const value = groups.find((one) => one.Name === SpecName)?.SpecValues.find((one) => one.Value === goods.SpecValue);
  return value ? [{ Id: value.Id, SpecName, SpecValue_Text: value.Value }] : [];
}
