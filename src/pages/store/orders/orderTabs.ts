import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { addUp } from '@/core/utils/numbers';
import type { OrderModel } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import type { OrderQuery } from '@/services/orders/order';

export interface OrderTab {
  key: number;
  name: string;
}

/** What the user looks for; every tab takes it over when it is loaded from its first page. */
export interface OrderSearch {
  /** An order number. */
  keyword: string;
  consigneeKeyword: string;
  consigneeAddress: string;
  productKeyword: string;
}

const always = () => true;

const TABS: [status: number, name: string, isShown: (config: CoreConfig) => boolean][] = [
  [OrderGroup.all, '全部', always],
  [OrderGroup.toAudit, '待审核', wholesale.auditsOrders],
  [OrderGroup.unpaid, '待支付', always],
  [OrderGroup.toShip, '待发货', always],
  [OrderGroup.toReceive, '待收货', always],
  [OrderGroup.done, '已完成', always],
  [OrderGroup.cancelling, '取消中', always],
  [OrderGroup.saved, '待提交', (config) => config.IsStoreAffirmOrder],
  [OrderGroup.toComment, '待评价', (config) => config.OpenComment],
  [OrderGroup.voided, '已作废', always],
];

export const orderTabs = (config: CoreConfig): OrderTab[] =>
  TABS.filter(([, , isShown]) => isShown(config)).map(([key, name]) => ({ key, name }));

export const toQuery = (status: number, search: OrderSearch): OrderQuery => ({
  Status: status === OrderGroup.toComment ? OrderGroup.done : status,
  SearchKeyword: search.keyword,
  ConsigneeAddress: search.consigneeAddress,
  ConsigneeKeyword: search.consigneeKeyword,
  ProductKeyword: search.productKeyword,
  ...(status === OrderGroup.toComment && { isComment: 0 }),
});

/** Adds the order to those that are ticked, or takes it out. */
export function toggled(ticked: OrderModel[], order: OrderModel): OrderModel[] {
  const others = ticked.filter(({ Id }) => Id !== order.Id);
  return others.length < ticked.length ? others : [...ticked, order];
}

/** What several orders come to. */
export function totalOf(orders: OrderModel[]) {
  const sum = (name: 'Payables' | 'PayableIntegral' | 'DeductionIntegral') => addUp(orders, (order) => order[name]);
  return { price: sum('Payables'), grade: sum('PayableIntegral'), diGrade: sum('DeductionIntegral') };
}
