// Photographs a page on a phone of usual, small and large size, into dist/look/:
//   npm run look -- OrderList press=待支付
//   npm run look -- ProductDetail as=manager productId=1001
// The page is opened by its route with the parameters named. `as` logs in that role (store; guest: nobody), `press`
// presses a text or a named button first (several, in their order), `scenario` names a state of the tenant's records,
// `letters=1.5` makes the letters as large as a phone's setting may.
import { mkdirSync } from 'node:fs';
import { join, relative } from 'node:path';
import { build, findChromium, install, installBrowser, root, startTenant, stop } from './lib.mjs';

const SIZES = [
  [390, 844],
  [360, 640],
  [430, 932],
];

const [route, ...pairs] = process.argv.slice(2);
if (!route || route.includes('=')) stop('Which page? npm run look -- OrderList press=待支付');
const given = pairs.map((pair) => [pair.split('=')[0], pair.slice(pair.indexOf('=') + 1)]);
const presses = given.filter(([name]) => name === 'press').map(([, text]) => text);
const { as = 'store', scenario, letters = 1, press: _, ...texts } = Object.fromEntries(given);
// Long digits are order numbers and codes, which are texts.
const read = (text) => (/^(-?\d{1,9}|true|false|[[{].*)$/s.test(text) ? JSON.parse(text) : text);
const params = Object.fromEntries(Object.entries(texts).map(([name, text]) => [name, read(text)]));

await install();
await import('./typescript.mjs');
await installBrowser();
const { chromium } = await import('@playwright/test');
const { App } = await import('../tests/app.ts');
const { url, child } = await startTenant({ TENANT_PORT: '0', TENANT_APP: await build() });
const browser = await chromium.launch({ executablePath: findChromium() });
const folder = join(root, 'dist', 'look');
mkdirSync(folder, { recursive: true });
const name = [route, ...presses, ...(letters > 1 ? [letters] : [])].join('-').replace(/[\\/:*?"<>|\s]/g, '');

for (const [width, height] of SIZES) {
  const page = await browser.newPage({
    viewport: { width, height },
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
  });
  page.setDefaultTimeout(15_000);
  page.on('pageerror', (error) => console.log(`Error of the page: ${error.stack ?? error.message}`));
  const app = new App(page, url);
  const rest = async () => {
    await page.waitForLoadState('networkidle');
    await page.waitForFunction(() =>
      [...document.images].every((image) => image.complete || !image.checkVisibility() || image.loading === 'lazy'),
    );
    await page.waitForTimeout(400);
  };
  let file = join(folder, `${name}-${width}.png`);
  try {
    await app.open({ as: as === 'guest' ? undefined : as, scenario, letters: Number(letters) });
    await app.show(route, params);
    await rest();
    for (const text of presses) {
      const named = page.getByText(text, { exact: true }).or(page.getByLabel(text, { exact: true }));
      await named.filter({ visible: true }).first().click();
      await rest();
    }
    for (const operation of await app.unknown()) console.log(`The tenant does not know ${operation}.`);
  } catch (error) {
    console.log(`${error.message}\nWhat stands there instead:`);
    file = join(folder, 'failed.png');
    process.exitCode = 1;
  }
  await page.screenshot({ path: file });
  console.log(relative(process.cwd(), file));
  await page.context().close();
  if (process.exitCode) break;
}
await browser.close();
child.kill();
