import { expect, test } from './app';

test('a store comments on an order with pictures and finds it under the goods', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('CommentList');
  await page.getByRole('button', { name: '立即评价' }).first().click();
  await page.getByRole('radio', { name: '4分' }).click();
  await page.getByPlaceholder('请填写评价内容').fill('  酱香浓，回头客多。 ');
  // The list beneath can't be read again: nothing that anybody has done has failed.
  await app.fault({ operation: 'order.order.listbybuyers', kind: 'garble', times: 1 });
  await app.sleep(async () => {});
  await expect(app.text('网络繁忙，内容未能更新')).toBeVisible();
  for (const name of ['shelf-drinks', 'shelf-snacks']) {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: '添加图片' }).click();
    await (await chooser).setFiles(`tenant/pictures/${name}.svg`);
  }
  await expect(page.getByRole('img', { name: '第2张图片' })).toBeVisible();

  // Pictures that are not stored stop it; a lost reply is looked into and nothing is sent twice.
  await app.fault({ operation: '/upload', kind: 'garble', times: 1 });
  const send = page.getByRole('button', { name: '立即评价' }).last();
  await send.click();
  await expect(page.getByText('图片上传失败')).toBeVisible();
  await app.loseReply('mall.comments.saveorderproductscomments');
  await send.click();
  await expect(page.getByText('发表评价成功！')).toBeVisible();
  await page.getByRole('tab', { name: '已评价' }).click();
  expect(await app.calls('mall.comments.saveorderproductscomments')).toHaveLength(1);

  const [{ fields }] = await app.calls('mall.comments.saveorderproductscomments');
  const productId = Number(/<ProductId>(\d+)/.exec(fields.Comments)?.[1]);
  await app.show('ProductComment', { productId, sellerId: 8 });
  await expect(page.getByText('酱香浓，回头客多。')).toBeVisible();
  await expect(page.getByRole('tab', { name: '全部评论' })).toBeVisible();
  await app.show('ProductComment', { productId: 1001, sellerId: 8 });
  await expect(page.getByText('满10箱还有优惠…')).toBeVisible();
});
