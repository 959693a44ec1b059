// Opens every page while its replies are late, lost, refused, unreadable, empty, of another shape or end the login, and
// says which pages don't take it well. Then sends what `tests/written.ts` names, its reply refused, lost, late, or come to
// a page that has been left. On the production build, in several browser pages at once:
//   npm run faults                          every page
//   npm run faults -- OrderDetail Brand     some of them
//   npm run faults -- writes                all that is written
//   npm run faults -- writes order.cart.change   one operation
import './typescript.mjs';
import { build, findChromium, install, installBrowser, root, startTenant, zone } from './lib.mjs';

/** Writes mostly wait. */
const AT_ONCE = process.argv.includes('writes') ? 8 : 4;
const LATE = 1500;
const REASON = '系统正在维护';
/** Chosen wherever a page asks for a picture. */
const PICTURE = {
  name: 'picture.gif',
  mimeType: 'image/gif',
  buffer: Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAA=', 'base64'),
};

const refuse = (Code, Message) => (route) => route.fulfill({ json: { Success: false, Code, Message, Content: null } });
const succeed = (route, Content) => route.fulfill({ json: { Success: true, Code: '200', Message: '', Content } });

function misshape(content) {
  if (Array.isArray(content)) return '一';
  return content && typeof content === 'object' ? ['一'] : { Id: 1 };
}

const kinds = {
  late: (route) => new Promise((resolve) => setTimeout(resolve, LATE)).then(() => route.continue()),
  lost: (route) => route.abort(),
  refused: refuse('', REASON),
  wordless: refuse('', ''),
  garbled: (route) => route.fulfill({ body: '<html>502 Bad Gateway' }),
  empty: (route) => succeed(route, null),
  misshapen: async (route) => {
    const reply = await (await route.fetch()).json().catch(() => null);
    await succeed(route, misshape(reply?.Content));
  },
  logout: refuse('4014', REASON),
};

const API = /\/(route\.axd|sso\/v1|bis\/api\/v1|verifycode\.axd)/i;

/** Says that there is nothing. */
const CLAIM = /暂无|没有(?!应用|权限)|空空|未设置/;
const TOLD = /重新加载|重试|失败|繁忙|稍后|无法|错误|不存在|失效/;

/** What is wrong with how a page took spoiled replies; nothing: it is fine. */
function judge(kind, clean, seen, after) {
  if (seen.waits && !clean.waits) return 'waits without end';
  const claim = CLAIM.exec(kind === 'late' ? seen.early : seen.text)?.[0];
  const isTrue = kind === 'empty' || clean.text.includes(claim) || after.text.includes(claim);
  if (claim && !isTrue) return `says "${claim}" without an answer`;
  const isTold = claim || seen.alerts.some((text) => text.trim()) || TOLD.test(seen.text);
  if (!isTold && kind !== 'late' && seen.text.length < clean.text.length / 2) return `says nothing: "${seen.text}"`;
  // That there is nothing was the server's word, which may be kept.
  if (kind !== 'empty' && after.text.length < clean.text.length * 0.7)
    return `is not itself again: "${after.text.slice(0, 80)}"`;
  return '';
}

/** Whoever is logged out reads why, and then can log in. */
async function judgeLogout(page, seen) {
  const field = page.getByPlaceholder('请输入密码').last();
  const isOpen = await field.click({ trial: true, timeout: 10_000 }).then(
    () => true,
    () => false,
  );
  if (!isOpen) return 'does not leave for the login, or lies over it';
  const alerts = [...seen.alerts, ...(await page.evaluate(() => [...window.alerts]))];
  return alerts.includes(REASON) ? '' : `covers the reason: "${alerts.join(' ')}"`;
}

/** How a write may end. The first one is spoiled, what follows arrives. */
const endings = {
  refused: kinds.refused,
  wordless: kinds.wordless,
  lost: async (route) => {
    await route.fetch();
    await route.abort();
  },
  // The network stays away: nothing can be read again either.
  outage: async (route) => {
    await route.fetch();
    await route.request().frame().page().route(API, kinds.lost);
    await route.abort();
  },
  late: kinds.late,
  left: (route) => new Promise((resolve) => setTimeout(resolve, LATE)).then(() => refuse('', REASON)(route)),
};

/** What is wrong with how a write ended; nothing: whoever pressed knows the truth and can go on. */
async function judgeWrite(kind, { route, given, steps, operation, adds }, page, app) {
  const [prepare, send] = steps;
  const sent = [];
  // The same button of the next row writes something else.
  const isTwice = () => sent.slice(1).includes(sent[0]);
  /** What the page says, also by its switches. */
  const text = async () =>
    (await page.locator('body').innerText()) +
    (await page
      .locator('[aria-checked], [aria-pressed]')
      .evaluateAll((all) => all.map((one) => one.ariaChecked ?? one.ariaPressed)));
  const running = new Set();
  let heard = 0;
  for (const event of ['request', 'requestfinished', 'requestfailed']) {
    page.on(event, (request) => {
      running[event === 'request' ? 'add' : 'delete'](request);
      heard = Date.now();
    });
  }
  /** Until nothing has been asked or answered for so long. */
  const rest = async (ms = 1000) => {
    heard = Date.now();
    for (let turn = 0; turn < 100 && (running.size || Date.now() - heard < ms); turn += 1)
      await page.waitForTimeout(100);
  };
  /** Pictures are made smaller first, and quantities wait for the next press. */
  const untilSent = async (times) => {
    for (let turn = 0; turn < 50 && sent.length < times; turn += 1) await page.waitForTimeout(100);
  };
  const [name, usual] = opening(route);
  await app.show(name, { ...usual, ...given });
  await rest(500);
  await take(page, prepare);
  if (prepare) await rest(500);
  await page.evaluate(() => {
    // What was said of the steps before may still stand there.
    for (const alert of document.querySelectorAll('[role=alert]')) alert.style.visibility = 'hidden';
    window.alerts.clear();
  });
  // Only now: what is routed passes through this process.
  await page.route(API, (request) => {
    const {
      method = '',
      sign,
      timestamp,
      ...fields
    } = Object.fromEntries(new URLSearchParams(request.request().postData() ?? ''));
    if (!method.toLowerCase().endsWith(`.${operation}`)) return request.fallback();
    sent.push(JSON.stringify(fields));
    return sent.length > 1 ? request.fallback() : endings[kind](request);
  });
  const before = await text();
  await take(page, send);
  await untilSent(1);
  // Whoever sees nothing happen presses again.
  if (kind === 'late') await take(page, send, 200).catch(() => {});
  if (kind === 'left') await app.show('AboutUs');
  await rest();
  if (!sent.length) return 'sends nothing';
  let said = '';
  const isSilent = async () => {
    said = (await page.evaluate(() => [...window.alerts])).join(' ');
    return !said && (await text()) === before;
  };
  // What comes of it may take its time, as a wheel of prizes.
  for (let turn = 0; turn < 80 && (await isSilent()); turn += 1) await page.waitForTimeout(100);
  if (await isSilent()) return 'says nothing';
  if (kind === 'late') return isTwice() ? 'writes it twice' : '';
  if (kind === 'lost' || kind === 'outage') {
    // That the page could not be read again is true.
    if (/失败|繁忙(?!，内容未能更新)/.test(said)) return `calls it failed: "${said}"`;
    if (/成功/.test(said) || !adds || kind === 'outage') return '';
    await take(page, send, 1000).catch(() => {});
    await rest();
    return isTwice() ? 'writes it twice' : '';
  }
  if (!said.includes(REASON) && !/失败/.test(said)) return `keeps the reason to itself: "${said}"`;
  if (/成功/.test(said)) return `calls it done: "${said}"`;
  if (kind === 'left') return '';
  const failure = await take(page, send).catch(firstLine);
  await untilSent(2);
  return sent.length > 1 ? '' : `can't be sent again: ${failure ?? ''}`;
}

process.env.TZ = zone;
await install();
await installBrowser();
const { chromium } = await import('@playwright/test');
const { App } = await import('../tests/app.ts');
const { listPages, opening, visit, watch } = await import('../tests/visit.ts');
const { take, writes } = await import('../tests/written.ts');
const built = await build();
const browser = await chromium.launch({ executablePath: findChromium() });

const firstLine = (error) => String(error).split('\n')[0];
const wrong = [];
let tries = 0;

function report({ route, operation }, verdicts) {
  const name = [route, operation].filter(Boolean).join(' ');
  const found = Object.entries(verdicts).flatMap(([kind, verdict]) => (verdict ? `${name}, ${kind}: ${verdict}` : []));
  tries += Object.keys(verdicts).length;
  wrong.push(...found);
  console.log(found.length ? found.map((one) => `✗ ${one}`).join('\n') : `✓ ${name}`);
}

/** Works through the pages of one role on a browser page and a tenant of its own. */
async function work(as, pages) {
  const tenant = await startTenant({ TENANT_PORT: '0', TENANT_APP: built });
  const options = {
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    timezoneId: zone,
    permissions: ['geolocation'],
    geolocation: { longitude: 120.0371, latitude: 30.3815 },
  };
  let errors = [];
  let page;
  let app;

  const open = async () => {
    await page?.context().close();
    page = await browser.newPage(options);
    page.on('pageerror', (error) => errors.push(error.message));
    await page.addInitScript(watch);
    page.on('filechooser', (chooser) => chooser.setFiles(PICTURE));
    page.setDefaultTimeout(15_000);
    app = new App(page, tenant.url);
    await app.open({ as });
    await app.show('AboutUs');
  };

  const check = async (route, kind, clean) => {
    const look = () => page.evaluate(visit, opening(route));
    errors = [];
    let asked = 0;
    await page.route(kind === 'logout' ? /\/route\.axd/ : API, (route) => {
      asked += 1;
      return kinds[kind](route);
    });
    const seen = await look();
    // A page that asks nothing has nothing to fear.
    if (!asked) return errors[0] ?? '';
    if (kind === 'logout') return errors[0] || judgeLogout(page, seen);
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    return errors[0] || judge(kind, clean, seen, await look());
  };

  /** What is wrong with a page or a write, for each way in which replies are spoiled. */
  const tryAll = async (next, isAgain = false) => {
    const { route, isTab, operation } = next;
    const verdicts = {};
    if (operation) {
      for (const kind of Object.keys(endings)) {
        await open();
        errors = [];
        const verdict = await judgeWrite(kind, next, page, app).catch(firstLine);
        verdicts[kind] = errors[0] ?? verdict;
      }
      return verdicts;
    }
    if (!page || isTab || isAgain) await open();
    const clean = await page.evaluate(visit, opening(route));
    for (const kind of Object.keys(kinds)) {
      // A tab stays loaded: it is new only in an app that has just started.
      if (isTab) await open();
      verdicts[kind] = await check(route, kind, clean).catch(firstLine);
      // What is broken now must not hide what follows.
      if (verdicts[kind] || kind === 'logout') await open();
    }
    return verdicts;
  };

  for (let next = pages.shift(); next; next = pages.shift()) {
    const verdicts = await tryAll(next)
      // On a busy machine the app may have opened too late.
      .catch(() => tryAll(next, true))
      .catch((error) => ({ opening: firstLine(error) }));
    report(next, verdicts);
  }
  await page?.context().close();
  tenant.child.kill();
}

const given = process.argv.slice(2);
const wanted = given.filter((name) => name !== 'writes');
const tabs = ['Category', 'Cart', 'StoreMain'].map((route) => ({ route, as: 'store', isTab: true }));
const all = [...tabs, ...listPages(root), ...writes].filter(
  ({ route, operation }) =>
    !/^(StartUp|Home)$/.test(route) &&
    (operation || !given.includes('writes')) &&
    (!wanted.length || wanted.includes(route) || wanted.includes(operation)),
);
await Promise.all(
  ['store', 'manager'].flatMap((as) => {
    const pages = all.filter((one) => one.as === as);
    const hands = Math.min(pages.length, Math.max(1, Math.round((AT_ONCE * pages.length) / all.length)));
    return Array.from({ length: hands }, () => work(as, pages));
  }),
);
await browser.close();
console.log(['', ...wrong, `${tries} tries, ${wrong.length} not right`].join('\n'));
process.exitCode = wrong.length ? 1 : 0;
