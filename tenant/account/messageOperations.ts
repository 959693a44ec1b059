import type { Call, Operations } from '../call.ts';
import { ago } from '../dates.ts';
import { records, remove } from '../records.ts';

interface Message {
  Id: number;
  Title: string;
  Content: string;
  AddTime: string;
  IsRead: 0 | 1;
  RelateType: string;
  RelateContent: string;
  ReceiverId: number;
  ReceiverFlag: number;
}

/** What a message says; one about an order tells of the newest in that state. */
type Text = [title: string, content: string, type: string, status?: number];

const STORE_TEXTS: Text[] = [
  ['订单已发货', '您的订单已从良渚总仓发出，预计明日送达，请注意查收。', 'b2corder', 6],
  ['年货节开始啦', '整箱直降，满500减30，满1000减80，活动期间不限次数。', 'notice'],
  ['付款提醒', '您有一笔订单尚未付款，超过60分钟将自动取消。', 'b2corder', 1],
  ['优惠券即将到期', '您领取的全场满减券将在3天后到期，请尽快使用。', 'coupon'],
  ['春节送货安排', '除夕至初三停止送货，初四起恢复，请提前备货。', 'notice'],
];

const STAFF_TEXTS: Text[] = [
  ['新订单待审核', '客户提交了新订单，请及时审核。', 'b2corder', 3],
  ['年货节开始啦', '整箱直降，满500减30，满1000减80，请告知您的客户。', 'notice'],
  ['订单待发货', '有订单等待发货，请尽快安排出库。', 'b2corder', 5],
  ['春节送货安排', '除夕至初三停止送货，初四起恢复，请提醒客户提前备货。', 'notice'],
];

const messages = records((state) =>
  [...state.stores.map((store) => [1, store.Id]), [2, 8], [7, 13]].flatMap(([flag = 0, id = 0], party) => {
    const orders = state.orders.filter((order) => flag !== 1 || order.StoreId === id);
    return (flag === 1 ? STORE_TEXTS : STAFF_TEXTS).flatMap(([Title, Content, RelateType, status], at): Message[] => {
      const order = status && orders.find((one) => one.Status === status);
      if (status && !order) return [];
      const message = { Id: party * 10 + at + 1, Title, Content, AddTime: ago(at * 2, '10:20:00') };
      const receiver = { ReceiverId: id, ReceiverFlag: flag };
      return [
        { ...message, IsRead: at < 2 ? 0 : 1, RelateType, RelateContent: order ? order.OddNumber : '', ...receiver },
      ];
    });
  }),
);

/** Lists name the receiver, the count names the party. */
const mine = (call: Call) => {
  const id = call.number('ReceiverId') || call.number('FKId');
  const flag = call.number('ReceiverFlag') || call.number('FKFlag');
  return (row: Message) => row.ReceiverId === id && row.ReceiverFlag === flag;
};

/** One that has been deleted is nothing. */
const read = (call: Call) => {
  const rows = messages(call).filter((row) => row.Id === call.number('Id'));
  for (const row of rows) row.IsRead = 1;
  return rows;
};

export const operations: Operations = {
  'info.info.hasnewmsg': (call) => messages(call).filter((row) => mine(call)(row) && !row.IsRead).length,
  'info.info.list': (call) => {
    const rows = messages(call).filter(mine(call));
    return { Data: call.page(rows), TotalCount: rows.length };
  },
  'info.info.detail': read,
  'info.info.read': (call) => void read(call),
  'info.info.readall': (call) => {
    for (const row of messages(call).filter(mine(call))) row.IsRead = 1;
  },
  'info.info.deleteall': (call) => remove(messages(call), mine(call)),
};
