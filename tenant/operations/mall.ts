import type { Call, Operations } from '../call.ts';
import type { Category } from '../seed/catalogue.ts';

const PRICES = [
  [0, 50],
  [50, 100],
  [100, 300],
  [300, 99999],
].map(([MinPrice, MaxPrice]) => ({ MinPrice, MaxPrice }));

/** Categories below a parent, with theirs. */
const tree = (call: Call, parent: number): (Category & { Children: unknown[] })[] =>
  call.state.categories
    .filter((one) => one.ParentId === parent)
    .map((one) => ({ ...one, PriceRange: PRICES, Children: tree(call, one.Id) }));

export const operations: Operations = {
  'mall.category.tree': (call) => tree(call, Number(call.xml('Condition').get('ParentId')) || 0),
  'mall.category.info': (call) => {
    const found = call.state.categories.find((one) => one.Id === call.number('Id'));
    return found && { ...found, PriceRange: PRICES };
  },
  'mall.category.screen': (call) => {
    const names = new Set(call.state.products.flatMap((one) => one.DisplayTags.map((tag) => tag.TagName)));
    return {
      attrs: [{ Id: 1, AttrName: '储存方式', Candidate: '常温,冷藏,冷冻' }],
      brands: call.state.brands.map(({ Id, Name }) => ({ Id, Name })),
      tags: [...names].map((TagName, at) => ({ Id: at + 1, TagName })),
    };
  },
};
