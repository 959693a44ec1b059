import type { Page } from '@playwright/test';
import { expect, test } from './app';

const HERE = { longitude: 120.116, latitude: 30.2803 };
const TWO_STREETS_ON = { longitude: 120.13, latitude: 30.2803 };
test.use({ permissions: ['geolocation'], geolocation: HERE });

const PHOTO = { name: 'face.png', mimeType: 'image/png', buffer: Buffer.from('photo') };

async function punch(page: Page) {
  const camera = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: '拍照打卡' }).click();
  await (await camera).setFiles(PHOTO);
}

/** Replies no longer tell the time: the app's clock can be set ahead. */
const untimed = (page: Page) =>
  page.route(/route\.axd/i, async (route) => {
    const response = await route.fetch();
    const { date: _, ...headers } = response.headers();
    // The last one may come as the journey ends.
    await route.fulfill({ response, headers }).catch(() => {});
  });

const toTomorrow = (page: Page) =>
  page.evaluate(() => {
    const real = Date.now;
    Date.now = () => real() + 86_400_000;
  });

test('by a new rule staff punch at its place, elsewhere as out of the office, and the next morning anew', async ({
  app,
  page,
}) => {
  await app.open({ as: 'officeManager' });
  await page.getByRole('tab', { name: '办公' }).click();
  // On Sundays work begins at another hour.
  await app.button(/^上班/).click();
  await page.getByRole('tab', { name: '规则' }).click();
  await app.button('＋添加打卡规则').click();
  await page.getByLabel('规则名称').fill('城西业务组');
  await app.button(/^打卡人员/).click();
  await page.getByRole('checkbox', { name: '赵敏' }).click();
  await app.button(/^确定/).click();
  await app.button(/^打卡时间/).click();
  await app.button('添加').click();
  await app.button(/^工作日/).click();
  for (const day of '一二三四五六日') await page.getByRole('checkbox', { name: `周${day}` }).click();
  await app.button('确定').click();
  await expect(page.getByText('上下班时段')).toBeVisible();
  await app.button('返回').click();
  await app.button('继续填写').click();
  await app.button('确定').click();
  // What was changed counts though the user leaves by the back arrow.
  await expect(page.getByText('09:00 - 17:00', { exact: true })).toBeVisible();
  await app.button('返回').click();
  await app.button(/^打卡位置/).click();
  await app.button('添加').click();
  await expect(page.getByRole('radio', { name: /社区服务中心/ })).toBeChecked();
  await app.button('确定').click();
  await app.button('返回').click();
  await app.button(/^汇报对象/).click();
  await page.getByRole('checkbox', { name: '所有人' }).click();
  // The first page holds twenty.
  await app.button('确定（29）').click();
  await expect(page.getByText('陈经理等29人')).toBeVisible();
  await app.button('保存规则').click();
  await expect(page.getByText('城西业务组')).toBeVisible();

  await page.getByRole('tab', { name: '打卡', exact: true }).click();
  await page.getByRole('tab', { name: '外出打卡' }).click();
  await app.button('添加备注').click();
  await page.getByPlaceholder('请输入外出打卡备注').fill('给客户送样品');
  // A press beside the sheet, meant for the keyboard, costs no text.
  await page.mouse.click(195, 60);
  await app.button('继续填写').click();
  await app.button('确定').click();
  // Here the server tells the time anew: so many presses have set the clock ahead, and a punch is looked for by its time.
  await page.getByRole('tab', { name: '上下班打卡' }).click();
  await expect(page.getByText('已进入打卡范围')).toBeVisible();
  await page.context().setGeolocation(TWO_STREETS_ON);
  await expect(page.getByText('不在打卡范围内', { exact: true })).toBeVisible();
  await app.button('拍照打卡').click();
  await expect(page.getByText('您当前不在打卡范围内')).toBeVisible();
  await page.getByRole('tab', { name: '外出打卡' }).click();
  await expect(page.getByText('文一西路')).toBeVisible();
  // Neither the reply nor a look at the list comes through: made again, it is the same punch.
  await app.loseReply('oa.check.submit');
  await app.loseReply('oa.check.out.list');
  await punch(page);
  await expect(page.getByText('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  await punch(page);
  await expect(page.getByText('打卡成功')).toBeVisible();

  await page.context().setGeolocation(HERE);
  await page.getByRole('tab', { name: '上下班打卡' }).click();
  await expect(page.getByText('已进入打卡范围')).toBeVisible();
  await app.loseReply('oa.check.submit');
  await punch(page);
  await expect(page.getByText('下班打卡', { exact: true })).toBeVisible();
  expect(await app.calls('oa.check.submit')).toHaveLength(2);

  await page.getByRole('tab', { name: '个人统计' }).click();
  await expect(page.getByText(/^上班(打卡（| 迟到)/)).toBeVisible();
  await page.getByText('外出打卡', { exact: true }).click();
  await page.getByText(/^文一西路.*\(/).click();
  await expect(page.getByText('给客户送样品')).toBeVisible();
  await app.button('返回').click();

  await page.getByRole('tab', { name: '打卡', exact: true }).click();
  await app.button('返回').click();
  await expect(page.getByRole('tab', { name: '办公' })).toHaveAttribute('aria-selected', 'true');
  const made = page.getByText(/(已打卡|迟到\d+分钟)$/);
  await expect(made).toBeVisible();

  await untimed(page);
  await toTomorrow(page);
  await expect(made).toBeHidden();
  await app.button(/^上班09:00/).click();
  await expect(page.getByText('上班打卡', { exact: true })).toBeVisible();
});

test('staff punch at each place of their rule, by the hours of the day', async ({ app, page }) => {
  // The second place of the rule is the house.
  await page.context().setGeolocation({ longitude: 120.0371, latitude: 30.3815 });
  await app.open({ as: 'officeManager' });
  await app.fault({ operation: 'oa.approval.rule.details', kind: 'delay' });
  await app.show('ClockInMain');
  await app.button('拍照打卡').click();
  await expect(app.text('正在定位中，请稍后再试')).toBeVisible();
  await app.release();
  await expect(app.text('已进入打卡范围')).toBeVisible();
  await punch(page);
  await expect(app.text('打卡成功')).toBeVisible();
  const asked = (await app.calls('oa.check.group.get')).length;
  await page.evaluate(() => {
    const real = Date.now;
    Date.now = () => real() + 86_400_000;
    // The app comes back to the front, before a reply tells it the server's time.
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect.poll(async () => (await app.calls('oa.check.group.get')).length).toBeGreaterThan(asked);
});

test('a photo taken after midnight makes no punch of the new day', async ({ app, page }) => {
  await untimed(page);
  await app.open({ as: 'officeManager' });
  await app.show('ClockInMain');
  await expect(app.text('已进入打卡范围')).toBeVisible();
  const camera = page.waitForEvent('filechooser');
  await app.button('拍照打卡').click();
  const photo = await camera;
  await toTomorrow(page);
  await photo.setFiles(PHOTO);
  await expect(app.text('已过零点，请重新打卡')).toBeVisible();
  expect(await app.calls('oa.check.submit')).toHaveLength(0);
});

test('after midnight a night shift is ended, and only while the phone knows where it is', async ({ app, page }) => {
  await page.context().setGeolocation({ longitude: 120.0371, latitude: 30.3815 });
  let today = '';
  // From the start: one reply that tells its own time and comes late would set the clock back to this day.
  await page.route(/route\.axd/i, async (route) => {
    const fields = new URLSearchParams(route.request().postData() ?? '');
    const response = await route.fetch();
    const { date: _, ...headers } = response.headers();
    const isNight = fields.get('Date') !== today;
    const made = isNight && { Id: 7, CheckinTime: '21:55:00', ExceptionType: 1 };
    const slots = [
      { Id: 0, OpenCheckinDataType: 0, ...made },
      { Id: 0, OpenCheckinDataType: 1 },
    ];
    // The hours stand in the rule alone.
    const hours = { WorkTime: '22:00', OffWorkTime: '06:00' };
    const method = fields.get('method') ?? '';
    const reply = /oa\.check\.(detail|group)\.get$/.test(method) && (await response.json().catch(() => null));
    if (reply) reply.Content = method.endsWith('detail.get') ? slots : { ...reply.Content, ...hours };
    await route.fulfill(reply ? { headers, json: reply } : { response, headers }).catch(() => {});
  });
  await app.open({ as: 'officeManager' });
  today = await page.evaluate(() => {
    const real = Date.now;
    const morning = new Date(real() + 86_400_000).setHours(4, 5, 0, 0);
    const ahead = morning - real();
    Date.now = () => real() + ahead;
    return new Date(morning - new Date().getTimezoneOffset() * 60_000).toISOString().slice(0, 10);
  });
  await app.show('ClockInMain');
  await expect(app.text('下班打卡', true)).toBeVisible();
  await expect(app.text('下班06:00')).toBeVisible();
  await expect(app.text('已进入打卡范围')).toBeVisible();
  await page.context().setGeolocation(null);
  await expect(app.text('未获取到您的位置')).toBeVisible();
  await expect(app.text('已进入打卡范围')).toHaveCount(0);
  await page.context().setGeolocation({ longitude: 120.0371, latitude: 30.3815 });
  await expect(app.text('已进入打卡范围')).toBeVisible();
  await app.button('拍照打卡').click();
  const camera = page.waitForEvent('filechooser');
  // The shift ends at six.
  await app.button('确定').click();
  await (await camera).setFiles(PHOTO);
  await expect(app.text('打卡成功')).toBeVisible();
  expect((await app.calls('oa.check.submit')).map(({ fields }) => fields.IsOut)).toEqual(['1']);
});

test('a punch right after midnight is found though its reply was lost', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  const made: { Id: number; CheckinTime: string }[] = [];
  await page.route(/route\.axd/i, async (route) => {
    const fields = new URLSearchParams(route.request().postData() ?? '');
    const isAsked = (operation: string) => fields.get('method')?.endsWith(operation);
    if (isAsked('oa.check.submit')) {
      made.push({ Id: 1, CheckinTime: new Date(Number(fields.get('timestamp')) * 1000).toLocaleTimeString('sv') });
      return route.abort();
    }
    const response = await route.fetch();
    const { date: _, ...headers } = response.headers();
    const json = { Success: true, Code: '200', Message: '', Content: made };
    await route.fulfill(isAsked('oa.check.out.list') ? { headers, json } : { response, headers }).catch(() => {});
  });
  await app.show('ClockInMain');
  await page.getByRole('tab', { name: '外出打卡' }).click();
  await expect(app.text(/文一西路/)).toBeVisible();
  await page.evaluate(() => {
    const real = Date.now;
    const ahead = new Date(real() + 86_400_000).setHours(0, 0, 0, 0) - real();
    Date.now = () => real() + ahead;
  });
  await punch(page);
  await expect(app.text('打卡成功')).toBeVisible();
  expect(made).toHaveLength(1);
});

test('without their rule staff punch out of the office, and without all its places nobody is said to be elsewhere', async ({
  app,
  page,
}) => {
  // The second place of the rule is the house.
  await page.context().setGeolocation({ longitude: 120.0371, latitude: 30.3815 });
  await app.open({ as: 'officeManager' });
  await app.fault({ operation: 'oa.check.group.get', kind: 'refuse', message: '考勤维护中', times: 1 });
  await app.fault({ operation: 'oa.approval.rule.details', kind: 'refuse', message: '地点维护中', times: 1 });
  await app.show('ClockInMain');
  await expect(app.text('考勤维护中')).toBeVisible();
  await page.getByRole('tab', { name: '外出打卡' }).click();
  await expect(app.text('文一西路')).toBeVisible();
  await punch(page);
  await expect(app.text('打卡成功')).toBeVisible();
  // It has read itself anew.
  await page.getByRole('tab', { name: '上下班打卡' }).click();
  await expect(app.text('地点维护中')).toBeVisible();
  await app.button('点击重新加载').click();
  await expect(app.text('已进入打卡范围')).toBeVisible();

  // Who has gone on learns that his punch is missing, until he has read it.
  const operation = 'oa.check.submit';
  await app.fault({ operation, kind: 'delay' });
  await punch(page);
  await expect.poll(() => app.calls(operation)).toHaveLength(2);
  await app.button('返回').click();
  await app.fault({ operation, kind: 'refuse' });
  await app.release();
  await expect(app.text('打卡失败，请稍后再试')).toBeVisible();
  await app.button('确定').click();
});

test('whoever keeps his place to himself reads why he cannot punch', async ({ app, page }) => {
  await page.context().clearPermissions();
  await app.open({ as: 'officeManager' });
  await app.show('ClockInMain');
  await expect(app.text('未获取到您的位置')).toBeVisible();
  await page.context().grantPermissions(['geolocation']);
  // A rule that comes late has the page look for the place by itself. Two steps that wait for the same press hang.
  const isInRange = () => document.body.textContent.includes('已进入打卡范围');
  await Promise.race([app.button('开启定位').click(), page.waitForFunction(isInRange)]);
  await expect(app.text('已进入打卡范围')).toBeVisible();
});

test('whoever adds a place to punch learns that the phone does not find its own', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  await page.context().setGeolocation(null);
  await app.show('ClockInPositionAdd', { list: [] });
  await expect(app.text('暂时无法获取当前位置，请移动地图选择地点')).toBeVisible();
});

test('the places of a rule: deleting one offers no other, and the circle is drawn where the chosen one lets punch', async ({
  app,
  page,
}) => {
  await app.open({ as: 'officeManager' });
  await app.show('ClockInRuleAdd', { ruleId: 2 });
  await app.button(/^打卡位置/).click();
  const { x = 0, y = 0 } = (await app.text('文三路服务站').boundingBox()) ?? {};
  await page.mouse.move(x + 100, y);
  await page.mouse.down();
  await page.mouse.move(x - 60, y, { steps: 8 });
  await page.mouse.up();
  await app.text('删除', true).first().click();
  await app.button('确认').click();
  await expect(app.text('地点：', true)).toHaveCount(1);
  await expect(app.text('地点：', true)).toBeInViewport({ ratio: 1 });

  await app.text('地点：', true).click();
  await app.button(/^打卡范围/).click();
  await page.getByRole('option', { name: '1000米' }).click();
  await app.button('返回').click();
  await app.button('继续填写').click();
  await app.button('确定').click();
  await expect(app.text('1000米')).toBeVisible();

  await app.button('新增').click();
  await expect(page.getByRole('radio', { name: /社区服务中心/ })).toBeChecked();
  const circle = page.getByRole('group', { name: '地图' }).locator('[style*=border-radius]');
  const before = await circle.boundingBox();
  await page.getByRole('radio', { name: /地铁站/ }).click();
  await expect.poll(async () => (await circle.boundingBox())?.x).toBeGreaterThan((before?.x ?? 0) + 100);
});

test('who and what days are chosen for a rule is not lost by the arrow, and who has left can be unticked', async ({
  app,
  page,
}) => {
  await app.open({ as: 'officeManager' });
  // The rule names 周晓婷 still, the list of colleagues doesn't.
  await page.route(/route\.axd/i, async (route) => {
    if (!route.request().postData()?.includes('oa.approval.rule.userlist')) return route.fallback();
    const json = await (await route.fetch()).json();
    json.Content.data = json.Content.data.filter(({ Name }: { Name: string }) => Name !== '周晓婷');
    await route.fulfill({ json });
  });
  await app.show('ClockInRuleAdd', { ruleId: 2 });
  await app.button(/^打卡人员/).click();
  await page.getByPlaceholder('请输入姓名搜索').fill('周晓婷');
  await page.keyboard.press('Enter');
  await page.getByRole('checkbox', { name: '周晓婷' }).click();
  await app.button('返回').click();
  await app.button('继续填写').click();
  await app.button('确定（12）').click();
  await expect(app.text('刘洋等12人')).toBeVisible();

  await app.button(/^打卡时间/).click();
  await app.text('周日', true).click();
  await app.button(/^工作日/).click();
  await page.getByRole('checkbox', { name: '周日' }).click();
  await app.button('返回').click();
  await app.button('继续填写').click();
  await expect(page.getByRole('checkbox', { name: '周日' })).not.toBeChecked();
});

test('who takes over a phone never reads the punches of the one before as his own', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  await app.show('Login');
  await app.login('officeClerk');
  const notice = app.text('春节送货安排');
  await page.getByRole('tab', { name: '发现' }).click();
  await expect(notice).toBeVisible();
  await page.getByRole('tab', { name: /^办公/ }).click();
  const planned = app.text(/^上班\d/);
  await expect(planned).toBeVisible();
  await app.fault({ operation: 'oa.check.detail.get', kind: 'delay' });
  await app.show('Accounts');
  await app.button(/赵敏/).click();
  await expect(app.text('恭喜您，切换账户成功')).toBeVisible();
  await expect(app.text('上班', true)).toBeVisible();
  await expect(planned).toHaveCount(0);
  // The news are there for both.
  await page.getByRole('tab', { name: '发现' }).click();
  await expect(notice).toBeVisible();
});

test('on a phone that has slept nobody who has come meanwhile is missing, nor his report', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  const asked = async (operation: string) => (await app.calls(operation)).length;
  await page.getByRole('tab', { name: /^办公/ }).click();
  await expect(app.text('今日还未提交日报')).toBeVisible();
  const office = await asked('oa.record.todaydaily');
  await app.sleep();
  await expect.poll(() => asked('oa.record.todaydaily')).toBe(office + 1);

  await app.show('ClockInMain');
  await page.getByRole('tab', { name: '团队统计' }).click();
  await expect(app.text(/^考勤人数/)).toBeVisible();
  const figures = await asked('oa.check.punchstatistics');
  await app.fault({ operation: 'oa.check.punchstatistics', kind: 'delay', times: 1 });
  await app.sleep();
  await expect.poll(() => asked('oa.check.punchstatistics')).toBe(figures + 1);
  // They stay until the new ones are there.
  await expect(app.text(/^考勤人数/)).toBeVisible({ timeout: 500 });
  await app.button('月报').click();
  await expect.poll(() => asked('oa.check.teammstatistics')).toBe(1);
  await app.sleep();
  await expect.poll(() => asked('oa.check.teammstatistics')).toBe(2);

  await app.show('ReportMain');
  await expect(app.button('写日报')).toBeVisible();
  await expect.poll(() => asked('oa.record.myreceive.get')).toBe(1);
  await app.sleep();
  await expect.poll(() => asked('oa.record.myreceive.get')).toBe(2);
});

test('from the calendar of a month its own report opens', async ({ app, page }) => {
  // Little room: the arrows stand close to the report's button.
  await page.setViewportSize({ width: 344, height: 640 });
  await app.open({ as: 'officeManager', letters: 1.5 });
  await app.show('ClockInMain');
  const month = app.text(/^\d+年\d+月$/);
  for (const tab of ['个人统计', '团队统计']) {
    await page.getByRole('tab', { name: tab }).click();
    const running = await month.innerText();
    await app.button('上个月').click();
    await expect(month).not.toHaveText(running);
    const shown = await month.innerText();
    await app.button('下个月').click();
    await expect(month).toHaveText(running);
    await app.button('上个月').click();
    await expect(month).toHaveText(shown);
    await app.button('月报').click();
    await expect(app.button('月报')).toBeHidden();
    await expect(month).toHaveText(shown);
  }
});
