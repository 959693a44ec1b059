import { type Done, reading } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { forThisLogin } from '@/core/flow/thisLogin';
import { num } from '@/core/utils/read';
import { RuleType, type ServerRule } from '@/models/cart/records';
import { readCart } from '@/services/cart/customerCart';
import { PackedSaleService } from '@/services/cart/packageSale';

type Joined = Parameters<typeof PackedSaleService.addPackageToCart>[0];

/** How many sets of the package lie in the cart that takes them. */
function countSets({ packageId, buyerId }: Joined, done: Done<number>): void {
  const setsIn = (rules: ServerRule[]) => {
    const held = rules.find((rule) => rule.RuleType === RuleType.Package && rule.RuleId === packageId);
    return held ? num(held.Multiple) || 1 : 0;
  };
  readCart(buyerId, reading(setsIn, done));
}

/** Adds to the sets in the cart. Without a reply the cart tells whether they have arrived: none is added twice. */
export function joinPackage(joined: Joined, done: Done<unknown>): void {
  const name = `package ${joined.packageId} ${joined.buyerId ?? 0}`;
  const adding = lookFirst<{ before: number }, unknown>({
    name,
    find: ({ before }, found) =>
      countSets(joined, (ok, sets) => (ok ? found(true, sets > before || null) : found(false, sets))),
  });
  const counted: Done<number> = (ok, before) => {
    if (!ok) return done(false, before);
    adding.write({ before }, (sent) => PackedSaleService.addPackageToCart(joined, sent), done);
  };
  countSets(joined, forThisLogin(counted));
}
