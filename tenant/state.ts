import { type AccountState, seedAccounts } from './account/seed.ts';
import { type CartState, seedCarts } from './cart/seed.ts';
import { type CustomerState, seedCustomers } from './customers/seed.ts';
import { type GoodsState, seedGoods } from './goods/seed.ts';
import { type MarketingState, seedMarketing } from './marketing/seed.ts';
import { type OfficeState, seedOffice } from './office/seed.ts';
import { type OrderState, seedOrders } from './orders/seed.ts';
import { type PlaceState, seedPlaces } from './places/seed.ts';
import { seedAll } from './records.ts';
import { findScenario } from './scenarios.ts';
import { type StockState, seedStock } from './stock/seed.ts';
import { fillDepots } from './stock/stock.ts';

/** The records that many subjects read. A reset replaces them as a whole; `records.ts` keeps those of single subjects. */
export interface State
  extends OfficeState,
    AccountState,
    CustomerState,
    PlaceState,
    GoodsState,
    StockState,
    MarketingState,
    CartState,
    OrderState {
  scenario: string;
  /** Guests are sent to the login page. */
  mustLogin: boolean;
}

export function createState(scenario = 'default'): State {
  const change = findScenario(scenario);
  const office = seedOffice();
  const customers = seedCustomers();
  const places = seedPlaces(customers);
  const goods = seedGoods();
  const state: State = {
    scenario,
    mustLogin: false,
    ...office,
    ...seedAccounts(office),
    ...customers,
    ...places,
    ...goods,
    ...seedStock(),
    ...seedMarketing(goods),
    ...seedCarts(goods),
    ...seedOrders({ ...customers, ...places, ...goods }),
  };
  fillDepots(state.products, state.orders);
  change(state);
  seedAll(state);
  return state;
}
