import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage } from '@/core/http/http';
import { formatDateTime } from '@/core/utils/dates';
import { parsePromotRule } from '@/models/marketing/promotionTexts';
import { userToken } from '@/services/identity';
import { readingRows, whichPage } from '@/services/paged';
import { worded } from '@/services/refusals';
import { sideFields } from './coupon';

/** A picture that covers the home page. */
export interface AdvertScreen {
  Id: number;
  AdvertPic?: string;
  Link?: string;
}

const MINUTES = 'yyyy-MM-dd HH:mm';

function toPromotionRow(from: Data) {
  const { title, items } = parsePromotRule(from);
  const dataType = Number(from.DataType) || 1;
  return {
    id: Number(from.Id) || 0,
    fkId: Number(from.FKId) || 0,
    fkFlag: Number(from.FKFlag) || 2,
    /** What kind of promotion it is. */
    mark: title || '满赠',
    name: String(from.Name ?? ''),
    /** Its rules, a line each. */
    ladders: items,
    timeText: [from.StartTime, from.EndTime].map((time) => formatDateTime(time, MINUTES)).join(' - '),
    /** 1 running, 2 coming, 3 ended. */
    dataType,
    statusText: ['', '进行中', '未开始', '已结束'][dataType] ?? '',
  };
}

export type PromotionRow = ReturnType<typeof toPromotionRow>;

export const PromotionService = {
  /** The site's promotions, newest first. */
  allPromotion(
    query: {
      pageIndex?: number;
      pageSize?: number;
      dataType?: number;
      fkFlag?: number;
      fkId?: number;
      storeId?: number;
    },
    done: Done<ListPage<PromotionRow>>,
  ): void {
    const { storeId = 0 } = query;
    const fields = {
      ...whichPage(query),
      SortField: 'Id',
      SortDirect: 'DESC',
      FKFlag: query.fkFlag || dns.proprietor || 2,
      FKId: query.fkId || dns.proprietorId || 0,
      FKWay: 1,
      DataType: query.dataType || 0,
      Token: userToken(),
      ...(storeId > 0 && { UserId: storeId }),
    };
    callPage<Data>(
      'market.promotion.list',
      fields,
      worded(readingRows(toPromotionRow, done), '获取促销大全信息失败！'),
    );
  },

  /** One promotion with all its goods and customers; nothing when the server knows none. */
  getPromotionDetail(
    { promId, fkFlag, fkId }: { promId: number; fkFlag?: number; fkId?: number },
    done: Done<Data | null>,
  ): void {
    const fields = { PromId: promId || 0, FKFlag: fkFlag || 2, FKId: fkId || 0 };
    callOptional('market.promotrule.detail', fields, done);
  },

  getAdvertScreen(done: Done<AdvertScreen[]>): void {
    const fields = { UserId: user.fkId || 0, FKFlag: dns.proprietor || 0, FKId: dns.proprietorId || 0 };
    callList('market.promotion.advertscreen', fields, done);
  },

  /** Counts an advert: 1 shown, 2 pressed. */
  updateAdvertScreen: (type: 1 | 2, advertId: number, done?: Done<unknown>): void =>
    call('market.promotion.updcount', { Type: type, AdvertId: advertId || 0, ...sideFields() }, done),
};
