/**
 * What journeys stand on. One journey alone: `npm test -- tests/start.spec.ts:6` or `npm test -- -g "part of its name"`.
 *
 *     import { expect, test } from './app';
 *
 *     test('a store owner sees the cart', async ({ app, page }) => {
 *       await app.open({ as: 'store' });
 *       await page.getByText('购物车').click();
 *       await expect(page.getByText('无糖乌龙茶')).toBeVisible();
 *     });
 *
 * Every journey has a tenant with fresh records to itself. It fails when the page threw an error or when the app
 * called an operation that the tenant does not know (see `tenant/operations.ts`).
 *
 * It holds at any speed: `page.getBy…` finds what can be seen, so nothing of a page beneath, and what follows a press comes
 * after the page that the press opens. Where a reply opens it, look for something of that page first. What may still stand
 * under another tab or page is `toBeHidden()`, what is gone for good `toHaveCount(0)`. To try it,
 * `PAUSE=150 npm test` waits 150 ms before each step, `SLOWER=4 npm test` slows the browser's processor four times, and
 * `TENANT_LATE=800,mall.product.instantinfo npm test` lets these operations answer late.
 *
 * A journey with `{ tag: '@dialect' }` also runs on a tenant that writes as the oldest servers do; `TENANT_DIALECT=1 npm test`
 * runs any of them there.
 */
import { type BrowserContext, test as base, type Locator, expect as look, type Page } from '@playwright/test';
import type { Account } from '../tenant/account/seed';
import type { Fault, Logged } from '../tenant/control';

interface Opening {
  /** Who logs in, by typing and pressing; nobody: the mall is open to guests. */
  as?: Account['role'];
  /** The mall is closed to guests: the login page opens. */
  mustLogin?: boolean;
  /** A named state of the tenant's records, see the subjects' `scenarios.ts` in `tenant/`. */
  scenario?: string;
  /** The storage edition of the app, in which staff deal with depots. */
  storage?: boolean;
  /** False: the app has not been agreed to yet and asks first. */
  agreed?: boolean;
  /** How much larger a phone's setting makes the letters: up to 1.5. */
  letters?: number;
}

/** What the page around the app gives it. */
interface Host {
  bundle_id: string;
  letters: number;
  ready: (open: (route: string, params: object) => void) => void;
  open?: (route: string, params: object) => void;
}
type Hosted = Window & { tessaly?: Host };

/**
 * Runs before the page's own scripts. People take their time between presses, so the clock goes on with each; not with the
 * second one of a double tap, nor within a row of boxes, tabs or quantities, which they press fast. Each step takes the
 * toasts of the one before off the screen, so whoever looks for one sees a new one. The page is marked until it has
 * followed a press, which may take the app two frames.
 */
export function takeTime(): void {
  const QUICK = '[role=checkbox], [role=radio], [role=tab], [aria-label$="数量"]';
  const { now } = Date;
  const { get: time = () => 0 } = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp') ?? {};
  let taken = 0;
  let first = 0;
  let last = 0;
  let isQuick = false;
  Date.now = () => now() + taken;
  // A slow machine would make two presses of a double tap.
  Object.defineProperty(MouseEvent.prototype, 'timeStamp', {
    get(this: MouseEvent) {
      return this.detail > 1 ? first : time.call(this) + taken;
    },
  });
  const clear = () => {
    isQuick = false;
    // Only toasts let presses through.
    for (const alert of document.querySelectorAll<HTMLElement>('[role=alert]'))
      if (getComputedStyle(alert).pointerEvents === 'none') alert.style.visibility = 'hidden';
  };
  const press = (event: MouseEvent) => {
    if (event.detail !== 1) return;
    const wasQuick = isQuick;
    clear();
    isQuick = (event.target as Element).closest(QUICK) !== null;
    if (!isQuick || !wasQuick) taken += 700;
    first = event.timeStamp;
  };
  const frame = (next: () => void) => requestAnimationFrame(() => setTimeout(() => setTimeout(next)));
  const mark = () => {
    last += 1;
    const own = last;
    const show = () => document.documentElement.toggleAttribute('data-pressed', own !== last);
    document.documentElement.toggleAttribute('data-pressed', true);
    frame(() => frame(show));
  };
  addEventListener('mousedown', press, true);
  for (const step of ['keydown', 'opened']) addEventListener(step, clear, true);
  for (const step of ['click', 'keydown', 'popstate', 'opened']) addEventListener(step, mark, true);
}

/** Whoever opens the app has agreed to its terms. */
export function agree(): void {
  // Rich text stands in frames that have no storage.
  if (window.origin === 'null') return;
  for (const key of ['global_show_privacy_key', 'login_privacy_approve_key']) {
    if (localStorage.getItem(key)) continue;
    localStorage.setItem(key, JSON.stringify({ data: true, time: 0, expire: 0, stamp: '0' }));
  }
}

const slower = Number(process.env.SLOWER ?? 1);

/** What is found on every page that is open, for what is found on the one in front. */
const everywhere = new WeakMap<Locator, Locator>();

/** Journeys see and press as people do, however fast the machine is. */
async function asPeople(context: BrowserContext): Promise<void> {
  await context.addInitScript(takeTime);
  context.on('page', async (page) => {
    for (const by of ['getByLabel', 'getByPlaceholder', 'getByRole', 'getByText'] as const) {
      const find = page[by].bind(page) as (...what: unknown[]) => Locator;
      page[by] = (...what: unknown[]) => {
        const all = find(...what);
        const seen = all.filter({ visible: true });
        everywhere.set(seen, all);
        return seen;
      };
    }
    await page.addLocatorHandler(page.locator('html[data-pressed]'), async () => {});
    if (slower === 1) return;
    const processor = await context.newCDPSession(page);
    await processor.send('Emulation.setCPUThrottlingRate', { rate: slower });
  });
}

export const expect = look.extend({
  /** None means none: a page that stays open beneath has it still. */
  async toHaveCount(found: Locator, count: number, options?: { timeout?: number }) {
    await look(count ? found : (everywhere.get(found) ?? found)).toHaveCount(count, options);
    return { pass: true, message: () => '' };
  },
});

export class App {
  private reported: string | undefined;

  constructor(
    readonly page: Page,
    readonly url: string,
  ) {
    // Read here, not in the tenant's log: the last report of the journey before may come late.
    page.on('request', (request) => {
      if (request.isNavigationRequest() && request.frame() === page.mainFrame()) this.reported = undefined;
      else if (request.url().endsWith('/visit.do')) this.reported = request.postDataJSON().pageKey;
    });
  }

  /** What can be pressed by exactly this name. */
  button = (name: string | RegExp): Locator => this.page.getByRole('button', { name, exact: true });
  /** What can be read, also as a part of a longer text unless it is `exact`. */
  text = (value: string | RegExp, exact = false): Locator => this.page.getByText(value, { exact });

  private async ask(path: string, data?: object): Promise<unknown> {
    const body = data && {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(data),
    };
    const reply = await fetch(this.url + path, body);
    if (!reply.ok) throw new Error(`${path}: ${await reply.text()}`);
    return reply.json();
  }

  async open({ as, mustLogin = !!as, scenario, ...opening }: Opening = {}): Promise<void> {
    await this.ask('/test/reset', { scenario, mustLogin });
    await this.start(as, opening);
  }

  /** Lets somebody else work at the same tenant, in a browser of his own. */
  async beside(as: Account['role'], opening: Opening = {}): Promise<App> {
    const viewport = this.page.viewportSize();
    const context = await this.page.context().browser()?.newContext({ viewport });
    if (!context) throw new Error('There is no browser.');
    await asPeople(context);
    const other = new App(await context.newPage(), this.url);
    await other.start(as, opening);
    return other;
  }

  private async start(as: Opening['as'], { storage, agreed = true, letters = 1 }: Opening): Promise<void> {
    if (agreed) {
      await this.page.context().addInitScript(agree);
    }
    await this.page.context().addInitScript(
      ([bundle_id, letters]) => {
        const host: Host = {
          bundle_id,
          letters,
          ready: (open) => {
            host.open = open;
          },
        };
        Object.assign(window, { tessaly: host });
      },
      [storage ? 'com.quor.soka' : '', letters] as const,
    );
    await this.page.goto(`${this.url}/app`);
    if (as) await this.login(as);
  }

  /** Opens a page by its route, as the app's host can, once the start has led to a first page. What follows means that one. */
  async show(route: string, params: object = {}): Promise<void> {
    // Homes with tabs report no visit of their own.
    const tabs = this.page.getByRole('tablist').first();
    const isOpen = async () => ![undefined, 'Login'].includes(this.reported) || (await tabs.isVisible());
    await expect.poll(isOpen, { timeout: 15_000 * slower }).toBe(true);
    const open = ([name, given]: readonly [string, object]) => {
      dispatchEvent(new Event('opened'));
      (window as Hosted).tessaly?.open?.(name, given);
    };
    await this.page.evaluate(open, [route, params] as const);
  }

  /** Scrolls down until something has been drawn, then to it. Only what stands at the end can't be missed by long steps. */
  async scrollTo(found: Locator, step = 5000): Promise<void> {
    const { mouse } = this.page;
    const drawn = () => new Promise((next) => requestAnimationFrame(() => setTimeout(() => setTimeout(next))));
    // What lists draw ahead they may take back.
    const reach = () =>
      found.scrollIntoViewIfNeeded({ timeout: 1000 * slower }).then(
        () => true,
        () => false,
      );
    await mouse.move(200, 500);
    do {
      while (!(await found.isVisible())) {
        await mouse.wheel(0, step);
        await this.page.evaluate(drawn);
      }
    } while (!(await reach()));
  }

  /** Fills in the login page that stands open. */
  async login(role: Account['role']): Promise<void> {
    const { page } = this;
    const accounts = (await this.ask('/test/accounts')) as Account[];
    const account = accounts.find((one) => one.role === role);
    if (!account) throw new Error(`There is no account of a ${role}.`);
    const staff = account.flag !== 1;
    // The entry used last stands open.
    await expect(page.getByPlaceholder('请输入密码')).toBeVisible({ timeout: 15_000 * slower });
    const name = page.getByPlaceholder(staff ? '请输入管理员账号' : '请输入客户账号');
    if (!(await name.isVisible())) await page.getByText(/^切换至/).click();
    await name.fill(account.login);
    await page.getByPlaceholder('请输入密码').fill(account.password);
    await page.getByRole('button', { name: '登录', exact: true }).click();
    await expect(page.getByPlaceholder('请输入密码')).toBeHidden({ timeout: 15_000 * slower });
  }

  /** Makes the replies of an operation late, lost, refused or unreadable. But for late ones, the tenant does nothing. */
  fault = (fault: Fault): Promise<unknown> => this.ask('/test/fault', fault);

  /** Ends the delays that have no time of their own. Another fault of the operation strikes what they held back. */
  release = (): Promise<unknown> => this.ask('/test/release', {});

  /** Lets the tenant do what it is asked, and loses its reply: `ms` later, or after what happens `meanwhile`. */
  async loseReply(operation: string, { times = 1, ms = 0, meanwhile = async () => {} } = {}): Promise<void> {
    let left = times;
    await this.page.route('**/*', async (route) => {
      const method = new URLSearchParams(route.request().postData() ?? '').get('method');
      if (!method?.toLowerCase().endsWith(operation.toLowerCase()) || left <= 0) return route.fallback();
      left -= 1;
      await route.fetch();
      await new Promise((resolve) => setTimeout(resolve, ms));
      await meanwhile();
      await route.abort().catch(() => {});
    });
  }

  /** The phone sleeps, and others go on. For ten minutes by itself: a journey with several naps ends on the same day. */
  async sleep(meanwhile?: () => Promise<unknown>, later = 600_000): Promise<void> {
    const look = (state: string, ms = 0) =>
      this.page.evaluate(
        ([value, passed]) => {
          const { now } = Date;
          Date.now = () => now() + passed;
          Object.defineProperty(document, 'visibilityState', { configurable: true, value });
          document.dispatchEvent(new Event('visibilitychange'));
        },
        [state, ms] as const,
      );
    await look('hidden');
    await meanwhile?.();
    await look('visible', later);
  }

  /** The rights with these codes are taken from whoever works here. */
  withhold = (...codes: string[]): Promise<unknown> =>
    this.page.route(/route\.axd/i, async (route) => {
      if (!route.request().postData()?.includes('supplier.manager.authority')) return route.fallback();
      const response = await route.fetch();
      const json = await response.json();
      // Old servers write numbers so.
      for (const code of codes) json.Content.operate[code] = '0';
      await route.fulfill({ response, json });
    });

  /** Special prices are over, or have not begun. */
  withoutSales = (): Promise<unknown> => this.withSales({ PanicBuy: {} });

  /** Products take part in these activities in place of their own of the same sort. */
  withSales = (sales: object): Promise<unknown> =>
    this.page.route('**/*', async (route) => {
      const method = new URLSearchParams(route.request().postData() ?? '').get('method') ?? '';
      if (!/market\.product\.extends$/i.test(method)) return route.fallback();
      const json = await (await route.fetch()).json();
      return route.fulfill({ json: { ...json, Content: { ...json.Content, ...sales } } });
    });

  /** The tenant has none yet of what this operation lists. */
  withNone = (operation: string): Promise<unknown> =>
    this.page.route('**/*', async (route) => {
      const method = new URLSearchParams(route.request().postData() ?? '').get('method');
      if (!method?.toLowerCase().endsWith(operation.toLowerCase())) return route.fallback();
      const json = await (await route.fetch()).json();
      return route.fulfill({ json: { ...json, Content: [] } });
    });

  /** The wholesaler's office places waiting orders, posts open purchases, takes in recycled goods and lets new stores in. */
  office = (): Promise<unknown> => this.ask('/test/office', {});

  /** The calls that the tenant received, of one operation or all. */
  async calls(operation?: string): Promise<Logged[]> {
    const all = (await this.ask('/test/log')) as Logged[];
    return operation ? all.filter((one) => one.operation.toLowerCase() === operation.toLowerCase()) : all;
  }

  /** The page that was opened last, by the key under which the app reports visits. */
  visited = (): string | undefined => this.reported;

  unknown = (): Promise<unknown> => this.ask('/test/unknown');
}

export const test = base.extend<{ app: App }, { tenant: string; dialect: boolean }>({
  dialect: [process.env.TENANT_DIALECT === '1', { option: true, scope: 'worker' }],
  tenant: [
    async ({ dialect }, use) => {
      const { startTenant } = await import('../scripts/lib.mjs');
      const { url, child } = await startTenant({ TENANT_PORT: '0', TENANT_DIALECT: dialect ? '1' : '' });
      await use(url);
      child.kill();
    },
    { scope: 'worker' },
  ],
  context: async ({ context }, use) => {
    await asPeople(context);
    await use(context);
  },
  app: async ({ page, tenant }, use) => {
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
    const app = new App(page, tenant);
    await use(app);
    expect.soft(errors, 'errors of the page').toEqual([]);
    expect.soft(await app.unknown(), 'operations that the tenant does not know').toEqual([]);
  },
});
