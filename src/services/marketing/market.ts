import type { Data, Done } from '@/core/answer';
import { dns } from '@/core/context/site';
import { callList, callNumber, callOptional } from '@/core/http/http';
import { toXml } from '@/core/utils/xml';
import { siteFields } from '@/services/identity';
import { firstRow, whichPage } from '@/services/paged';

const V2 = { version: '2.0' };
const mallFields = () => ({ ...siteFields(), FKFlag: dns.proprietor, FKId: dns.proprietorId });

/** An activity of group buying (flag 1) or presale (flag 2). */
interface Activity {
  flag: number;
  buyerId?: number;
  fkWay?: number;
}

const buyerFields = ({ flag, buyerId = 0, fkWay = 2 }: Activity) => ({ Flag: flag, UserId: buyerId, FKWay: fkWay });

/** Special prices, group buys and presales; the rows of lists go through `toMarketModels`. */
export const MarketActivityService = {
  /** A special price with its goods; nothing when it is over. */
  getPanicBuyDetailById(
    { discountId, token = '' }: { discountId: number; token?: string },
    done: Done<Data | undefined>,
  ) {
    const fields = { token, ...mallFields(), DiscountId: discountId };
    callList<Data>('market.panicBuy.detail', fields, firstRow(done), V2);
  },

  getGroupBuyDetail(query: Activity & { id: number; itemId?: number; token?: string }, done: Done<Data | null>): void {
    const { id, itemId = 0, token = '' } = query;
    callOptional(
      'market.groupBuy.detail',
      { token, ...mallFields(), Id: id, ItemId: itemId, ...buyerFields(query) },
      done,
    );
  },

  /** How many orders the buyer has placed in the activity. */
  getGroupOrderCount(query: Activity & { groupId: number; buyerFlag?: number }, done: Done<number>): void {
    const { groupId, buyerFlag = 1 } = query;
    const fields = { GroupId: groupId, UserFlag: buyerFlag, ...buyerFields(query) };
    callNumber('Order.groupbuy.getordercount', fields, done);
  },

  getGroupGoodsById(
    query: Activity & { groupId: number; groupType?: number; token?: string },
    done: Done<Data[]>,
  ): void {
    const { groupId, groupType = 0, token = '' } = query;
    const fields = { token, ...mallFields(), GroupId: groupId, ...buyerFields(query) };
    callList('market.groupBuy.getGoods', groupType > 0 ? { ...fields, GroupType: groupType } : fields, done, V2);
  },

  getPanicListPage(
    query: {
      pageIndex?: number;
      pageSize?: number;
      keyword?: string;
      /** 1 running, 2 coming. */
      dataType?: number;
      userId?: number;
      fkFlag?: number;
      sortField?: string;
      sortDirect?: string;
    },
    done: Done<{ data?: Data[]; count?: number } | null>,
  ): void {
    const fields: Data = {
      ...whichPage(query),
      Keyword: query.keyword ?? '',
      DataType: query.dataType || 0,
      UserId: query.userId || 0,
      FKFlag: query.fkFlag || 0,
      ActivityObject: true,
      Orderby: toXml({ [query.sortField || 'Reorder']: query.sortDirect || 'DESC' }),
    };
    if (dns.proprietor > 0 && dns.proprietor !== 3) fields.FKId = dns.proprietorId;
    callOptional('Market.panicBuy.list', fields, done, V2);
  },

  /** Group buys, or presales with flag 2. */
  getMarketListPage(
    pageIndex: number,
    pageSize: number,
    /** Status 1 running, 0 coming. */
    query: { flag?: number; groupStatus?: number; fkWay?: number; buyerId?: number },
    done: Done<{ Data?: Data[]; TotalCount?: number } | null>,
  ): void {
    const fields = {
      ...whichPage({ pageIndex, pageSize }),
      SortField: 'Id',
      SortDirect: 'DESC',
      FKWay: query.fkWay || 0,
      Status: 1,
      IsShow: 1,
      Shelved: 1,
      Flag: query.flag === 2 ? 2 : 1,
      GroupStatus: query.groupStatus || 0,
      ZoneId: dns.zoneId,
      ...mallFields(),
      UserId: query.buyerId || 0,
    };
    callOptional('Market.groupBuy.list', fields, done, V2);
  },
};
