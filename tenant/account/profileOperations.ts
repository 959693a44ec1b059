import { type Call, type Operations, refuse } from '../call.ts';
import { records } from '../records.ts';
import { keep } from '../uploads.ts';
import { passportOf } from './loginOperations.ts';
import { byMobile } from './passwordOperations.ts';
import type { Account } from './seed.ts';

const storeOf = (call: Call, id: number) => call.state.stores.find((one) => one.Id === id) ?? refuse('门店不存在');

/* Sub-accounts: the logins of a store beside its owner's. */

const isSub = (account: Account) => account.flag === 1 && account.manager.Initiator === 0;

const subAccounts = (call: Call) =>
  call.state.accounts.filter((one) => isSub(one) && one.partyId === call.caller.partyId);

function checkSub(call: Call, except?: Account): string {
  const login = call.text('UserName');
  if (!/^1[3-9]\d{9}$/.test(login)) refuse('登录账号填写不正确！仅支持手机号');
  const taken = byMobile(call, false, login);
  if (taken && taken !== except) refuse('该登录账号已存在');
  return login;
}

function addSub(call: Call): void {
  const login = checkSub(call);
  const { accounts } = call.state;
  const name = call.text('Name');
  accounts.push({
    role: 'registered',
    login,
    password: call.text('Password') || refuse('请输入登录密码'),
    flag: 1,
    partyId: call.caller.partyId,
    managerId: Math.max(100, ...accounts.map((one) => one.managerId)) + 1,
    name,
    title: `店员 · ${storeOf(call, call.caller.partyId).Name}`,
    round: 1,
    manager: { Initiator: 0, Status: 1, NickName: call.text('NickName') },
  });
}

function updateSub(call: Call): void {
  const account = subAccounts(call).find((one) => one.managerId === call.number('Id')) ?? refuse('子账号不存在');
  const login = checkSub(call, account);
  const password = call.text('Password');
  if (password) account.round += 1;
  Object.assign(account, { login, name: call.text('Name'), password: password || account.password });
  Object.assign(account.manager, { Status: call.number('Status'), NickName: call.text('NickName') });
}

/* The profile that a new store completes before it may order. */

const SCOPES =
  '粮油米面 调味品 休闲零食 饼干糕点 糖果巧克力 坚果炒货 方便食品 罐头食品 乳品 冷藏冷冻 饮用水 碳酸饮料 果汁饮料 茶饮料 咖啡 茶叶 白酒 啤酒 葡萄酒 黄酒 香烟 母婴用品 婴儿食品 纸品 家庭清洁 个人护理 厨房用品 宠物食品 文具 日用百货 水果 蔬菜 肉禽蛋 水产'
    .split(' ')
    .map((Name, at) => ({ Id: at + 1, Name }));

const item = (text: string, checked = 0) => ({ text, value: text, checked });

const FIELDS = [
  { Id: 1, Name: '店铺名称', InputType: 'text', Required: 1, Placeholder: '请与门头一致' },
  { Id: 2, Name: '联系人', InputType: 'text', Required: 1, Express: 'chinese' },
  {
    Id: 3,
    Name: '店铺类型',
    InputType: 'select',
    Required: 1,
    Items: ['便利店', '超市', '烟酒店', '母婴店', '餐饮店'].map((text, at) => item(text, at ? 0 : 1)),
  },
  { Id: 4, Name: '收货时段', InputType: 'radio', Items: [item('上午', 1), item('下午'), item('均可')] },
  {
    Id: 5,
    Name: '店内设备',
    InputType: 'checkbox',
    Items: ['冷藏柜', '冷冻柜', '收银机'].map((text, at) => ({ text, value: at + 1, checked: at === 1 ? 0 : 1 })),
  },
  { Id: 6, Name: '所在地区', InputType: 'select_area', Required: 1 },
  { Id: 7, Name: '详细地址', InputType: 'text', Required: 1, Express: 'address' },
  { Id: 8, Name: '开业日期', InputType: 'select_date' },
  { Id: 9, Name: '经营范围', InputType: 'select_business', Required: 1 },
  { Id: 10, Name: '营业执照', InputType: 'image', Required: 1, MaxCount: 2, Type: 2 },
  { Id: 11, Name: '备注', InputType: 'textarea', Placeholder: '送货要求等，选填' },
];

interface Profile {
  /** Texts by field, as the app sent them. */
  values: Record<string, string>;
  /** When it was handed in; 0: it is being filled in. */
  since: number;
  rejected: boolean;
}

const profiles = records(
  (state) => new Map<string, Profile>(state.scenario === 'rejectedProfile' ? [['profile.107', rejected()]] : []),
);
const rejected = (): Profile => ({ values: {}, since: Date.now(), rejected: true });

/** The supplier looks through a profile in this time. */
const REVIEW = 20_000;

function holder(call: Call): { account: Account; profile: Profile } {
  const token = call.text('ProfileToken');
  const account = call.state.accounts.find((one) => token && one.manager.ProfileToken === token);
  if (!account) return refuse('完善资料的链接已失效，请重新登录');
  const profile = profiles(call).get(token) ?? { values: {}, since: 0, rejected: false };
  profiles(call).set(token, profile);
  return { account, profile };
}

function fieldOf(field: (typeof FIELDS)[number], values: Profile['values']) {
  const Value = values[`item_${field.Id}`] ?? '';
  const chosen = SCOPES.filter((one) => field.Id === 9 && Value.split(',').includes(String(one.Id)));
  return {
    Express: '',
    Placeholder: '',
    Required: 0,
    ...field,
    Value,
    TimeValue: values[`item_${field.Id}_time`] ?? '',
    Tips: chosen.map((one) => one.Name).join(','),
  };
}

function profileSetting(call: Call) {
  const { account, profile } = holder(call);
  if (!profile.since) return { stepIndex: 1, data: FIELDS.map((field) => fieldOf(field, profile.values)), token: '' };
  if (profile.rejected)
    return { stepIndex: 2, data: [{ Status: -1, Remark: '营业执照不清晰，请重新拍摄' }], token: '' };
  if (Date.now() - profile.since < REVIEW) return { stepIndex: 2, data: [{ Status: 0, Remark: '' }], token: '' };
  account.manager.ProfileStatus = 3;
  return { stepIndex: 3, data: [], token: passportOf(account) };
}

function saveProfile(call: Call) {
  const { profile } = holder(call);
  const values = Object.fromEntries(call.xml('Customize').children.map((one) => [one.name, one.text]));
  const missing = FIELDS.find((field) => field.Required && !values[`item_${field.Id}`]);
  if (missing) refuse(`请填写${missing.Name}`);
  Object.assign(profile, { values, since: Date.now(), rejected: false });
  return { stepIndex: 2, token: '' };
}

/** What the office does with the profiles that wait: it has looked through them. */
export function passProfiles(call: Call): void {
  for (const profile of profiles(call).values()) if (profile.since && !profile.rejected) profile.since = 1;
}

/* WeChat accounts that hear of the store's orders. */

const weChats = records(() => [
  { Id: 1, StoreId: 101, Name: '小林', IsReceiveMsg: 1 },
  { Id: 2, StoreId: 101, Name: '林溪便利店收货', IsReceiveMsg: 0 },
]);

export const operations: Operations = {
  'store.shop.edit': (call) => {
    const store = storeOf(call, call.number('FKId'));
    for (const name of ['Tel', 'Province', 'City', 'Area', 'Address'] as const) store[name] = call.text(name);
    store.Latitude = call.number('Latitude', store.Latitude);
    store.Longitude = call.number('Longitude', store.Longitude);
  },
  'store.authbind.list': (call) => weChats(call).filter((one) => one.StoreId === call.caller.partyId),
  'store.authbind.setisreceivemsg': (call) => {
    const own = weChats(call).filter((row) => row.StoreId === call.caller.partyId);
    const one = own.find((row) => row.Id === call.number('Id')) ?? refuse('绑定的微信不存在');
    one.IsReceiveMsg = one.IsReceiveMsg ? 0 : 1;
  },
  'account.store.get.initiator.mobile': (call) => {
    const { partyId } = call.caller;
    const Mobile =
      call.state.accounts.find((one) => one.partyId === partyId && one.flag === 1 && !isSub(one))?.login ?? '';
    return { Mobile, EllipsisMobile: Mobile.replace(/^(\d{3})\d{4}/, '$1****') };
  },

  'store.manager.list': (call) => {
    const word = call.xml('Condition').get('Keyword');
    const rows = subAccounts(call).filter((one) => one.name.includes(word) || one.login.includes(word));
    const Data = call.page(rows).map(({ managerId, login, name, manager }) => {
      return { Id: managerId, UserName: login, Name: name, NickName: manager.NickName, Status: manager.Status };
    });
    return { Data, TotalCount: rows.length };
  },
  'store.manager.add': addSub,
  'store.manager.update': updateSub,

  'sync.qct.wlzurl': (call) =>
    `${call.origin}/qct/logistics.aspx?customer=${call.number('CutomerId')}&returnUrl=${encodeURIComponent(call.text('ReturnUrl'))}`,

  'credit.profile.setting': profileSetting,
  'credit.profile.save': saveProfile,
  'credit.profile.reapply': (call) => {
    Object.assign(holder(call).profile, { since: 0, rejected: false });
  },
  'store.business.scope': (call) => {
    const rows = SCOPES.filter((one) => one.Name.includes(call.text('Keyword')));
    return { count: rows.length, data: call.page(rows) };
  },
  /** Pictures as Base64 text, for stores that may not use the upload server yet. */
  'material.upload.images': (call) => {
    holder(call);
    const pictures = call.xml('Images').all('Image');
    return pictures
      .map(({ text }) => keep('', Buffer.from(text.replace(/^data:.*?,/, ''), 'base64'), 'image/jpeg'))
      .join(',');
  },

  'wxgroup.store.follow.get': (call) => {
    const clerk = call.state.staff.find((one) => one.Id === storeOf(call, call.number('StoreId')).ClerkId);
    if (!clerk) return [];
    return [{ UserName: clerk.Name, mobile: clerk.Mobile, WXQRcode: `${call.origin}/clerk.aspx?id=${clerk.Id}` }];
  },
  'wxgroup.store.customer.isshowlinkmanbutton': (call) =>
    String(call.state.stores.some((one) => one.Id === call.number('StoreId') && one.ClerkId > 0)),
};
