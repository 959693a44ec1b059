import { ago, daysSince } from '../dates.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';
import { CARE, type Store } from './seed.ts';

/** A clerk's call at a customer's shop, with the place where it was noted. */
export interface Visit {
  Id: number;
  ClerkId: number;
  /** 0: nobody who is known yet. */
  StoreId: number;
  AddTime: string;
  Longitude: number;
  Latitude: number;
  Province: string;
  City: string;
  Area: string;
  Address: string;
  Content: string;
  /** Paths joined by ",". */
  Picture: string;
}

const NOTES = [
  '货架缺货两处，已记录补货清单。',
  '老板在店，核对上月账单无误。',
  '新品试吃反馈不错，预计下周下单。',
  '门店临时休息，与店员沟通后离开。',
  '整理陈列，更换促销海报。',
  '了解周边竞品价格，客户希望多做活动。',
];

/** Most customers are visited as often as their care asks; some are overdue, a few were never visited. */
export const visits = records(({ stores }): Visit[] => {
  const plans = stores
    .filter((store) => store.Passed === 1 && store.Status === 1 && store.Id % 11 !== 0)
    .flatMap((store) => {
      const every = CARE.find((one) => one.Id === store.TagId)?.VisitFrequency ?? 30;
      const known = daysSince(store.AddTime);
      const last = store.Id % 7 ? store.Id % Math.min(every, 12) : every + (store.Id % 20);
      const ages: number[] = [];
      for (let age = last; age < Math.min(150, known); age += every) ages.push(age);
      return ages.map((age) => ({ store, age }));
    });
  return plans
    .sort((a, b) => a.age - b.age)
    .map(({ store, age }, at) => ({
      Id: plans.length - at,
      ClerkId: store.ClerkId,
      StoreId: store.Id,
      AddTime: ago(age, `${String(9 + ((store.Id + age) % 8)).padStart(2, '0')}:${10 + ((store.Id * 7) % 49)}:12`),
      // A clerk notes a visit close by the shop.
      Longitude: store.Longitude + ((store.Id + at) % 5) * 0.0004,
      Latitude: store.Latitude,
      Province: store.Province,
      City: store.City,
      Area: store.Area,
      Address: store.Address,
      Content: NOTES[(store.Id + at) % NOTES.length] as string,
      Picture: at % 3 ? '' : at % 2 ? store.Logo : `${store.Logo},/images/shelf-snacks.png`,
    }))
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
});

type Place = Pick<Store, 'Longitude' | 'Latitude'>;

/** Metres between two places; -1 when one of them is unknown. */
export function distance(a: Place, b: Place | undefined): number {
  if (!b || !a.Latitude || !b.Latitude) return -1;
  const rad = Math.PI / 180;
  const x = (a.Longitude - b.Longitude) * rad * Math.cos(((a.Latitude + b.Latitude) / 2) * rad);
  return Math.round(Math.hypot(x, (a.Latitude - b.Latitude) * rad) * 6_371_000 * 100) / 100;
}

/** A visit as lists show it. */
export function visitRow(state: State, visit: Visit) {
  const store = state.stores.find((one) => one.Id === visit.StoreId);
  return { ...visit, StoreName: store?.Name ?? '', Distance: distance(visit, store) };
}
