import { passProfiles } from './account/profileOperations.ts';
import { Call } from './call.ts';
import { passDistributors } from './distribution/distributors.ts';
import { placeOrders } from './orders/orderOperations.ts';
import { Repeats } from './repeats.ts';
import { receiveRecycled } from './returns/returnOperations.ts';
import { createState, type State } from './state.ts';
import { receivePurchases } from './stock/purchases.ts';

export interface Fault {
  /** The operation without "ketu.", or the path of another request such as "/upload". */
  operation: string;
  kind: 'delay' | 'drop' | 'refuse' | 'garble';
  /** A delay without it lasts until `/test/release`. */
  ms?: number;
  message?: string;
  code?: string;
  /** How many replies it spoils; without it all until the next reset. */
  times?: number;
}

export interface Logged {
  operation: string;
  fields: Record<string, string>;
}

const SECRET = /pass|pwd|token|secret|sign$|code$/i;

/** What tests steer and ask: the records' scenario, spoiled replies, and what was called. */
export class Control {
  state: State = createState();
  faults: Fault[] = [];
  /** What the delayed replies wait for. */
  waiting: (() => void)[] = [];
  log: Logged[] = [];
  unknown = new Set<string>();
  repeats = new Repeats();

  reset(scenario?: string): void {
    this.state = createState(scenario);
    this.faults = [];
    this.waiting = [];
    this.log = [];
    this.unknown.clear();
    this.repeats = new Repeats();
  }

  note(operation: string, fields: Record<string, string>): void {
    const shown = Object.entries(fields).map(([name, value]) => [name, SECRET.test(name) ? '…' : value]);
    this.log.push({ operation, fields: Object.fromEntries(shown) });
    if (this.log.length > 2000) this.log.shift();
  }

  /** The fault that strikes this call, counted. What a delay has held back meets no other delay. */
  strike(operation: string, isHeld = false): Fault | undefined {
    const fault = this.faults.find(
      (one) => one.operation.toLowerCase() === operation.toLowerCase() && !(isHeld && one.kind === 'delay'),
    );
    if (fault?.times && --fault.times === 0) this.faults.splice(this.faults.indexOf(fault), 1);
    return fault;
  }

  /** Answers a request below `/test/`; nothing when there is no such thing. */
  answer(path: string, data: Record<string, unknown>): unknown {
    if (path === '/test/unknown') return [...this.unknown];
    if (path === '/test/log') return this.log;
    if (path === '/test/accounts') return this.state.accounts;
    if (path === '/test/reset') {
      this.reset(data.scenario ? String(data.scenario) : undefined);
      this.state.mustLogin = data.mustLogin === true;
      return { scenario: this.state.scenario };
    }
    // The wholesaler's office at work: what was ordered is placed, what was bought or taken back lies in its depot, new
    // stores may come in.
    if (path === '/test/office') {
      const call = new Call({}, this.state);
      placeOrders(call);
      receivePurchases(call);
      receiveRecycled(call);
      passProfiles(call);
      passDistributors(call);
      return { received: true };
    }
    if (path === '/test/fault') {
      this.faults.push(data as unknown as Fault);
      return { faults: this.faults };
    }
    if (path === '/test/release') {
      this.faults = this.faults.filter(({ kind, ms }) => kind !== 'delay' || ms);
      for (const go of this.waiting.splice(0)) go();
      return { released: true };
    }
    return undefined;
  }
}
