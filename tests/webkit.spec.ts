import { expect } from './app';
import { engines, test } from './webkit';

/** Gives the first heading this room; true: its letters have become small enough for it. */
function fits(room: number): boolean {
  const heading = [...document.querySelectorAll<HTMLElement>('[role=heading]')].find((one) => one.clientWidth);
  if (!heading) return false;
  const { style, clientWidth, scrollWidth } = heading;
  if (style.maxWidth === `${room}px`) return !!style.zoom && scrollWidth <= clientWidth;
  Object.assign(style, { zoom: '', minWidth: '', maxWidth: `${room}px` });
  return false;
}

for (const engine of engines)
  test.describe(`Safari ${engine}`, () => {
    test.use({ engine });

    test('orders with a photo and for a day, and pays', async ({ webkit }) => {
      await webkit.open('store');
      // That of iOS 15 doesn't know `clip`, and scrolls the app to a field beyond the screen that takes the focus.
      await webkit.run(() => document.getElementById('root')?.style.setProperty('overflow', 'visible'));
      await webkit.choosePictures();
      await webkit.press('快速下单', '拍照', '添加照片');
      await webkit.see('第1张图片');
      await webkit.press('提交照片', '我知道了', '购物车', '结算(21)');
      await webkit.see('¥780.58');
      await webkit.press('送货时间');
      const shown = () => webkit.run(() => document.body.textContent);
      await expect.poll(shown).toContain('1970年');
      await webkit.press('确定');
      await expect.poll(shown).not.toContain('1970年');
      // Today is still chosen, now that the other entries have stood around it. From four o'clock on it is refused.
      const today = new Date().toLocaleDateString('zh-CN', { month: 'long', day: 'numeric' });
      expect(await shown()).toMatch(new RegExp(`${today}|送货时间只能晚于今天`));
      await webkit.press('提交订单', '立即支付', '请输入支付密码');
      await webkit.type('888888');
      await webkit.press('确定', '查看订单');
      await webkit.see('订单列表');

      // The browser has kept the page before, and the account in it.
      await webkit.openAgain();
      await webkit.press('我的', '设置', '退出登录', '确定');
      await webkit.see('请输入客户账号');
      await webkit.leaveAgain();
      await webkit.see('请输入客户账号');
    });

    test('shows what stands in frames, and goes back step by step', async ({ webkit }) => {
      await webkit.open();
      await webkit.press('《服务协议》');
      await webkit.readInFrame('服务协议');
      await webkit.back();
      await webkit.press('我同意');
      await webkit.see('限时特价');
      await webkit.press('春节期间除夕至初三停止送货');
      await webkit.readInFrame('请各门店提前备足饮料');
      await webkit.back();
      await webkit.press('砂糖橘');
      await webkit.readInFrame('砂糖橘');
      await webkit.reload();
      await webkit.see('限时特价');
    });

    test('makes letters smaller until their room holds them', async ({ webkit }) => {
      await webkit.open();
      await webkit.press('我同意');
      await webkit.see('限时特价');
      for (const room of [62, 59, 56, 53, 50, 47]) await expect.poll(() => webkit.run(fits, room)).toBe(true);
    });

    // Neither gives the app a file to keep them in.
    test('changes between the accounts that have logged in', async ({ webkit }) => {
      await webkit.open('store');
      await webkit.see('限时特价');
      await webkit.press('我的', '设置', '切换账户', '换个新账号登录', '确定');
      await webkit.login('otherStore');
      // Several things begin with 我的, but none on the page that opens.
      await webkit.see('限时特价');
      await webkit.press('我的', '设置', '切换账户', '13800002046');
      await webkit.see('限时特价');
      await webkit.press('我的');
      await webkit.see('林溪便利店');
      await webkit.press('设置', '切换账户', '管理', '移除13800002046');
      await webkit.see('请输入密码');
    });
  });
