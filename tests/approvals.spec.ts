import { expect, test } from './app';

test('an expense claim adds up what its lines say', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('ApprovalMain');
  await page.getByRole('link', { name: '报销' }).click();
  await page.getByText('+ 添加报销明细').click();
  await page.getByLabel('费用金额').first().fill('12.345');
  await page.getByLabel('费用金额').last().fill('20.');
  await expect(page.getByText('费用总金额：')).toBeVisible();
  await expect(page.getByText('32.35', { exact: true })).toBeVisible();
  await page.getByText('删除', { exact: true }).first().click();
  await expect(page.getByText('20', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: '提交' }).click();
  await expect(page.getByText('审批暂未开通，申请没有提交')).toBeVisible();
});

test('who has only looked through his colleagues is asked nothing on his way back', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('OvertimeApply');
  await app.button(/^所在部门/).click();
  await page.getByRole('checkbox', { name: '刘洋' }).click();
  await app.button('返回').click();
  await expect(app.button(/^所在部门/)).toBeVisible();
});
