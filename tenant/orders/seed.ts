import type { CustomerState, Store } from '../customers/seed.ts';
import { ago, day, daysSince, stamp } from '../dates.ts';
import type { Goods, GoodsState, Product } from '../goods/seed.ts';
import { cents } from '../money.ts';
import type { PlaceState } from '../places/seed.ts';
import { SITE } from '../site/site.ts';
import { dispatch, type Invoice, LOGISTICS, type Order, orderItem, PAY_NAMES, spreadDiscount } from './order.ts';
import { addDetails } from './seedDetails.ts';

export interface OrderState {
  /** Newest first. */
  orders: Order[];
  /** Stores' invoice details by store. */
  invoices: Map<number, Invoice>;
}

type Before = CustomerState & PlaceState & GoodsState;

type OrderKind = [status: number, paid: number, payType: number];

/** What orders come to; the later in the list, the longer ago. */
const STATES: OrderKind[] = [
  [1, 0, 2],
  [0, 0, 2],
  [3, 0, 5],
  [5, 1, 2],
  [5, 0, 1],
  [6, 1, 2],
  [10, 1, 3],
  [1, 0, 4],
  [5, 1, 2],
  [1, 3, 2],
  [6, 0, 1],
  [7, 1, 2],
  [7, 1, 3],
  [8, 0, 2],
  [7, 1, 1],
];
/** The place of the order whose buyer wants it cancelled. */
const CANCELLING = 8;

/** The first stores buy most, and each has an order in every state. */
function placeLatest(before: Before): Order[] {
  const buyers = before.stores.slice(0, 6);
  const states = STATES.length;
  return Array.from({ length: 60 }, (_, at) => {
    const store = buyers[at < 3 * states ? Math.floor(at / states) : at % buyers.length] as Store;
    const age = (at % states) * 2 + Math.floor(at / states);
    const isCancelling = at % states === CANCELLING;
    return placeOrder(before, store, { Id: 9060 - at, at, age, state: STATES[at % states] as OrderKind, isCancelling });
  });
}

const DONE: OrderKind[] = [
  [7, 1, 2],
  [7, 1, 1],
  [7, 1, 5],
  [7, 1, 2],
];
const OPEN: OrderKind[] = [
  [5, 1, 2],
  [6, 0, 1],
  [5, 0, 1],
  [3, 0, 5],
  [6, 1, 2],
  [3, 2, 4],
];

/** The other stores have ordered for a year and more, each in a rhythm of its own; some have fallen silent, some still owe. */
function placeEarlier(before: Before): Order[] {
  const customers = before.stores.slice(8).filter((store) => store.Passed === 1);
  const plans = customers.flatMap((store) => {
    const { Id, Status } = store;
    const rhythm = 7 + ((Id * 7) % 19);
    const known = Math.min(400, daysSince(store.AddTime));
    const silent = Status === 0 ? 70 : Id % 6 ? 0 : 33 + (Id % 30);
    const ages: number[] = [];
    for (let age = silent + ((Id * 5) % rhythm); age < known; age += rhythm) ages.push(age);
    return ages.map((age) => ({ store, age }));
  });
  return plans
    .sort((a, b) => b.age - a.age)
    .map(({ store, age }, at) => {
      const owes = age < 50 && store.Id % 4 === 1;
      const state = age < 5 ? OPEN[at % OPEN.length] : owes ? ([7, 0, 5] as OrderKind) : DONE[at % DONE.length];
      return placeOrder(before, store, { Id: 4000 + at, at, age, state: state as OrderKind });
    });
}

interface Plan {
  Id: number;
  /** Counts on, so that orders differ. */
  at: number;
  /** In days. */
  age: number;
  state: OrderKind;
  isCancelling?: boolean;
}

function placeOrder({ addresses, products }: Before, store: Store, plan: Plan): Order {
  const { Id, at, age, isCancelling } = plan;
  const [Status, PayStatus, PayTypeId] = plan.state;
  const to = addresses.find((one) => one.StoreId === store.Id);
  const time = `${String(8 + (at % 11)).padStart(2, '0')}:${String((at * 13) % 60).padStart(2, '0')}:26`;
  const AddTime = ago(age, time);
  const Children = Array.from({ length: 1 + (at % 4) }, (_none, i) => {
    const product = products[(at * 7 + i * 11) % products.length] as Product;
    const item = orderItem(Id * 10 + i, Id, product, product.Goods[0] as Goods, 1 + ((at + i * 3) % 12));
    item.SippingQuantity = Status === 6 || Status === 7 ? item.Quantity : Status === 10 && !i ? item.AuxRate : 0;
    return item;
  });
  const ProductAmount = cents(Children.reduce((sum, one) => sum + one.AuxPrice * one.AuxQty, 0));
  const OrderDiscount = ProductAmount >= 1000 ? 80 : ProductAmount >= 500 ? 30 : 0;
  spreadDiscount(Children, OrderDiscount);
  const Freight = ProductAmount >= 300 ? 0 : 13;
  const Payables = cents(ProductAmount - OrderDiscount + Freight);
  const DeliveryId = 1 + (at % LOGISTICS.length);
  const DeliveryName1 = LOGISTICS[DeliveryId - 1]?.Name ?? '';
  const shipped = Children.filter((one) => one.SippingQuantity).map((one) => ({
    OrderItemId: one.Id,
    Quantity: one.SippingQuantity,
  }));
  const shippedAt = age ? ago(age - 1, '10:05:00') : ago(0, '23:50:00');
  return {
    Id,
    OddNumber: `${AddTime.slice(0, 10).replaceAll('-', '')}${Id}`,
    StoreId: store.Id,
    UserId: store.Id,
    UserName: store.Name,
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    SellerName: SITE.name,
    ClerkId: store.ClerkId,
    SourceName: at % 5 ? '手机端' : '业务员代下单',
    AddTime,
    Status,
    PayStatus,
    PayTypeId,
    PayName: PAY_NAMES[PayTypeId] ?? '',
    PayTime: PayStatus ? AddTime.replace(':26', ':58') : '',
    PayEndTime: Status === 1 && PayTypeId === 2 ? stamp(new Date(Date.now() + (at + 23) * 60_000)) : '',
    OrderType: '普通订单',
    OrderTypeId: 0,
    CancelStatus: isCancelling ? 0 : Status < 6 ? 1 : 2,
    CancelReason: isCancelling ? '申请取消：错误或者重复下单' : Status === 8 ? '商品选错了' : '',
    RealName: to?.Name ?? store.Contact,
    Mobile: to?.Mobile ?? store.Tel,
    Province: store.Province,
    City: store.City,
    Area: store.Area,
    Address: to?.Address ?? store.Address,
    IsDelivery: 1,
    DeliveryId,
    DeliveryName1,
    DeliveryTime: day(1 - age, '14:00:00'),
    PointId: 0,
    PointName: '',
    PointAddress: '',
    ProductNum: Children.reduce((sum, one) => sum + one.AuxQty, 0),
    ProductAmount,
    Weight: cents(Children.reduce((sum, one) => sum + one.Weight * one.Quantity, 0)),
    CouponDiscount: 0,
    OrderDiscount,
    DiscountDesc: OrderDiscount ? `年货节整箱直降：减${OrderDiscount}元` : '',
    Freight,
    Taxes: 0,
    Payables,
    PaidMoney: PayStatus === 1 ? Payables : PayStatus === 3 ? cents(Payables / 2) : 0,
    Refunded: 0,
    PayableIntegral: 0,
    DeductionIntegral: 0,
    BuyRemark: at % 6 ? '' : '请在上午十点前送到',
    IsComment: Status === 7 && at % 2 ? 1 : 0,
    IsRetreatAuthor: 1,
    RetreatCount: 0,
    FreeFreight: 0,
    Proprietor: SITE.Proprietor,
    ProprietorId: SITE.ProprietorId,
    IsAlone: 1,
    Credentials: '',
    SignPicture: '',
    attachmentTable: [],
    CustomizeFields: [],
    Invoice: null,
    Dispatchs: shipped.length ? [dispatch({ Id, Status, DeliveryName1 }, shipped, shippedAt)] : [],
    Children,
  };
}

/** Invoice details by store. */
const seedInvoices = (stores: Store[]): Map<number, Invoice> =>
  new Map(
    stores.slice(0, 4).map((store, at) => [
      store.Id,
      {
        Id: at + 1,
        InvType: at === 1 ? 2 : at === 2 ? 0 : 1,
        TaxpayerType: 1,
        InvTitle: `杭州${store.Name}`,
        Code: `91330110MA2${7000000 + store.Id}`,
        Content: '明细',
        Name: `杭州${store.Name}`,
        Address: `${store.City}${store.Area}${store.Address}`,
        Tel: store.Tel,
        Bank: '杭州银行余杭支行',
        Account: `3301040160${store.Id}88`,
        PostAddress: `${store.City}${store.Area}${store.Address}`,
      },
    ]),
  );

export function seedOrders(before: Before): OrderState {
  const invoices = seedInvoices(before.stores);
  const latest = addDetails(placeLatest(before), before.products, invoices);
  const orders = [...latest, ...placeEarlier(before)].sort((a, b) => b.AddTime.localeCompare(a.AddTime));
  return { orders, invoices };
}
