import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  type Answer,
  type Done,
  IN_DOUBT_TEXT,
  MISSING_TEXT,
  NO_REPLY_TEXT,
  REFUSED_TEXT,
  SLOW_TEXT,
  UNHEARD_TEXT,
} from '../answer';
import { user } from '../context/account';
import { flags } from '../context/flags';
import { type Question, setFeedback } from '../feedback';
import { StorageUtils } from '../storage/storage';
import { latest } from './latest';
import { beforehand, lookFirst } from './lookFirst';
import { ListStatus, type PageAnswer, pagedList } from './pagedList';
import { rowActions } from './rowActions';
import { tabbedLists } from './tabbedLists';
import { forThisLogin } from './thisLogin';
import { sendOnce, writeAction } from './write';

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

describe('rowActions', () => {
  beforeAll(() => void vi.stubGlobal('requestAnimationFrame', () => {}));
  afterAll(() => void vi.unstubAllGlobals());

  it('takes a changed row once it has come anew, and reads it again when it is pressed before', () => {
    const send = vi.fn((_row: object, end: Done<unknown>) => end(true, ''));
    const renew = vi.fn();
    const actions = rowActions({ flows: { send }, changed() {}, refresh() {}, renew });
    const row = { Id: 1 };
    actions.run('send', row);
    actions.run('send', row);
    expect([send.mock.calls.length, renew.mock.calls]).toEqual([1, [[row]]]);
    actions.run('send', { ...row });
    expect(send).toHaveBeenCalledTimes(2);
  });

  it('runs no second action of a row that has come anew meanwhile', () => {
    const send = vi.fn();
    const actions = rowActions({ flows: { send }, changed() {}, refresh() {} });
    for (const row of [{ Id: 1 }, { Id: 1 }, { id: 2 }, { id: 2 }]) actions.run('send', row);
    expect(send).toHaveBeenCalledTimes(2);
  });

  it.each([
    [UNHEARD_TEXT, true],
    [NO_REPLY_TEXT, false],
  ])('rests only where something may have been sent: "%s"', (why, rests) => {
    vi.useFakeTimers();
    const send = vi.fn((_row: object, end: Done<unknown>) => end(false, why));
    const actions = rowActions({ flows: { send }, changed() {}, refresh() {} });
    const row = {};
    actions.run('send', row);
    expect(actions.isBusy(row)).toBe(rests);
    // It can't be read again: that is what the next press does.
    vi.advanceTimersByTime(4000);
    expect(actions.isBusy(row)).toBe(false);
    actions.run('send', row);
    expect(send).toHaveBeenCalledTimes(rests ? 1 : 2);
    vi.useRealTimers();
  });

  it('draws the page no second time before the one that an action opens at once', () => {
    vi.useFakeTimers();
    const changed = vi.fn();
    const actions = rowActions({
      flows: { open: (_row: object, end: Done<unknown>) => end(false, '') },
      changed,
      refresh() {},
    });
    actions.run('open', {});
    vi.runAllTimers();
    expect(changed).toHaveBeenCalledTimes(1);
    vi.useRealTimers();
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

describe('sendOnce', () => {
  const [error, message] = [vi.fn(), vi.fn()];
  setFeedback({ error, message });

  it.each([
    ['库存不足', '保存失败', '库存不足'],
    [REFUSED_TEXT, '保存失败', '保存失败'],
    [REFUSED_TEXT, '', REFUSED_TEXT],
    ['', '', undefined],
  ])('says why it was refused: "%s", "%s"', (answer, failure, said) => {
    error.mockClear();
    sendOnce(writeAction(), (done) => done(false, answer), { failure });
    expect(error.mock.calls[0]?.[0]).toBe(said);
  });

  it.each([UNHEARD_TEXT, IN_DOUBT_TEXT])('calls no failure what has no reply: "%s"', (answer) => {
    error.mockClear();
    sendOnce(writeAction(), (done) => done(false, answer), { failure: '保存失败' });
    expect([error.mock.calls, message.mock.lastCall?.[0]]).toEqual([[], answer]);
  });

  it('takes writes again once another login has begun meanwhile', () => {
    const action = writeAction();
    let reply: Done<unknown> = () => {};
    const send = (done: Done<unknown>) => {
      reply = forThisLogin(done);
    };
    sendOnce(action, send);
    flags.loginCount += 1;
    reply(true, null);
    expect(action.busy).toBe(false);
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

  it('reads again what is here page by page, each in its place', () => {
    const answers: PageAnswer<string>[] = [];
    const list = pagedList<string, null>({
      query: null,
      pageSize: 2,
      load: (_query, _page, _size, answer) => answers.push(answer),
      changed: () => {},
    });
    const reply = (...rows: string[]) => answers.shift()?.(true, { rows, total: 7 });
    list.refresh();
    reply('a', 'b');
    for (const rows of [
      ['c', 'd'],
      ['e', 'f'],
    ]) {
      list.more();
      reply(...rows);
    }
    list.refresh();
    // One has come, and "c" has gone.
    reply('new', 'a');
    expect(list.state.rows).toEqual(['new', 'a', 'c', 'd', 'e', 'f']);
    reply('b', 'd');
    expect(list.state.rows).toEqual(['new', 'a', 'b', 'd', 'e', 'f']);
    answers.shift()?.(false, '加载失败');
    expect(list.state.rows).toHaveLength(6);
    // 点击重新加载
    list.more();
    reply('new', 'a');
    reply('b', 'd');
    reply('e', 'f');
    list.more();
    reply('g');
    expect(list.state.rows).toEqual(['new', 'a', 'b', 'd', 'e', 'f', 'g']);
    list.loadPage(true);
    reply('new', 'a');
    expect([list.state.rows, answers]).toEqual([['new', 'a'], []]);
  });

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
    // A closed list waits for nothing, and nobody for it.
    list.refresh('late', () => results.push('late'));
    list.close();
    expect([list.state.refreshStatus, results.at(-1)]).toEqual([ListStatus.none, 'late']);
  });

  it('reads one page again without losing the others', () => {
    const rows = [1, 2, 3].map((Id) => ({ Id, likes: 0 }));
    const asked: number[] = [];
    let isOffline = false;
    const list = pagedList<{ Id: number; likes: number }, string>({
      query: '',
      pageSize: 2,
      load: (_query, page, size, answer) => {
        if (isOffline) return answer(false, '网络未连接');
        asked.push(page);
        answer(true, { rows: rows.slice((page - 1) * size, page * size).map((row) => ({ ...row })), total: 3 });
      },
      changed: () => {},
    });
    list.refresh();
    list.more();
    rows[2].likes = 1;
    list.renew(list.state.rows[2], 'Id');
    expect(asked).toEqual([1, 2, 2]);
    expect(list.state.rows.map(({ likes }) => likes)).toEqual([0, 0, 1]);

    // What was paid may have left the list.
    rows.pop();
    list.renew(list.state.rows[2], 'Id', () => list.refresh());
    expect(list.state.rows.map(({ Id }) => Id)).toEqual([1, 2]);

    // The server's lists are late with what was just saved.
    vi.useFakeTimers();
    writeAction().run((over) => over(true));
    const [unliked] = list.state.rows;
    list.edit((all) => all.map((row) => (row === unliked ? { ...row, likes: 2 } : row)));
    list.renew(unliked, 'Id');
    rows[0].likes = 2;
    vi.runAllTimers();
    expect(list.state.rows[0].likes).toBe(2);
    vi.useRealTimers();

    // Nothing says any more that the list could not be read.
    isOffline = true;
    list.refresh();
    isOffline = false;
    list.renew(list.state.rows[0], 'Id');
    expect(list.state).toMatchObject({ message: '', refreshStatus: ListStatus.more });
  });

  it('looks once more where a list seems to lack what was just saved', () => {
    vi.useFakeTimers();
    let rows = ['a'];
    let reads = 0;
    const list = pagedList<string, null>({
      query: null,
      load(_, _page, _size, answer) {
        reads += 1;
        answer(true, { rows: [...rows] });
      },
      changed: () => {},
    });
    list.refresh();
    const save = (end: () => void) => {
      writeAction().run((over) => over(true));
      list.refresh();
      end();
      vi.runAllTimers();
    };
    save(() => (rows = ['b', 'a']));
    expect([list.state.rows, reads]).toEqual([['b', 'a'], 4]);
    // A list that shows it at once is read no more often than before.
    rows = ['c', 'b', 'a'];
    save(() => {});
    expect(reads).toBe(5);
    // What was saved just before the second look came too late for the first one.
    save(() => {
      rows = ['d', 'c', 'b', 'a'];
      writeAction().run((over) => over(true));
      list.refresh();
      rows = ['e', 'd', 'c', 'b', 'a'];
    });
    expect(list.state.rows).toEqual(rows);
    vi.useRealTimers();
  });

  it('skips nothing after rows were deleted', () => {
    const rows = ['a', 'b', 'c', 'd', 'e'];
    const list = pagedList<string, null>({
      query: null,
      pageSize: 2,
      load: (_, page, size, answer) =>
        answer(true, { rows: rows.slice((page - 1) * size, page * size), total: rows.length }),
      changed: () => {},
    });
    const remove = (row: string) => {
      rows.splice(rows.indexOf(row), 1);
      list.edit((shown) => shown.filter((one) => one !== row));
    };
    list.refresh();
    remove('a');
    list.more();
    expect(list.state.rows).toEqual(['b', 'c']);
    remove('b');
    remove('c');
    list.more();
    expect(list.state).toMatchObject({ rows: ['d', 'e'], refreshStatus: ListStatus.end });
  });

  it('ends where a server that tells no total repeats its last page', () => {
    const asked: number[] = [];
    const list = pagedList<string, null>({
      query: null,
      pageSize: 2,
      load(_, page, _size, answer) {
        asked.push(page);
        answer(true, { rows: ['a', 'b'] });
      },
      changed: () => {},
    });
    list.refresh();
    list.more();
    list.more();
    expect([asked, list.state.rows]).toEqual([
      [1, 2],
      ['a', 'b'],
    ]);
  });

  it('shows an empty list as empty, also after the last row was deleted', () => {
    const { list, reply } = make(1);
    list.refresh();
    reply(0);
    list.edit(() => []);
    expect(list.state).toMatchObject({ refreshStatus: ListStatus.empty, total: 0 });
  });

  it('shows rows once that new ones have moved to the next page, and reads them again where they are', () => {
    const server = [9, 8, 7, 6, 5, 4, 3, 2, 1].map((Id) => ({ Id, likes: 0 }));
    const asked: number[] = [];
    const list = pagedList<{ Id: number; likes: number }, null>({
      query: null,
      pageSize: 2,
      load: (_, page, size, answer) => {
        asked.push(page);
        answer(true, { rows: server.slice((page - 1) * size, page * size), total: server.length });
      },
      changed: () => {},
    });
    const ids = () => list.state.rows.map(({ Id }) => Id);
    list.refresh();
    server.unshift({ Id: 10, likes: 0 });
    server[2] = { Id: 8, likes: 1 };
    list.more();
    expect(ids()).toEqual([9, 8, 7]);
    // A whole page of them is passed over.
    server.unshift({ Id: 12, likes: 0 }, { Id: 11, likes: 0 });
    list.more();
    expect(ids()).toEqual([9, 8, 7, 6, 5]);
    list.renew({ Id: 5 }, 'Id');
    expect(asked).toEqual([1, 2, 3, 4, 4]);
  });
});

describe('lookFirst', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());
  /** What isn't there is looked for again. */
  const later = async <T>(answer: Promise<T>) => {
    await vi.advanceTimersByTimeAsync(2000);
    return answer;
  };

  it('sends again only what is not there, and what was answered can be written once more', async () => {
    const rows: string[] = [];
    const sent: string[] = [];
    const page = () =>
      lookFirst<{ count: number }, string>({
        name: 'row',
        find: ({ count }, done) => done(true, rows[count] ?? null),
      });
    const write = (on: ReturnType<typeof page>, row: string, send: (done: Done<string>) => void) =>
      new Promise((resolve) => {
        const begin = (done: Done<string>) => {
          sent.push(row);
          send(done);
        };
        on.write({ count: rows.length }, begin, (_, answer) => resolve(answer));
      });
    const lose = (done: Done<string>) => done(false, NO_REPLY_TEXT);

    const first = page();
    expect(await later(write(first, 'a', lose))).toBe(MISSING_TEXT);
    expect(await write(first, 'b', (done) => done(false, 'refused'))).toBe('refused');
    expect(await later(write(first, 'c', lose))).toBe(MISSING_TEXT);
    rows.push('c');
    expect(await write(first, 'd', lose)).toBe('c');

    // Whoever presses meanwhile on another page means the same; once it is answered, another one.
    const answers: ((...answer: Answer<string>) => void)[] = [];
    const wait = (done: Done<string>) => void answers.push(done);
    const pressed = write(first, 'e', wait);
    await vi.waitFor(() => expect(answers).toHaveLength(1));
    const again = write(page(), 'e', wait);
    rows.push('e');
    answers[0](true, 'e');
    expect(await Promise.all([pressed, again])).toEqual(['e', 'e']);
    expect(await write(page(), 'e', (done) => done(true, 'e'))).toBe('e');
    expect(sent).toEqual(['a', 'b', 'c', 'e', 'e']);
  });

  it('sends nothing in the name of who has logged in while it was looked for', async () => {
    const looks: Done<string | null>[] = [];
    const send = vi.fn((done: Done<string>) => done(false, NO_REPLY_TEXT));
    const answer = vi.fn();
    const report = lookFirst<object, string>({ name: 'report', find: (_, found) => void looks.push(found) });
    report.write({}, send, answer);
    for (const look of [0, 1]) {
      await vi.waitFor(() => expect(looks).toHaveLength(look + 1));
      looks[look](true, null);
      await vi.advanceTimersByTimeAsync(2000);
    }
    report.write({}, send, answer);
    await vi.waitFor(() => expect(looks).toHaveLength(3));
    flags.loginCount += 1;
    looks[2](true, null);
    await vi.advanceTimersByTimeAsync(0);
    expect([send.mock.calls.length, answer.mock.lastCall]).toEqual([1, [false, '']]);
  });

  it('waits for what the server may still do, whatever else is written meanwhile', async () => {
    const sent: number[][] = [];
    let isBusy = false;
    const order = (goods: number[], isLost: boolean) =>
      new Promise((resolve) =>
        lookFirst<object, string>({
          name: 'slow',
          what: () => goods,
          takes: 60_000,
          find: (_, done) => (isBusy ? done(false, '系统繁忙') : done(true, null)),
        }).write(
          {},
          (done) => {
            sent.push(goods);
            if (isLost) done(false, NO_REPLY_TEXT);
            else done(true, 'placed');
          },
          (_, answer) => resolve(answer),
        ),
      );
    expect(await later(order([1, 2], true))).toBe(SLOW_TEXT);
    // However many goods it has: what the phone has no room for would be sent again.
    expect((await StorageUtils.getAsyncKeys()).filter((key) => key.includes('slow'))).toHaveLength(1);
    expect(await order([3], false)).toBe('placed');
    // Nobody else who uses the phone waits for it.
    user.fkId += 1;
    expect(await order([2], false)).toBe('placed');
    user.fkId -= 1;
    // Who orders the same for his colleague does.
    user.userName = '13800002047';
    expect(await order([2], false)).toBe(SLOW_TEXT);
    user.userName = '';
    vi.advanceTimersByTime(50_000);
    for (isBusy of [true, false]) expect(await order([2, 3], false)).toBe(SLOW_TEXT);
    vi.advanceTimersByTime(10_000);
    expect(await order([2, 3], false)).toBe('placed');
    expect(sent).toEqual([[1, 2], [3], [2], [2, 3]]);
  });

  it('sends again what the server was late with only once it can no longer arrive', async () => {
    const send = vi.fn((done: Done<string>) => void setTimeout(() => done(false, NO_REPLY_TEXT), 30_000));
    const press = () =>
      new Promise((resolve) =>
        lookFirst<object, string>({ name: 'late', find: (_, done) => done(true, null) }).write({}, send, (_, answer) =>
          resolve(answer),
        ),
      );
    const first = press();
    await vi.advanceTimersByTimeAsync(32_000);
    expect([await first, await press()]).toEqual([IN_DOUBT_TEXT, IN_DOUBT_TEXT]);
    await vi.advanceTimersByTimeAsync(20_000);
    void press();
    await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));
  });

  it('looks for each of several in doubt before the same goods are sent once more', async () => {
    const placed: string[] = [];
    const send = vi.fn((done: Done<string>) => done(false, NO_REPLY_TEXT));
    const order = (goods: string) =>
      new Promise((resolve) =>
        lookFirst<{ goods: string }, string>({
          name: 'several',
          what: () => [...goods],
          find: (trace, done) => done(true, placed.find((one) => one === trace.goods) ?? null),
        }).write({ goods }, send, (_, answer) => resolve(answer)),
      );
    for (const goods of ['a', 'b']) expect(await later(order(goods))).toBe(MISSING_TEXT);
    placed.push('b');
    expect(await order('ab')).toBe('b');
    expect(send).toHaveBeenCalledTimes(2);
  });

  it.each<[string, Answer<string>]>([
    ['lost', [false, NO_REPLY_TEXT]],
    ['heard', [true, 'row']],
  ])(
    'finds what a list has only a second later, for who presses again as well: its answer is %s',
    async (_name, answer) => {
      const rows: string[] = [];
      const send = vi.fn((done: Done<string>) => {
        setTimeout(() => done(...answer), 100);
        setTimeout(() => rows.push('row'), 1100);
      });
      const press = () =>
        new Promise((resolve) =>
          lookFirst<object, string>({ name: 'behind', find: (_, done) => done(true, rows[0] ?? null) }).write(
            {},
            send,
            (_, told) => resolve(told),
          ),
        );
      const pressed = press();
      await vi.advanceTimersByTimeAsync(50);
      const again = press();
      await vi.advanceTimersByTimeAsync(2500);
      expect(await Promise.all([pressed, again])).toEqual(['row', 'row']);
      expect(send).toHaveBeenCalledOnce();
    },
  );

  it('leaves it to whoever may not read what is there whether to send again', async () => {
    const press = vi.fn<(buttons: Question['buttons']) => void>();
    setFeedback({ ask: ({ buttons }) => press(buttons) });
    const send = vi.fn((done: Done<string>) => done(false, NO_REPLY_TEXT));
    const write = (told: Done<string>) =>
      beforehand<object>(
        (done) => done(false, '没有权限'),
        (known) => lookFirst<object, string>({ name: 'hidden', find: () => {} }).write(known, send, told),
        told,
      );
    expect(await new Promise((resolve) => write((...answer) => resolve(answer)))).toEqual([false, IN_DOUBT_TEXT]);
    for (const [at, button] of [1, 0].entries()) {
      const told = vi.fn();
      press.mockImplementationOnce((buttons) => buttons?.[button].press?.());
      write(told);
      await vi.waitFor(() => expect(told).toHaveBeenCalledWith(false, at ? IN_DOUBT_TEXT : ''));
      expect(send).toHaveBeenCalledTimes(at + 1);
    }
  });
});

it('after a reload nothing is sent twice that may still be on its way', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.doMock('../storage/storage', () => ({ StorageUtils }));
  const sent: string[] = [];
  const write = async (row: string, isKnown = false) => {
    vi.resetModules();
    const reloaded = await import('./lookFirst');
    const page = reloaded.lookFirst<object, string>({
      name: 'reloaded',
      find: (_, done) => done(true, null),
    });
    return new Promise((resolve) => {
      page.write(
        {},
        (_, learn) => {
          if (isKnown) learn({});
          resolve(sent.push(row));
        },
        (_, text) => resolve(text),
      );
    });
  };
  expect(await write('a')).toBe(1);
  expect(await write('b')).toBe(IN_DOUBT_TEXT);
  vi.advanceTimersByTime(20_000);
  expect(await write('c', true)).toBe(2);
  // The server knows of that one: the next may go.
  expect(await write('d')).toBe(3);
  vi.useRealTimers();
});

describe('tabbedLists', () => {
  it('keeps the rows of each tab, and reloads what a write or a search has made old', () => {
    const asked: string[] = [];
    const lists = tabbedLists<string, string, string>({
      tab: 'all',
      query: '',
      pageSize: 1,
      load: (tab, query, page, _size, answer) => {
        asked.push(`${tab}:${query}:${page}`);
        answer(true, { rows: [`${tab}${page}`], total: 3 });
      },
      changed: () => {},
    });
    lists.show('all');
    lists.loadPage(false);
    lists.show('open');
    lists.search('tea');
    lists.show('all');
    expect(asked).toEqual(['all::1', 'all::2', 'open::1', 'open:tea:1', 'all:tea:1']);
    lists.show('open');
    expect(asked).toHaveLength(5);
    lists.refresh();
    lists.show('all');
    expect(asked.slice(5)).toEqual(['open:tea:1', 'all:tea:1']);
    lists.loadPage(false);
    // What is far down is read again with it, unless the list is pulled down from its top.
    lists.refresh();
    lists.loadPage(true);
    expect(asked.slice(7)).toEqual(['all:tea:2', 'all:tea:1', 'all:tea:2', 'all:tea:1']);
  });

  it('leaves a long tab as it is when the phone wakes, and reads the others anew when they are shown', () => {
    const asked: string[] = [];
    const lists = tabbedLists<string, null, string>({
      tab: 'open',
      query: null,
      pageSize: 1,
      load: (tab, _query, page, _size, answer) => {
        asked.push(`${tab}${page}`);
        answer(true, { rows: [`${tab}${page}`], total: 20 });
      },
      changed: () => {},
    });
    lists.show('open');
    lists.show('all');
    for (let page = 2; page < 12; page += 1) lists.loadPage(false);
    asked.splice(0);
    lists.wake();
    expect(asked).toEqual([]);
    // After a write it is read to its end: whoever is down there stays at his row.
    lists.refresh();
    expect(asked).toHaveLength(11);
    expect(lists.state.rows.at(-1)).toBe('all11');
    asked.splice(0);
    lists.show('open');
    lists.wake();
    expect(asked).toEqual(['open1', 'open1']);
  });

  it('lets go what was ticked with the first page that comes anew, not with the last', () => {
    const answers: PageAnswer<string>[] = [];
    const renewed = vi.fn();
    const lists = tabbedLists<string, null, string>({
      tab: 'all',
      query: null,
      pageSize: 1,
      renewed,
      load: (_tab, _query, _page, _size, answer) => answers.push(answer),
      changed: () => {},
    });
    const reply = (row: string) => answers.shift()?.(true, { rows: [row], total: 3 });
    lists.show('all');
    reply('a');
    lists.loadPage(false);
    reply('b');
    lists.refresh();
    reply('a');
    expect([renewed.mock.calls.length, answers.length]).toEqual([2, 1]);
    reply('b');
    expect(renewed).toHaveBeenCalledTimes(2);
  });
});
