import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { day } from '../dates.ts';
import { cents } from '../money.ts';
import { readXml } from '../xml.ts';
import { staffOf } from './finding.ts';
import { note } from './log.ts';
import { type OrderItem, orderItem, spreadDiscount, unitPrice } from './order.ts';
import { claim, fileOrder, firstStatus, newOrderId, readPlace } from './orderBook.ts';

/** An order that staff write themselves: its prices are theirs, its sums must agree. */
function submit(call: Call): string {
  staffOf(call);
  const [root] = call.xml('Order').all('root');
  const [buy] = root?.all('Buy') ?? [];
  if (!root || !buy) return refuse('订单内容不正确');
  const amount = (name: string) => Number(buy.get(name)) || 0;
  const StoreId = Number(root.get('CustomerId'));
  const Id = newOrderId(call);
  const lines = readXml(buy.get('ProductInfo'))
    .all('Goods')
    .map((one, at) => {
      const read = (name: string) => Number(one.get(name)) || 0;
      const found = findGoods(call.state, read('GoodsId')) ?? refuse('商品不存在');
      const [AuxQty, AuxRate] = [read('AuxQty'), read('AuxRate') || 1];
      const IsGift = read('IsGift') === 1 ? (1 as const) : (0 as const);
      const AuxPrice = IsGift ? 0 : read('Price');
      const item: OrderItem = {
        ...orderItem(Id * 10 + at, Id, found.product, found.goods, AuxQty),
        AuxQty,
        AuxRate,
        AuxPrice,
        IsGift,
        Quantity: AuxQty * AuxRate,
        Price: unitPrice(AuxPrice, AuxRate),
        AuxUnit: one.get('AuxUnit'),
        GiftTypeText: one.get('GiftType'),
        BuyRemark: one.get('BuyRemark'),
      };
      return { ...found, AuxQty, AuxRate, item };
    });
  if (!lines.length) refuse('订单没有商品');
  const Children = lines.map((one) => one.item);
  const ProductAmount = cents(Children.reduce((sum, one) => sum + cents(one.AuxPrice * one.AuxQty), 0));
  const [Freight, Taxes, OrderDiscount] = [amount('Freight'), amount('Taxes'), amount('Minus')];
  const Payables = cents(ProductAmount + Taxes + (amount('IsFreight') ? 0 : Freight) - OrderDiscount);
  if (Payables < 0 || Math.abs(Payables - amount('Payables')) > 0.011) refuse('订单金额不正确');
  claim(lines.filter((one) => !one.item.IsGift));
  spreadDiscount(Children, OrderDiscount);
  const [to] = root.all('Consignee');
  const order = fileOrder(call, {
    Id,
    OddNumber: `${day(0).slice(0, 10).replaceAll('-', '')}${Id}`,
    StoreId,
    Children,
    Payables,
    ProductAmount,
    ...readPlace(root),
    ...(amount('ClerkId') > 0 && { ClerkId: amount('ClerkId') }),
    PayTypeId: amount('PayTypeId'),
    Status: firstStatus(amount('PayTypeId'), Payables, false),
    SourceName: '销售开单',
    OrderDiscount,
    Freight,
    Taxes,
    FreeFreight: amount('IsFreight') ? 1 : 0,
    BuyRemark: buy.get('Remark'),
    DepotId: Number(root.get('DepotId')),
    MoveMode: buy.get('MoveMode'),
    Prescription: buy.get('Prescription'),
    PrescriptionCode: buy.get('PrescriptionCode'),
    PredictFreight: amount('PredictFreight'),
    CollectionMoney: Number(to?.get('CollectionMoney')) || 0,
  });
  note(call, order, '销售开单');
  return order.OddNumber;
}

export const operations: Operations = { 'supplier.submit.order': submit };
