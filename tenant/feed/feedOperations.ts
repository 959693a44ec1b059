import { isStaff } from '../account/seed.ts';
import { type Call, type Operations, refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { couponsFor } from '../marketing/coupons.ts';
import { SITE } from '../site/site.ts';
import { feedOf, idsOf, me, named, type Post, post, readersOf, SECTIONS, visible } from './posts.ts';

const flip = (set: Set<string>, key: string, on: boolean) => void (on ? set.add(key) : set.delete(key));
const count = <T>(rows: Iterable<T>, picks: (row: T) => boolean) => [...rows].filter(picks).length;

function person(call: Call, managerId: number) {
  const account = call.state.accounts.find((one) => one.managerId === managerId);
  const store = call.state.stores.find((one) => account?.flag === 1 && one.Id === account.partyId);
  const Face = account ? String(account.manager.Face ?? store?.Logo ?? '') : '';
  return { account, Face, Publisher: store?.Name ?? account?.name ?? '' };
}

const GONE = '该帖子已被删除';

/** A post that the caller may see: an id alone opens nothing. */
const find = (call: Call, id: number) =>
  feedOf(call).posts.find((one) => one.Id === id && visible(call)(one)) ?? refuse(GONE);

const mayDelete = (call: Call, owner: number) =>
  me(call) > 0 && (owner === me(call) || call.account?.role === 'manager');

/** The names of those who got a post. */
const receivers = ({ state }: Call, from: Post) =>
  (from.ScopeType === 1 ? state.staff : readersOf(from, state.stores)).map((one) => one.Name);

function toRow(call: Call, from: Post) {
  const { likes, comments } = feedOf(call);
  const { account, Face, Publisher } = person(call, from.ManagerId);
  const { productIds: _, promotionIds: _1, couponIds: _2, isDeleted: _3, reviewEnds: _4, ...fields } = from;
  return {
    ...fields,
    ManagerId: idsOf(account).managerId,
    Face,
    Publisher,
    HeaderSrc: from.Image.split(',')[0],
    LikeCount: count(likes, (one) => one.startsWith(`0:${from.Id}:`)),
    IsSupport: likes.has(`0:${from.Id}:${me(call)}`) ? 1 : 0,
    CommentCount: count(comments, (one) => one.InteractionId === from.Id && !one.CommentId),
    ReceiverCount: receivers(call, from).length,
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
    Receiver: receivers(call, from).join('、'),
    IsAuthority: mayDelete(call, from.ManagerId) ? 1 : 0,
    IsSign: feedOf(call).comments.some(
      (one) => one.InteractionId === from.Id && one.ManagerId === me(call) && one.Content === '收到',
    )
      ? 1
      : 0,
  };
}

const numbers = (text: string) => text.split(',').filter(Boolean).map(Number);

/** How long a new post waits for its review, in milliseconds. */
const REVIEW = 2000;

function save(call: Call): number {
  const [root] = call.xml('Interaction').all('root');
  if (!root?.get('Content').trim() && !root?.get('Title').trim()) return refuse('请输入文章内容！');
  const { managerId } = call.caller;
  const [scope] = root.all('InteractionScope');
  const sales = root.all('InteractionSales').flatMap((one) => one.all('Item'));
  const sold = (type: number) =>
    sales.filter((one) => Number(one.get('SaleType')) === type).flatMap((one) => numbers(one.get('SaleValue')));
  const { posts } = feedOf(call);
  const Id = Math.max(...posts.map((one) => one.Id)) + 1;
  const text = (name: string) => root.get(name);
  posts.push({
    ...post(Id, managerId, Number(text('SectionId')) || 2, 0, {
      Title: text('Title'),
      Content: text('Content'),
      Image: text('Image'),
      Video: text('Video'),
      LinkSrc: text('LinkSrc'),
      LinkName: text('LinkName'),
      BrowseCount: 0,
      PublishTime: stamp(new Date()),
    }),
    Type: Number(text('Type')) || 1,
    Status: 0,
    reviewEnds: Date.now() + REVIEW,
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
  const rows = feedOf(call).posts.filter(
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
  const { posts, likes, comments } = feedOf(call);
  const seen = posts.filter(visible(call));
  const own = seen.filter((one) => one.ManagerId === user);
  return [
    own,
    own.filter((one) => one.Type === 2),
    seen.filter((one) => likes.has(`0:${one.Id}:${user}`)),
    seen.filter((one) => comments.some((said) => said.InteractionId === one.Id && said.ManagerId === user)),
  ];
}

/** Whose page is asked for: without an id it is the caller's own. */
const userOf = (call: Call) =>
  call.number('UserId') ||
  me(call) ||
  (named(call, call.number('FKFlag'), call.number('FKId'), 0) ?? call.caller).managerId;

function statistics(call: Call) {
  const user = userOf(call);
  const { follows, likes } = feedOf(call);
  const { account, Face, Publisher } = person(call, user);
  const [own = [], videos, liked, commented] = tabs(call, user);
  const source = idsOf(account);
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
    SourceFKFlag: source.flag,
    SourceFKId: source.id,
    SourceManagerId: source.managerId,
  };
}

/** Whom a user follows, or who follows the user. */
const people = (fans: boolean) => (call: Call) => {
  const { follows } = feedOf(call);
  const user = userOf(call);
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
      FollowFKFlag: idsOf(account).flag,
      FollowFKId: idsOf(account).id,
      FollowManagerId: idsOf(account).managerId,
    }));
  return { count: rows.length, data: call.page(rows) };
};

function say(call: Call, CommentId = 0): void {
  const { managerId } = call.caller;
  const { comments } = feedOf(call);
  const Content = call.text('Content').trim() || refuse('请输入评论内容');
  const InteractionId = find(call, call.number('InteractionId')).Id;
  const Id = Math.max(0, ...comments.map((one) => one.Id)) + 1;
  const ParentId = call.number('ParentId');
  comments.push({ Id, InteractionId, CommentId, ParentId, ManagerId: managerId, Content, Time: stamp(new Date()) });
}

function unsay(call: Call, id: number): void {
  const { comments } = feedOf(call);
  const one = comments.find((row) => row.Id === id) ?? refuse('评论已被删除');
  if (!mayDelete(call, one.ManagerId)) refuse('只能删除自己的评论');
  // Its answers go with it.
  const gone = new Set([id]);
  for (const row of comments) if (gone.has(row.CommentId) || gone.has(row.ParentId)) gone.add(row.Id);
  comments.splice(0, comments.length, ...comments.filter((row) => !gone.has(row.Id)));
}

function commentsOf(call: Call) {
  const { comments, likes } = feedOf(call);
  const { Id: post } = find(call, call.number('InteractionId'));
  const own = comments.filter((one) => one.InteractionId === post);
  const data = own
    .filter((one) => !one.CommentId)
    .map(({ Id, InteractionId, ManagerId, Content, Time }) => {
      const { account, Face, Publisher } = person(call, ManagerId);
      return {
        Id,
        InteractionId,
        ManagerId: idsOf(account).managerId,
        Face,
        Publisher,
        Content,
        CommentTime: Time,
        IsSupport: likes.has(`1:${Id}:${me(call)}`) ? 1 : 0,
        Hots: count(likes, (like) => like.startsWith(`1:${Id}:`)),
        Replys: count(own, (reply) => reply.CommentId === Id),
        IsAuthority: mayDelete(call, ManagerId),
      };
    });
  return { data: data.reverse() };
}

function repliesOf(call: Call) {
  find(call, call.number('InteractionId'));
  const data = feedOf(call)
    .comments.filter((one) => one.CommentId === call.number('CommentId'))
    .map(({ Id, CommentId, ParentId, ManagerId, Content, Time }) => ({
      Id,
      CommentId,
      ParentId,
      Name: person(call, ManagerId).Publisher,
      Content,
      ReplyTime: Time,
      IsAuthority: mayDelete(call, ManagerId),
    }));
  return { data };
}

/** Likes a post (type 0) or a comment on one. */
const like = (on: boolean) => (call: Call) => {
  const { managerId } = call.caller;
  const [type, id] = [call.number('Type'), call.number('Id')];
  const { likes, comments } = feedOf(call);
  find(call, type ? (comments.find((one) => one.Id === id)?.InteractionId ?? 0) : id);
  flip(likes, `${type}:${id}:${managerId}`, on);
};

const follow = (on: boolean) => (call: Call) => {
  const [flag, id, managerId] = ['FollowFkFlag', 'FollowFkId', 'FollowManagerId'].map((name) => call.number(name));
  const whom = named(call, flag ?? 0, id ?? 0, managerId ?? 0) ?? refuse('该用户不存在');
  flip(feedOf(call).follows, `${call.caller.managerId}:${whom.managerId}`, on);
};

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
    const { managerId } = call.caller;
    const own = (one: Post) => one.isDeleted && (one.ManagerId === managerId || mayDelete(call, one.ManagerId));
    const from = feedOf(call).posts.find((one) => one.Id === call.number('Id') && own(one)) ?? refuse('该帖子不存在');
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
  'market.interaction.assign.list': (call) => pageOf(call, tabs(call, userOf(call))[call.number('Flag')] ?? []),
  'market.interaction.follow.add': follow(true),
  'market.interaction.follow.cancel': follow(false),
  'market.interaction.follow.page': people(false),
  'market.interaction.fans.page': people(true),
};
