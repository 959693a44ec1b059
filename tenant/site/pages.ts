import { SITE } from './site.ts';

const AGREEMENTS: Record<'service' | 'privacy', [title: string, paragraphs: string[]]> = {
  service: [
    '服务协议',
    [
      `欢迎使用${SITE.name}订货平台。本协议由您与${SITE.company}共同订立。`,
      '一、账号由订货门店保管，使用账号下单、付款、退货等行为视为门店本身的行为。',
      '二、商品价格、库存与活动以提交订单时页面显示为准；缺货商品由客服与您联系处理。',
      '三、送货时请当面点验，外包装破损或数量不符的，请在签收前告知送货员。',
      '四、如需停用账号，请联系您的业务员办理。',
    ],
  ],
  privacy: [
    '隐私政策',
    [
      `${SITE.company}重视您的个人信息。我们只收集办理订货所需的信息。`,
      '一、我们收集联系人、手机号码与收货地址，用于送货与售后联系。',
      '二、经您允许后，我们使用位置信息推荐自提点，使用相机拍照订货与扫码。',
      '三、我们不会向送货与支付以外的第三方提供您的信息。',
      '四、您可以随时在“设置”中查看、更正信息，或联系客服删除。',
    ],
  ],
};

const safe = (text: string) => text.replace(/[&<>"]/g, (c) => `&#${c.charCodeAt(0)};`);

const frame = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${safe(title)}</title>
<style>body{font:15px/1.7 system-ui,sans-serif;color:#1F2329;margin:16px}h1{font-size:18px}p{margin:0 0 12px}</style>
<h1>${safe(title)}</h1>${body}</html>`;

/** An agreement's text as HTML. */
export const agreement = (kind: keyof typeof AGREEMENTS): string =>
  AGREEMENTS[kind][1].map((text) => `<p>${safe(text)}</p>`).join('');

/** The enterprise wallet's page: it books the payment and tells the app around it. */
const payPage = (token: string) =>
  frame(
    '腾讯微企付',
    `<button style="width:100%;height:44px;font:inherit">确认付款</button><script>
document.querySelector('button').onclick = async () => {
  await fetch('/Route.axd?method=ketu.payment.notice&paymentId=151&recordToken=${token}');
  ReactNativeWebView.postMessage(JSON.stringify({ method: 'MicroPay.onPayComplete', params: {} }));
};
</script>`,
  );

/** Where a shared link leads: a new store registers, as a customer of who has shared it. */
const enrolPage = () =>
  frame(
    `注册成为${SITE.name}的订货商`,
    `<form>
<p><input name="name" placeholder="店铺名称" required></p>
<p><input name="mobile" placeholder="手机号码" inputmode="numeric" required></p>
<p>浙江省杭州市余杭区 <input name="address" placeholder="详细地址" required></p>
<p><input name="password" type="password" placeholder="登录密码" required></p>
<button>立即注册</button></form><p role="status"></p>
<script>
const hash = new URLSearchParams(location.search).get('shareHash');
const [, sharer = ''] = /ikcqr=([0-9_]+)/.exec(hash ? atob(hash) : location.hash) || [];
document.querySelector('form').onsubmit = async (event) => {
  event.preventDefault();
  const body = new URLSearchParams(new FormData(event.target));
  body.set('sharer', sharer);
  const answer = await (await fetch('/common/enrol', { method: 'POST', body })).json();
  document.querySelector('[role=status]').textContent = answer.message;
};
</script>`,
  );

/** Web pages of the mall that the app opens in a web view; nothing for other addresses. */
export function page(path: string): string | undefined {
  const [, kind] = /^\/join\/(service|privacy)agreement\.aspx$/i.exec(path) ?? [];
  if (kind) {
    const name = kind.toLowerCase() as keyof typeof AGREEMENTS;
    return frame(AGREEMENTS[name][0], agreement(name));
  }
  const [, token] = /^\/pay\/(\w+)\.aspx$/.exec(path) ?? [];
  if (token) return payPage(token);
  if (path === '/share.html') return enrolPage();
  return /\.aspx$/i.test(path) ? frame(SITE.name, '<p>请在手机应用中打开此页面。</p>') : undefined;
}
