import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from './app';

/** Every page, as the folders' routes name them. */
const folders = join(__dirname, '../src/pages');
const routeNames = readdirSync(folders, { recursive: true, encoding: 'utf8' })
  .filter((file) => /routes\.ts$/.test(file))
  .flatMap((file) => [...readFileSync(join(folders, file), 'utf8').matchAll(/^ {2}(\w+): \{ load: /gm)])
  .map(([, name]) => name);

/** How many browser pages share the routes for each role. */
const PARTS = 4;

const today = new Date().toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', '');

/** Records of the tenant, under the names by which pages ask for them. */
const params = {
  accountId: 1,
  buyerId: 101,
  canBack: 1,
  fkFlag: 2,
  fkId: 8,
  groupType: 1,
  id: 1,
  inventoryId: 1,
  messageId: 1,
  oddNumber: `${today}9060`,
  pageId: 1,
  productId: 1001,
  productinfo: btoa(
    '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit></AuxUnit><AuxQty>50</AuxQty></Goods>',
  ),
  recordToken: `${'7E55A1F0'.repeat(7)}00000001`,
  role: 'store',
  sellerId: 8,
  storeId: 101,
  userId: 101,
};

/** Opens a page from a quiet one; true once nothing on it waits any more. */
async function visit([route, given]: readonly [string, object]): Promise<boolean> {
  const { open } = (window as unknown as { tessaly: { open: (name: string, given?: object) => void } }).tessaly;
  const pause = () => new Promise((resolve) => setTimeout(resolve, 50));
  const waiting = () => {
    const marks = [...document.querySelectorAll('[role=progressbar]:not([aria-valuenow])')];
    return marks.some((mark) => mark.checkVisibility({ opacityProperty: true, visibilityProperty: true }));
  };
  open('AboutUs');
  await pause();
  open(route, given);
  let quiet = 0;
  for (let turn = 0; turn < 120 && quiet < 4; turn += 1) {
    await pause();
    quiet = waiting() ? 0 : quiet + 1;
  }
  return quiet > 0;
}

for (const as of ['store', 'manager'] as const)
  for (let part = 0; part < PARTS; part += 1)
    test(`pages open for the ${as} (${part + 1} of ${PARTS})`, async ({ app, page }) => {
      test.setTimeout(60_000);
      const faults: string[] = [];
      let current = '';
      const note = (fault: string) => faults.push(`${current}: ${fault}`);
      page.on('pageerror', (error) => note(error.message));
      await app.open({ as });
      await app.show('AboutUs');
      for (const route of routeNames.filter((name, at) => at % PARTS === part && name !== 'StartUp')) {
        current = route;
        const known = faults.length;
        if (!(await page.evaluate(visit, [route, params] as const))) note('waits without end');
        for (const operation of (await app.unknown()) as string[]) note(`the tenant does not know ${operation}`);
        if (faults.length === known) continue;
        // What is broken now must not hide the pages that follow; the login outlasts the new start.
        await page.goto('about:blank');
        await app.open();
        await app.show('AboutUs');
      }
      expect(faults).toEqual([]);
    });
