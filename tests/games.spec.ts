import { expect, test } from './app';

test('a store draws once, wins, and finds the claimed prize in its records', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('LuckDraw', { id: '1' });
  const draw = page.getByRole('button', { name: '立即抽奖' });

  // Without an answer no light runs, and what is left is read again.
  await app.loseReply('game.game.play');
  await draw.click();
  await expect(page.getByText('你还有4次机会')).toBeVisible();
  await expect(draw).toBeEnabled();

  await draw.click();
  await draw.click({ force: true });
  const won = page.getByRole('alertdialog');
  await expect(won).toContainText('10积分', { timeout: 20_000 });
  await won.getByRole('button', { name: '确定' }).click();
  expect(await app.calls('game.game.play')).toHaveLength(2);

  // The prize of the first draw waits in the records.
  await page.getByRole('link', { name: '中奖记录' }).click();
  const claim = page.getByRole('button', { name: '立即领奖' });
  await expect(claim).toHaveCount(2);
  await claim.first().click();
  const address = page.getByPlaceholder('联系地址');
  await address.fill('文一路98号，后门');
  await page.getByRole('button', { name: '我要领奖' }).click();
  await expect(page.getByText('请输入你的联系地址')).toBeVisible();
  await address.fill('文一路98号(后门)');
  await app.loseReply('game.awardrecord.save');
  await page.getByRole('button', { name: '我要领奖' }).click();
  await expect(page.getByText('提交成功')).toBeVisible();
  await expect(page.getByText('待发')).toBeVisible();
  await expect(claim).toHaveCount(1);
});
