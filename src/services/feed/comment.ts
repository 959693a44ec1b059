import type { Data, Done } from '@/core/answer';
import { callOptional, callTold } from '@/core/http/http';
import { storePictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { list, num, record, text } from '@/core/utils/read';
import { cdata, toXml } from '@/core/utils/xml';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';

export interface Page<T> {
  count: number;
  data: T[];
}

/** A comment as the buyer's own list shows it. */
export interface CommentModel {
  id: number;
  sellerName: string;
  sellerId: number;
  productId: number;
  goodsId: number;
  productName: string;
  specValue: string;
  score: number;
  defaultUrl: string;
  imageUrl: ImageSource;
}

export interface CommentDetailModel extends CommentModel {
  commentScore: number;
  addTime: string;
  author: string;
  commentContent: string;
  commentImages: { defaultUrl: string; imageUrl: ImageSource }[];
  commentReplys: { time: string; content: string }[];
}

/** How many comments a product has; the average is the share of good ones in percent. */
export interface CommentCounts {
  Count?: number;
  AvgScore?: number;
  Praise?: number;
  Neutral?: number;
  Poor?: number;
}

/** A goods of an order with what the buyer says about it. */
export interface CommentItem {
  id: number;
  orderId: number;
  orderNumber: string;
  sellerId: number;
  sellerFlag: number;
  productId: number;
  goodsId: number;
  productName: string;
  specValue: string;
  commentScore: number;
  commentCount: number;
  defaultUrl: string;
  imageUrl: ImageSource | null;
  score: number;
  images: SelectImage[];
  commentContent: string;
}

export interface OrderComments {
  id: number;
  sellerId: number;
  sellerFlag: number;
  isComment: number;
  attitudeScore: number;
  logisticsScore: number;
  items: CommentItem[];
}

export interface CommentToSave {
  orderId: number;
  sellerId: number;
  sellerFlag: number;
  isAnonymous?: boolean | number;
  attitudeScore: number;
  logisticsScore: number;
  items: readonly CommentItem[];
}

function parseCommentModel(from: Data): CommentModel {
  const defaultUrl = text(from.DefaultPic);
  return {
    id: num(from.Id),
    sellerName: text(from.SellerName),
    sellerId: num(from.FKId),
    productId: num(from.ProductId),
    goodsId: num(from.GoodsId),
    productName: text(from.ProductName),
    specValue: text(from.SpecValue),
    score: num(from.Score) || 1,
    defaultUrl,
    imageUrl: getImageUrl(defaultUrl),
  };
}

export const parseCommentModels = (rows: unknown): CommentModel[] => list(rows).map(parseCommentModel);

export const parseCommentDetailModel = (rows: unknown): CommentDetailModel[] =>
  list(rows).map((from) => ({
    ...parseCommentModel(from),
    commentScore: num(from.CommentScore) || num(from.Score) || 1,
    addTime: text(from.AddTime),
    author: text(from.Author),
    commentContent: text(from.Content),
    commentImages: list(from.CommentImage)
      .map((image) => text(image.VirtualPath))
      .filter(Boolean)
      .map((path) => ({ defaultUrl: path, imageUrl: getImageUrl(path) })),
    commentReplys: list(from.CommentReply).map((reply) => ({
      time: text(reply.ReplyTime),
      content: text(reply.Content),
    })),
  }));

function toOrderComments(content: Data, orderNumber: string): OrderComments {
  return {
    id: num(content.Id),
    sellerId: num(content.FKId),
    sellerFlag: num(content.FKFlag) || 2,
    isComment: num(content.IsComment),
    attitudeScore: 5,
    logisticsScore: 5,
    items: list(content.Items).map((from) => ({
      id: num(from.Id),
      orderId: num(from.OrderId),
      orderNumber: text(from.OddNumber) || orderNumber,
      sellerId: num(from.FKId),
      sellerFlag: num(from.FKFlag) || 2,
      productId: num(from.ProductId),
      goodsId: num(from.GoodsId),
      productName: text(from.Name),
      specValue: text(from.SpecValue),
      commentScore: num(from.CommentScore),
      commentCount: num(from.CommentCount),
      defaultUrl: text(from.DefaultPic),
      imageUrl: text(from.DefaultPic) ? getImageUrl(text(from.DefaultPic)) : null,
      score: 5,
      images: [],
      commentContent: '',
    })),
  };
}

/** The pages of a list, its rows turned into what the app shows. */
const pageOf =
  <T>(done: Done<Page<T>>, read: (rows: unknown) => T[]): Done<Data | null> =>
  (...answer) => {
    if (!answer[0]) return done(...answer);
    const { count, data } = record(answer[1]);
    done(true, { count: num(count), data: read(data) });
  };

/** The stored path of each picture, by the place of its goods and its own. */
type Paths = ReadonlyMap<string, string>;
const placeOf = (item: number, image: number) => `${item}_${image}`;

function commentXml(item: CommentItem, at: number, paths: Paths): string {
  const images = item.images.flatMap((_, place) => {
    const path = paths.get(placeOf(at, place));
    return path ? [{ VirtualPath: cdata(path), Reorder: place }] : [];
  });
  const Comment = {
    FKFlag: item.sellerFlag,
    FKId: item.sellerId,
    OrderId: item.orderId,
    OrderNumber: item.orderNumber,
    ProductId: item.productId,
    GoodsId: item.goodsId,
    Content: cdata(item.commentContent),
    Score: item.score,
    CommentImages: { CommentImage: images },
  };
  return toXml({ Comment });
}

function postComment(comment: CommentToSave, paths: Paths, done: Done<string>): void {
  const { orderId, sellerId, sellerFlag = 2, isAnonymous = true, attitudeScore, logisticsScore, items } = comment;
  const scores = { AttitudeScore: attitudeScore || 5, LogisticsScore: logisticsScore || 5 };
  const fields = {
    OrderId: orderId,
    FKId: sellerId,
    FKFlag: sellerFlag,
    Token: userToken(),
    IsAnonymous: isAnonymous ? 1 : 0,
    Comments: items.map((item, at) => commentXml(item, at, paths)).join(''),
    ...(sellerFlag !== 3 && scores),
  };
  callTold('mall.comments.saveorderproductscomments', fields, done);
}

export const CommentService = {
  /** The buyer's finished orders that wait for a comment. */
  getCommentOrderPage(
    pageIndex: number,
    pageSize: number,
    { buyerId, buyerFlag = 1 }: { buyerId: number; buyerFlag?: number },
    done: Done<Page<OrderModel>>,
  ): void {
    const buyer = { FromFKFlag: buyerFlag, FromFKId: buyerId, Token: userToken() };
    const wanted = { Status: OrderGroup.done, IsComment: 0, SortField: 'a.Id', SortDirect: 'DESC' };
    const toModels = (rows: unknown) => toOrderModels('listedLine', rows, { showPayables: true });
    const fields = { ...whichPage({ pageIndex, pageSize }), ...buyer, ...wanted };
    callOptional('order.order.listbybuyers', fields, pageOf(done, toModels), { version: '2.0' });
  },

  getMyCommentPage(
    pageIndex: number,
    pageSize: number,
    { buyerId }: { buyerId: number },
    done: Done<Page<CommentModel>>,
  ): void {
    const fields = { ...whichPage({ pageIndex, pageSize }), MemberId: buyerId, FKFlag: 2, Token: userToken() };
    callOptional('mall.mycomment.page', fields, pageOf(done, parseCommentModels));
  },

  getCommentDetail: ({ id, fkFlag = 2 }: { id: number; fkFlag?: number }, done: Done<CommentDetailModel | undefined>) =>
    callOptional<Data>('mall.comments.detail', { Id: id || 0, FKFlag: fkFlag }, (ok, answer) =>
      ok ? done(true, parseCommentDetailModel([answer].flat().filter(Boolean))[0]) : done(false, answer),
    ),

  /** The counts of a product's comments. */
  getComment(
    query: { productId: number; goodsId?: number; fkId?: number; fkFlag?: number },
    done: Done<CommentCounts | null>,
  ): void {
    const { productId, goodsId = 0, fkId = 0, fkFlag = 2 } = query;
    callOptional('mall.comments.get', { FKId: fkId, FKFlag: fkFlag, pid: productId, gid: goodsId }, done);
  },

  getCommentsFrontPage(
    pageIndex: number,
    pageSize: number,
    query: {
      productId: number;
      goodsId?: number;
      sellerId?: number;
      fkFlag?: number;
      listType?: 'all' | 'Praise' | 'Neutral' | 'Poor';
    },
    done: Done<Page<CommentDetailModel>>,
  ): void {
    const fields = {
      ...whichPage({ pageIndex, pageSize }),
      ProductId: query.productId,
      GoodsId: query.goodsId || 0,
      FKFlag: query.fkFlag || 2,
      FKId: query.sellerId || 0,
      ListType: query.listType || 'all',
      token: userToken(),
    };
    callOptional('mall.comments.frontpage', fields, pageOf(done, parseCommentDetailModel));
  },

  /** What an order's comment form starts with. */
  getOrderComments: (orderNumber: string, done: Done<OrderComments>): void =>
    callOptional<Data>(
      'mall.comments.getwaitcommentorderinfo',
      { OddNumber: orderNumber, Token: userToken() },
      (ok, answer) => (ok ? done(true, toOrderComments(record(answer), orderNumber)) : done(false, answer)),
    ),

  /** Uploads the pictures and saves the comments; a picture that is not stored stops the save. */
  saveComment(comment: CommentToSave, done: Done<string>): void {
    const images = comment.items.flatMap((item, at) =>
      item.images.map((image, place) => ({ ...image, idKey: placeOf(at, place) })),
    );
    storePictures(images, (ok, stored) => {
      if (!ok) return done(false, stored);
      postComment(comment, new Map(stored.map(({ idKey, path }) => [idKey, path])), done);
    });
  },
};
