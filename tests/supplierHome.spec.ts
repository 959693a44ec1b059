import { expect, test } from './app';
import { before } from './visit';

test('staff see what waits, and menus by their rights', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await expect(page.getByText('今日下单金额')).toBeVisible();
  await expect(page.getByRole('link', { name: /待审核/ })).toBeVisible();
  // Order audit is on: nobody waits for a receipt by hand.
  await expect(page.getByText('待收货')).toBeHidden();
  await expect(page.getByText('拜访', { exact: true })).toBeHidden();
  // A colleague on the same phone has rights of his own.
  await expect(app.text('客情关系')).toBeVisible();
  await app.show('Login');
  await app.login('clerk');
  await expect(app.text('拜访', true)).toBeVisible();
  await expect(app.text('客情关系')).toBeHidden();
  await app.show('SupplierRetreatDetail', { oddNumber: `TH${before(4)}1027` });
  await expect(app.text('待发货/退款').first()).toBeVisible();
  await expect(app.button('确认退款')).toBeHidden();
  await app.show('Accounts');
  await app.button(/陈经理/).click();
  await expect(app.text('客情关系')).toBeVisible();
});

test('who looks through what waits behind a figure reads that there is more', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  for (const [figure, tab, searched, said] of [
    ['今日下单金额', '待审核', `${before(4)}9058`, '只显示今日的订单'],
    ['今日下单客户', '待审核客户', '快购', '只显示今日下单的客户'],
  ]) {
    await app.text(figure, true).click();
    await page.getByRole('tab', { name: tab, exact: true }).click();
    await page.getByPlaceholder(/^请输入/).fill(searched);
    await page.getByPlaceholder(/^请输入/).press('Enter');
    await expect(app.text(/^没有符合条件的/)).toBeVisible();
    await expect(app.text(said)).toBeVisible();
    await page.goBack();
  }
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
  await app.show('SupplierModifyPassword');
  await app.button('取消').click();
  await expect(page.getByText('邀请注册')).toBeVisible();
});

test('the settings offer what the staff member may change', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.getByRole('button', { name: '设置' }).click();
  await expect(page.getByText('地址管理')).toBeVisible();
  await expect(page.getByText('蓝牙打印')).toBeVisible();
  await expect(page.getByText('退出登录')).toBeVisible();
});

test('a red dot goes out once what it points to was seen, and stays out', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  const tab = (name: string) => page.getByRole('tab', { name, exact: true });
  await tab('工作圈，有新的').click();
  await expect(tab('工作圈')).toBeVisible();
  await tab('办公，有新的').click();
  await page.getByRole('link', { name: '更多审批，有新的' }).click();
  await expect(app.text('待审批')).toBeVisible();
  await app.button('返回').click();
  await page.getByRole('link', { name: '更多汇报，有新的' }).click();
  await app.text('今日工作：').first().click();
  await app.button('返回').click();
  await app.button('返回').click();
  await expect(tab('办公')).toBeVisible();
  await page.reload();
  await expect(app.text('今日下单客户')).toBeVisible();
  await expect(tab('工作圈')).toBeVisible();
  await expect(tab('办公')).toBeVisible();
});
