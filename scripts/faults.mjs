// Opens every page while its replies are late, lost, refused, unreadable, empty, of another shape or end the login, and
// says which pages don't take it well. Sends what `tests/written.ts` names, its reply refused, lost, late, or come to a page
// that has been left. Sends the same after a look into each thing that can be opened there, which must change nothing. On the
// production build, in several browser pages at once:
//   npm run faults                          everything
//   npm run faults -- OrderDetail Brand     some pages
//   npm run faults -- writes                all that is written; "pages" and "looks" are the other parts
//   npm run faults -- writes order.cart.change   one operation
import { build, findChromium, install, installBrowser, root, startTenant, zone } from './lib.mjs';

const PARTS = ['pages', 'writes', 'looks'];
const given = process.argv.slice(2);
const names = given.filter((name) => !PARTS.includes(name));
const isWanted = (part) => given.includes(part) || given.length === names.length;

/** Writes mostly wait. */
const AT_ONCE = isWanted('pages') ? 4 : 8;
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
    const reply = await route
      .fetch({ timeout: 0 })
      .then((answer) => answer.json())
      .catch(() => null);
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
  if (await field.click({ trial: true, timeout: 10_000 }).catch(firstLine))
    return 'does not leave for the login, or lies over it';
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

/** The fields that a request sends to this operation, but for those that are always others; nothing: it asks for another. */
function fieldsOf(request, operation) {
  const { method = '', sign, timestamp, ...fields } = Object.fromEntries(new URLSearchParams(request.postData() ?? ''));
  return method.toLowerCase().endsWith(`.${operation}`) ? fields : undefined;
}

/** Opens the page of a write and fills it in. What it hands back waits until nothing has been asked or answered for so long. */
async function fillIn({ route, given, steps: [prepare] }, page, app) {
  const running = new Set();
  let heard = 0;
  for (const event of ['request', 'requestfinished', 'requestfailed']) {
    page.on(event, (request) => {
      running[event === 'request' ? 'add' : 'delete'](request);
      heard = Date.now();
    });
  }
  const rest = async (ms = 1000) => {
    heard = Date.now();
    for (let turn = 0; turn < 100 && (running.size || Date.now() - heard < ms); turn += 1)
      await page.waitForTimeout(100);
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
  return rest;
}

/** Pictures are made smaller first, and quantities wait for the next press. */
async function untilSent(sent, times, page) {
  for (let turn = 0; turn < 50 && sent.length < times; turn += 1) await page.waitForTimeout(100);
}

/** What is wrong with how a write ended; nothing: whoever pressed knows the truth and can go on. */
async function judgeWrite(kind, write, page, app) {
  const { steps, operation, adds } = write;
  const [, send] = steps;
  const sent = [];
  let isAnswered = false;
  // The same button of the next row writes something else.
  const isTwice = () => sent.slice(1).includes(sent[0]);
  /** What the page says, also by its switches. */
  const text = async () =>
    (await page.locator('body').innerText()) +
    (await page
      .locator('[aria-checked], [aria-pressed]')
      .evaluateAll((all) => all.map((one) => one.ariaChecked ?? one.ariaPressed)));
  const rest = await fillIn(write, page, app);
  // Only now: what is routed passes through this process.
  await page.route(API, (request) => {
    const fields = fieldsOf(request.request(), operation);
    // Whoever presses once more after the late answer means it.
    if (!fields || isAnswered) return request.fallback();
    sent.push(JSON.stringify(fields));
    if (sent.length > 1) return request.fallback();
    const ended = endings[kind](request);
    if (kind === 'late') ended.then(() => (isAnswered = true));
    return ended;
  });
  const before = await text();
  await take(page, send);
  await untilSent(sent, 1, page);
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
  // Whoever has left reads it in a dialog, whatever he was told as he left.
  const told = kind === 'left' || !said ? said + (await text()) : said;
  if (!told.includes(REASON) && !/失败/.test(told)) return `keeps the reason to itself: "${told}"`;
  if (/成功/.test(said)) return `calls it done: "${said}"`;
  if (kind === 'left') return '';
  const failure = await take(page, send).catch(firstLine);
  await untilSent(sent, 2, page);
  return sent.length > 1 ? '' : `can't be sent again: ${failure ?? ''}`;
}

/** Stands in what a colleague has noted meanwhile. */
const NOTED = '※';

/**
 * What a form sends once its `look`th button has opened something that was left again. `anew`: while it stands open, a
 * colleague has written into the remarks of whatever is read from then on.
 */
async function sendAfter({ look, anew }, write, page, app) {
  const { steps, operation } = write;
  const rest = await fillIn(write, page, app);
  const noteIn = async (route) => {
    const response = await route.fetch({ timeout: 0 });
    const body = (await response.text()).replace(/("\w*(Remark|Memo|Note)":")/gi, `$1${NOTED}`);
    await route.fulfill({ response, body });
  };
  // What is still under way when the browser page closes gets no answer.
  if (anew) await page.route(API, (route) => noteIn(route).catch(() => {}));
  const buttons = await page.evaluate(markButton, look);
  if (look !== undefined) {
    const button = page.locator('[data-marked]');
    const isInFront = () => page.evaluate(() => window.isInFront(document.querySelector('[data-marked]')));
    // A list may have drawn it anew meanwhile.
    if (await button.click({ timeout: 4000 }).catch(firstLine)) return { isShut: true };
    await rest(700);
    if (!(await button.count()) || (await isInFront())) return { isShut: true };
    await page.goBack();
    for (let turn = 0; !(await isInFront()); turn += 1) {
      // Whoever has begun to pay is asked, and then goes home: no way leads back to the form.
      if (await page.getByText('您确定要离开收银台').isVisible()) return { isShut: true };
      if (turn === 50) return { fault: 'asks before it is left, or is not there again' };
      await page.waitForTimeout(100);
    }
    await rest(700);
  }
  const sent = [];
  page.on('request', (request) => {
    const fields = fieldsOf(request, operation);
    if (fields) sent.push(fields);
  });
  await take(page, steps[1]);
  await untilSent(sent, 1, page);
  // Whoever reads that there is something new keeps his own, and presses again.
  if (anew && !sent.length) {
    await page
      .getByText('保留此处内容')
      .click({ timeout: 1000 })
      .catch(() => {});
    await take(page, steps[1]);
    await untilSent(sent, 1, page);
  }
  const [fields] = sent;
  return fields ? { buttons, fields } : { fault: `sends nothing: ${await page.evaluate(() => [...window.alerts])}` };
}

/** Where two texts part. */
function parting(one, other) {
  let at = 0;
  while (at < one.length && one[at] === other[at]) at += 1;
  const part = (text) => text.slice(Math.max(0, at - 30), at + 50);
  return `"${part(other)}" in place of "${part(one)}"`;
}

process.env.TZ = zone;
await install();
await import('./typescript.mjs');
await installBrowser();
const { chromium } = await import('@playwright/test');
const { App } = await import('../tests/app.ts');
const { listPages, markButton, opening, visit, watch } = await import('../tests/visit.ts');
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

  /** Looking changes nothing: what is wrong with what a form sends after each look. */
  const tryLooks = async (write) => {
    const send = async (after = {}) => {
      await open();
      errors = [];
      const seen = await sendAfter(after, write, page, app);
      return errors[0] ? { fault: errors[0] } : seen;
    };
    const sendSurely = (after) =>
      send(after)
        // On a busy machine a press may have come too late.
        .catch(() => send(after))
        .catch((error) => ({ fault: firstLine(error) }));
    const first = await sendSurely();
    const second = first.fault ? first : await sendSurely();
    if (second.fault) return { 'as it is': second.fault };
    const [own] = write.steps[1].split(/…| > /);
    // A button that each row of a list has belongs to no form: after a look it may be that of another row.
    if (first.buttons.filter((name) => name === own).length > 1) return {};
    const judge = ({ isShut, fault, fields }) => {
      if (isShut || fault) return fault;
      // What differs between two sends of the same says nothing.
      const isSteady = (key) => first.fields[key] === second.fields[key];
      const now = (key) => fields[key]?.replaceAll(NOTED, '');
      const changed = Object.keys({ ...first.fields, ...fields }).find(
        (key) => isSteady(key) && now(key) !== first.fields[key],
      );
      return changed && `sends ${changed} with ${parting(first.fields[changed] ?? '', now(changed) ?? '')}`;
    };
    const verdicts = { 'read anew': judge(await sendSurely({ anew: true })) };
    for (const [look, name] of first.buttons.entries()) {
      if (name === own || /^(返回|关闭|取消)$/.test(name)) continue;
      const seen = await sendSurely({ look });
      if (!seen.isShut) verdicts[`after a look into ${name}`] = judge(seen);
    }
    return verdicts;
  };

  /** What is wrong with a page or a write, for each way in which replies are spoiled. */
  const tryAll = async (next, isAgain = false) => {
    const { route, isTab, operation } = next;
    if (next.isLook) return tryLooks(next);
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

const tabs = ['Category', 'Cart', 'StoreMain'].map((route) => ({ route, as: 'store', isTab: true }));
const all = [
  ...(isWanted('pages') ? [...tabs, ...listPages(root)] : []),
  ...(isWanted('writes') ? writes : []),
  ...(isWanted('looks') ? writes.map((write) => ({ ...write, isLook: true })) : []),
].filter(
  ({ route, operation }) =>
    !/^(StartUp|Home)$/.test(route) && (!names.length || names.includes(route) || names.includes(operation)),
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
