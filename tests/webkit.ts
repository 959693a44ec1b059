/**
 * Safari's engine: today's, and that of Safari 16.0, as Debian has them. Playwright can't drive these; they speak WebDriver,
 * of which this takes what journeys need. Like those it waits for what can be seen, and for nothing by the clock.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { createServer } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import type { TestInfo } from '@playwright/test';
import type { Account } from '../tenant/account/seed';
import { agree, test as base, expect, takeTime } from './app';

const PATIENCE = 60_000 * Number(process.env.SLOWER ?? 1);

const ENGINES = {
  today: { driver: '/usr/bin/WebKitWebDriver', capabilities: {}, packages: 'webkit2gtk-driver xvfb' },
  '16.0': {
    driver: '/usr/bin/WPEWebDriver',
    capabilities: {
      'wpe:browserOptions': { binary: '/usr/bin/cog', args: ['--automation', '--platform=headless'] },
    },
    packages: 'wpewebkit-driver cog',
  },
};
type Engine = keyof typeof ENGINES;
export const engines = Object.keys(ENGINES) as Engine[];

const freePort = () =>
  new Promise<number>((resolve) => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const address = server.address();
      server.close(() => resolve(typeof address === 'object' && address ? address.port : 0));
    });
  });

/** A screen of a phone's size; its number comes once it is there. */
async function openScreen(ended: ChildProcess[]): Promise<string> {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '390x844x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    detached: true,
  });
  ended.push(screen);
  const [number] = (await new Promise((resolve) => screen.stdio[3]?.once('data', (data) => resolve([data])))) as [
    Buffer,
  ];
  return `:${String(number).trim()}`;
}

type Step = (...args: never[]) => unknown;

/** What a press is meant for, and whether it has met that: a page may move under the finger, also while that lies there. */
interface Aim {
  wanted?: Element;
  isMet?: boolean;
}

/** A press that misses does nothing. */
function aim(): void {
  const meet = (event: Event) => {
    const aimed: Aim & Document = document;
    if (['pointerdown', 'click'].includes(event.type)) aimed.isMet = aimed.wanted?.contains(event.target as Element);
    if (aimed.isMet) return;
    event.stopImmediatePropagation();
    event.preventDefault();
  };
  for (const part of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']) addEventListener(part, meet, true);
}

/**
 * Where something stands still that can be seen and pressed, by its label, its placeholder or how its text begins. What lies
 * further down or up is scrolled to.
 */
function find(what: string, done: (place: number[] | null) => void): void {
  const middle = (element: Element): number[] => {
    // A link within a text may go over two lines.
    const [widest] = [...element.getClientRects()].sort((a, b) => b.width - a.width);
    const { left = 0, top = 0, width = 0, height = 0 } = widest ?? {};
    return [left + width / 2, top + height / 2].map(Math.round);
  };
  const isSeen = (element: Element) => {
    const [x = 0, y = 0] = middle(element);
    return element.getClientRects().length > 0 && element.contains(document.elementFromPoint(x, y));
  };
  const place = (): number[] | null => {
    for (const element of document.querySelectorAll<HTMLElement>('#root *')) {
      const text = element.dir || !element.childElementCount ? element.textContent?.trim() : null;
      const names = [element.getAttribute('aria-label'), element.getAttribute('placeholder'), text];
      if (!names.some((name) => name?.startsWith(what))) continue;
      const [x = 0, y = 0] = middle(element);
      // A button stands there greyed until its page has loaded.
      if (element.closest('[aria-disabled=true]')) continue;
      const control = element.closest('[tabindex="0"]') ?? element;
      if (element.getClientRects().length && control.contains(document.elementFromPoint(x, y))) {
        Object.assign(document, { wanted: control, isMet: false } satisfies Aim);
        return [x, y];
      }
      let list = element.parentElement;
      while (list && !/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement;
      if (list && isSeen(list)) list.scrollTop += y - (middle(list)[1] ?? 0);
    }
    return null;
  };
  const before = place();
  const compare = () => {
    const now = place();
    const isStill = !document.documentElement.hasAttribute('data-pressed') && String(now) === String(before);
    done(isStill ? now : null);
  };
  requestAnimationFrame(() => requestAnimationFrame(compare));
}

function isUncovered(frame: Element): boolean {
  frame.scrollIntoView({ block: 'center' });
  const { left, top, width, height } = frame.getBoundingClientRect();
  return document.elementFromPoint(left + width / 2, top + height / 2) === frame;
}

class WebKit {
  private session = '';

  constructor(
    private readonly driver: string,
    readonly url: string,
  ) {}

  private async ask<T = unknown>(method: string, path: string, body?: object): Promise<T> {
    const headers = { 'content-type': 'application/json' };
    const reply = await fetch(this.driver + this.session + path, {
      method,
      headers,
      body: body && JSON.stringify(body),
    });
    const { value } = (await reply.json()) as { value: T & { error: string; message: string } };
    if (!reply.ok) throw new Error(`${path}: ${value.error} ${value.message}`);
    return value;
  }

  async begin(alwaysMatch: object): Promise<void> {
    const isReady = () =>
      this.ask('GET', '/status').then(
        () => true,
        () => false,
      );
    await expect.poll(isReady, { timeout: PATIENCE }).toBe(true);
    const { sessionId } = await this.ask<{ sessionId: string }>('POST', '/session', { capabilities: { alwaysMatch } });
    this.session = `/session/${sessionId}`;
    // Only a window has a size to be set.
    await this.ask('POST', '/window/rect', { x: 0, y: 0, width: 390, height: 844 }).catch(() => {});
  }

  end = (): Promise<unknown> => this.ask('DELETE', '');
  picture = async (): Promise<Buffer> => Buffer.from(await this.ask<string>('GET', '/screenshot'), 'base64');

  /** Runs a function in the page. */
  run = <T>(step: Step, ...args: unknown[]): Promise<T> =>
    this.ask('POST', '/execute/sync', { script: `return (${step}).apply(null, arguments)`, args });

  /** What journeys need in a page; none of them presses twice, however soon one press follows another. */
  private async prepare(): Promise<void> {
    await this.run(() => Object.defineProperty(UIEvent.prototype, 'detail', { value: 1 }) && null);
    await this.run(aim);
    await this.run(takeTime);
  }

  /** Opens the app as it is after its installation, or agreed to and with the account of a store. */
  async open(as?: 'store'): Promise<void> {
    const body = JSON.stringify({ mustLogin: !!as });
    await fetch(`${this.url}/test/reset`, { method: 'POST', headers: { 'content-type': 'application/json' }, body });
    if (as) {
      // A page of the same origin that starts nothing.
      await this.ask('POST', '/url', { url: `${this.url}/test/accounts` });
      await this.run(agree);
    }
    await this.ask('POST', '/url', { url: `${this.url}/app` });
    await this.prepare();
    if (as) await this.login(as);
  }

  /** Opens the app a second time, in the same tab. */
  async openAgain(): Promise<void> {
    await this.ask('POST', '/url', { url: `${this.url}/app?again` });
    await this.prepare();
  }
  /** Back to the first, over what the app has put into the browser's history. */
  async leaveAgain(): Promise<void> {
    await this.run(() => history.go(-1 - history.state.tessaly));
    await expect.poll(() => this.run(() => location.search).catch(() => null), { timeout: PATIENCE }).toBe('');
  }

  /** Fills in the login page that stands open for stores. */
  async login(as: 'store' | 'otherStore'): Promise<void> {
    const accounts = (await (await fetch(`${this.url}/test/accounts`)).json()) as Account[];
    const account = accounts.find(({ role }) => role === as);
    await this.press('请输入客户账号');
    await this.type(account?.login ?? '');
    await this.press('请输入密码');
    await this.type(account?.password ?? '');
    await this.press('登录');
  }

  /** The browser's own button. */
  back = (): Promise<unknown> => this.ask('POST', '/back', {});
  async reload(): Promise<void> {
    await this.ask('POST', '/refresh', {});
    await this.prepare();
  }

  /** Waits until this can be seen, in front and still. */
  async see(what: string): Promise<number[]> {
    const script = `(${find}).apply(null, arguments)`;
    for (const end = Date.now() + PATIENCE; Date.now() < end; await pause(50)) {
      const place = await this.ask<number[] | null>('POST', '/execute/async', { script, args: [what] }).catch(
        (error: Error) => {
          // The app loads itself anew.
          if (!error.message.includes('unload')) throw error;
          return null;
        },
      );
      if (place) return place;
    }
    throw new Error(`"${what}" is not to be seen.`);
  }

  async press(...names: string[]): Promise<void> {
    for (const name of names) while (!(await this.tap(await this.see(name))));
  }

  private async tap([x, y]: number[]): Promise<boolean | undefined> {
    const actions = [
      { type: 'pointerMove', duration: 0, x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ];
    const finger = { type: 'pointer', id: 'finger', parameters: { pointerType: 'mouse' }, actions };
    await this.ask('POST', '/actions', { actions: [finger] });
    return this.run(() => (document as Aim).isMet);
  }

  /** Types into the field that has the focus. */
  async type(text: string): Promise<void> {
    const actions = [...text].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })));
    await this.ask('POST', '/actions', { actions: [{ type: 'key', id: 'keys', actions }] });
  }

  /** Waits until this can be read in the frame in front, and its page has told the app that it is there. */
  readInFrame = (what: string): Promise<void> =>
    expect.poll(() => this.textInFrame(), { timeout: PATIENCE }).toContain(what);

  private async textInFrame(): Promise<string> {
    const frames = await this.ask<object[]>('POST', '/elements', { using: 'css selector', value: 'iframe' });
    const frame = frames.at(-1);
    try {
      if (!frame || !(await this.run<boolean>(isUncovered, frame))) return '';
      await this.ask('POST', '/frame', { id: frame });
      return await this.run(() => document.body.textContent ?? '');
    } catch {
      // It has gone meanwhile, or another page comes.
      return '';
    } finally {
      await this.ask('POST', '/frame', { id: null });
    }
  }

  /** Whoever is asked for a picture chooses a large one. */
  choosePictures = (): Promise<void> =>
    this.run(() => {
      HTMLInputElement.prototype.click = function choose() {
        const canvas = Object.assign(document.createElement('canvas'), { width: 2400, height: 1800 });
        canvas.getContext('2d')?.fillRect(600, 600, 900, 900);
        canvas.toBlob((blob) => {
          const chosen = new DataTransfer();
          // As large as a camera's.
          if (blob) chosen.items.add(new File([blob, new Uint8Array(200_000)], 'photo.png', { type: 'image/png' }));
          this.files = chosen.files;
          this.dispatchEvent(new Event('change'));
        });
      };
    });
}

async function launch(engine: Engine, tenant: string, info: TestInfo, use: (webkit: WebKit) => Promise<void>) {
  const { driver, capabilities, packages } = ENGINES[engine];
  info.slow();
  if (!process.env.CI) info.skip(!existsSync(driver), `this machine lacks Debian's ${packages}`);
  const started: ChildProcess[] = [];
  try {
    const display = engine === 'today' ? { DISPLAY: await openScreen(started) } : {};
    const env = { ...process.env, ...display, WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: '1' };
    const port = await freePort();
    started.push(spawn(driver, [`--port=${port}`], { env, stdio: 'ignore', detached: true }));
    const webkit = new WebKit(`http://127.0.0.1:${port}`, tenant);
    await webkit.begin(capabilities);
    await use(webkit);
    if (info.errors.length) await writeFile(info.outputPath('screen.png'), await webkit.picture());
    await webkit.end();
  } finally {
    // With its browser, which outlives a driver that is ended in the middle of a journey.
    for (const { pid } of started.reverse()) if (pid) process.kill(-pid);
  }
}

export const test = base.extend<{ webkit: WebKit; engine: Engine }>({
  engine: ['today', { option: true }],
  webkit: ({ engine, tenant }, use, info) => launch(engine, tenant, info, use),
});
