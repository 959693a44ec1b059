import { expect, test } from './app';

test('nothing is asked of the server before the user agrees, and once is enough', async ({ app, page }) => {
  await app.open({ agreed: false });
  const agree = page.getByRole('button', { name: '我同意' });
  await expect(agree).toBeVisible();
  expect(await app.calls()).toEqual([]);
  await agree.click();
  const resolved = () => app.calls('core.domain.getproprietordomain');
  await expect.poll(resolved).toHaveLength(1);
  await page.reload();
  await expect.poll(() => app.calls('annex.app.config.get')).toHaveLength(2);
  await expect(agree).toBeHidden();
});

test('a desktop browser shows the app in a phone beside the demo accounts', async ({ app, page }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await page.goto(app.url);
  await expect(page.getByRole('cell', { name: '13800002046' })).toBeVisible();
  await expect(page.frameLocator('iframe').getByRole('button', { name: '我同意' })).toBeVisible();
});
