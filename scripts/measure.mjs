// Measures the speed budgets on the production build and prints one line for each.
import { mkdtempSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { build, findChromium, install, installBrowser, run, startTenant } from './lib.mjs';
import { PHONES, speed, walk, walkLong } from './presses.mjs';

await install();
await import('./typescript.mjs');
await installBrowser();
const { chromium } = await import('@playwright/test');
const { App } = await import('../tests/app.ts');
const { url, child } = await startTenant({ TENANT_PORT: '0', TENANT_APP: await build() });
const browser = await chromium.launch({ executablePath: findChromium() });

const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
const reset = (data = {}) =>
  fetch(`${url}/test/reset`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(data),
  });

let missed = 0;

function report(what, budget, unit, value, atLeast = false) {
  const fine = atLeast ? value >= budget : value <= budget;
  const text = value === undefined ? 'not found' : `${Math.round(value * 10) / 10} ${unit}`;
  console.log(`${fine ? '✓' : '✗'} ${what}: ${text} (${atLeast ? 'at least' : 'at most'} ${budget} ${unit})`);
  if (!fine) missed += 1;
}

/** A page with the app opened by someone who has agreed to it before. */
async function open() {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
  await context.addInitScript(() =>
    localStorage.setItem('global_show_privacy_key', '{"data":true,"time":0,"expire":0,"stamp":"0"}'),
  );
  const page = await context.newPage();
  page.setDefaultTimeout(15_000);
  return page;
}

/** What a step gives, or nothing when its screen is not there. */
const attempt = (step) => step().catch(() => undefined);

const price = /¥\s*\d/;

async function scripts() {
  const page = await open();
  const sizes = [];
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script')
      sizes.push(response.body().then((body) => gzipSync(body).length));
  });
  await page.goto(`${url}/app`, { waitUntil: 'load' });
  // What comes later is fetched ahead for pages to come.
  page.removeAllListeners('response');
  const all = await Promise.all(sizes);
  await page.context().close();
  return all.reduce((sum, size) => sum + size, 0) / 1000;
}

/** A first visit on a line of 1.6 Mbit/s, with a slow processor: when something stands there, and when it can be used. */
async function firstVisit() {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'zh-CN' });
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  const line = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 };
  await phone.send('Network.emulateNetworkConditions', line);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const begin = performance.now();
  await page.goto(`${url}/app`, { waitUntil: 'commit' });
  await page.getByRole('button', { name: '我同意' }).waitFor();
  const usable = performance.now() - begin;
  const seen = await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0].startTime);
  await context.close();
  return { seen, usable };
}

const most = (rows, what) => rows.reduce((one, other) => (other[what] > one[what] ? other : one));

async function repeat(times, step) {
  const found = [];
  for (let i = 0; i < times; i += 1) found.push(await step());
  return found;
}

/** Walks on a screen of its own. */
async function onScreen(steps) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
  });
  const page = await context.newPage();
  page.setDefaultTimeout(15_000);
  const found = await steps(page, new App(page, url));
  await context.close();
  return found;
}

/** What a walk finds, each press with its median of three walks. */
async function walkThrice(steps) {
  const walks = await repeat(3, () => onScreen(steps));
  const waits = walks[0].waits.map(({ what }, at) => {
    const [took, cheap] = PHONES.map((_, phone) => median(walks.map(({ waits }) => waits[at].took[phone])));
    return { what, took, cheap };
  });
  return { ...walks[0], waits };
}

async function home() {
  const page = await open();
  const begin = performance.now();
  await page.goto(`${url}/app`, { waitUntil: 'commit' });
  await page.getByText(price).first().waitFor();
  const took = performance.now() - begin;
  await page.context().close();
  return took;
}

/** From the press to the first frame that shows a new page. */
async function press() {
  const page = await open();
  await page.goto(`${url}/app`);
  const product = page.getByText(price).first();
  await product.waitFor();
  await page.waitForTimeout(1500);
  await page.evaluate(() => {
    window.shown = new Promise((resolve) => {
      let pressed = 0;
      addEventListener(
        'pointerup',
        () => {
          pressed = performance.now();
        },
        true,
      );
      const fills = (node) => node instanceof Element && node.clientHeight > innerHeight * 0.8;
      new MutationObserver((changes) => {
        if (!pressed || !changes.some((change) => [...change.addedNodes].some(fills))) return;
        requestAnimationFrame(() => resolve(performance.now() - pressed));
      }).observe(document.body, { childList: true, subtree: true });
    });
  });
  await product.click();
  const took = await Promise.race([page.evaluate(() => window.shown), page.waitForTimeout(3000)]);
  await page.context().close();
  return took;
}

/** Frames a second while a list of 2,000 products runs by. */
async function scroll() {
  await reset({ scenario: 'manyProducts' });
  const page = await open();
  await page.goto(`${url}/app`);
  await page.getByText('分类', { exact: true }).last().click();
  await page.getByRole('treeitem', { name: '饮料' }).click();
  await page.getByRole('button', { name: '茶饮料' }).first().click();
  await page.getByText(price).filter({ visible: true }).first().waitFor();
  const rate = await page.evaluate(async () => {
    const boxes = [...document.querySelectorAll('*')].filter((box) => box.scrollHeight > box.clientHeight * 1.3);
    const list = boxes.sort((a, b) => b.scrollHeight - a.scrollHeight)[0];
    let frames = 0;
    const begin = performance.now();
    while (performance.now() - begin < 3000) {
      await new Promise(requestAnimationFrame);
      list.scrollTop += 30;
      frames += 1;
    }
    return (frames * 1000) / (performance.now() - begin);
  });
  await page.context().close();
  return rate;
}

async function cart() {
  const file = join(mkdtempSync(join(tmpdir(), 'tessaly-')), 'cart.json');
  await run('npx', ['vitest', 'bench', '--run', 'scripts/cart.bench.ts', `--outputJson=${file}`]);
  return JSON.parse(readFileSync(file, 'utf8')).files[0]?.groups[0]?.benchmarks[0]?.mean;
}

const several = async (step) => median(await repeat(5, step));

report('scripts at start, gzipped', 300, 'KB', await attempt(scripts));
report('store home usable', 1000, 'ms', await attempt(() => several(home)));
report('page frame after a press', 100, 'ms', await attempt(() => several(press)));
report('cart of 500 lines recomputed', 1, 'ms', await attempt(cart));
report('list of 2,000 rows scrolls', 55, 'frames/s', await attempt(scroll), true);

const visits = (await repeat(3, () => attempt(firstVisit))).filter(Boolean);
report('weak line: something to see', 1000, 'ms', median(visits.map(({ seen }) => seen)));
report('weak line: start page usable', 3200, 'ms', median(visits.map(({ usable }) => usable)));
/** The worst of them, by name. */
const reportMost = (what, budget, unit, rows, by) => {
  const worst = rows && most(rows, by);
  report(`${what} (${worst?.what ?? 'none'})`, budget, unit, worst?.[by]);
};
/** The five slowest presses of a walk: the first of them has to keep the budget on an ordinary phone. */
function reportPresses(what, waits = []) {
  const slowest = waits.toSorted((a, b) => b.took - a.took).slice(0, 5);
  report(what, 100, 'ms', slowest[0]?.took);
  for (const { what, took, cheap } of slowest)
    console.log(`    ${Math.round(took)} ms, on a cheap phone ${Math.round(cheap)} ms: ${what}`);
}
// One processor doubles its speed from one second to the next where others use the machine, too.
const speeds = await repeat(9, () => onScreen((page) => page.evaluate(speed)));
const slower = PHONES.map((phone) => Math.max(1, median(speeds) / phone));
const ordering = await attempt(() => walkThrice((page, app) => walk(page, app, slower)));
reportPresses('slowest press while ordering', ordering?.waits);
for (const as of ['manager', 'store']) {
  const long = await attempt(() => walkThrice((page, app) => walkLong(page, app, slower, as)));
  reportPresses(`${as}, long records: slowest press`, long?.waits);
  reportMost(`${as}, long records: most that stands there`, 3000, 'elements', long?.pages, 'elements');
  reportMost(`${as}, long records: pages that nobody asked for`, 0, 'pages', long?.pages, 'second');
}

await browser.close();
child.kill();
process.exit(missed ? 1 : 0);
