import { Component } from 'react';
import type { Done } from '@/core/answer';
import type { CoreConfig } from '@/core/context/wholesale';
import { type Command, onCommander } from '@/core/events';
import { type Latest, latest } from '@/core/flow/latest';
import { type PagedList, type PagedListOptions, pagedList } from '@/core/flow/pagedList';
import { type TabbedLists, type TabbedListsOptions, tabbedLists } from '@/core/flow/tabbedLists';
import { type WriteAction, writeAction } from '@/core/flow/write';
import { Setting } from '@/core/site/settings';

/** A component that asks, lists or writes: what it has begun redraws it and ends with it. Pages are such parts too. */
export class Part<P = object, S = object> extends Component<P, S> {
  /** False once it has gone: replies that arrive later change nothing. */
  protected alive = true;
  /** Run when it goes. */
  protected ends: (() => void)[] = [];
  protected paged: { refresh(): void; wake(): void; readonly isMissing: boolean }[] = [];
  private questions = new Map<string, Latest>();

  override componentWillUnmount(): void {
    this.alive = false;
    for (const guard of this.questions.values()) guard.cancel();
    for (const end of this.ends) end();
  }

  /** For what it shows and does not keep in its state. */
  protected redraw = (): void => {
    if (this.alive) this.setState({});
  };

  /**
   * Wraps the handler of a reply: it runs only while the part is there, and only for the latest question of that name
   * (the last tab, filter, period or customer).
   */
  protected latest<T>(question: string, done: Done<T>): Done<T>;
  protected latest<A extends unknown[]>(question: string, done: (...args: A) => void): (...args: A) => void;
  protected latest<A extends unknown[]>(question: string, done: (...args: A) => void): (...args: A) => void {
    const guard = this.questions.get(question) ?? latest();
    this.questions.set(question, guard);
    return guard(done);
  }

  /** A paged list that redraws the part and ends with it. */
  protected pagedList<T, Q>(options: Omit<PagedListOptions<T, Q>, 'changed'>): PagedList<T, Q> {
    const list = pagedList({ ...options, changed: this.redraw });
    this.ends.push(list.close);
    this.paged.push(list);
    return list;
  }

  /** Paged lists under tabs, each with rows, page and query of its own. */
  protected tabbedLists<T, Q, K>(options: Omit<TabbedListsOptions<T, Q, K>, 'changed'>): TabbedLists<T, Q, K> {
    const lists = tabbedLists({ ...options, changed: this.redraw });
    this.ends.push(lists.close);
    this.paged.push(lists);
    // Others may have taken a document on since it was listed: who comes back from its page reads here what stood there.
    const follow = ([name, told]: Command) => {
      if (name !== 'document_read') return;
      // A place in a group buy names its order's number, too, and has a status of its own.
      const isIt = ({ Id, OddNumber }: Record<string, unknown>) => Id === told.Id && OddNumber === told.OddNumber;
      const row = (lists.state.rows as (T & Record<string, unknown>)[]).find(isIt);
      // Not the whole list: whoever has scrolled far would lose his place.
      if (row && Object.entries(told).some(([field, now]) => row[field] !== now)) lists.renew(row, 'Id' as keyof T);
    };
    this.ends.push(onCommander(follow));
    return lists;
  }

  /** A write that happens once; the part is redrawn when it begins and ends. */
  protected writeAction(): WriteAction {
    return writeAction(this.redraw);
  }

  /** Takes a step once the site's settings are there, by itself draws itself again; `anew` asks the server for them. */
  protected withSettings(step: (site: CoreConfig, ok: boolean) => void = this.redraw, anew = false): void {
    Setting.Wholesale.loadConfig((site, ok) => this.alive && step(site, ok), { anew });
  }
}
