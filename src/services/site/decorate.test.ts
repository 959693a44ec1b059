import { beforeEach, expect, test, vi } from 'vitest';
import { flags } from '@/core/context/flags';
import { NavigateHelper } from '@/core/navigation/navigate';
import { WeChat } from '@/platform/wechat';
import { DecorateService } from './decorate';

const navigate = vi.spyOn(NavigateHelper, 'navigate').mockImplementation(() => {});
const pushTo = vi.spyOn(NavigateHelper, 'pushTo').mockImplementation(() => {});
const launch = vi.spyOn(WeChat, 'launchMiniProgram').mockResolvedValue(true);

beforeEach(() => {
  vi.clearAllMocks();
  flags.isLogin = true;
});

test.each<[link: string, route: string, params: object]>([
  ['https://m.x.cn/PRODUCT.ASPX?PID=5&sid=7', 'ProductDetail', { productId: '5', sellerId: '7' }],
  ['/product/list.aspx?cid=0&sm=Tea%20A', 'ProductList', { keyword: 'Tea A', showCategory: false }],
  ['#/supplier/product/list?keyword=%zz&cid=4', 'ProductList', { keyword: '%zz', showCategory: true }],
  ['https://m.x.cn/#/supplier/product/category', 'Brand', { showTitleBar: true }],
  ['supplier/product/category?cid=2', 'ProductCategory', { categoryId: '2', showBack: true }],
  ['default.aspx?page=12abc', 'CustomPage', { pageId: 12 }],
  ['https://m.x.cn/any?a=1&pageid=9', 'CustomPage', { pageId: 9 }],
  ['coupon/detail?couponsid=3', 'CouponDetail', { couponId: '3' }],
  ['game/luckdraw?id = 42', 'LuckDraw', { id: '42' }],
  ['game/luckdraw', 'LuckDraw', { id: 0 }],
])('%s opens %s', (link, route, params) => {
  expect(DecorateService.linkUrl(link)).toBe(false);
  const calls = [...navigate.mock.calls, ...pushTo.mock.calls];
  expect(calls).toEqual([[route, expect.objectContaining(params)]]);
});

test("the start page is known by its role, members' pages ask visitors to log in", () => {
  DecorateService.linkTo('https://m.x.cn/baichuan/supplier');
  expect(navigate.mock.lastCall?.[0]).toBe('Home');
  flags.isLogin = false;
  expect(DecorateService.linkUrl('supplier/coupon')).toBe(false);
  expect(navigate).toHaveBeenLastCalledWith('Login', expect.objectContaining({ canBack: true, role: 'store' }));
});

test('a mall that is closed to guests lets them register, and shows them no page', () => {
  flags.isLogin = false;
  const follow = vi.spyOn(NavigateHelper, 'follow').mockImplementation(() => {});
  for (const link of ['supplier/product/detail?pid=5', 'any?pageid=9', 'register/store']) DecorateService.linkUrl(link);
  expect(navigate.mock.calls.map(([route]) => route)).toEqual(['Login', 'Login']);
  expect(follow).toHaveBeenCalledExactlyOnceWith(['Register', { role: 'store' }]);
  expect(pushTo).not.toHaveBeenCalled();
});

test('other web addresses open in the web view, other texts nowhere', () => {
  DecorateService.linkTo('https://www.x.cn/News?Id=1');
  expect(pushTo).toHaveBeenCalledExactlyOnceWith('TransferContainer', { url: 'https://www.x.cn/News?Id=1' });
  for (const nothing of ['no link', '', undefined]) DecorateService.linkTo(nothing);
  expect(pushTo).toHaveBeenCalledTimes(1);
});

test('a mini program opens once, with its values as given', async () => {
  DecorateService.linkTo('wxa.redirect?appid=gh_7E&wxauri=Pages/Index&version=preview');
  await vi.waitFor(() => expect(launch).toHaveBeenCalled());
  expect(launch.mock.calls).toEqual([[{ userName: 'gh_7E', pagePath: 'Pages/Index', miniProgramType: 2 }]]);
  expect(pushTo).not.toHaveBeenCalled();
});
