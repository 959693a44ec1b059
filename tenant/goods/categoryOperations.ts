import type { Call, Operations } from '../call.ts';
import { SITE } from '../site/site.ts';
import { ATTRIBUTES } from './rows.ts';
import type { Category, Product } from './seed.ts';

const PRICES = [
  [0, 50],
  [50, 100],
  [100, 300],
  [300, 0],
].map(([MinPrice, MaxPrice]) => ({ MinPrice, MaxPrice }));

type Branch = Category & { PriceRange: unknown; Children: Branch[] };

/** Categories below a parent, with theirs. */
const tree = (call: Call, parent: number): Branch[] =>
  call.state.categories
    .filter((one) => one.ParentId === parent)
    .map((one) => ({ ...one, PriceRange: PRICES, Children: tree(call, one.Id) }));

/** The tags of products, numbered in the order in which they first appear. */
export const tagNames = (products: Product[]): string[] => [
  ...new Set(products.flatMap((one) => one.DisplayTags.map((tag) => tag.TagName))),
];

const ofType = (call: Call, type: number) => {
  const ids = call.state.categories.filter((one) => !type || one.TypeId === type).map((one) => one.Id);
  return call.state.products.filter((one) => ids.includes(one.CategoryId));
};

const brandsOf = (call: Call, products: Product[]) =>
  call.state.brands.filter((brand) => products.some((one) => one.BrandId === brand.Id));

/** What the app says of a thing that someone shares. */
function share(call: Call) {
  const product = call.state.products.find((one) => one.ProductId === call.number('ProductId'));
  const promotion = call.state.promotions.find((one) => one.Id === call.number('PromotId'));
  return {
    Title: product?.ProductName ?? promotion?.Name ?? SITE.name,
    TempContent: product?.ViceTitle || '整箱批发，次日送达',
    ImgSrc: product?.DefaultPic ?? '/images/site.png',
    SharePrice: product?.SalesPrice ?? 0,
  };
}

export const operations: Operations = {
  'core.share.mapper': (call) => [share(call)],
  'mall.category.tree': (call) => tree(call, Number(call.xml('Condition').get('ParentId')) || 0),
  'mall.category.info': (call) => {
    const found = call.state.categories.find((one) => one.Id === call.number('Id'));
    return found && { ...found, PriceRange: PRICES };
  },
  'mall.category.screen': (call) => {
    const products = ofType(call, call.number('tid'));
    return {
      attrs: ATTRIBUTES.map(({ Id, AttrName, of }) => ({
        Id,
        AttrName,
        Candidate: [...new Set(products.map(of))].join(','),
      })),
      brands: brandsOf(call, products),
      tags: tagNames(call.state.products).map((TagName, at) => ({ Id: at + 1, TagName })),
    };
  },
  'mall.category.getcatedetails': (call) => {
    const id = call.number('CategoryId');
    const Category = tree(call, id);
    const banner = call.state.promotions.some((one) => one.DataType === 1 && one.Categorys.startsWith(String(id)));
    return [
      {
        AdvertisingImg: banner ? '/images/banner-2.png' : '',
        AdvertisingLink: banner ? `/product/list.aspx?cid=${id}` : '',
        RecommCate: Category.slice(0, 3),
        Brand: brandsOf(call, ofType(call, id)),
        Category,
      },
    ];
  },
  'mall.brand.getbrandlist': (call) => call.state.brands,
};
