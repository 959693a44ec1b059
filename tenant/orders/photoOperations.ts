import { type Call, type Operations, Refusal, refuse } from '../call.ts';
import { freightOf, quote, readLines } from '../cart/quote.ts';
import { day, stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { records } from '../records.ts';
import { readXml } from '../xml.ts';
import type { OrderItem } from './order.ts';
import { placeOrder } from './orderBook.ts';

interface PhotoOrder {
  Id: number;
  StoreId: number;
  AddTime: string;
  Status: -1 | 0 | 1;
  OrderNumber: string;
  Photos: string;
  Remark: string;
  /** When it was sent; the seeded ones stay as they are. */
  sentAt?: number;
}

const photoOrders = records((state): PhotoOrder[] => {
  const placed = state.orders.find((one) => one.StoreId === 101 && one.Status === 7);
  const photo = (Id: number, age: number, Status: -1 | 0 | 1, Photos: string, OrderNumber = '') => ({
    Id,
    StoreId: 101,
    AddTime: day(-age, '08:42:10'),
    Status,
    OrderNumber,
    Photos,
    Remark: '照单配货，缺货请电话联系',
  });
  return [
    photo(3, 1, 0, '/images/shelf-drinks.png,/images/shelf-dairy.png'),
    photo(2, 23, 1, '/images/shelf-snacks.png', placed?.OddNumber),
    photo(1, 38, -1, '/images/tag.png'),
  ];
});

/** So long the office takes to read the pictures and to call the store. */
const OFFICE_TIME = 4000;
const MOST_GOODS = 3;

const goodsText = ({ GoodsId, AuxRate, AuxUnit, AuxQty }: OrderItem) =>
  `<Goods><GoodsId>${GoodsId}</GoodsId><AuxRate>${AuxRate}</AuxRate><AuxUnit>${AuxUnit}</AuxUnit><AuxQty>${AuxQty}</AuxQty></Goods>`;

/** Enters what the pictures show: goods that the store has had before. */
function enterOrder(call: Call, storeId: number): string {
  const { orders, addresses } = call.state;
  const before = orders.filter((one) => one.StoreId === storeId && one.Status === 7);
  const wanted = before.flatMap((one) => one.Children.filter((item) => !item.IsGift)).slice(0, MOST_GOODS);
  const goods = wanted.map(goodsText).join('');
  const priced = quote(call.state, readLines(call.state, readXml(goods), storeId));
  const due = cents(priced.amount - priced.discount);
  const payables = cents(due + freightOf(storeId, due));
  const to = addresses.find((one) => one.StoreId === storeId);
  const place = to
    ? `<Consignee><Name>${to.Name}</Name><Mobile>${to.Mobile}</Mobile><Province>${to.Province}</Province><City>${to.City}</City><Area>${to.Area}</Area><Address>${to.Address}</Address></Consignee>`
    : '';
  const buy = `<Buy><ProductInfo><![CDATA[${goods}]]></ProductInfo><PayTypeId>1</PayTypeId><Payables>${payables}</Payables></Buy>`;
  const order = placeOrder(call, readXml(`${buy}${place}<Delivery />`), storeId, false);
  order.SourceName = '拍照下单';
  return order.OddNumber;
}

/** The office has called back meanwhile: the caller's orders are entered, or refused when the goods can't be had. */
function photosOf(call: Call): PhotoOrder[] {
  const own = photoOrders(call).filter((one) => one.StoreId === call.caller.partyId);
  for (const photo of own) {
    if (photo.Status !== 0 || !photo.sentAt || Date.now() - photo.sentAt < OFFICE_TIME) continue;
    try {
      photo.OrderNumber = enterOrder(call, photo.StoreId);
      photo.Status = 1;
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      photo.Status = -1;
    }
  }
  return own;
}

const photoOf = (call: Call) => photosOf(call).find((one) => one.Id === call.number('Id')) ?? refuse('记录不存在');

export const operations: Operations = {
  'order.takephotos.page': (call) => call.counted(photosOf(call)),
  'order.takephotos.get': photoOf,
  'order.takephotos.delete': (call) => {
    photoOrders(call).splice(photoOrders(call).indexOf(photoOf(call)), 1);
  },
  'order.takephotos.save': (call) => {
    const Photos = call.text('Photos') || refuse('请选择照片');
    const Remark = call.text('Remark');
    if (call.number('Id')) return void Object.assign(photoOf(call), { Photos, Remark });
    const Id = Math.max(0, ...photoOrders(call).map((one) => one.Id)) + 1;
    photoOrders(call).unshift({
      Id,
      StoreId: call.caller.partyId,
      AddTime: stamp(new Date()),
      Status: 0,
      OrderNumber: '',
      Photos,
      Remark,
      sentAt: Date.now(),
    });
    return Id;
  },
};
