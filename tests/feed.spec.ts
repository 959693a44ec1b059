import { expect, test } from './app';

test('a post for two customers is found, liked, answered and ordered from by one of them, and never seen by others', async ({
  app,
  page,
}) => {
  await app.open({ as: 'officeManager' });
  await page.getByRole('tab', { name: '发现' }).click();
  await app.button('发布').click();
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加图片').click();
  const buffer = await page.screenshot();
  await (await chooser).setFiles(['1.png', '2.png', '3.png'].map((name) => ({ name, mimeType: 'image/png', buffer })));
  await expect(app.button('删除第3张图片')).toBeVisible();
  await page.getByPlaceholder('说点什么吧').fill('周四到货，先到先得 <3');

  await app.button('添加商品').click();
  for (const name of [/精品西瓜/, /砂糖橘/]) await page.getByRole('checkbox', { name }).click();
  await app.button('保存').click();
  await app.button('删除砂糖橘 9斤装').click();
  await app.button('添加商品').click();
  await expect(page.getByRole('checkbox', { name: /精品西瓜/ })).toBeChecked();
  await page.getByRole('checkbox', { name: /砂糖橘/ }).click();
  // Pressed twice, it closes one page.
  await app.button('保存').dblclick();
  await expect(page.getByText('商品（2/30）')).toBeVisible();

  await app.button(/^发布板块/).click();
  await page.getByRole('option', { name: '新品速递' }).click();
  await app.button(/^可见范围/).click();
  await page.getByRole('radio', { name: '仅员工可见' }).click();
  // The arrow would leave it to everybody.
  await app.button('返回').click();
  await app.button('继续填写').click();
  await page.getByRole('radio', { name: '指定客户可见' }).click();
  await app.button('确定').last().click();
  await app.button('确定').click();
  // Nobody has been chosen yet.
  await app.button('发布').click();
  await page.getByRole('radio', { name: '指定客户可见' }).click();
  await page.getByRole('tab', { name: '指定客户' }).click();
  const search = page.getByPlaceholder('请输入客户名称或账号');
  for (const name of ['林溪便利店', '滨江星光超市']) {
    await search.fill(name);
    await search.press('Enter');
    await page.getByRole('checkbox', { name }).click();
  }
  await app.button('确定').last().click();
  await expect(page.getByText('王女士')).toBeVisible();
  await app.button('确定').click();

  // Its reply gets lost: the post is there all the same, and only once.
  await app.loseReply('market.interaction.save');
  await app.button('发布').dblclick();
  await expect(page.getByText('发布成功，请等待审核')).toBeVisible();
  expect(await app.calls('market.interaction.save')).toHaveLength(1);
  await app.button('立即分享').click();
  await expect(page.getByText('精品西瓜 8424')).toBeVisible();
  await app.button('返回').click();

  await app.show('Login');
  await app.login('store');
  await page.getByText('发现好货').locator('..').getByText('更多').click();
  await page.getByRole('tab', { name: '资讯' }).click();
  const post = page.getByText('周四到货，先到先得 <3');
  await expect(async () => {
    await page.getByRole('tab', { name: '经营心得' }).click();
    await page.getByRole('tab', { name: '新品速递' }).click();
    await expect(post).toBeVisible({ timeout: 1000 });
  }).toPass();
  await post.click();
  await expect(page.getByText('我来评论')).toBeVisible();
  const likes = page.getByRole('button', { name: /^点赞/, pressed: true });
  await app.button('点赞 0').last().click();
  await expect(likes.last()).toHaveText('1');
  await page.getByText('我来评论').click();
  await page.getByPlaceholder('请输入评论内容').fill('要十箱');
  await app.loseReply('market.interaction.comment.add');
  await app.button('发布').click();
  await expect(page.getByText('评论 1', { exact: true })).toBeVisible();
  await expect(page.getByPlaceholder('请输入评论内容')).toBeHidden();
  await expect(page.getByText('要十箱')).toBeVisible();
  await page.getByText('精品西瓜 8424').click();
  // Goods like it may stand there first.
  await app.text('规格列表').locator('..').getByRole('button', { name: '增加数量' }).first().click();
  await app.button('加入购物车').click();
  await expect(page.getByText('恭喜您，加入购物车成功')).toBeVisible();

  const [{ fields }] = await app.calls('market.interaction.detail');
  await app.show('Login');
  await app.login('otherStore');
  await app.show('InteractionMain', { showTitleBar: true });
  await expect(page.getByText('春节送货安排')).toBeVisible();
  await expect(page.getByText('周四到货')).toBeHidden();
  await app.show('InteractionDetail', { interactionId: Number(fields.Id) });
  await expect(page.getByText('该帖子已被删除')).toBeVisible();
});

test('a video rests while another page covers it, and a like of it shows in the list', async ({ app, page }) => {
  await app.open({ as: 'otherStore' });
  await app.show('InteractionMain', { showTitleBar: true });
  await page.getByRole('tab', { name: '资讯' }).click();
  await page.getByText('牛奶新到仓，整箱直供').click();
  const isPaused = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.paused);
  await app.button('播放').click();
  await expect.poll(isPaused).toBe(false);
  await app.button(/^点赞/).last().click();
  await expect(page.getByRole('button', { name: '点赞 2', pressed: false })).toBeVisible();
  await app.button('发布者的主页').click();
  await expect(page.getByText('获赞')).toBeVisible();
  expect(await isPaused()).toBe(true);
  await app.button('取消关注').click();
  await expect(app.button('关注')).toBeVisible();
  // Liked again there, it is liked on each page beneath.
  await app.button('点赞 2').click();
  await expect(app.button('点赞 3')).toBeVisible();
  await app.button('返回').click();
  await expect.poll(isPaused).toBe(false);
  await expect(page.getByRole('button', { name: '点赞 3', pressed: true })).toBeVisible();
  await app.button('返回').click();
  await expect(page.getByRole('button', { name: '点赞 3', pressed: true })).toBeVisible();

  await app.button('我的主页').click();
  const follows = page.getByText('关注', { exact: true }).first().locator('..');
  await expect(follows).toHaveText('1关注');
  await page.getByRole('tab', { name: /^喜欢/ }).click();
  await page.getByText('刘洋').last().click();
  await app.button('关注').click();
  await expect(app.button('取消关注')).toBeVisible();
  await app.button('返回').click();
  await expect(follows).toHaveText('2关注');
});

test('a post deleted far down the feed leaves the list where it is', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'longFeed' });
  await app.show('InteractionMain', { showTitleBar: true });
  await page.getByRole('tab', { name: '资讯' }).click();
  const own = page.getByText('冷柜这样摆，翻台快一倍 47', { exact: true });
  await app.scrollTo(own, 300);
  await own.click();
  await app.button('删除帖子').click();
  await app.button('确定').click();
  await app.button('不需要').click();
  await app.button('返回').click();
  await expect(page.getByText('临期商品不浪费 48', { exact: true })).toBeInViewport();
  await expect(own).toBeHidden();
});

test('far down one`s own page a post keeps its place while it can be neither deleted nor liked', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'longFeed' });
  await app.show('InteractionDiscover');
  const own = page.getByText('冷柜这样摆，翻台快一倍 107', { exact: true });
  await app.scrollTo(own, 300);
  const tile = own.locator('xpath=ancestor::*[.//*[@aria-label="删除帖子"]][1]');
  await app.fault({ operation: 'market.interaction.delete', kind: 'refuse', message: '系统正在维护', times: 1 });
  await tile.getByLabel('删除帖子').click();
  await app.button('确定').click();
  await expect(page.getByText('系统正在维护')).toBeVisible();

  // Neither the like's reply arrives, nor the post that is read again.
  await app.loseReply('market.interaction.favorite.add');
  await app.loseReply('market.interaction.assign.list');
  const like = tile.getByLabel(/^点赞/);
  await like.click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await like.click();
  await expect(like).toHaveAttribute('aria-pressed', 'true');
  await expect(own).toBeInViewport();
});

test('a like counts once, though its post is read meanwhile', async ({ app, page }) => {
  await app.open({ as: 'otherStore' });
  await app.show('InteractionDetail', { interactionId: 5 });
  const likes = (count: number) => app.button(`点赞 ${count}`).last();
  await expect(likes(2)).toBeVisible();
  let read = () => {};
  const isRead = new Promise<void>((resolve) => {
    read = resolve;
  });
  await page.route('**/*', async (route) => {
    if (route.request().postData()?.includes('interaction.detail&')) await isRead;
    return route.fallback();
  });
  await likes(2).click();
  await expect(likes(1)).toBeVisible();
  await app.fault({ operation: 'market.interaction.favorite.add', kind: 'delay' });
  await likes(1).click();
  const reply = page.waitForResponse((one) => !!one.request().postData()?.includes('interaction.detail&'));
  read();
  await (await reply).finished();
  await likes(1).click();
  await app.release();
  await expect(likes(2)).toBeVisible();
  expect(await app.calls('market.interaction.favorite.add')).toHaveLength(1);
});

test('from the author of a post another one opens, and that one is deleted', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('InteractionDetail', { interactionId: 5 });
  await page.getByText('林溪便利店').first().click();
  await page.getByText('换了新招牌').click();
  await expect(page.getByText('换了新招牌').last()).toBeVisible();
  await expect(app.button('删除帖子')).toHaveCount(1);
  await app.button('删除帖子').click();
  await app.button('确定').click();
  await app.button('不需要').click();
  expect((await app.calls('market.interaction.delete')).map(({ fields }) => fields.Id)).toEqual(['7']);
});

test('what goes with a post is there whichever list has led to it', async ({ app }) => {
  await app.open({ as: 'store' });
  await app.show('InteractionMain');
  await app.text('年货节整箱直降').click();
  await expect(app.text('商品组合金额满500元，立减30元')).toBeVisible();
  await expect(app.page.getByRole('link', { name: '去看活动' })).toBeVisible();
  await app.button('返回').click();
  await app.text('冰川纯生到货，十箱送一箱').click();
  await app.button(/^精酿白啤/).click();
  await expect.poll(app.visited).toBe('ProductDetail');
});

test('a notice says once that it has been read, also while it could not be read again', async ({ app }) => {
  await app.open({ as: 'store' });
  await app.show('NoticeDetail', { interactionId: 1 });
  await expect(app.button('收到')).toBeVisible();
  await app.fault({ operation: 'market.interaction.detail', kind: 'garble', times: 1 });
  await app.button('收到').click();
  await expect(app.text('收到成功！')).toBeVisible();
  await app.button('收到').click();
  await expect(app.text('已收', true)).toBeVisible();
  expect(await app.calls('market.interaction.comment.add')).toHaveLength(1);
});

test('a stranger reads a notice, but not who the customers are', async ({ app }) => {
  await app.open();
  await app.show('NoticeDetail', { interactionId: 1 });
  await app.text(/^送达 \d+$/).click();
  await app.login('store');
  await app.text(/^送达 \d+$/).click();
  await expect(app.text('、老街坊超市、')).toBeVisible();
});
