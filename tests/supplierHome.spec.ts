import { expect, test } from './app';

test('staff see what waits, and menus by their rights', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await expect(page.getByText('今日下单金额')).toBeVisible();
  await expect(page.getByRole('link', { name: /待审核/ })).toBeVisible();
  // Order audit is on: nobody waits for a receipt by hand.
  await expect(page.getByText('待收货')).toBeHidden();
  await expect(page.getByText('拜访', { exact: true })).toBeHidden();
});

test('staff of the second version have tabs, which load anew for the next account', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  // A check that failed says nothing about the mall: its first set-up stays closed.
  await app.fault({ operation: 'theme.initial.hasinitialdata', kind: 'drop' });
  await app.login('officeManager');
  await expect(page.getByRole('tab', { name: '业务' })).toHaveAttribute('aria-selected', 'true');
  await expect(page.getByText('今日下单客户')).toBeVisible();
  await page.getByRole('tab', { name: '客户' }).click();
  await expect(page.getByText('超期未跟进的客户')).toBeVisible();
  await expect(page.getByText('邀请注册')).toBeVisible();
});

test('the settings offer what the staff member may change', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.getByRole('button', { name: '设置' }).click();
  await expect(page.getByText('地址管理')).toBeVisible();
  await expect(page.getByText('蓝牙打印')).toBeVisible();
  await expect(page.getByText('退出登录')).toBeVisible();
});
