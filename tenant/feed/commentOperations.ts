import { type Call, type Operations, refuse } from '../call.ts';
import { ago, day, stamp } from '../dates.ts';
import type { Order, OrderItem } from '../orders/order.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';

interface Comment {
  Id: number;
  StoreId: number;
  OrderId: number;
  ProductId: number;
  GoodsId: number;
  Score: number;
  Content: string;
  AddTime: string;
  IsAnonymous: 0 | 1;
  CommentImage: { VirtualPath: string }[];
  CommentReply: { ReplyTime: string; Content: string }[];
}

const TEXTS: [score: number, text: string, reply?: string][] = [
  [5, '整箱发货，包装完好，日期新鲜，店里走得很快。'],
  [5, '第三次回购了，比别家便宜，送货师傅帮忙搬进仓库。', '感谢支持，满10箱还有优惠&hellip;'],
  [4, '味道不错，就是外箱有点压痕，不影响卖。'],
  [5, '次日就到，数量没差。'],
  [3, '和上一批相比口感淡一些，价格还可以。', '您好，配方没有变化，已请厂家核实批次。'],
  [4, '好卖，希望多做活动。'],
  [1, '到货少了一瓶，联系客服后补发了。', '非常抱歉，少件已随次日配送补上。'],
];

const comments = records((state): Comment[] => {
  const stores = state.stores.slice(0, 6);
  return state.products.slice(0, 40).flatMap((product, at) =>
    Array.from({ length: (at * 5) % 7 || 7 }, (_, i): Comment => {
      const [Score, Content, reply] = TEXTS[(at + i) % TEXTS.length] ?? [5, ''];
      const goods = product.Goods[i % product.Goods.length];
      return {
        Id: product.ProductId * 10 + i,
        StoreId: stores[(at + i) % stores.length]?.Id ?? 101,
        OrderId: 0,
        ProductId: product.ProductId,
        GoodsId: goods?.GoodsId ?? 0,
        Score,
        Content,
        AddTime: day(-3 * i - 1, '15:20:00'),
        IsAnonymous: i % 3 ? 0 : 1,
        CommentImage: i % 4 === 1 ? [{ VirtualPath: product.DefaultPic }] : [],
        CommentReply: reply ? [{ ReplyTime: ago(3 * i, '09:10:00'), Content: reply }] : [],
      };
    }),
  );
});

function shown(state: State, one: Comment) {
  const product = state.products.find(({ ProductId }) => ProductId === one.ProductId);
  const goods = product?.Goods.find(({ GoodsId }) => GoodsId === one.GoodsId);
  const name = state.stores.find(({ Id }) => Id === one.StoreId)?.Name ?? '';
  return {
    ...one,
    CommentScore: one.Score,
    FKId: SITE.ProprietorId,
    SellerName: SITE.name,
    ProductName: product?.ProductName,
    SpecValue: goods?.SpecValue,
    DefaultPic: goods?.DefaultPic,
    Author: one.IsAnonymous ? `${name.slice(0, 1)}***` : name,
  };
}

const KINDS: Record<string, (one: Comment) => boolean> = {
  praise: (one) => one.Score >= 4,
  neutral: (one) => one.Score === 2 || one.Score === 3,
  poor: (one) => one.Score === 1,
};

const ofProduct = (call: Call, id: number) => comments(call).filter((one) => one.ProductId === id);

const paged = (call: Call, rows: Comment[]) => ({
  count: rows.length,
  data: call.page(rows).map((one) => shown(call.state, one)),
});

function waiting(call: Call, picks: (order: Order) => boolean): Order {
  const order =
    call.state.orders.find((one) => one.StoreId === call.caller.partyId && picks(one)) ?? refuse('订单不存在');
  if (order.Status !== 7) refuse('订单完成后才能评价');
  return order.IsComment ? refuse('该订单已评价') : order;
}

const toComment = (order: Order) => (item: OrderItem) => ({
  Id: item.Id,
  OrderId: order.Id,
  OddNumber: order.OddNumber,
  FKId: item.FKId,
  FKFlag: item.FKFlag,
  ProductId: item.ProductId,
  GoodsId: item.GoodsId,
  Name: item.Name,
  SpecValue: item.SpecValue,
  DefaultPic: item.DefaultPic,
  CommentScore: 0,
  CommentCount: 0,
});

export const operations: Operations = {
  'mall.comments.get': (call) => {
    const rows = ofProduct(call, call.number('pid'));
    const count = (kind: string) => rows.filter(KINDS[kind] ?? Boolean).length;
    const AvgScore = rows.length ? Math.round((count('praise') / rows.length) * 100) : 100;
    const kinds = { Praise: count('praise'), Neutral: count('neutral'), Poor: count('poor') };
    return { Count: rows.length, AvgScore, ...kinds };
  },
  'mall.comments.frontpage': (call) =>
    paged(
      call,
      ofProduct(call, call.number('ProductId')).filter(KINDS[call.text('ListType').toLowerCase()] ?? Boolean),
    ),
  'mall.comments.detail': (call) => {
    const found = comments(call).find((one) => one.Id === call.number('Id')) ?? refuse('评论不存在');
    return shown(call.state, found);
  },
  'mall.mycomment.page': (call) =>
    paged(
      call,
      comments(call).filter((one) => one.StoreId === call.caller.partyId),
    ),
  'mall.comments.getwaitcommentorderinfo': (call) => {
    const order = waiting(call, (one) => one.OddNumber === call.text('OddNumber'));
    const { Id, FKId, FKFlag, IsComment } = order;
    return { Id, FKId, FKFlag, IsComment, Items: order.Children.map(toComment(order)) };
  },
  'mall.comments.saveorderproductscomments': (call) => {
    const order = waiting(call, (one) => one.Id === call.number('OrderId'));
    const rows = call.xml('Comments').all('Comment');
    if (!rows.length) refuse('请填写评价内容');
    const first = Math.max(...comments(call).map((one) => one.Id)) + 1;
    const written = rows.map(
      (one, at): Comment => ({
        Id: first + at,
        StoreId: order.StoreId,
        OrderId: order.Id,
        ProductId: Number(one.get('ProductId')),
        GoodsId: Number(one.get('GoodsId')),
        Score: Number(one.get('Score')) || 5,
        Content: one.get('Content'),
        AddTime: stamp(new Date()),
        IsAnonymous: call.number('IsAnonymous') ? 1 : 0,
        CommentImage: one
          .all('CommentImages')
          .flatMap((images) => images.all('CommentImage').map((image) => ({ VirtualPath: image.get('VirtualPath') }))),
        CommentReply: [],
      }),
    );
    comments(call).unshift(...written);
    order.IsComment = 1;
  },
  'supplier.comments.score': () => ({ ProductScore: 4.8, AttitudeScore: 4.9, LogisticsScore: 4.7 }),
};
