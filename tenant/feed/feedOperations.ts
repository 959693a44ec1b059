import type { Account } from '../account/seed.ts';
import { type Call, type Operations, refuse } from '../call.ts';
import { ago, day, stamp } from '../dates.ts';
import { couponsFor } from '../marketing/coupons.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';

interface Post {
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

interface Comment {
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

const SECTIONS = ['公告', '新品速递', '经营心得', '活动预告'].map((Name, at) => ({ Id: at + 1, Name }));

const picture = (...names: string[]) => names.map((name) => `/images/${name}.png`).join(',');

function post(Id: number, ManagerId: number, SectionId: number, age: number, rest: Partial<Post>): Post {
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

const seed = ({ promotions }: State): Feed => {
  const promotionIds = (name: string) => promotions.filter((one) => one.Name === name).map((one) => one.Id);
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
      LinkSrc: '/market/promotions.aspx',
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
    Time: day(-1, `1${Id % 9}:20:00`),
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

const feeds = records(seed);

const flip = (set: Set<string>, key: string, on: boolean) => void (on ? set.add(key) : set.delete(key));
const count = <T>(rows: Iterable<T>, picks: (row: T) => boolean) => [...rows].filter(picks).length;

const me = (call: Call) => call.account?.managerId ?? 0;
const isStaff = (account?: Account) => Boolean(account && account.flag !== 1);

function person(call: Call, managerId: number) {
  const account = call.state.accounts.find((one) => one.managerId === managerId);
  const store = call.state.stores.find((one) => account?.flag === 1 && one.Id === account.partyId);
  const Face = account ? String(account.manager.Face ?? store?.Logo ?? '') : '';
  return { account, Face, Publisher: store?.Name ?? account?.name ?? '' };
}

/** Whether the caller may see a post: passed and within its range, or the caller's own. */
const visible = (call: Call) => {
  const { account } = call;
  const store = call.state.stores.find((one) => account?.flag === 1 && one.Id === account.partyId);
  return (one: Post) => {
    if (one.isDeleted) return false;
    if (one.ManagerId === me(call)) return true;
    if (one.Status < 1) return false;
    if (!one.ScopeType || isStaff(account)) return true;
    const chosen = one.ScopeValue.split(',');
    if (one.ScopeType === 2) return chosen.includes(String(store?.LevelId));
    return one.ScopeType === 4 && chosen.includes(String(store?.Id));
  };
};

const find = (call: Call, id: number, deleted = false) =>
  feeds(call).posts.find((one) => one.Id === id && one.isDeleted === deleted) ?? refuse('该帖子已被删除');

const mayDelete = (call: Call, owner: number) =>
  me(call) > 0 && (owner === me(call) || call.account?.role === 'manager');

function toRow(call: Call, from: Post) {
  const { likes, comments } = feeds(call);
  const { Face, Publisher } = person(call, from.ManagerId);
  const { productIds: _, promotionIds: _1, couponIds: _2, isDeleted: _3, ...fields } = from;
  return {
    ...fields,
    Face,
    Publisher,
    HeaderSrc: from.Image.split(',')[0],
    LikeCount: count(likes, (one) => one.startsWith(`0:${from.Id}:`)),
    IsSupport: likes.has(`0:${from.Id}:${me(call)}`) ? 1 : 0,
    CommentCount: count(comments, (one) => one.InteractionId === from.Id && !one.CommentId),
    ReceiverCount: call.state.stores.length,
  };
}

const linked = (call: Call, from: Post) => ({
  Products: call.state.products.filter((one) => from.productIds.includes(one.ProductId)),
  Promotions: call.state.promotions
    .filter((one) => from.promotionIds.includes(one.Id))
    .map((one) => ({ ...one, CuponsRule: 0 })),
  Coupons: couponsFor(call, call.account?.flag === 1 ? call.account.partyId : 0).filter((one) =>
    from.couponIds.includes(one.Id),
  ),
});

function detail(call: Call) {
  const from = find(call, call.number('Id'));
  const author = person(call, from.ManagerId).account;
  return {
    ...toRow(call, from),
    ...linked(call, from),
    FKId: author?.partyId ?? 0,
    FKFlag: author?.flag ?? 0,
    CompanyName: isStaff(author) ? SITE.company : '',
    Receiver: call.state.stores.map((one) => one.Name).join('、'),
    IsAuthority: mayDelete(call, from.ManagerId) ? 1 : 0,
    IsSign: feeds(call).comments.some(
      (one) => one.InteractionId === from.Id && one.ManagerId === me(call) && one.Content === '收到',
    )
      ? 1
      : 0,
  };
}

const numbers = (text: string) => text.split(',').filter(Boolean).map(Number);

function save(call: Call): number {
  const [root] = call.xml('Interaction').all('root');
  if (!root?.get('Content').trim() && !root?.get('Title').trim()) return refuse('请输入文章内容！');
  const { managerId } = call.caller;
  const [scope] = root.all('InteractionScope');
  const sales = root.all('InteractionSales').flatMap((one) => one.all('Item'));
  const sold = (type: number) =>
    sales.filter((one) => Number(one.get('SaleType')) === type).flatMap((one) => numbers(one.get('SaleValue')));
  const { posts } = feeds(call);
  const Id = Math.max(...posts.map((one) => one.Id)) + 1;
  const text = (name: string) => root.get(name);
  posts.push({
    ...post(Id, managerId, Number(text('SectionId')) || 2, 0, {
      ...{ Title: text('Title'), Content: text('Content'), Image: text('Image'), Video: text('Video') },
      ...{ LinkSrc: text('LinkSrc'), LinkName: text('LinkName'), BrowseCount: 0, PublishTime: stamp(new Date()) },
    }),
    Type: Number(text('Type')) || 1,
    ScopeType: Number(scope?.get('ScopeType')) || 0,
    ScopeValue: scope?.get('ScopeValue') ?? '',
    productIds: sold(1),
    promotionIds: sold(2),
    couponIds: sold(3),
  });
  return Id;
}

const newest = (rows: Post[]) =>
  rows.toSorted((a, b) => b.OnTop - a.OnTop || b.PublishTime.localeCompare(a.PublishTime) || b.Id - a.Id);

function pageOf(call: Call, rows: Post[]) {
  return { count: rows.length, data: call.page(newest(rows)).map((one) => toRow(call, one)) };
}

function list(call: Call) {
  const [word, section, type] = [call.text('Content'), call.number('SectionId'), call.text('Type')];
  const rows = feeds(call).posts.filter(
    (one) =>
      one.Status > 0 &&
      (!section || one.SectionId === section) &&
      (!type || one.Type === Number(type)) &&
      (one.Title + one.Content + person(call, one.ManagerId).Publisher).includes(word),
  );
  return pageOf(call, rows.filter(visible(call)));
}

/** A user's posts by tab: newest, videos, liked, commented. */
function tabs(call: Call, user: number): Post[][] {
  const { posts, likes, comments } = feeds(call);
  const seen = posts.filter(visible(call));
  const own = seen.filter((one) => one.ManagerId === user);
  return [
    own,
    own.filter((one) => one.Type === 2),
    seen.filter((one) => likes.has(`0:${one.Id}:${user}`)),
    seen.filter((one) => comments.some((said) => said.InteractionId === one.Id && said.ManagerId === user)),
  ];
}

function statistics(call: Call) {
  const user = call.number('UserId') || me(call);
  const { follows, likes } = feeds(call);
  const { account, Face, Publisher } = person(call, user);
  const [own = [], videos, liked, commented] = tabs(call, user);
  return {
    Count: own.length,
    VideoCount: videos?.length,
    FavoriteCount: liked?.length,
    CommentCount: commented?.length,
    Hots: count(likes, (one) => own.some((mine) => one.startsWith(`0:${mine.Id}:`))),
    FollowCount: count(follows, (one) => one.startsWith(`${user}:`)),
    FansCount: count(follows, (one) => one.endsWith(`:${user}`)),
    Face,
    Name: Publisher,
    IsFollow: follows.has(`${me(call)}:${user}`) ? 1 : 0,
    SourceFKFlag: account?.flag ?? 1,
    SourceFKId: account?.partyId ?? 0,
    SourceManagerId: user,
  };
}

/** Whom a user follows, or who follows the user. */
const people = (fans: boolean) => (call: Call) => {
  const { follows } = feeds(call);
  const user = call.number('UserId');
  const rows = [...follows]
    .map((one) => one.split(':').map(Number) as [number, number])
    .filter(([who, whom]) => (fans ? whom : who) === user)
    .map(([who, whom]) => (fans ? who : whom))
    .map((id) => ({ id, ...person(call, id) }))
    .filter(({ Publisher }) => Publisher.includes(call.text('UserName')))
    .map(({ id, account, Face, Publisher }) => ({
      Face,
      ManagerName: Publisher,
      IsFollow: follows.has(`${user}:${id}`) ? 1 : 0,
      FollowFKFlag: account?.flag ?? 1,
      FollowFKId: account?.partyId ?? 0,
      FollowManagerId: id,
    }));
  return { count: rows.length, data: call.page(rows) };
};

function say(call: Call, CommentId = 0): void {
  const { managerId } = call.caller;
  const { comments } = feeds(call);
  const Content = call.text('Content').trim() || refuse('请输入评论内容');
  const InteractionId = find(call, call.number('InteractionId')).Id;
  const Id = Math.max(0, ...comments.map((one) => one.Id)) + 1;
  const ParentId = call.number('ParentId');
  comments.push({ Id, InteractionId, CommentId, ParentId, ManagerId: managerId, Content, Time: stamp(new Date()) });
}

function unsay(call: Call, id: number): void {
  const { comments } = feeds(call);
  const one = comments.find((row) => row.Id === id) ?? refuse('评论已被删除');
  if (!mayDelete(call, one.ManagerId)) refuse('只能删除自己的评论');
  // Its answers go with it.
  const gone = new Set([id]);
  for (const row of comments) if (gone.has(row.CommentId) || gone.has(row.ParentId)) gone.add(row.Id);
  comments.splice(0, comments.length, ...comments.filter((row) => !gone.has(row.Id)));
}

function commentsOf(call: Call) {
  const { comments, likes } = feeds(call);
  const own = comments.filter((one) => one.InteractionId === call.number('InteractionId'));
  const data = own
    .filter((one) => !one.CommentId)
    .map(({ Id, InteractionId, ManagerId, Content, Time }) => {
      const { Face, Publisher } = person(call, ManagerId);
      return {
        ...{ Id, InteractionId, ManagerId, Face, Publisher, Content, CommentTime: Time },
        IsSupport: likes.has(`1:${Id}:${me(call)}`) ? 1 : 0,
        Hots: count(likes, (like) => like.startsWith(`1:${Id}:`)),
        Replys: count(own, (reply) => reply.CommentId === Id),
        IsAuthority: mayDelete(call, ManagerId),
      };
    });
  return { data: data.reverse() };
}

function repliesOf(call: Call) {
  const data = feeds(call)
    .comments.filter((one) => one.CommentId === call.number('CommentId'))
    .map(({ Id, CommentId, ParentId, ManagerId, Content, Time }) => ({
      ...{ Id, CommentId, ParentId, Name: person(call, ManagerId).Publisher, Content, ReplyTime: Time },
      IsAuthority: mayDelete(call, ManagerId),
    }));
  return { data };
}

const like = (on: boolean) => (call: Call) =>
  flip(feeds(call).likes, `${call.number('Type')}:${call.number('Id')}:${call.caller.managerId}`, on);
const follow = (on: boolean) => (call: Call) =>
  flip(feeds(call).follows, `${call.caller.managerId}:${call.number('FollowManagerId')}`, on);

export const operations: Operations = {
  'market.interaction.section.get': () => SECTIONS,
  'market.interaction.list': list,
  'market.interaction.save': save,
  'market.interaction.detail': detail,
  'market.interaction.delete': (call) => {
    const from = find(call, call.number('Id'));
    if (!mayDelete(call, from.ManagerId)) refuse('只能删除自己的帖子');
    from.isDeleted = true;
  },
  'market.interaction.getdel': (call) => {
    const from = find(call, call.number('Id'), true);
    return { ...toRow(call, from), ...linked(call, from) };
  },
  'market.interaction.changebrowse': (call) => {
    find(call, call.number('InteractionId')).BrowseCount += 1;
  },
  'market.interaction.favorite.add': like(true),
  'market.interaction.favorite.delete': like(false),
  'market.interaction.detail.comment': commentsOf,
  'market.interaction.comment.add': (call) => say(call),
  'market.interaction.comment.delete': (call) => unsay(call, call.number('CommentId')),
  'market.interaction.replay.list': repliesOf,
  'market.interaction.reply.add': (call) => say(call, call.number('CommentId')),
  'market.interaction.reply.delete': (call) => unsay(call, call.number('Id')),
  'market.interaction.user.statistics': statistics,
  'market.interaction.assign.list': (call) =>
    pageOf(call, tabs(call, call.number('UserId') || me(call))[call.number('Flag')] ?? []),
  'market.interaction.follow.add': follow(true),
  'market.interaction.follow.cancel': follow(false),
  'market.interaction.follow.page': people(false),
  'market.interaction.fans.page': people(true),
};
