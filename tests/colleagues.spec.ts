import type { Route } from '@playwright/test';
import { type App, expect, test } from './app';

async function tick(app: App, names: string[]) {
  for (const name of names) {
    await app.page.getByPlaceholder('请输入姓名搜索').fill(name);
    await app.page.getByPlaceholder('请输入姓名搜索').press('Enter');
    await app.page.getByRole('checkbox', { name }).click();
  }
  await app.button(/^确定/).click();
}

test('a daily report reaches three colleagues, and one of them comments on it', async ({ app, page }) => {
  await app.open({ as: 'officeClerk' });
  await page.getByRole('tab', { name: '办公' }).click();
  await page.getByRole('link', { name: /^更多汇报/ }).click();
  await app.button('写日报').click();
  await page.getByLabel('今日工作').fill('拜访三家老客户');
  await app.button('自动生成日报').click();
  await expect(page.getByLabel('今日工作')).toHaveValue(/^拜访三家老客户\n拜访客户\d+家\n/);
  await app.button(/^汇报给/).click();
  await tick(app, ['陈经理', '赵敏', '刘洋']);
  await expect(app.button(/^汇报给/)).toContainText('陈经理,赵敏,刘洋');
  // The reply gets lost: today has one report all the same.
  await app.loseReply('oa.record.submit');
  await app.button('提交').dblclick();
  await expect(page.getByText('保存成功！')).toBeVisible();
  expect(await app.calls('oa.record.submit')).toHaveLength(1);
  await expect(page.getByText('保存成功！')).toBeHidden();
  // The office shows it when one comes back there, whichever way it was written.
  await app.button('返回').click();
  await page.getByText(/^今日工作：拜访三家老客户/).click();
  await expect(page.getByLabel('今日工作')).toHaveValue(/^拜访三家老客户/);
  await page.getByLabel('明日计划').fill('跑滨江片区');
  // A change that never arrives is not told as saved.
  const lose = (route: Route) =>
    route.request().postData()?.includes('oa.record.update') ? route.abort() : route.fallback();
  await page.route('**/*', lose);
  await app.button('提交').click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await page.unroute('**/*', lose);
  await app.button('提交').click();
  await expect(page.getByText('保存成功！')).toBeVisible();
  expect((await app.calls('oa.record.update'))[0].fields.SelIds).toBe('11,14,12');
  await expect(page.getByText('保存成功！')).toBeHidden();

  await app.show('Login');
  await app.login('officeManager');
  await app.show('ReportMain');
  const row = app.button(/跑滨江片区/);
  await expect(row.getByLabel('未读')).toBeVisible();
  await row.click();
  await page.getByText('写评论').click();
  await page.getByPlaceholder('请输入评论内容').fill('明天我也去');
  // Neither its reply arrives nor the comments: it is looked for before it is sent again.
  await app.loseReply('oa.record.comment.submit');
  await app.loseReply('oa.record.comment.list');
  await app.button('发送').click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await app.button('发送').click();
  await expect(page.getByText('评论 1', { exact: true })).toBeVisible();
  expect(await app.calls('oa.record.comment.submit')).toHaveLength(1);
  // What a colleague has said is not taken for one's own.
  const clerk = await app.beside('officeClerk');
  await clerk.show('ReportDetail', { id: (await app.calls('oa.record.detail')).at(-1)?.fields.Id });
  for (const one of [app, clerk]) {
    await one.text('写评论').click();
    await one.page.getByPlaceholder('请输入评论内容').fill('好的');
  }
  await clerk.button('发送').click();
  await expect(clerk.text('评论 2', true)).toBeVisible();
  await app.fault({ operation: 'oa.record.comment.submit', kind: 'drop' });
  await app.button('发送').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  // A press beside the sheet, meant for the keyboard, costs no text.
  await page.mouse.click(195, 60);
  await app.button('继续填写').click();
  await expect(page.getByPlaceholder('请输入评论内容')).toHaveValue('好的');
  await page.goBack();
  await app.button('放弃').click();
  await app.button('返回').click();
  await expect(row).toBeVisible();
  await expect(row.getByLabel('未读')).toBeHidden();
});

test('the office shows a sent report, also as long as it can’t be read there', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  await page.getByRole('tab', { name: '办公' }).click();
  await app.text('今日还未提交日报').click();
  await page.getByLabel('今日工作').fill('盘点');
  await app.button(/^汇报给/).click();
  await tick(app, ['刘洋']);
  await app.fault({ operation: 'oa.record.submit', kind: 'delay' });
  await app.button('提交').click();
  await expect.poll(() => app.calls('oa.record.submit')).toHaveLength(1);
  await app.fault({ operation: 'oa.record.todaydaily', kind: 'refuse', message: '系统繁忙' });
  await app.release();
  await expect(app.text('今日工作：盘点')).toBeVisible();
});

test('a share with photos mentions a colleague, who finds it, likes it and answers', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  await page.getByRole('tab', { name: /^工作圈/ }).click();
  await app.button('发表工作圈').click();
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加图片').click();
  const buffer = await page.screenshot();
  await (await chooser).setFiles(['1.png', '2.png'].map((name) => ({ name, mimeType: 'image/png', buffer })));
  await page.getByPlaceholder('说点什么吧（必填）').fill('新货架搭好了\n大家来看');
  await app.button(/^@ 提醒谁看/).click();
  await tick(app, ['周晓婷']);
  await app.fault({ operation: 'oa.moment.add', kind: 'refuse', message: '稍后再发', times: 1 });
  await app.button('发布').click();
  await expect(page.getByText('稍后再发')).toBeVisible();
  // Sent, though nobody says so: it is found among the shares.
  await app.loseReply('oa.moment.add');
  await app.button('发布').click();
  await expect(app.text('发布成功！')).toBeVisible();
  const share = page.getByText('新货架搭好了');
  await expect(share).toBeVisible();
  await expect(page.getByText('@周晓婷')).toBeVisible();

  await app.show('Login');
  await app.login('officeClerk');
  await page.getByRole('tab', { name: /^工作圈/ }).click();
  await page.getByText(/人提到我/).click();
  const more = share.locator('xpath=ancestor::*[.//*[@aria-label="点赞或评论"]][1]').getByLabel('点赞或评论');
  await more.click();
  // Nobody says so, but the like is there.
  await app.loseReply('oa.moment.comment.add');
  await page.getByRole('menuitem', { name: '点赞' }).click();
  await expect(page.getByText('周晓婷', { exact: true })).toBeVisible();
  const write = async (text: string) => {
    await more.click();
    await page.getByRole('menuitem', { name: '评论' }).click();
    await page.getByPlaceholder('请输入评论内容').fill(text);
  };
  for (const text of ['早上好', '几点搭的']) {
    await write(text);
    await app.button('发送').click();
    await expect(app.button(`周晓婷：${text}`)).toBeVisible();
  }
  await app.button('周晓婷：几点搭的').click();
  await page.getByRole('menuitem', { name: '删除' }).click();
  await expect(app.button('周晓婷：几点搭的')).toBeHidden();
  await expect(app.button('周晓婷：早上好')).toBeVisible();
  await write('真整齐');
  await app.loseReply('oa.moment.comment.add');
  await app.loseReply('oa.moment.getlist');
  await app.button('发送').click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await app.button('发送').click();
  const own = app.button('周晓婷：真整齐');
  await own.click();
  await page.getByRole('menuitem', { name: '删除' }).click();
  await expect(own).toBeHidden();

  await write('下午去看');
  const author = await app.beside('officeManager');
  await author.page.getByRole('tab', { name: /^工作圈/ }).click();
  await author.text('删除', true).first().click();
  await author.button('删除').last().click();
  await expect(author.text('删除成功！')).toBeVisible();
  await app.button('发送').click();
  await expect(app.text('该动态已被删除')).toBeVisible();
  await expect(share).toBeHidden();
});

test('on a phone that has slept the work circle stands with what has been shared meanwhile, and its dot with it', async ({
  app,
  page,
}) => {
  await app.open({ as: 'officeClerk' });
  const boss = await app.beside('officeManager');
  const circle = (on: App) => on.page.getByRole('tab', { name: /^工作圈/ });
  for (const one of [app, boss]) await circle(one).click();
  const share = (text: string) => async () => {
    await boss.button('发表工作圈').click();
    await boss.page.getByPlaceholder('说点什么吧（必填）').fill(text);
    await boss.button('发布').click();
    await expect(boss.text(text)).toBeVisible();
  };
  await app.sleep(share('八点盘点'));
  await expect(app.text('八点盘点')).toBeVisible();
  await page.getByRole('tab', { name: '客户' }).click();
  await expect(circle(app)).toHaveAccessibleName('工作圈');
  await app.sleep(share('改到九点'));
  await expect(circle(app)).toHaveAccessibleName('工作圈，有新的');
  await circle(app).click();
  await expect(app.text('改到九点')).toBeVisible();
});
