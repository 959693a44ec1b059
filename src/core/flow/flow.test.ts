import { describe, expect, it } from 'vitest';
import { latest } from './latest';
import { ListStatus, type PageAnswer, pagedList } from './pagedList';
import { writeAction } from './write';

describe('latest', () => {
  it('drops the reply to a superseded question and all of them after a cancel', () => {
    const got: string[] = [];
    const only = latest();
    const first = only((text: string) => got.push(text));
    const second = only((text: string) => got.push(text));
    second('new');
    first('old');
    const third = only((text: string) => got.push(text));
    only.cancel();
    third('gone');
    expect(got).toEqual(['new']);
  });
});

describe('writeAction', () => {
  it('sends once however often it is pressed, again after a failure, never after a success', () => {
    const running: boolean[] = [];
    const ends: ((finished: boolean) => void)[] = [];
    const action = writeAction((on) => running.push(on));
    const press = () => action.run((end) => ends.push(end));
    expect([press(), press()]).toEqual([true, false]);
    ends[0](false);
    expect([press(), press()]).toEqual([true, false]);
    ends[0](true);
    expect(action.busy).toBe(true);
    ends[1](true);
    expect(press()).toBe(false);
    action.reset();
    expect(press()).toBe(true);
    expect(running).toEqual([true, false, true, false, true]);
  });
});

describe('pagedList', () => {
  const make = (total: number) => {
    const asked: { query: string; page: number; answer: PageAnswer<string> }[] = [];
    const list = pagedList<string, string>({
      query: 'a',
      pageSize: 2,
      load: (query, page, _size, answer) => asked.push({ query, page, answer }),
      changed: () => {},
    });
    const reply = (at: number) => {
      const { query, page, answer } = asked[at];
      const rows = [1, 2].map((n) => `${query}${(page - 1) * 2 + n}`).filter((_, n) => (page - 1) * 2 + n < total);
      answer(true, { rows, total });
    };
    return { asked, list, reply };
  };

  it('pages to the end, and a failed page is asked for again', () => {
    const { asked, list, reply } = make(3);
    const results: number[] = [];
    list.refresh();
    expect(list.state.refreshStatus).toBe(ListStatus.loading);
    reply(0);
    expect(list.state.refreshStatus).toBe(ListStatus.more);
    list.more((done) => results.push(done.refreshStatus));
    asked[1].answer(false, 'no network');
    expect(list.state).toMatchObject({ rows: ['a1', 'a2'], message: 'no network' });
    list.more((done) => results.push(done.refreshStatus));
    reply(2);
    expect(asked.map((a) => a.page)).toEqual([1, 2, 2]);
    expect(list.state.rows).toEqual(['a1', 'a2', 'a3']);
    list.more((done) => results.push(done.refreshStatus));
    expect(asked).toHaveLength(3);
    expect(results).toEqual([ListStatus.failed, ListStatus.end, ListStatus.end]);
  });

  it('drops the reply of an older query and answers everybody with the newer one', () => {
    const { list, reply } = make(2);
    const results: string[] = [];
    list.refresh('old', () => results.push('old'));
    list.refresh('new', () => results.push('new'));
    list.more(() => results.push('more'));
    reply(0);
    expect(list.state.rows).toEqual([]);
    reply(1);
    reply(1);
    expect(list.state.rows).toEqual(['new1', 'new2']);
    expect(results).toEqual(['old', 'new', 'more']);
  });

  it('shows an empty list as empty, also after the last row was deleted', () => {
    const { list, reply } = make(1);
    list.refresh();
    reply(0);
    list.edit(() => []);
    expect(list.state).toMatchObject({ refreshStatus: ListStatus.empty, total: 0 });
  });
});
