import { type Account, isStaff } from '../account/seed.ts';
import type { Call } from '../call.ts';
import type { Store } from '../customers/seed.ts';
import { ago, day } from '../dates.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

export interface Post {
  Id: number;
  /** 0 an HTML notice, 1 pictures, 2 a video. */
  Type: number;
  SectionId: number;
  ManagerId: number;
  Title: string;
  Content: string;
  /** Paths joined by ",". */
  Image: string;
  Video: string;
  LinkSrc: string;
  LinkName: string;
  PublishTime: string;
  /** 1 passed, 0 waits for its review, -1 rejected. */
  Status: number;
  /** When the review of a new post ends, in milliseconds. */
  reviewEnds?: number;
  Offcial: 0 | 1;
  OnTop: 0 | 1;
  BrowseCount: number;
  /** 0 all, 1 staff, 2 store levels, 3 store types, 4 stores. */
  ScopeType: number;
  ScopeValue: string;
  productIds: number[];
  promotionIds: number[];
  couponIds: number[];
  isDeleted: boolean;
}

export interface Comment {
  Id: number;
  InteractionId: number;
  /** Of a reply: the comment, and the reply that it answers. */
  CommentId: number;
  ParentId: number;
  ManagerId: number;
  Content: string;
  Time: string;
}

interface Feed {
  posts: Post[];
  comments: Comment[];
  /** "0:post:manager" and "1:comment:manager". */
  likes: Set<string>;
  /** "who:whom". */
  follows: Set<string>;
}

export const SECTIONS = ['公告', '新品速递', '经营心得', '活动预告'].map((Name, at) => ({ Id: at + 1, Name }));

const picture = (...names: string[]) => names.map((name) => `/images/${name}.png`).join(',');

export function post(Id: number, ManagerId: number, SectionId: number, age: number, rest: Partial<Post>): Post {
  return {
    Id,
    Type: 1,
    SectionId,
    ManagerId,
    Title: '',
    Content: '',
    Image: '',
    Video: '',
    LinkSrc: '',
    LinkName: '',
    PublishTime: ago(age, `${String(9 + (Id % 9)).padStart(2, '0')}:${String((Id * 7) % 60).padStart(2, '0')}:00`),
    Status: 1,
    Offcial: 0,
    OnTop: 0,
    BrowseCount: 30 + ((Id * 37) % 240),
    ScopeType: 0,
    ScopeValue: '',
    productIds: [],
    promotionIds: [],
    couponIds: [],
    isDeleted: false,
    ...rest,
  };
}

const TIPS: [title: string, text: string, pictures: string][] = [
  ['收银台旁放什么最好卖', '口香糖、小包坚果和湿巾，一个月多卖了八百多。', picture('daily-nuts', 'fruit-drops')],
  ['冷柜这样摆，翻台快一倍', '水放最下层，功能饮料放视线高度，每天早上补一次。', picture('shelf-drinks', 'water')],
  ['临期商品不浪费', '每周一盘点，剩三十天的做第二件半价，基本不报损。', picture('tag', 'shelf-snacks')],
  ['雨天备货清单', '方便面、雨伞、纸巾提前一天上架，客人一进门就能看到。', picture('umbrella', 'beef-noodles')],
  ['给老顾客留个座', '门口两把椅子，下午茶饮料销量明显上来了。', picture('shop-1', 'oolong-tea')],
];

const seed = (state: State): Feed => {
  const promotionIds = (name: string) => state.promotions.filter((one) => one.Name === name).map((one) => one.Id);
  const posts = [
    post(1, 11, 1, 2, {
      Type: 0,
      Title: '春节送货安排',
      Content:
        '<p>各位店主：</p><p>除夕至初三停止送货，初四起恢复正常。请在腊月二十八前下单备货，以免断货。</p><p>客服电话全程有人值守。</p>',
      Offcial: 1,
      OnTop: 1,
    }),
    post(2, 11, 1, 9, {
      Title: '良渚总仓搬迁通知',
      Content: '总仓已搬至良渚物流园6号库，自提请按新地址前往。',
      Image: picture('depot'),
    }),
    post(3, 12, 2, 1, {
      Type: 2,
      Title: '牛奶新到仓，整箱直供',
      Content: '今早到的货，日期新鲜，满十箱还有折扣。',
      Image: picture('milk-2'),
      Video: '/clip.mp4',
      productIds: [1031, 1032],
      promotionIds: promotionIds('牛奶满件折扣'),
    }),
    post(4, 12, 2, 3, {
      Title: '冰川纯生到货，十箱送一箱',
      Content: '麦香足，口感干净。夏天之前先占个冰柜位。',
      Image: picture('lager', 'wheat-beer', 'lager-2'),
      productIds: [1036, 1037],
      promotionIds: promotionIds('啤酒满十箱送一箱'),
      couponIds: [1],
    }),
    post(5, 1, 3, 1, {
      Title: '小店早餐搭配',
      Content: '纯牛奶配苏打饼干，摆在门口，早高峰一小时卖掉两箱。',
      Image: picture('milk', 'soda-crackers'),
      productIds: [1031, 1024],
    }),
    post(6, 11, 4, 4, {
      Title: '年货节整箱直降',
      Content: '满500减30，满1000减80，活动期间不限次数。',
      Image: picture('banner-1'),
      LinkSrc: 'https://example.com/nianhuojie',
      LinkName: '去看活动',
      promotionIds: promotionIds('年货节整箱直降'),
      couponIds: [1, 2],
    }),
    post(7, 1, 3, 0, { Content: '换了新招牌，大家帮忙看看。', Image: picture('shop-1'), Status: 0 }),
    post(8, 1, 3, 12, { Content: '加我微信低价出货', Image: picture('beer-and-wine'), Status: -1 }),
    post(9, 12, 1, 5, { Title: '业务员排班', Content: '本周六由刘洋值班。', ScopeType: 1 }),
  ];
  // Enough for a second page.
  for (let Id = 10; Id < 34; Id += 1) {
    const [Title, Content, Image] = TIPS[Id % TIPS.length] as (typeof TIPS)[number];
    posts.push(post(Id, [2, 12, 1, 13][Id % 4] ?? 1, 2 + (Id % 3), Id, { Title, Content, Image }));
  }
  // Enough to scroll for minutes.
  if (state.scenario === 'longFeed') {
    for (let Id = 100; Id < 600; Id += 1) {
      const [Title, Content, Image] = TIPS[Id % TIPS.length] as (typeof TIPS)[number];
      const rest = { Type: Id % 9 ? 1 : 2, Title: `${Title} ${Id - 99}`, Content, Image, Video: '/clip.mp4' };
      posts.push(post(Id, [2, 12, 1][Id % 3] ?? 1, 2, Id, rest));
    }
  }
  const said = (
    Id: number,
    InteractionId: number,
    ManagerId: number,
    Content: string,
    CommentId = 0,
    ParentId = 0,
  ): Comment => ({
    Id,
    InteractionId,
    CommentId,
    ParentId,
    ManagerId,
    Content,
    Time: day(-1, `${10 + Id}:20:00`),
  });
  return {
    posts,
    comments: [
      said(1, 3, 1, '日期是哪天的？'),
      said(2, 3, 12, '上周五生产的，放心订。', 1),
      said(3, 3, 2, '已经下单十箱。'),
      said(4, 5, 2, '学到了，明天就试试。'),
      said(5, 1, 2, '收到'),
      said(6, 3, 12, '感谢支持，明天上午送到。', 3),
      said(7, 3, 1, '能和我家的一起送吗？', 3),
      said(8, 3, 12, '可以，两家顺路。', 3, 7),
      said(9, 3, 1, '那就麻烦了', 3, 8),
      said(10, 3, 11, '满十箱的折扣已经自动减免。', 3),
    ],
    likes: new Set(['0:3:1', '0:3:2', '0:3:11', '0:5:2', '0:5:12', '0:4:2', '1:1:12']),
    follows: new Set(['1:12', '1:11', '2:12', '2:1', '12:1']),
  };
};

export const feeds = records(seed);

/** What the review finds in posts that lead customers away from the mall. */
const LEADS_AWAY = /微信|QQ/i;

/** The feed as it is now: new posts wait a moment for their review. */
export function feedOf(call: Call): Feed {
  const feed = feeds(call);
  for (const one of feed.posts) {
    if (one.Status !== 0 || !one.reviewEnds || one.reviewEnds > Date.now()) continue;
    one.Status = LEADS_AWAY.test(one.Title + one.Content) ? -1 : 1;
  }
  return feed;
}

export const me = (call: Call) => call.account?.managerId ?? 0;

/** The ids by which the app knows an account: a clerk account is a party of its own, without a manager's id. */
export const idsOf = (account?: Account) =>
  account?.flag === 7
    ? { flag: 7, id: account.managerId, managerId: 0 }
    : { flag: account?.flag ?? 1, id: account?.partyId ?? 0, managerId: account?.managerId ?? 0 };

/** The account that three such ids name. */
export const named = ({ state }: Call, flag: number, id: number, managerId: number) =>
  state.accounts.find((one) => {
    const ids = idsOf(one);
    return managerId ? ids.managerId === managerId : flag === 7 && ids.flag === 7 && ids.id === id;
  });

/** The customers for whom a post is meant; nobody when it is for staff. */
export function readersOf(one: Post, stores: readonly Store[]): Store[] {
  const customers = stores.filter((store) => store.Passed === 1 && store.Status === 1);
  if (!one.ScopeType) return customers;
  const chosen = one.ScopeValue.split(',').map(Number);
  const ids: Record<number, keyof Store> = { 2: 'LevelId', 3: 'TypeId', 4: 'Id' };
  const id = ids[one.ScopeType];
  return id ? customers.filter((store) => chosen.includes(Number(store[id]))) : [];
}

/** Whether the caller may see a post: passed and within its range, or the caller's own. */
export const visible = (call: Call) => {
  const { account } = call;
  const own = call.state.stores.filter((one) => account?.flag === 1 && one.Id === account.partyId);
  return (one: Post) => {
    if (one.isDeleted) return false;
    if (account && one.ManagerId === me(call)) return true;
    return one.Status > 0 && (!one.ScopeType || isStaff(account) || readersOf(one, own).length > 0);
  };
};
