import { type ListDone, ListStatus, type PageAnswer, type PagedList } from '@/core/flow/pagedList';
import { toFloat } from '@/core/utils/numbers';

export interface Due {
  amount: number;
  points: number;
  /** Points that pay a part of the amount. */
  deducted?: number;
}

const NOTHING: Due = { amount: 0, points: 0 };

/**
 * What is chosen to be paid together. Each id stays with what was last loaded for it, also while no row shows it, so
 * that the total is the sum of exactly what is sent.
 */
export class ChosenDues<T> {
  private chosen = new Map<number, Due>();
  /** More is being loaded to be chosen with the rest. */
  isLoading = false;

  /** `read`: a row's id and what it costs; without a due it can't be chosen. `isSingle`: only one at a time. */
  constructor(
    private read: (row: T) => { id: number; due?: Partial<Due> },
    readonly isSingle = false,
  ) {}

  /** What a row costs; nothing where it can't be chosen. */
  dueOf(row: T): [id: number, due: Due | undefined] {
    const { id, due } = this.read(row);
    if (id <= 0 || !due) return [id, undefined];
    const points = (value?: number) => Math.max(0, toFloat(value, 0));
    return [
      id,
      {
        amount: Math.max(0, toFloat(due.amount)),
        points: points(due.points),
        deducted: points(due.deducted) || undefined,
      },
    ];
  }

  has = (row: T): boolean => this.chosen.has(this.read(row).id);

  toggle(row: T): void {
    const [id, due] = this.dueOf(row);
    if (this.chosen.delete(id) || !due) return;
    if (this.isSingle) this.chosen.clear();
    this.chosen.set(id, due);
  }

  private open = (rows: readonly T[]) => rows.filter((row) => this.dueOf(row)[1]);

  /** Whether all of these rows are chosen that can be. */
  hasAll(rows: readonly T[]): boolean {
    const open = this.open(rows);
    return open.length > 0 && open.every(this.has);
  }

  toggleAll(rows: readonly T[]): void {
    const isOff = this.hasAll(rows);
    for (const row of this.open(rows)) if (this.has(row) === isOff) this.toggle(row);
  }

  /** Whether a list is chosen to its end. */
  hasList = (list: PagedList<T, string | null>): boolean => list.isComplete && this.hasAll(list.state.rows);

  /** Chooses a list to its end, also what has still to be loaded, or nothing of it. */
  toggleList(list: PagedList<T, string | null>, changed: () => void): void {
    const { query } = list;
    const isOff = this.hasList(list);
    const choose = (from: number) => {
      const { rows } = list.state;
      const fresh = rows.slice(from);
      if (this.hasAll(fresh) === isOff) this.toggleAll(fresh);
      this.isLoading = !list.isComplete;
      changed();
      if (!this.isLoading) return;
      list.more(({ success }) => {
        if (success && list.query === query) return choose(rows.length);
        this.isLoading = false;
        changed();
      });
    };
    choose(0);
  }

  /** Rows were loaded anew. `isWhole`: they are all there are, so that what is not among them is gone. */
  renew(rows: readonly T[], isWhole = false): void {
    const now = new Map(rows.map((row) => this.dueOf(row)));
    for (const id of this.ids) {
      const due = now.get(id);
      if (due) this.chosen.set(id, due);
      else if (isWhole || now.has(id)) this.chosen.delete(id);
    }
  }

  /** They were refused together: the list is read again as far as they reach, and what it no longer shows is let go. */
  doubt(list: PagedList<T, string | null>, changed: () => void): void {
    const look = ({ success, refreshStatus }: ListDone) => {
      const shown = new Set(list.state.rows.map((row) => this.read(row).id));
      const missing = this.ids.filter((id) => !shown.has(id));
      if (!success || !missing.length) return;
      if (refreshStatus === ListStatus.more) return list.more(look);
      // A search shows only some.
      if (!list.query) this.drop(missing);
      changed();
    };
    list.refresh(undefined, look);
  }

  /** Wraps the answer to a page of the list. `isFirst`: of the first one, with nothing searched for. */
  renewing(answer: PageAnswer<T>, isFirst: boolean): PageAnswer<T> {
    return (...page) => {
      if (page[0]) {
        const { rows, total } = page[1];
        this.renew(rows, isFirst && total !== undefined && total <= rows.length);
      }
      answer(...page);
    };
  }

  /** The server has taken these. */
  drop(ids: readonly number[]): void {
    for (const id of ids) this.chosen.delete(id);
  }

  get ids(): number[] {
    return [...this.chosen.keys()].sort((a, b) => a - b);
  }

  get total(): Due {
    return [...this.chosen.values()].reduce(
      (sum, due) => ({
        amount: toFloat(sum.amount + due.amount),
        points: sum.points + due.points,
        deducted: (sum.deducted ?? 0) + (due.deducted ?? 0) || undefined,
      }),
      NOTHING,
    );
  }
}
