import { type Call, type Operations, refuse } from '../call.ts';
import { commissionsOf } from '../figures/commissions.ts';
import { clerksOf } from '../figures/goals.ts';
import { groupBy, sumOf } from '../ledger.ts';
import { staffOf } from '../orders/finding.ts';
import { PAY_NAMES } from '../orders/order.ts';
import { creditOf } from '../payment/credit.ts';
import { profile } from './profile.ts';
import { SITE } from './site.ts';

const clerks = (call: Call) =>
  clerksOf(call.state).map(({ Id, Name, Mobile }) => ({ Id, ClerkId: Id, Name, Mobile, PhoneNumber: Mobile }));

function commissions(call: Call) {
  const all = groupBy(commissionsOf(call.state, 0), (one) => one.ClerkId);
  const rows = call.state.staff
    .filter((one) => all.has(one.Id) && one.Name.includes(call.text('KeyWord')))
    .map(({ Id: ClerkId, Name }) => {
      const own = all.get(ClerkId) ?? [];
      const earned = (picks: (one: (typeof own)[number]) => boolean) =>
        sumOf(own.filter(picks), (one) => one.PercentageAmount);
      return {
        ClerkId,
        Name,
        AmountCount: earned(() => true),
        NotSettleAmountCount: earned((one) => !one.SettleTime),
        SalesAmountCount: earned((one) => one.kind === 1),
        ManageAmountCount: earned((one) => one.kind === 0),
      };
    });
  const [by] = call.xml('Orderby').children;
  const field = (['AmountCount', 'NotSettleAmountCount'] as const).find((name) => name === by?.name) ?? 'ClerkId';
  rows.sort((a, b) => a[field] - b[field]);
  return call.counted(by?.text === 'DESC' ? rows.reverse() : rows);
}

/** The wholesaler's own record and its people. */
export const operations: Operations = {
  'supplier.supplier.get': profile,
  'supplier.supplier.edit': (call) => {
    if (call.number('FKFlag') !== SITE.Proprietor || call.number('FKId') !== SITE.ProprietorId)
      refuse('您没有权限进行此操作');
    const { Name, Address, Intro } = profile(call);
    const typed = { Name: call.text('Name', Name), Address: call.text('Address', Address) };
    Object.assign(profile(call), { ...typed, Intro: call.text('Intro', Intro) });
  },
  'supplier.manager.get': (call) => staffOf(call) && profile(call),
  'core.picture.getlogo': () => [{ Logo: '/images/site.png' }],
  'supplier.datamarket.authority': () => 1,

  'supplier.manager.clerks': (call) => clerks(call).map(({ Id, Name }) => ({ Id, Name })),
  'supplier.clerk.page': (call) => {
    const word = call.xml('Condition').get('Keyword');
    return call.counted(clerks(call).filter((one) => (one.Name + one.Mobile).includes(word)));
  },
  'supplier.clerk.commissions': commissions,

  'supplier.store.clerklist': (call) => {
    const own = call.state.stores.find((one) => one.Id === call.number('StoreId'))?.ClerkId;
    return clerks(call).sort((a, b) => Number(b.Id === own) - Number(a.Id === own));
  },
  'supplier.manager.getpaytypebystoreid': (call) =>
    [1, 2, ...(creditOf(call, call.number('StoreId')) ? [3] : []), 4, 5].map((Id) => ({
      Id,
      TypeName: PAY_NAMES[Id],
    })),
};
