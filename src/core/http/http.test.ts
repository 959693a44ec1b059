import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { NO_REPLY_TEXT, REFUSED_TEXT, UNHEARD_TEXT, UNSENT_TEXT } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { flags } from '../context/flags';
import { dns } from '../context/site';
import { setFeedback } from '../feedback';
import { withoutSecrets } from './debug';
import { call, callRecord, HttpUtils, onLoginEnded } from './http';
import { Md5Utils } from './md5';

const sent: { url: string; init: RequestInit }[] = [];
let answer: () => Promise<Response>;

const reply = (content: unknown, status = 200) =>
  new Response(typeof content === 'string' ? content : JSON.stringify(content), { status });

beforeEach(() => {
  sent.length = 0;
  vi.stubGlobal('fetch', (url: string, init: RequestInit) => {
    sent.push({ url, init });
    return answer();
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const ask = (data: object = {}) =>
  new Promise<[boolean, unknown]>((resolve) => call('order.cart.count', data, (ok, got) => resolve([ok, got])));

describe('call', () => {
  it('completes the fields in order, signs them and leaves the caller`s record as it was', async () => {
    answer = async () => reply({ Success: true, Content: 3 });
    const data = { Keyword: 'a 中', Empty: '', pageIndex: 1 };
    expect(await ask(data)).toEqual([true, 3]);
    const body = String(sent[0].init.body);
    expect(body).toMatch(
      /^Keyword=a%20%E4%B8%AD&Empty=&pageIndex=1&v=3\.0&method=ketu\.order\.cart\.count&appid=\w+&timestamp=\d+&proprietor=\d+&proprietorId=\d+&sign=[0-9a-f]{32}$/,
    );
    const [, timestamp, sign] = /timestamp=(\d+).*sign=(\w+)/.exec(body) ?? [];
    const order = `appid=${ApiConfig.appId}&Keyword=a%20%E4%B8%AD&method=ketu.order.cart.count&pageIndex=1&proprietor=${dns.proprietor}&proprietorId=${dns.proprietorId}&timestamp=${timestamp}&v=3.0`;
    expect(sign).toBe(Md5Utils.toMd5(`${order}&secret=${ApiConfig.appSecret}`));
    expect(data).toEqual({ Keyword: 'a 中', Empty: '', pageIndex: 1 });
  });

  it('keeps the tenant that the caller names', async () => {
    answer = async () => reply({ Success: true });
    await ask({ Proprietor: 5, proprietorId: 0 });
    expect(String(sent[0].init.body)).not.toContain('&proprietor=');
    expect(String(sent[0].init.body)).toContain(`&proprietorId=${dns.proprietorId}&`);
  });

  it('signs a request that is meant twice anew', async () => {
    answer = async () => reply({ Success: true });
    await Promise.all([ask({ ProductId: 1 }), ask({ ProductId: 1 }), ask({ ProductId: 1 })]);
    expect(new Set(sent.map(({ init }) => /sign=\w+/.exec(String(init.body))?.[0])).size).toBe(3);
  });

  it('sends a text that was cut off within an emoji', async () => {
    answer = async () => reply({ Success: true, Content: 1 });
    expect(await ask({ Remark: '谢谢👍'.slice(0, 3) })).toEqual([true, 1]);
    expect(String(sent[0].init.body)).toContain(`Remark=${encodeURIComponent('谢谢\ufffd')}&`);
  });

  it.each([
    ['a lost connection', () => Promise.reject(new TypeError('Network request failed'))],
    ['a garbled reply', async () => reply('<html>502</html>')],
    ['an empty reply', async () => reply('', 500)],
  ])('answers %s like a refusal', async (_what, got) => {
    answer = got;
    expect(await ask()).toEqual([false, UNHEARD_TEXT]);
  });

  it('knows that nothing left a phone without a network', async () => {
    answer = () => Promise.reject(new TypeError('Network request failed'));
    flags.appNetWorkStatus = 'none';
    expect(await ask()).toEqual([false, UNSENT_TEXT]);
    flags.appNetWorkStatus = '';
    // What was on its way when the network went may have arrived.
    answer = async () => {
      flags.appNetWorkStatus = 'none';
      throw new TypeError('Network request failed');
    };
    expect(await ask()).toEqual([false, UNHEARD_TEXT]);
    flags.appNetWorkStatus = '';
  });

  it('refuses neither a write nor a question without a word', async () => {
    answer = async () => reply({ Success: false, Message: '' });
    expect(await ask()).toEqual([false, REFUSED_TEXT]);
    expect(await new Promise((resolve) => callRecord('a', {}, (...got) => resolve(got)))).toEqual([
      false,
      REFUSED_TEXT,
    ]);
  });

  it('takes a refusal for one, also in the words of a lost reply', async () => {
    answer = async () => reply({ Success: false, Code: 500, Message: NO_REPLY_TEXT });
    expect(await ask()).toEqual([false, REFUSED_TEXT]);
  });

  it('answers content of another shape than declared like a refusal', async () => {
    const get = () => new Promise((resolve) => callRecord('a', {}, (...got) => resolve(got)));
    answer = async () => reply({ Success: true, Content: { Id: 1 } });
    expect(await get()).toEqual([true, { Id: 1 }]);
    answer = async () => reply({ Success: true, Content: [1] });
    expect(await get()).toEqual([false, NO_REPLY_TEXT]);
  });

  it('answers once when the reply comes after the time-out', async () => {
    vi.useFakeTimers();
    let late = (_: Response) => {};
    answer = () =>
      new Promise((resolve) => {
        late = resolve;
      });
    const done = vi.fn();
    call('order.cart.count', {}, done);
    await vi.advanceTimersByTimeAsync(HttpUtils.timeOut);
    late(reply({ Success: true, Content: 1 }));
    await vi.advanceTimersByTimeAsync(10);
    expect(done.mock.calls).toEqual([[false, UNHEARD_TEXT]]);
  });

  it('ends the login once, only for the login that asked, and never against the caller`s word', async () => {
    const texts: string[] = [];
    const ended = vi.fn();
    setFeedback({
      hold: (text, _seconds, closed) => {
        texts.push(text);
        setTimeout(() => closed?.());
      },
    });
    onLoginEnded(ended);
    answer = async () => reply({ Success: false, Code: 4014, Message: '登录已过期' });
    expect(await ask({ forceLogin: false })).toEqual([false, '登录已过期']);
    const old = ask();
    flags.loginCount += 1;
    expect(await old).toEqual([false, '登录已过期']);
    expect(await Promise.all([ask(), ask()])).toEqual([
      [false, ''],
      [false, ''],
    ]);
    await vi.waitFor(() => expect(ended).toHaveBeenCalledTimes(1));
    expect(texts).toEqual(['登录已过期']);

    // Somebody logs in while the message is still shown.
    await ask();
    flags.loginCount += 1;
    await new Promise((later) => setTimeout(later, 5));
    expect([texts.length, ended.mock.calls.length]).toEqual([2, 1]);
  });
});

it('prints nothing secret', () => {
  const fields = {
    UserName: 'a',
    PassWord: 'b',
    modifyContent: 'c',
    list: [{ payPassword: 'd', Token: 'e', Code: 4014 }],
    ContextString: '{"PayPassword":"f"}',
    Content: 'the passport of an account',
  };
  expect(withoutSecrets(fields)).toEqual({
    UserName: 'a',
    PassWord: '…',
    modifyContent: '…',
    list: [{ payPassword: '…', Token: '…', Code: 4014 }],
    ContextString: '…',
    Content: '…',
  });
});
