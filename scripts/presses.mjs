// Walks through the app at the speed of phones, whatever the machine, and tells how long each press waited for its answer on
// the screen.

/** What `speed` gives on an ordinary phone (Pixel 5) and on a cheap one (Moto G Power, 2022). */
export const PHONES = [1000, 264];

/**
 * How fast the processor is: how often it builds a long text and copies a long list, as browsers' tools reckon it. Only the
 * first look in a page counts: for later ones the browser has made the work faster, by a half or not at all.
 */
export const speed = () => {
  const list = Array.from({ length: 100_000 }, (_, at) => at);
  const copy = [...list];
  const copyList = () => {
    for (let at = 0; at < list.length; at += 1) copy[at] = list[at];
  };
  const buildText = () => {
    let text = '';
    for (let at = 0; at < 10_000; at += 1) text += 'a';
    return text.length;
  };
  const timesPerSecond = (work) => {
    const begin = performance.now();
    let times = 0;
    for (; performance.now() - begin < 500; times += 10) for (let more = 0; more < 10; more += 1) work();
    return (times * 1000) / (performance.now() - begin);
  };
  return (timesPerSecond(buildText) + timesPerSecond(copyList)) / 20;
};

/** What else browsers can record of a page costs a press a fifth more: they count its elements for it. */
const TRACED = { categories: ['-*', 'toplevel', 'blink.user_timing'] };

/**
 * The browser clears up its memory on its own, some time after the page has done much: half a second on a phone, whichever
 * press it falls on. What a press itself has it clear up still counts.
 */
const CLEARS_UP = /(v8|cppgc)::internal::/;

/** Runs in the page: marks when a finger comes down or leaves, and the frame that answers it. */
const markPresses = () => {
  const mark = ({ timeStamp: startTime }) => {
    performance.mark('pressed', { startTime });
    requestAnimationFrame(() => performance.mark('answered'));
  };
  for (const type of ['pointerdown', 'pointerup']) addEventListener(type, mark, true);
};

/**
 * How long a press waits for its answer on a phone that is so many times slower: what the page's own thread did, one after
 * the other, each task for its processor time. Other work on the machine adds little to that.
 */
function waitOf(trace, slower) {
  const events = JSON.parse(trace).traceEvents.toSorted((a, b) => a.ts - b.ts);
  const named = (what) => events.filter(({ name, cat }) => name === what && cat === 'blink.user_timing');
  const [pressed, answered] = [named('pressed'), named('answered')];
  const { pid, tid } = pressed[0];
  const tasks = events.filter(
    (one) =>
      one.name.endsWith('RunTask') && one.pid === pid && one.tid === tid && !CLEARS_UP.test(one.args.src_func ?? ''),
  );
  let free = 0;
  const ends = tasks.map(({ ts, tdur = 0 }) => {
    free = Math.max(free, ts) + tdur * slower;
    return free;
  });
  const waits = pressed.map(
    ({ ts }, at) => (ends[tasks.findLastIndex((task) => task.ts < answered[at].ts)] - ts) / 1000,
  );
  return Math.max(...waits);
}

/**
 * Opens the app, and gives what presses as a finger does. `waits` tells how long each press took on phones that are so many
 * times slower.
 */
async function begin(page, app, slower, opening) {
  await app.open(opening);
  // The first pages' scripts are on their way for a while.
  await page.waitForTimeout(6000);
  // Replies take their time on the way: here they would come before the page has answered the press.
  const line = { offline: false, latency: 150, downloadThroughput: -1, uploadThroughput: -1 };
  const session = await page.context().newCDPSession(page);
  await session.send('Network.emulateNetworkConditions', line);

  // What the test browser does at its first press is nobody's wait.
  await page.mouse.click(1, 1);
  await page.evaluate(markPresses);

  const browser = page.context().browser();
  const traces = [];
  const press = async (what, where) => {
    // Brings it into sight. The press itself comes from the mouse: nobody looks on who would cost time, too.
    await where.click({ trial: true });
    const { x, y, width, height } = await where.boundingBox();
    await page.mouse.move(x + width / 2, y + height / 2);
    await browser.startTracing(page, TRACED);
    await page.mouse.down();
    // As long as a finger rests there.
    await page.waitForTimeout(80);
    await page.mouse.up();
    // Until the page rests: its next part may come late.
    await page.waitForTimeout(2500);
    traces.push({ what, trace: await browser.stopTracing() });
  };
  const waits = () => traces.map(({ what, trace }) => ({ what, took: slower.map((times) => waitOf(trace, times)) }));
  return { waits, press };
}

/** From the start page to a placed order with a full cart. */
export async function walk(page, app, slower) {
  const { waits, press } = await begin(page, app, slower, { as: 'store', scenario: 'fullCart' });
  const button = (name) => page.getByRole('button', { name }).filter({ visible: true });
  const tab = (name) => page.getByRole('tab', { name });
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
  return { waits: waits() };
}

/** Long records and lists, and what is pressed there. `order`: the last digits of an order's number. */
const LONG = {
  manager: [
    ['SupplierAddStorage', { inventoryId: 598 }, '增加数量'],
    ['SupplierAddOutbound', { inventoryId: 597 }, '增加数量'],
    ['SupplierStorageDetail', { inventoryId: 600 }],
    ['SupplierPurchaseApply', { inventoryId: 324 }, '增加数量'],
    ['SupplierOrderSendGoods', { order: 9056 }, '增加数量'],
    ['SupplierOrderModify', { order: 9060 }, '查看商品清单', '增加数量'],
    ['SupplierOrderDetail', { order: 9060 }, '发货信息', '发票信息'],
    ['ClockInStatistic'],
    ['InteractionDetail', { interactionId: 3 }],
    ['SupplierOrderList', {}, '待发货'],
    ['SupplierStoreList', { pageType: 1 }],
    ['SupplierProductList'],
  ],
  store: [
    ['ProductDetail', { productId: 1001 }, '增加数量'],
    ['Brand', {}, '饮料'],
    ['OrderList', {}, '待发货'],
    // Its filter stays open.
    ['ProductList', {}, '筛选', '品牌，展开', '稻香园'],
  ],
};

/** Runs in the page: a button of our own, since a page that opens without a press answers none. */
const offer = ([route, params]) => {
  const button = document.createElement('button');
  Object.assign(button.style, { position: 'fixed', zIndex: 9, top: 0, left: '40%', width: '40px', height: '40px' });
  button.ariaLabel = route;
  button.onclick = () => {
    button.remove();
    window.tessaly.open(route, params);
  };
  document.body.append(button);
};

const count = () =>
  [...document.querySelectorAll('*')].filter((one) => one.checkVisibility({ visibilityProperty: true })).length;

/** Opens what is long: also how many elements stand there then, and which lists ask for a second page by themselves. */
export async function walkLong(page, app, slower, as) {
  const { waits, press } = await begin(page, app, slower, { as, scenario: 'large' });
  const role = (name, of) => page.getByRole(of, { name }).filter({ visible: true });
  const button = (name) =>
    ['checkbox', 'treeitem', 'tab'].reduce((any, of) => any.or(role(name, of)), role(name, 'button')).first();
  const findOrder = async (id) => {
    await app.show('SupplierOrderList');
    await page.getByPlaceholder('请输入订单号/客户/来源').filter({ visible: true }).fill(String(id));
    await page.keyboard.press('Enter');
    const number = page.getByText(new RegExp(`^订单编号：\\d{8}${id}$`)).filter({ visible: true });
    return (await number.textContent()).slice(5);
  };
  const pages = [];
  for (const [route, { order, ...params } = {}, ...presses] of LONG[as]) {
    if (order) Object.assign(params, { oddNumber: await findOrder(order) });
    const before = (await app.calls()).length;
    await page.evaluate(offer, [route, params]);
    await press(route, button(route));
    const calls = (await app.calls()).slice(before);
    const second = calls.filter(({ fields }) =>
      Object.entries(fields).some(([name, value]) => /^page(index)?$/i.test(name) && Number(value) > 1),
    );
    pages.push({ what: route, elements: await page.evaluate(count), second: second.length });
    for (const name of presses) await press(`${route}: ${name}`, button(name));
  }
  return { waits: waits(), pages };
}
