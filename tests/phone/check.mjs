// Runs the phone apps in plain Node.js: starts them, logs in and opens every page. It fails on any error or warning and
// on what lies under the system's bars or the keyboard: `npm run phones`.
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { EXPO, run, startTenant, stop } from '../../scripts/lib.mjs';
import { HEIGHT, startPhone, WIDTH } from './native.mjs';

const EXPECTED = /feature flag|same name nested|Non-serializable values/;
const params = { id: 1, productId: 1001, pageId: 1, messageId: 1, userId: 101, fkFlag: 2, fkId: 8, role: 'store' };
const pause = (ms) => new Promise((resolve) => setTimeout(resolve, ms));

/** Nothing to read or press lies under the system's bars, nor under the keyboard while the lowest field is typed in. */
async function checkRoom(phone) {
  const foot = HEIGHT - phone.insets.bottom;
  const before = phone.shown();
  const found = before
    .filter(({ box }) => box.top < phone.insets.top || box.bottom > foot)
    .map(({ text, box }) => ['under the bars', `${text} ${box.top}-${box.bottom}`]);
  for (const { text, right, within } of before)
    if (within !== 'strip' && right > WIDTH + 1) found.push(['beyond the edge', `${text} ${Math.round(right)}`]);

  const field = before.findLast(({ isField, node }) => isField && node.props.editable !== false)?.node;
  if (!field) return found;
  const keyboard = phone.typeIn(field);
  const isFoot = ({ within, box }) => !within && box.bottom > foot - 60;
  const wanted = before.filter((one) => one.node.tag === field.tag || isFoot(one));
  const covered = () => {
    const free = phone.shown().filter(({ box }) => box.bottom <= keyboard);
    return wanted.filter(({ node }) => !free.some((one) => one.node.tag === node.tag));
  };
  for (let turn = 0; turn < 40 && covered().length; turn += 1) await pause(25);
  for (const { text } of covered()) found.push(['under the keyboard', text || 'a field']);
  phone.typeIn(field, false);
  return found;
}

/** A buyer orders and pays. What stands in a field counts though the keyboard is still open. */
async function order(phone, seen) {
  const press = async (text) => {
    // Sooner, it would be a double tap.
    await pause(300);
    phone.press(await seen(text));
  };
  const type = async (field, text) => {
    const node = await seen(field);
    phone.typeIn(node);
    phone.type(node, text);
  };
  await press('购物车');
  await seen('结算(21)');
  await type('数量', '4');
  await press('结算(21)');
  await type('选填：给商家留言（800字以内）', '请送到后门');
  await press('提交订单');
  await press('立即支付');
  await type('请输入支付密码', '888888');
  await press('确定');
  await press('查看订单');
  await seen('取消订单');
}

async function walk(os, code) {
  const faults = new Set();
  let page = 'StartUp';
  const note = (kind, text) => EXPECTED.test(text) || faults.add(`${os} ${page}: ${kind}: ${text.slice(0, 600)}`);
  process.on('unhandledRejection', (error) => note('rejection', error?.stack ?? String(error)));
  const { port, url, child } = await startTenant({ TENANT_PORT: '0', TZ: 'Asia/Shanghai' });
  const ask = async (path, body) =>
    (
      await fetch(
        url + path,
        body && { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) },
      )
    ).json();
  await ask('/test/reset', { mustLogin: true });
  let phone = startPhone({ code, os, port, say: note });
  const seen = async (text) => {
    for (let turn = 0; turn < 600; turn += 1) {
      const found = phone.find(text);
      // A button stands there greyed until its page has loaded.
      if (found && !phone.isOff(found)) return found;
      await pause(50);
    }
    throw new Error(`${os}: "${text}" never came.\n${[...faults].join('\n')}`);
  };
  /** Android ends no process when the user leaves: on the return the scripts start anew. */
  const comeBack = async () => {
    for (let turn = 0; turn < 40 && !phone.endings.length; turn += 1) await pause(50);
    phone.comeBack();
    await pause(50);
    if (`${phone.endings}` !== 'left,anew') note('return', `"${phone.endings}"`);
    phone = startPhone({ code, os, port, say: note, disk: phone.disk });
    phone.run();
  };
  // Android shows what a buyer sees, the iPhone what the supplier's manager sees.
  const isBuyer = os === 'android';
  phone.run();
  phone.press(await seen('《隐私政策》'));
  while (!phone.webAddress()) await pause(50);
  if (!/^http:\/\/[\d.:]+\/join\/Priv/.test(phone.webAddress())) note('terms', phone.webAddress());
  for (const { key } of phone.exported('allLayers')().slice(1)) phone.exported('removeLayer')(key);
  phone.press(await seen('暂不使用'));
  if (isBuyer) await comeBack();
  else phone.press(await seen('重新阅读'));
  phone.press(await seen('我同意'));
  const account = (await ask('/test/accounts')).find(({ role }) => role === (isBuyer ? 'store' : 'manager'));
  if (!isBuyer) phone.press(await seen('切换至内部员工入口'));
  phone.type(await seen(isBuyer ? '请输入客户账号' : '请输入管理员账号'), account.login);
  phone.type(await seen('请输入密码'), account.password);
  phone.press(await seen('登录'));
  const navigate = (...given) => phone.exported('NavigateHelper').navigate(...given);
  const currently = () => phone.exported('NavigateHelper').currently();
  while (currently() === 'Login') await pause(50);
  const look = async () => {
    await pause(150);
    // A page that was still loading is looked at once more.
    if ((await checkRoom(phone)).length) {
      await pause(1000);
      for (const [kind, text] of await checkRoom(phone)) note(kind, text);
    }
  };
  navigate(isBuyer ? 'Home' : 'SupplierHome');
  for (page of isBuyer ? ['分类', '快速下单', '购物车', '我的'] : ['工作圈', '客户', '业务', '办公', '发现']) {
    phone.press(await seen(page));
    await pause(1000);
    await look();
  }
  if (!isBuyer) {
    phone.press(await seen('工作圈'));
    await pause(500);
    if (phone.look.signs !== 'dark-content') note('status bar', `${phone.look.signs} on white`);
  }
  for (page of Object.keys(phone.exported('allPages'))) {
    if (page === 'StartUp') continue;
    navigate(page, params);
    // Some lead elsewhere.
    for (let turn = 0; turn < 40 && currently() !== page; turn += 1) await pause(50);
    await look();
    for (const { key } of phone.exported('allLayers')()) phone.exported('removeLayer')(key);
    // Whoever leaves that one is logged out.
    if (os === 'ios' && currently() !== 'PerfectProfile') phone.swipe();
  }
  if (os === 'ios') {
    page = 'ReportAdd';
    navigate(page);
    phone.type(await seen('请输入今日工作（800字以内）'), '拜访客户');
    await pause(500);
    const isSeen = () => phone.shown().some(({ text, box }) => text === '汇报给 *' && box.bottom - box.top > 20);
    if (isSeen()) note('room', 'what is asked for below stands in sight already');
    phone.press(await seen('提交'));
    for (let turn = 0; turn < 40 && !isSeen(); turn += 1) await pause(50);
    if (!isSeen()) note('refusal', 'it does not lead to what it asks for');
    // A sheet over a form with an open keyboard takes the first press.
    page = 'SupplierProductAdd';
    navigate(page);
    phone.typeIn(await seen('请输入商品名称'));
    phone.press(await seen('请选择商品品牌'));
    phone.press(await seen('山泉记'));
    await pause(300);
    phone.press(await seen('确定'));
    await seen('山泉记');
    if (phone.find('请选择商品品牌')) note('keyboard', 'it took the press');
    // Whoever leaves an incomplete profile is logged out, by a swipe too.
    page = 'PerfectProfile';
    navigate(page, params);
    await pause(1000);
    phone.swipe();
    for (let turn = 0; turn < 100 && currently() !== 'Login'; turn += 1) await pause(50);
    if (currently() !== 'Login') note('swipe', 'it goes past what the arrow does');
  }
  // Out of rich text other pages and apps open by a press alone.
  page = 'AboutUs';
  navigate(page);
  await seen('V1.2.3');
  while (!phone.webPage()) await pause(50);
  const [, key] = /\('([\d-]+)'\)/.exec(phone.webPage());
  for (const url of ['tel:1', 'http://shop.test/common/msg'])
    phone.web('topShouldStartLoadWithRequest', { url, isTopFrame: true, lockIdentifier: 1 });
  phone.web('topMessage', { data: 'tel:2' });
  phone.web('topMessage', { data: `${key}tel:3` });
  await pause(50);
  if (`${phone.opened}` !== 'tel:3') note('rich text', `it opened ${phone.opened}`);
  await pause(500);
  if (currently() !== page) note('rich text', `it went to ${currently()}`);
  phone.web('topMessage', { data: `${key}http://shop.test/offer.html` });
  await pause(50);
  if (phone.webAddress() !== 'http://shop.test/offer.html') note('rich text', 'a pressed link leads nowhere');
  const followed = phone.webSource();
  phone.web('topMessage', { data: `${key}http://shop.test/offer.html` });
  await pause(50);
  if (phone.webSource() === followed) note('rich text', 'a link leads nowhere when it is pressed again');
  // To gain memory the system ends a web view's process, which leaves it blank.
  const ended = phone.webTag();
  phone.web(os === 'ios' ? 'topContentProcessDidTerminate' : 'topRenderProcessGone', { didCrash: false });
  await pause(50);
  if (phone.webTag() === ended) note('rich text', 'it stays blank');

  if (isBuyer) {
    page = 'OrderConfirm';
    navigate('Home');
    await order(phone, seen);
    const { fields } = (await ask('/test/log')).find(({ operation }) => operation === 'order.trade.submits');
    if (!/<AuxQty>4<.*请送到后门/s.test(fields.order)) note('order', fields.order);

    page = 'Home';
    navigate(page);
    await pause(500);
    phone.exported('showAlbum')(['/images/rice.png']);
    phone.tap({ RelateType: 'order', ReceiverFlag: 1, RelateContent: '1' });
    await pause(1000);
    const isHidden = phone
      .exported('allLayers')()
      .some(({ passive }) => !passive);
    if (isHidden || currently() === page) note('notice', 'a picture hides its page');

    // Whoever has left comes back to a start that logs in by itself.
    navigate(page);
    page = 'StartUp';
    await pause(500);
    phone.back();
    phone.back();
    // As if Android had ended the app behind its camera.
    phone.disk.storage.set('camera_open', 'true');
    await comeBack();
    phone.press(await seen('我的'));
    await seen('全部订单');
    if (`${phone.album}` !== 'file:///photo.jpg') note('camera', `its photo is lost: "${phone.album}"`);
  }

  phone.refuse();
  for (const [route, said] of [
    ['AMap', '您已经拒绝授权APP定位权限,无法获取到当前位置信息'],
    ['Scanner', '去设置开启权限'],
  ]) {
    page = route;
    navigate(page);
    await seen(said);
    // An iPhone's question holds the reason itself.
    if (isBuyer && !phone.questions.at(-1).some((text) => text.startsWith('用于')))
      note('permission', 'it says no purpose');
  }
  child.kill();
  return [...faults];
}

const [os] = process.argv.slice(2);
if (os) {
  const faults = await walk(os, readFileSync(0, 'utf8'));
  for (const fault of faults) console.log(fault);
  process.exit(faults.length ? 1 : 0);
}
const folder = mkdtempSync(join(tmpdir(), 'phones-'));
const built = await run(
  'npx',
  ['expo', 'export', '-p', 'android', '-p', 'ios', '--dev', '--no-bytecode', '--no-minify', '--output-dir', folder],
  EXPO,
);
if (built.code) stop(built.text.slice(-2000));
const results = await Promise.all(
  ['android', 'ios'].map((name) => {
    const scripts = join(folder, '_expo/static/js', name);
    return run('sh', [
      '-c',
      `node --import ./scripts/typescript.mjs tests/phone/check.mjs ${name} < ${join(scripts, readdirSync(scripts)[0])}`,
    ]);
  }),
);
rmSync(folder, { recursive: true });
const failed = results.filter(({ code }) => code);
for (const { text } of failed) console.log(text);
console.log(`${results.length - failed.length} passed, ${failed.length} failed`);
process.exit(failed.length ? 1 : 0);
