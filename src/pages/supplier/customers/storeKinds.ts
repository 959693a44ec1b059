import { CustomerList } from '@/components/customers/customerList';
import type { Pages } from '@/core/navigation/pages';
import type { CustomerClass, CustomerQuery, CustomerSort } from '@/services/customers/customerList';

export type Params = Pages['SupplierStoreList'];
export type ListKind = Params['pageType'];

export interface Sort {
  name: string;
  field: CustomerSort;
  direct: 'ASC' | 'DESC';
}

const sort = (name: string, field: CustomerSort, direct: Sort['direct']): Sort => ({ name, field, direct });
const newest = sort('新增时间倒序排列（默认）', 'AddTime', 'DESC');
const nearest = sort('距离由近及远排列（默认）', 'Distance', 'ASC');

const general = [
  sort('最近拜访时间倒序排列', 'NoFollowDay', 'ASC'),
  sort('最近下单时间倒序排列', 'NoOrderDay', 'ASC'),
  newest,
  sort('应收金额降序排列', 'NoPayAmount', 'DESC'),
  sort('距离由近及远排列', 'Distance', 'ASC'),
];
const byOrders = [
  sort('下单数量降序排列', 'OrderCount', 'DESC'),
  sort('下单金额降序排列', 'OrderTotalAmout', 'DESC'),
  nearest,
];

interface Kind {
  title: string;
  /** How the card shows the customer. */
  card: 'choose' | 'normal' | 'receive' | 'order' | 'send';
  sorts: Sort[];
  start: Sort;
  /** What the server is asked for. */
  asks: Pick<CustomerQuery, 'pageType' | 'status' | 'onlyArrears'>;
  hasFilter?: boolean;
}

export const kinds: Record<ListKind, Kind> = {
  [CustomerList.choose]: {
    title: '客户列表',
    card: 'choose',
    sorts: general,
    start: newest,
    asks: { pageType: 0, status: '1' },
    hasFilter: true,
  },
  [CustomerList.all]: {
    title: '客户列表',
    card: 'normal',
    sorts: general,
    start: newest,
    asks: { pageType: 1, status: '!-1' },
    hasFilter: true,
  },
  [CustomerList.toCollect]: {
    title: '待收款客户',
    card: 'receive',
    sorts: [
      sort('待收款订单数量降序排列', 'NoPayCount', 'DESC'),
      sort('待收款订单金额降序排列', 'NoPayAmount', 'DESC'),
      nearest,
    ],
    start: nearest,
    asks: { pageType: 2, status: '1', onlyArrears: true },
  },
  [CustomerList.toOrder]: {
    title: '待开单客户',
    card: 'order',
    sorts: byOrders,
    start: nearest,
    asks: { pageType: 3, status: '1' },
  },
  [CustomerList.toDeliver]: {
    title: '待送货客户',
    card: 'send',
    sorts: [sort('待送货订单数量降序排列', 'DeliveryCount', 'DESC'), nearest],
    start: nearest,
    asks: { pageType: 4, status: '!-1' },
  },
  [CustomerList.ordered]: {
    title: '下单客户',
    card: 'order',
    sorts: byOrders,
    start: nearest,
    asks: { pageType: 3, status: '!-1' },
  },
};

/** For a list that was opened by a figure: to which customers it is limited. */
export const onlyOf = ({ currentType, followUp }: Partial<Params>): string | undefined =>
  (currentType && { todayorder: '今日下单', month: '本月新增' }[currentType]) ||
  (followUp && { over: '超期未跟进', never: '未拜访' }[followUp]);

/** What the panel narrows the list by. */
export interface CustomerFilter {
  level?: CustomerClass;
  type?: CustomerClass;
  /** The warning class. */
  care?: CustomerClass;
  /** Customer tags, ids and names in one order. */
  tagIds: number[];
  tagNames: string[];
  /** At least so many days without an order, and without a visit; 0 any. */
  noOrderDay: number;
  noFollowDay: number;
  isArrears: boolean;
}

export const NO_FILTER: CustomerFilter = { tagIds: [], tagNames: [], noOrderDay: 0, noFollowDay: 0, isArrears: false };

export const isNarrowed = ({
  level,
  type,
  care,
  tagIds,
  noOrderDay,
  noFollowDay,
  isArrears,
}: CustomerFilter): boolean => !!(level || type || care || tagIds.length || noOrderDay || noFollowDay || isArrears);

export interface StoreSearch {
  keyword: string;
  sort: Sort;
  filter: CustomerFilter;
}

export function toQuery(params: Partial<Params>, { keyword, sort: by, filter }: StoreSearch): CustomerQuery {
  return {
    ...kinds[params.pageType ?? CustomerList.choose].asks,
    passed: 1,
    current: params.currentType,
    followUp: params.followUp,
    keyword,
    levelId: filter.level?.id,
    typeId: filter.type?.id,
    tagId: filter.care?.id,
    wxTagIds: filter.tagIds.join(','),
    noOrderDay: filter.noOrderDay,
    noFollowDay: filter.noFollowDay,
    isArrears: filter.isArrears ? 1 : -1,
    sortField: by.field,
    sortDirect: by.direct,
  };
}
