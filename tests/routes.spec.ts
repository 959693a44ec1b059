import { join } from 'node:path';
import { expect, test } from './app';
import { listPages, opening, visit } from './visit';

const routeNames = listPages(join(__dirname, '..')).map(({ route }) => route);

/** How many browser pages share the routes for each role. */
const PARTS = 4;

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
        if ((await page.evaluate(visit, opening(route))).waits) note('waits without end');
        for (const operation of (await app.unknown()) as string[]) note(`the tenant does not know ${operation}`);
        if (faults.length === known) continue;
        // What is broken now must not hide the pages that follow; the login outlasts the new start.
        await page.goto('about:blank');
        await app.open();
        await app.show('AboutUs');
      }
      expect(faults).toEqual([]);
    });
