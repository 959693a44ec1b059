import type { Scenarios } from '../scenarios.ts';
import { returnItem, returns, write } from './returns.ts';

export const scenarios: Scenarios = {
  /** Staff fetch goods of an order back from 林溪便利店, two boxes of them, and the office has noted something. */
  fetchedOrder: (state) => {
    const line = state.orders
      .filter((order) => order.StoreId === 101 && order.Status === 7)
      .flatMap((order) => order.Children)
      .find((item) => item.AuxRate > 1);
    if (!line) throw new Error('No order has boxes.');
    const { AuxRate: Radix, AuxUnit: DefaultUnit } = line;
    const counted = { Quantity: 2, Price: 31.5, DefaultUnit, Radix };
    const item = { ...returnItem(line, 2 * Radix), Worth: 63, counted };
    const about = { ReType: 4, depotId: 2, MoveMode: 'ZT', ShipAddress: '文三路8号', Reason: '临期', Remark: '先验货' };
    returns({ state }).unshift(write({ Id: 1041, StoreId: 101, items: [item], ...about }, '陈经理'));
  },
};
