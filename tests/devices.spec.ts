import type { Page } from '@playwright/test';
import qrcode from 'qrcode-generator';
import { expect, test } from './app';

const TEA = '6938001001001';

function picture(code: string): string {
  const drawing = qrcode(0, 'M');
  drawing.addData(code);
  drawing.make();
  return drawing.createDataURL(8, 32);
}

/** Gives the browser a camera; what comes back holds a code in front of it. */
async function camera(page: Page): Promise<(code: string) => Promise<void>> {
  await page.addInitScript(() => {
    if (!navigator.mediaDevices) return;
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 });
      const held = Object.assign(new Image(), { id: 'held' });
      held.hidden = true;
      document.body.append(held);
      setInterval(() => {
        const pen = canvas.getContext('2d');
        pen?.clearRect(0, 0, 640, 480);
        if (held.src) pen?.drawImage(held, 140, 60, 360, 360);
      }, 50);
      return canvas.captureStream(20);
    };
  });
  return (code) => page.locator('#held').evaluate((held, src) => held.setAttribute('src', src), picture(code));
}

test('a code in front of the camera finds its goods', async ({ app, page }) => {
  const holdUp = await camera(page);
  await app.open({ as: 'store' });
  await page.getByRole('button', { name: '扫码' }).click();
  await page.getByRole('button', { name: '轻触点亮' }).click();
  await expect(page.getByRole('button', { name: '点击关闭' })).toBeVisible();

  // A QR code is no bar code.
  await page.getByRole('button', { name: '仅扫描条码' }).click();
  await holdUp(TEA);
  await page.waitForTimeout(700);
  await expect(page.getByText('将条码放入框内，即可自动扫描')).toBeVisible();

  await page.getByRole('button', { name: '二维码/条码' }).click();
  await expect(page.getByText('无糖乌龙茶', { exact: false }).first()).toBeVisible();
  await expect(page.getByText('即可自动扫描')).toHaveCount(0);
});

test('without a camera a code is typed or read from a picture', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const scan = page.getByRole('button', { name: '扫码' });
  const choose = async (name: string, content: string) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: '从图片识别' }).click();
    await (await chooser).setFiles({ name, mimeType: 'image/gif', buffer: Buffer.from(content, 'base64') });
  };
  await scan.click();
  await choose('empty.gif', 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7');
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  await choose('code.gif', picture(TEA).split(',')[1]);
  await expect(page.getByText('无糖乌龙茶').first()).toBeVisible();

  await app.show('Home');
  await scan.click();
  await page.getByPlaceholder('请输入条码').fill('6938001002001');
  await page.getByPlaceholder('请输入条码').press('Enter');
  await expect(page.getByText('柠檬红茶').first()).toBeVisible();
});

test('a manager connects a printer and prints what the template holds', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('BluetoothPrint');
  await page.getByRole('button', { name: '测试打印' }).click();
  await expect(page.getByText('请先连接蓝牙打印机')).toBeVisible();

  await page.getByRole('button', { name: '搜索' }).click();
  const [first, second] = [/仓库打印机/, /便携打印机/].map((name) => page.getByRole('radio', { name }));
  await first.click();
  await expect(first).toBeChecked();
  await second.click();
  await expect(second).toBeChecked();
  await expect(first).not.toBeChecked();
  await page.getByRole('radio', { name: '58mm', exact: true }).click();
  await page.getByRole('button', { name: '测试打印' }).click();
  const paper = page.getByRole('dialog', { name: /便携打印机/ });
  await expect(paper).toContainText('打印测试');
  await paper.getByRole('button', { name: '完成' }).click();

  await page.getByRole('button', { name: '购物单' }).click();
  await page.getByRole('checkbox', { name: '订单编号' }).click();
  await page.getByRole('checkbox', { name: '商品条码' }).click();
  await expect(page.getByRole('checkbox', { name: '商品名称' })).toBeDisabled();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功！')).toBeVisible();

  await app.show('BluetoothPrint');
  await page.getByRole('button', { name: '购物单' }).click();
  await page.getByRole('button', { name: '预览' }).click();
  const shown = (text: string) => page.getByText(text, { exact: true });
  for (const text of ['购物单', '0积分', '规格']) await expect(shown(text)).toBeVisible();
  for (const left of ['订单编号', '条码']) await expect(shown(left)).toBeHidden();
  await page.getByRole('button', { name: '打印' }).click();
  await expect(paper).toContainText('抵扣积分：0积分');
  await paper.getByRole('button', { name: '取消' }).click();
  await expect(page.getByText('打印已取消')).toBeVisible();
});

test('a customer asks about a product in the chat', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('QiYuChat', { commodityInfo: { title: '无糖乌龙茶', note: '现货' }, isShowProduct: true });
  await page.getByRole('button', { name: /无糖乌龙茶.*现货 +点击进入>>/s }).click();
  const chat = page.getByRole('dialog', { name: '在线客服' });
  await expect(chat).toContainText('无糖乌龙茶');
  await chat.getByRole('button', { name: '结束会话' }).click();
  await page.getByRole('button', { name: '结束' }).click();
  await expect(page.getByText('点击进入>>')).toHaveCount(0);
});

test('only the key opens the developers’ pages; their log is searched and cleared', async ({ app, page }) => {
  await app.open();
  await app.show('AboutUs');
  await page.getByText(/Tessaly V/).click({ clickCount: 6 });
  await expect(page.getByText('启用开发者模式成功')).toBeVisible();
  const fail = (message: string) =>
    page.evaluate((text) => dispatchEvent(new ErrorEvent('error', { message: text })), message);
  await fail('100% "done"');
  await fail('1000 rows');

  await app.show('Psd');
  const [key, enter] = [page.getByLabel('开发者密钥'), page.getByRole('button', { name: '确定' })];
  await key.fill('DEV.tess');
  await enter.click();
  await expect(page.getByText('输入的密码不正确！')).toBeVisible();
  await key.fill('dev.tess');
  await enter.click();
  await page.getByText('零售开单').click();
  await expect(page.getByText('此功能正在开发进行中！')).toBeVisible();

  await page.getByText('系统日志').click();
  const rows = page.getByRole('button', { name: /global_error/ });
  await expect(rows).toHaveCount(2);
  await page.getByPlaceholder('请输入关键词').fill('0%');
  await page.getByRole('button', { name: '搜索' }).click();
  await expect(rows).toHaveCount(1);
  await rows.click();
  await expect(page.getByRole('dialog')).toContainText('100%');
  await page.getByRole('button', { name: '关闭' }).click();
  await page.getByRole('button', { name: '清除日志' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click();
  await expect(rows).toHaveCount(0);
  await page.getByPlaceholder('请输入关键词').fill('');
  await page.getByRole('button', { name: '搜索' }).click();
  await expect(page.getByText('暂无日志')).toBeVisible();
});

test('pages follow a device that is turned, and a product is more than its picture on a wide one', async ({
  app,
  page,
}) => {
  await app.open();
  const banner = page.getByRole('link', { name: '广告' }).first();
  await expect(banner).toBeVisible();
  await page.setViewportSize({ width: 844, height: 390 });
  // The app's column is 480 wide at most.
  await expect.poll(async () => (await banner.boundingBox())?.width).toBeGreaterThan(450);
  await app.show('ProductDetail', { productId: 1001 });
  await page.setViewportSize({ width: 1280, height: 800 });
  await expect(app.text('商品编号：BC1001')).toBeInViewport({ ratio: 1 });
});

test('a text that was made smaller for a narrow screen is large again on a device that is turned', async ({
  app,
  page,
}) => {
  await page.setViewportSize({ width: 320, height: 640 });
  await app.open({ letters: 1.5 });
  await app.show('Scanner');
  const width = async () => (await app.text('从图片识别').boundingBox())?.width ?? 0;
  await expect.poll(width).toBeGreaterThan(0);
  const narrow = await width();
  await page.setViewportSize({ width: 640, height: 320 });
  await expect.poll(width).toBeGreaterThan(1.3 * narrow);
});
