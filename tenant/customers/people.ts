import { ago } from '../dates.ts';
import { records } from '../records.ts';

/** Someone at a customer's shop. */
export interface Contact {
  Id: number;
  StoreId: number;
  Name: string;
  PhoneNumber: string;
  Title: string;
  Remark: string;
  IsDefault: 0 | 1;
  /** The WeChat user behind the contact. */
  nick: string;
  avatar: string;
}

/** What was said and done with a customer beside visits. */
export interface FollowUp {
  Id: number;
  StoreId: number;
  ContactId: number;
  ManagerId: number;
  FollowType: number;
  Content: string;
  /** Paths joined by ",". */
  Picture: string;
  AddTime: string;
}

export const FOLLOW_TYPES = ['电话沟通', '微信沟通', '上门洽谈', '售后跟进', '催款对账'].map((TypeName, at) => ({
  Id: at + 1,
  TypeName,
}));

const HELPERS = ['张芳', '李娜', '刘强', '陈静', '杨帆', '黄磊', '吴敏', '徐亮', '朱丹', '何洁'];

export const contacts = records(({ stores }): Contact[] =>
  stores.flatMap(({ Id, Contact, Tel, Status }) => {
    const none = { StoreId: Id, Remark: '', nick: '', avatar: '' };
    const owner = { ...none, Id: Id * 10, Name: Contact, PhoneNumber: Tel, Title: '店主', IsDefault: 1 as const };
    if (Id % 3 || !Status) return [owner];
    const Name = HELPERS[Id % HELPERS.length] as string;
    const PhoneNumber = String(Number(Tel) + 3000);
    const helper = { Id: Id * 10 + 1, Name, PhoneNumber, Title: Id % 2 ? '采购' : '收银', IsDefault: 0 as const };
    return [owner, { ...none, ...helper, Remark: '下午在店，送货前先打电话' }];
  }),
);

const TALKS = [
  '确认下周补货数量，酒水需要提前两天通知。',
  '推荐年货节整箱直降活动，客户有兴趣，等报价。',
  '询问上一单到货情况，外箱完好，客户满意。',
  '反馈竞品价格更低，已申请银牌客户价。',
  '提醒本月账单到期日，客户承诺周五前付清。',
  '约好下次上门时间，重新摆放乳品冷柜。',
];

export const followUps = records(({ stores }): FollowUp[] =>
  stores
    .filter((store) => store.Passed === 1)
    .flatMap((store) =>
      Array.from({ length: 1 + (store.Id % 4) }, (_, at) => ({
        Id: store.Id * 10 + at,
        StoreId: store.Id,
        ContactId: store.Id * 10,
        ManagerId: store.ClerkId,
        FollowType: 1 + ((store.Id + at) % FOLLOW_TYPES.length),
        Content: TALKS[(store.Id + at) % TALKS.length] as string,
        Picture: (store.Id + at) % 5 ? '' : '/images/slip.png',
        AddTime: ago((store.Id % 9) + at * 16, '15:20:00'),
      })),
    )
    .sort((a, b) => b.AddTime.localeCompare(a.AddTime)),
);

/** People who talk to the wholesaler on WeChat and are no customer's contact yet. */
export const weChatUsers = records(() =>
  ['阿芳', '开心超市', '小何同学', '夜猫子便利', 'Lily', '山里人家'].map((name, at) => ({
    Id: at + 1,
    name,
    avatar: `/images/face-${at + 1}.png`,
    corpfullname: at % 2 ? '' : '微信',
  })),
);
