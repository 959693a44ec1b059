import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callNumber, callOptional, callPage, callRecord, WRITES } from '@/core/http/http';
import { joinPictures, storePictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { cdata, toXml } from '@/core/utils/xml';
import { whichPage } from '@/services/paged';

export interface Section {
  Id: number;
  Name: string;
}

/** A post as lists show it. */
export interface PostRow {
  Id: number;
  /** 2 a video. */
  Type?: number;
  Title?: string;
  Content?: string;
  HeaderSrc?: string;
  /** 1 or more: passed the review; -1: rejected. */
  Status?: number;
  Face?: string;
  Publisher?: string;
  PublishTime?: string;
  ManagerId?: number;
  LikeCount?: number;
  CommentCount?: number;
  ReceiverCount?: number;
  IsSupport?: number;
  Offcial?: number;
  OnTop?: number;
}

/** What the editor starts with when a deleted post is written anew. */
export interface DeletedPost {
  Title?: string;
  Content?: string;
  LinkSrc?: string;
  ScopeType?: number;
  SectionId?: number;
  /** Paths joined by ",". */
  Image?: string;
  Products?: {
    ProductId: number;
    ProductName?: string;
    ProductCode?: string;
    DefaultPic?: string;
    SalesPrice?: number;
  }[];
  Promotions?: { Id: number; Name?: string }[];
  Coupons?: { Id: number }[];
}

export interface InteractionComment {
  Id: number;
  InteractionId: number;
  ManagerId?: number;
  Face?: string;
  Publisher?: string;
  Content?: string;
  CommentTime?: string;
  IsSupport?: number;
  Hots?: number;
  Replys?: number;
  IsAuthority?: boolean | number;
}

export interface InteractionReply {
  Id: number;
  CommentId: number;
  ParentId?: number;
  Name?: string;
  Content?: string;
  ReplyTime?: string;
  IsAuthority?: boolean | number;
}

export interface UserStatistics {
  FollowCount?: number;
  FansCount?: number;
  Hots?: number;
  Count?: number;
  VideoCount?: number;
  FavoriteCount?: number;
  CommentCount?: number;
  Face?: string;
  Name?: string;
  IsFollow?: number;
  SourceFKFlag?: number;
  SourceFKId?: number;
  SourceManagerId?: number;
}

export interface Follower {
  Face?: string;
  ManagerName?: string;
  IsFollow?: number;
  FollowFKFlag?: number;
  FollowFKId?: number;
  FollowManagerId?: number;
}

/** A post to publish. Ids are joined by ",". */
export interface NewPost {
  /** 1 pictures, 2 a video. */
  type: 1 | 2;
  title?: string;
  content?: string;
  productIds?: string;
  promotId?: number;
  couponIds?: string;
  linkSrc?: string;
  linkName?: string;
  /** 0 all, 1 staff, 2 levels, 3 types, 4 customers. */
  scopeType?: number;
  scopeValue?: string;
  sectionId?: number;
  Image?: SelectImage[];
  Video?: { imageUrl: string; coverUri: string }[];
}

interface PostFiles {
  /** Picture paths joined by ","; of a video its cover. */
  images?: string;
  video?: string;
}

const siteOf = () => ({ ProprietorId: dns.proprietorId || 0, Proprietor: dns.proprietor || 2 });
const person = () => ({ Token: user.token || '', FKFlag: user.fkFlag || 1, FKId: user.fkId || 0 });
const all = () => ({ ...person(), ...siteOf() });

interface PageQuery {
  pageIndex?: number;
  pageSize?: number;
}

/** Whose page: the user's own when nobody is named. */
const whose = (userId?: number) => userId || user.manager.ManagerId || 0;

const content =
  <T>(done: Done<T[]>): Done<{ data?: T[] } | null> =>
  (ok, answer) =>
    ok ? done(true, answer?.data ?? []) : done(false, answer);

function toPostXml(post: NewPost & PostFiles): string {
  const { productIds, promotId = 0, couponIds } = post;
  const sale = (kind: number, SaleValue: string | number) => ({ SaleType: kind, SaleValue, Reorder: kind, Status: 1 });
  return toXml({
    root: {
      action: 'insert',
      Type: post.type || 0,
      Title: cdata(post.title),
      Content: cdata(post.content),
      Image: post.images || '',
      Video: post.video || '',
      SectionId: post.sectionId || 0,
      LinkSrc: cdata(post.linkSrc),
      LinkName: cdata(post.linkName),
      InteractionScope: {
        RelateType: 2,
        ScopeType: post.scopeType || 0,
        ScopeValue: post.scopeValue || '',
        Status: 1,
      },
      InteractionSales: {
        Item: [
          ...(productIds ? [sale(1, productIds)] : []),
          ...(promotId > 0 ? [sale(2, promotId)] : []),
          ...(couponIds ? [sale(3, couponIds)] : []),
        ],
      },
    },
  });
}

/** Uploads what a post shows. */
function storeFiles(post: NewPost, done: Done<PostFiles>): void {
  const [video] = post.Video ?? [];
  if (post.type !== 2 || !video) {
    return joinPictures(post.type === 1 ? post.Image : [], ',', (ok, images) =>
      ok ? done(true, { images }) : done(false, images),
    );
  }
  const files = [
    { idKey: 'cover', imageUrl: video.coverUri, exist: false },
    { idKey: 'video', imageUrl: video.imageUrl, exist: false },
  ];
  storePictures(files, (ok, stored) => {
    if (!ok) return done(false, stored);
    const path = (key: string) => stored.find(({ idKey }) => idKey === key)?.path ?? '';
    done(true, { images: path('cover'), video: path('video') });
  });
}

/** The social feed. */
export const InteractionService = {
  getInteractionSection: (done: Done<Section[]>): void => callList('market.interaction.section.get', all(), done),

  getInteractionList(
    query: PageQuery & { type?: number; sectionId?: number; keywords?: string },
    done: Done<ListPage<PostRow>>,
  ): void {
    const { type, sectionId, keywords } = query;
    const fields = {
      ...person(),
      ...whichPage(query),
      ...siteOf(),
      ...(type !== undefined && { Type: type }),
      ...(sectionId && { SectionId: sectionId }),
      ...(keywords && { Content: keywords }),
    };
    callPage('market.interaction.list', fields, done);
  },

  /** Uploads pictures or video and publishes the post. Without all its files a post is not published. */
  saveInteraction(post: NewPost, done: Done<number>): void {
    storeFiles(post, (ok, files) =>
      ok ? InteractionService.postInteraction({ ...post, ...files }, done) : done(false, files),
    );
  },

  postInteraction: (post: NewPost & PostFiles, done: Done<number>): void =>
    callNumber('market.interaction.save', { Interaction: toPostXml(post), ...all() }, done, WRITES),

  /** `toInteractionModel` makes a model of it. */
  getInteractionInfo: (id: number, done: Done<Data>): void =>
    callRecord('market.interaction.detail', { Id: id, ...all() }, done),

  deleteInteraction: (id: number, done: Done<unknown>): void =>
    call('market.interaction.delete', { Id: id, ...person() }, done),

  getDeleteInteraction: (id: number, done: Done<DeletedPost | null>): void =>
    callOptional('market.interaction.getdel', { Id: id, ...all() }, done),

  addInteractionBrowse: (id: number, done?: Done<unknown>): void =>
    call('market.interaction.changebrowse', { InteractionId: id, ...person() }, done),

  /** Likes a post (type 0) or a comment (1), or takes the like back. */
  addInteractionFavorite: (
    { type = 0, id, isSupport }: { type?: 0 | 1; id: number; isSupport?: unknown },
    done: Done<unknown>,
  ): void =>
    call(`market.interaction.favorite.${isSupport ? 'delete' : 'add'}`, { Type: type, Id: id || 0, ...all() }, done),

  getInteractionComment: (id: number, done: Done<InteractionComment[]>): void =>
    callOptional('market.interaction.detail.comment', { InteractionId: id, ...all() }, content(done)),

  addInteractionComment: (interactionId: number, text: string, done: Done<unknown>): void =>
    call('market.interaction.comment.add', { InteractionId: interactionId, Content: text, ...all() }, done),

  deleteInteractionComment: (commentId: number, done: Done<unknown>): void =>
    call('market.interaction.comment.delete', { CommentId: commentId, ...all() }, done),

  getInteractionCommentReplyList: (interactionId: number, commentId: number, done: Done<InteractionReply[]>): void =>
    callOptional(
      'market.interaction.replay.list',
      { InteractionId: interactionId, CommentId: commentId, ...all() },
      content(done),
    ),

  addInteractionCommentReply(
    reply: { interactionId: number; commentId: number; content: string; parentId?: number },
    done: Done<unknown>,
  ): void {
    const { interactionId, commentId, parentId = 0 } = reply;
    const fields = { InteractionId: interactionId, CommentId: commentId, Content: reply.content, ...all() };
    call('market.interaction.reply.add', { ...fields, ...(parentId > 0 && { ParentId: parentId }) }, done);
  },

  deleteInteractionCommentReply: (id: number, done: Done<unknown>): void =>
    call('market.interaction.reply.delete', { Id: id, ...all() }, done),

  getDiscoverStatistics(userId: number | undefined, done: Done<UserStatistics | null>): void {
    const fields = { UserId: whose(userId), ...all(), FKFlag: user.fkFlag || 2 };
    callOptional('market.interaction.user.statistics', fields, done);
  },

  /** A user's posts: 0 newest, 1 videos, 2 liked, 3 commented. */
  getDiscoverList(query: PageQuery & { flag?: number; userId?: number }, done: Done<ListPage<PostRow>>): void {
    const fields = { Flag: query.flag || 0, UserId: whose(query.userId), ...all(), FKFlag: user.fkFlag || 2 };
    callPage('market.interaction.assign.list', { ...fields, ...whichPage(query) }, done);
  },

  addInteractionFollow(
    { fkFlag, fkId, managerId, isFollow }: { fkFlag?: number; fkId?: number; managerId?: number; isFollow?: unknown },
    done: Done<unknown>,
  ): void {
    const followed = { FollowFkFlag: fkFlag || 1, FollowFkId: fkId || 0, FollowManagerId: managerId || 0 };
    call(`market.interaction.follow.${isFollow ? 'cancel' : 'add'}`, { ...followed, ...all() }, done);
  },

  getInteractionFollowList: (query: FollowQuery, done: Done<ListPage<Follower>>): void =>
    callPage('market.interaction.follow.page', followFields(query), done),

  getInteractionFansList: (query: FollowQuery, done: Done<ListPage<Follower>>): void =>
    callPage('market.interaction.fans.page', followFields(query), done),
};

interface FollowQuery extends PageQuery {
  userId?: number;
  userName?: string;
}

const followFields = (query: FollowQuery) => ({
  UserId: whose(query.userId),
  UserName: query.userName || '',
  FKId: user.fkId || 0,
  FKFlag: user.fkFlag || 1,
  ...whichPage(query),
  ...siteOf(),
});
