import type { Account } from './account/seed.ts';
import { MOST_ROWS } from './dialect.ts';
import type { Row } from './records.ts';
import type { State } from './state.ts';
import { readXml, type Xml } from './xml.ts';

/** Ends an operation with `Success` false; the app shows the message. */
export class Refusal extends Error {
  readonly code: string;
  readonly content: unknown;
  constructor(message: string, code = '', content: unknown = null) {
    super(message);
    this.code = code;
    this.content = content;
  }
}

export function refuse(message: string, code?: string, content?: unknown): never {
  throw new Refusal(message, code, content);
}

/** One call of an operation: its fields by name (in any letter case), who calls, and the tenant's records. */
export class Call {
  /** Members that a reply carries beside `Success`, `Code`, `Message` and `Content`. */
  readonly extra: Row = {};
  readonly fields: Readonly<Record<string, string>>;
  readonly state: State;
  /** The tenant's address as the caller sees it, such as "http://127.0.0.1:8300". */
  readonly origin: string;

  constructor(fields: Record<string, string>, state: State, origin = '') {
    this.fields = Object.fromEntries(Object.entries(fields).map(([name, value]) => [name.toLowerCase(), value]));
    this.state = state;
    this.origin = origin;
  }

  text(name: string, fallback = ''): string {
    const value = this.fields[name.toLowerCase()];
    return value === undefined || value === '' || value === 'undefined' || value === 'null' ? fallback : value;
  }

  number(name: string, fallback = 0): number {
    const value = Number(this.text(name, 'none'));
    return Number.isFinite(value) ? value : fallback;
  }

  /** A field of several ids, joined by "," (or by what is given). */
  list(name: string, separator = ','): string[] {
    return this.text(name).split(separator).filter(Boolean);
  }

  /** A field that holds XML elements. */
  xml(name: string): Xml {
    return readXml(this.text(name));
  }

  /** Whom a token lets in; nobody once the login, or its store, has been switched off. */
  accountOf(token: string): Account | undefined {
    const { accounts, stores } = this.state;
    const account = accounts.find((one) => tokenOf(one) === token);
    const store = account?.flag === 1 && stores.find((one) => one.Id === account.partyId);
    return account?.manager.Status === 0 || (store && !store.Status) ? undefined : account;
  }

  /** Who is logged in, told by the field `Token`. */
  get account(): Account | undefined {
    return this.accountOf(this.text('Token'));
  }

  /** The same for operations that need a login: without a valid one the app is sent to its login page. */
  get caller(): Account {
    return this.account ?? refuse('登录已失效，请重新登录', '4004');
  }

  /** The store that a call is about: the caller's own, or for staff the one that `UserId` names. */
  get storeId(): number {
    const account = this.account;
    return account?.flag === 1 ? account.partyId : this.number('UserId');
  }

  /** The page of rows that `PageIndex` and `PageSize` ask for. */
  page<T>(rows: readonly T[]): T[] {
    const size = Math.min(this.number('PageSize', 20), MOST_ROWS);
    const first = (Math.max(1, this.number('PageIndex', 1)) - 1) * size;
    return rows.slice(first, first + size);
  }

  /** The same with the count of all of them, as most lists answer. */
  counted<T>(rows: readonly T[]): { count: number; data: T[] } {
    return { count: rows.length, data: this.page(rows) };
  }
}

/** Tokens are derived, so that a login outlives a restart of the tenant; a changed password ends them. */
export function tokenOf(account: Account): string {
  return Buffer.from(`${account.flag}.${account.login}.${account.managerId}.${account.round}`).toString('hex');
}

/** An operation returns the reply's `Content`, or refuses. */
export type Operation = (call: Call) => unknown;
export type Operations = Record<string, Operation>;
