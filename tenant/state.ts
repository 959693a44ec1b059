import { type Store, seedAccounts, seedStores } from './seed/parties.ts';

export type Row = Record<string, unknown>;

/** Someone who can log in. */
export interface Account {
  login: string;
  password: string;
  /** 1 a store, 2 the supplier's staff, 7 a clerk account. */
  flag: 1 | 2 | 7;
  /** The store's id, or the supplier's. */
  partyId: number;
  managerId: number;
  name: string;
  /** What the account is for, as the list of demo accounts says it. */
  title: string;
  /** Counts password changes; older tokens end. */
  round: number;
  /** Further fields of the login reply's manager record. */
  manager: Row;
}

/** The wholesaler: it runs the site (role 2) and sells on it. */
export const SITE = {
  Proprietor: 2,
  ProprietorId: 8,
  name: '百川食品批发',
  company: '百川食品批发有限公司',
  code: 'baichuan',
};

/** All records of the tenant. A reset replaces them as a whole. */
export interface State {
  scenario: string;
  accounts: Account[];
  stores: Store[];
}

export type Scenario = (state: State) => void;

/** Named changes of the seeded records, for tests: `POST /test/reset {"scenario": "…"}`. */
export const scenarios: Record<string, Scenario> = {
  default: () => {},
};

export function createState(scenario = 'default'): State {
  const change = scenarios[scenario];
  if (!change) throw new Error(`No scenario ${scenario}; there are ${Object.keys(scenarios).join(', ')}`);
  const state: State = { scenario, accounts: seedAccounts(), stores: seedStores() };
  change(state);
  return state;
}

/** Records that belong to one subject: seeded on first use, anew after a reset. Change them in place. */
export function records<T extends object>(seed: (state: State) => T): (of: { state: State }) => T {
  const kept = new WeakMap<State, T>();
  return ({ state }) => {
    const rows = kept.get(state) ?? seed(state);
    kept.set(state, rows);
    return rows;
  };
}

/** Removes the rows that the test picks, in place. */
export function remove<T>(rows: T[], picks: (row: T) => boolean): void {
  const left = rows.filter((row) => !picks(row));
  rows.splice(0, rows.length, ...left);
}
