import type { RefObject } from 'react';
import type { CustomFields } from '@/components/orders/CustomFields';
import { type Answer, type Done, isInDoubt, isLost, NO_REPLY_TEXT, reasonOf, SLOW_TEXT } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { inTime } from '@/core/flow/awaited';
import { lookFirst } from '@/core/flow/lookFirst';
import { forThisLogin } from '@/core/flow/thisLogin';
import { storePictures } from '@/core/http/upload';
import type { CartContent } from '@/models/cart/records';
import { OrderStatus, paysLater } from '@/models/orders/orderStates';
import { loadCart } from '@/services/cart/customerCart';
import { keepUp } from '@/services/cart/listCart';
import { OrderService } from '@/services/orders/order';
import {
  type ConfirmData,
  goodsText,
  type NewestOrder,
  type OrderParam,
  PlacingService,
} from '@/services/orders/placing';
import { PaymentService } from '@/services/payment/payment';
import { askFirst } from '@/services/refusals';
import type { Checkout } from './checkout';
import { clean } from './costs';
import {
  giftsIn,
  isPaid,
  isRecounted,
  type OrderTrace,
  orderFault,
  orderParam,
  type PlacedOrder,
  placedOf,
  readOutcome,
  wantedIn,
} from './order';
import { onWorkerSuccess } from './StaffSheet';
import { EARLIER_TEXT, PLACED_TEXT, Submission } from './submission';

interface Parts {
  /** The goods text that came with the page. */
  productinfo: string;
  fields: RefObject<CustomFields | null>;
  /** The order has been accepted. */
  placed: () => void;
  /** The message that says so is gone. */
  noticed: () => void;
  /** Staff go back after their order. */
  wentBack: () => void;
}

/** The server may still create an order this long after it was sent. */
const PLACING = 60_000;
/** How often a page that opens asks for the result of an earlier order that is still being created. */
const TRIES = 5;
const UNTOLD = '订单仍在处理中';
const VOIDED_TEXT = '上次提交的订单已作废，仍需要请重新下单';

/** Reads something once more before the order goes. A reply that takes longer than four seconds counts as lost. */
function glance<T>(load: (done: Done<T>) => void, then: Done<T>): void {
  const seen = forThisLogin(then);
  inTime<Answer<T>>(
    (told) => load((...answer) => told(answer)),
    [false, NO_REPLY_TEXT],
    (answer) => seen(...answer),
  );
}

/** Places an ordinary order: its pictures first, then the order, whose outcome is asked for until there is one. */
export class OrderSubmission extends Submission {
  private readonly text: string;
  private readonly goods: OrderTrace['goods'];
  /** The buyer's newest order when the page opened; missing where his orders may not be read. */
  private last?: number;
  /** This page has sent its order before: an order without an answer may be that one. */
  private hasSent = false;
  private sent = lookFirst<OrderTrace, PlacedOrder>({
    name: `order_${this.checkout.draft.buyerId}`,
    what: () => this.subjects,
    takes: PLACING,
    // Once this page is closed, the next one looks for the order.
    find: (trace, done) => this.checkout.alive && this.find(trace, done),
  });

  constructor(
    checkout: Checkout,
    private parts: Parts,
  ) {
    super(checkout);
    this.text = goodsText(parts.productinfo);
    this.goods = wantedIn(this.text);
  }

  protected get subjects() {
    return this.goods.map(([id]) => id);
  }

  /** 立即购买 names no rows of the cart. */
  private get isFromCart() {
    return /<Id>/i.test(this.text);
  }

  override resume(next: () => void): void {
    this.lookBack(next, next, () => this.checkout.page.leave());
  }

  /**
   * Looks for an earlier order of the same goods and continues it. `next`: there is none. `wait`: the server does not know
   * yet. `stop`: the user wants neither that one nor a new one.
   */
  private lookBack(next: () => void, wait: () => void, stop: () => void): void {
    this.sent.checkEarlier((ok, placed) => {
      if (!ok && isLost(placed)) return wait();
      // It has been cancelled since: a new one is wanted.
      if (!ok || !placed?.order || placed.order.Status === OrderStatus.voided) return next();
      const goOn = () => this.finish(placed, EARLIER_TEXT);
      // Somebody else may have paid it: whoever orders has not heard of it then.
      const isDue = !paysLater(placed.order.PayTypeId) && !isPaid(placed.order);
      // It took its goods out of the cart: those that lie there again may be meant for another address.
      if (!this.checkout.draft.worker && isDue && !this.isFromCart) return goOn();
      // Without this question the success of the earlier order would look like that of the new one.
      feedback.ask({
        title: '上次的订单已提交成功',
        text: `订单编号：${placed.OddNumber}，含有相同商品。`,
        buttons: [
          { text: '取消', stays: true, press: stop },
          // There may be more than one.
          { text: '再下一单', press: () => this.lookBack(next, wait, stop) },
          { text: '查看上次订单', main: true, press: goOn },
        ],
      });
    });
  }

  override prepare = (done: () => void): void =>
    this.checkout.insist<NewestOrder[]>(
      (answer) => PlacingService.getNewest(this.checkout.draft.buyerId, answer),
      (ok, orders) => {
        if (ok) this.last = orders[0]?.Id ?? 0;
        done();
      },
    );

  private find({ last, goods, to, ticket, taken = 0 }: OrderTrace, done: Done<PlacedOrder | null>): void {
    const isFresh = Math.abs(Date.now() - taken) < PLACING;
    const search = (...missing: Answer<null>) =>
      PlacingService.getSince(this.checkout.draft.buyerId, last, (ok, orders) => {
        if (!this.checkout.alive) return;
        if (!ok) return done(false, orders && isFresh ? NO_REPLY_TEXT : orders);
        const order = placedOf(orders, goods, to);
        if (order) done(true, { OddNumber: order.OddNumber, order });
        else done(...missing);
      });
    if (!ticket) return search(true, null);
    const ended: Done<PlacedOrder> = (ok, why) => {
      if (!ok && !isLost(why)) search(true, null);
      // The server never said how it ended.
      else search(false, isFresh ? NO_REPLY_TEXT : UNTOLD);
    };
    this.selectOrderById(ticket, ended, isFresh ? TRIES : 1);
  }

  protected isReady(): boolean {
    const fault = orderFault(this.checkout.draft);
    if (fault) feedback.message(...fault);
    return !fault && this.parts.fields.current?.formValidate() !== false;
  }

  /** Each step goes on to the next one, or ends the try. The last look, into the cart, comes just before the order. */
  protected place(): void {
    this.unlessGiftsChanged(() => this.upload((param) => this.unlessOrdered(() => this.send(param))));
  }

  private unlessGiftsChanged(next: () => void): void {
    const { buyerId, suppliers } = this.checkout.draft;
    const gifts = giftsIn(suppliers);
    if (!gifts || this.hasSent) return next();
    const load = (done: Done<ConfirmData>) =>
      PlacingService.initOrderConfirmData(buyerId, this.parts.productinfo, done);
    glance(load, (ok, now) => {
      if (!this.checkout.alive) return;
      if (ok && giftsIn(now.Suppliers ?? []) !== gifts) this.refuse('赠品有变化，请核对后再提交');
      else next();
    });
  }

  /** Stores the pictures, and hands on the order with them. */
  private upload(next: (param: OrderParam) => void): void {
    const { virtualImage, attachAuthority } = this.checkout.draft;
    const store = (CustomizeFields: string) =>
      storePictures(attachAuthority ? virtualImage : [], (ok, stored) => {
        if (!ok) return this.fail(stored);
        const VirtualImage = stored.map(({ path }) => path);
        if (this.checkout.alive) next({ ...orderParam(this.checkout.draft), CustomizeFields, VirtualImage });
      });
    const fields = this.parts.fields.current;
    if (fields) fields.save((ok, xml) => (ok ? store(xml) : this.fail(xml)));
    else store('');
  }

  /** An earlier order may not have been found when the page opened. */
  private unlessOrdered(next: () => void): void {
    if (this.hasSent) return next();
    const end = (why: string) => () => this.fail(why);
    this.lookBack(next, end(SLOW_TEXT), end(''));
  }

  /**
   * The order takes its goods out of the cart: what another phone has counted there since would be lost, and what it has
   * ordered would come twice.
   */
  private unlessRecounted(place: () => void, done: Done<never>): void {
    if (!this.isFromCart) return place();
    const load = (told: Done<CartContent>) => loadCart(this.checkout.draft.buyerId, told);
    glance(load, (ok, cart) => {
      if (!ok && !cart) return done(false, '');
      const isRenewed = ok && isRecounted(this.text, cart);
      const { alive } = this.checkout;
      if (isRenewed || !alive) pushCommander('refresh_cart_product');
      // Whoever has left is asked nothing any more, but may be looking at the cart.
      if (!isRenewed || !alive) return place();
      const name = wholesale.coreConfig.CartName;
      const question = `订单中的商品已在别处下单，或改了数量。继续提交仍按原来的数量，可能重复下单。要按${name}现在的数量，请返回重新结算。`;
      askFirst(`${name}已在别处修改`, question, place, () => done(false, ''), ['继续提交', '取消']);
    });
  }

  private send(param: OrderParam): void {
    // The server may have the one of the last try.
    if (this.hasSent) this.checkout.change({ stage: 'sending' });
    const { worker, buyer, buyerId, isFetched, consignee } = this.checkout.draft;
    const { last, goods } = this;
    const to = isFetched ? undefined : consignee.detail;
    this.sent.write(
      last === undefined ? null : { last, goods, to },
      (done, learn) =>
        this.unlessRecounted(() => {
          // The user has left the page meanwhile, and was told that nothing was sent.
          if (this.checkout.draft.stage === 'preparing' && !this.checkout.alive) return done(false, '');
          this.hasSent = true;
          this.checkout.change({ stage: 'sending' });
          // The server takes the goods out of the cart, at a time that the app does not hear of.
          pushCommander('refresh_cart_product');
          PlacingService.submitOrder({ worker, buyer, buyerId, param }, (ok, ticket) => {
            if (!ok) return done(false, !ticket || isLost(ticket) ? ticket : `订单提交失败！${reasonOf(ticket)}`);
            learn({ ticket, taken: Date.now() });
            this.selectOrderById(ticket, done);
          });
        }, done),
      (ok, placed) => {
        if (ok && placed.order?.Status === OrderStatus.voided) {
          // It has been cancelled since. Its goods are gone from the cart, but the list of orders offers them again.
          this.accept((told) => told(false, VOIDED_TEXT));
          this.getRecordToken();
        } else if (ok) this.finish(placed);
        else if (isInDoubt(placed) || !placed) this.fail(placed);
        else this.refuse(placed);
      },
    );
  }

  /** Asks every second whether the order has been created, at most `left` times, and only while the page is open. */
  private selectOrderById(ticket: string, done: Done<PlacedOrder>, left = Number.POSITIVE_INFINITY): void {
    // Who has left may be looking at the cart, from which the goods are gone now.
    if (!this.checkout.alive) return pushCommander('refresh_cart_product');
    // The login has ended: each question would say so once more, over the login page.
    if (!flags.isLogin) return this.checkout.wait(1000, () => this.selectOrderById(ticket, done, left));
    PlacingService.selectOrder(ticket, (ok, rows) => {
      if (!this.checkout.alive) return;
      const outcome = readOutcome(ok ? rows?.[0] : undefined);
      if (outcome) done(...outcome);
      else if (left > 1) this.checkout.wait(1000, () => this.selectOrderById(ticket, done, left - 1));
      else done(false, NO_REPLY_TEXT);
    });
  }

  private finish({ Data, OddNumber, order }: PlacedOrder, said = PLACED_TEXT): void {
    const { checkout } = this;
    if (order) {
      // The page may have been changed since: the order is paid as it was placed.
      const payables = isPaid(order) ? 0 : order.Payables;
      checkout.change({ payTypeId: order.PayTypeId, payables });
      this.accept((done) => (payables ? OrderService.onPay(order.Id, done) : done(true, '')));
    } else this.accept((done) => PaymentService.getRecordToken(Data, done));
    if (said === PLACED_TEXT) this.parts.placed();
    // What an earlier order held may lie in the cart again.
    else keepUp(true);
    pushCommander('refresh_order_count');
    feedback.message(said, 2, this.parts.noticed);
    if (!checkout.draft.worker) return this.getRecordToken();
    const { wentBack } = this.parts;
    onWorkerSuccess(checkout, { oddNumber: OddNumber, collect: this.getRecordToken, wentBack });
  }

  protected openPayment(recordToken: string): void {
    // An order that was found again and costs nothing has no payment to show.
    if (!recordToken) return this.showOrders();
    const { worker, payTypeId, payables } = this.checkout.draft;
    const toPay = worker || (!paysLater(payTypeId) && clean(payables) !== 0);
    this.checkout.page.leave(toPay ? 'TradePay' : 'TradeSuccess', { recordToken });
  }

  /** The order waits in the list of orders, where it can be paid as well. Before an empty cart buyers order again. */
  protected override failPayment(message: string): void {
    const { page, draft } = this.checkout;
    feedback.message(message, 2, () => page.isOnTop() && (draft.worker ? page.leave() : this.showOrders()));
  }

  private showOrders(): void {
    // Whoever buys again may come from the finished ones.
    pushCommander('show_paid', { route: 'OrderList' });
    this.checkout.page.leave('OrderList');
  }
}
