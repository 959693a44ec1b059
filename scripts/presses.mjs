// Walks from the start page to a placed order with a full cart, on a processor slowed six times, and tells how long each
// press waited for its answer on the screen.

/** The longest wait since the last call, from the press to the frame that answered it. */
const heard = () =>
  new Promise((resolve) =>
    requestAnimationFrame(() =>
      setTimeout(() => {
        resolve(Math.max(0, ...window.waits));
        window.waits = [];
      }, 100),
    ),
  );

const listen = () => {
  window.waits = [];
  new PerformanceObserver((list) => {
    for (const { interactionId, duration } of list.getEntries()) if (interactionId) window.waits.push(duration);
  }).observe({ type: 'event', durationThreshold: 16 });
};

export async function walk(page, app) {
  await page.addInitScript(listen);
  await app.open({ as: 'store', scenario: 'fullCart' });
  const button = (name) => page.getByRole('button', { name }).filter({ visible: true });
  const tab = (name) => page.getByRole('tab', { name });
  await tab('购物车').waitFor();
  // The first pages' scripts are on their way for a while.
  await page.waitForTimeout(6000);
  const processor = await page.context().newCDPSession(page);
  await processor.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await page.evaluate(heard);

  const waits = [];
  const press = async (what, where) => {
    await where.click();
    // Until the page rests: its next part may come late.
    await page.waitForTimeout(2500);
    waits.push({ what, took: await page.evaluate(heard) });
  };
  await press('分类', tab('分类'));
  await press('a category', page.getByRole('treeitem', { name: '饮料' }));
  await press('a row of categories', button('茶饮料').first());
  await press('a product', page.getByText('无糖乌龙茶').filter({ visible: true }).first());
  await press('one more', button('增加数量').first());
  await press('加入购物车', button('加入购物车'));
  await press('back', button('返回').last());
  await press('back to the categories', button('返回').last());
  await press('购物车', tab('购物车'));
  await press('more of a row', button('增加数量').first());
  await press('全选', page.getByRole('checkbox', { name: '全选' }));
  await press('全选 again', page.getByRole('checkbox', { name: '全选' }));
  await press('首页', tab('首页'));
  await press('购物车 again', tab('购物车'));
  await press('more of a row again', button('增加数量').first());
  await press('结算', button(/^结算/));
  await press('back to the cart', button('返回').last());
  await press('more of a row at last', button('增加数量').first());
  return waits;
}
