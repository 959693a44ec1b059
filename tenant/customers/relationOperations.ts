import { type Call, type Operations, refuse } from '../call.ts';
import { shipsFree } from '../cart/quote.ts';
import { stamp } from '../dates.ts';
import { referrerOf } from '../distribution/distributors.ts';
import { stateOf, takenBy } from '../marketing/coupons.ts';
import { cents } from '../money.ts';
import { creditOf } from '../payment/credit.ts';
import { pointsBalance } from '../payment/points.ts';
import { balanceOf } from '../payment/prestore.ts';
import { remove } from '../records.ts';
import { type Contact, contacts, FOLLOW_TYPES, followUps, weChatUsers } from './people.ts';
import { TAGS } from './seed.ts';
import { standings } from './standing.ts';
import { findStore } from './stores.ts';
import { visits } from './visits.ts';

function head(call: Call) {
  const store = findStore(call);
  const { lastOrder } = standings(call)(store.Id);
  const tags = TAGS.flatMap((group) => group.data).filter((tag) => store.TagIds.includes(tag.Id));
  return {
    name: store.Name,
    logo: store.Logo,
    contacts: store.Contact,
    phone: store.Tel,
    address: store.Province + store.City + store.Area + store.Address,
    longitude: store.Longitude,
    latitude: store.Latitude,
    tag: tags.map((tag) => tag.Name),
    addtime: store.AddTime,
    references: referrerOf(call, store.Id),
    creatorterminal: store.Id % 3 ? '手机端' : '业务员录入',
    minSamount: 100,
    IsInvoice: store.IsInvoice,
    Isfreefreight: shipsFree(store.Id) ? '免运费' : '满300元免运费',
    lastTime: lastOrder,
    latestfollowtime: followed(call, store.Id)[0]?.addtime ?? '',
  };
}

function detail(call: Call) {
  const store = findStore(call);
  const invoice = call.state.invoices.get(store.Id);
  return {
    Id: store.Id,
    Code: store.Code,
    Name: store.Name,
    CustomerLevel: store.LevelName,
    CustomerType: store.TypeName,
    company: {
      Name: invoice?.InvTitle ?? `杭州${store.Name}`,
      Corporation: store.Contact,
      LicenceNumber: `91330100MA2${7000000 + store.Id}`,
      Capital: 10 + (store.Id % 5) * 10,
      OrgCode: '',
      Established: `20${10 + (store.Id % 12)}-0${1 + (store.Id % 9)}-18`,
      TaxNumber: invoice?.Code ?? '',
      zProvince: store.Province,
      zCity: store.City,
      zArea: store.Area,
      Address: store.Address,
      Scope: '预包装食品、日用百货零售',
      Term: 20,
      LicencePic: '/images/licence.png',
      OtherPic: '',
    },
    individual: {
      Name: store.Contact,
      Mobile: store.Tel,
      Email: '',
      Wechat: '',
      QQ: '',
      CardID: '',
      Positive: '',
      Back: '',
    },
    customize: [
      { Name: '收货时段', Value: store.Id % 2 ? '上午' : '下午', InputType: 'radio' },
      { Name: '经营范围', Value: '1,3,11', InputType: 'select_business', Tips: '粮油米面,休闲零食,饮用水' },
      { Name: '门头照片', Value: '/images/shop-1.png', InputType: 'image' },
    ],
  };
}

/* Contacts */

const ofStore = (call: Call) => contacts(call).filter((one) => one.StoreId === call.number('StoreId'));
const contact = (call: Call) => contacts(call).find((one) => one.Id === call.number('Id')) ?? refuse('联系人不存在');

/** One contact of a customer is the default. */
function setDefault(call: Call, chosen: Contact): void {
  if (!chosen.IsDefault) return;
  for (const one of contacts(call)) {
    if (one.StoreId === chosen.StoreId && one !== chosen) one.IsDefault = 0;
  }
}

const typed = (call: Call) => ({
  Name: call.text('Name') || refuse('请输入联系人姓名'),
  PhoneNumber: call.text('PhoneNumber'),
  Title: call.text('Title'),
  Remark: call.text('Remark'),
  IsDefault: call.text('IsDefault') === 'true' ? (1 as const) : (0 as const),
});

function addContact(call: Call, fields: Omit<Contact, 'Id' | 'StoreId'>): number {
  const all = contacts(call);
  const added = { Id: Math.max(...all.map((one) => one.Id)) + 1, StoreId: findStore(call).Id, ...fields };
  all.push(added);
  setDefault(call, added);
  return added.Id;
}

function bind(call: Call): number {
  const user = weChatUsers(call).find((one) => one.Id === call.number('wxuserid')) ?? refuse('微信用户不存在');
  remove(weChatUsers(call), (one) => one === user);
  const none = { PhoneNumber: '', Title: '', Remark: '', IsDefault: 0 as const };
  return addContact(call, { ...none, Name: user.name, nick: user.name, avatar: user.avatar });
}

/* Follow-ups */

/** What was said and done with a customer: notes and visits, newest first. */
function followed(call: Call, storeId: number) {
  const staff = (id: number) => call.state.staff.find((one) => one.Id === id)?.Name ?? '';
  const notes = followUps(call).map((one) => ({
    StoreId: one.StoreId,
    addtime: one.AddTime,
    ClerkName: staff(one.ManagerId),
    Typename: FOLLOW_TYPES.find((type) => type.Id === one.FollowType)?.TypeName ?? '',
    ContactName: contacts(call).find((person) => person.Id === one.ContactId)?.Name ?? '',
    Content: one.Content,
    Picture: one.Picture,
  }));
  const calls = visits(call).map((one) => ({
    StoreId: one.StoreId,
    addtime: one.AddTime,
    ClerkName: staff(one.ClerkId),
    Typename: '1',
    ContactName: '',
    Content: one.Content,
    Picture: one.Picture,
  }));
  const rows = [...notes, ...calls].filter((one) => one.StoreId === storeId);
  return rows.sort((a, b) => b.addtime.localeCompare(a.addtime));
}

const records = (call: Call) => call.counted(followed(call, call.number('StoreId')));

function addRecord(call: Call): number {
  const rows = followUps(call);
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  rows.unshift({
    Id,
    StoreId: findStore(call).Id,
    ContactId: call.number('UserId'),
    ManagerId: call.number('ManagerId'),
    FollowType: call.number('FollowType'),
    Content: call.text('Content'),
    Picture: call.text('Image'),
    AddTime: stamp(new Date()),
  });
  return Id;
}

function assets(call: Call) {
  const storeId = call.number('StoreId');
  const credit = creditOf(call, storeId);
  return {
    AvailableIntegral: pointsBalance(call, storeId),
    AvailableRecharge: balanceOf(call, storeId),
    AvailableCoupon: takenBy(call, storeId).filter((one) => !stateOf(one)).length,
    CreditQuota: credit?.EnbBalance ?? 0,
    AccrualRate: 0.05,
    CreditRepayment: credit ? cents(credit.CreditMoney - credit.EnbBalance) : 0,
  };
}

export const operations: Operations = {
  'scrm.head.info': head,
  'scrm.details.info': detail,
  'scrm.link.man': (call) => call.counted(ofStore(call)),
  'scrm.load.linkmandetail': (call) => [contact(call)],
  'scrm.add.linkman': (call) => addContact(call, { ...typed(call), nick: '', avatar: '' }),
  'scrm.update.linkman': (call) => setDefault(call, Object.assign(contact(call), typed(call))),
  'scrm.del.linkman': (call) => {
    const gone = contact(call);
    remove(contacts(call), (one) => one === gone);
  },
  'scrm.select.wxuser': (call) =>
    call.counted(weChatUsers(call).filter((one) => one.name.includes(call.text('KeyWord')))),
  'scrm.bind.storemanager': bind,
  'scrm.follow.record': records,
  'scrm.add.followrecord': addRecord,
  'scrm.load.followtype': () => FOLLOW_TYPES,
  'scrm.load.followcontact': (call) => ofStore(call).map(({ Id, Name }) => ({ Id, Name })),
  'scrm.asset.list': (call) => [assets(call)],
};
