import { expect, test } from './app';

test('the app opens', async ({ app, page }) => {
  await app.open();
  await expect(page).toHaveTitle('Tessaly');
  await expect(page.locator('#root')).not.toBeEmpty();
});

test('a desktop browser shows the app in a phone beside the demo accounts', async ({ app, page }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await page.goto(app.url);
  await expect(page.getByRole('cell', { name: '13800002046' })).toBeVisible();
  await expect(page.frameLocator('iframe').locator('#root')).not.toBeEmpty();
});
