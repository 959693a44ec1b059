import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callPage } from '@/core/http/http';
import { num, text } from '@/core/utils/read';
import { ModelService } from '@/models/goods/ModelService';
import { userToken } from '@/services/identity';

/** A goods that the store wants to hear of when it is in stock again. */
export interface ScantyRow {
  id: number;
  productId: number;
  sellerId: number;
  imageSource: { uri: string };
  productName: string;
  specValue: string;
  stock: number;
  buyLowerLimit: number;
  createTime: string;
}

const toRow = (from: Data): ScantyRow => ({
  id: num(from.Id),
  productId: num(from.ProductId),
  sellerId: num(from.FKId),
  imageSource: ModelService.getImageUrl(text(from.DefaultPic)),
  productName: text(from.ProductName),
  specValue: text(from.SpecValue),
  stock: num(from.Stock),
  buyLowerLimit: num(from.BuyLowerLimit),
  createTime: text(from.AddTime),
});

export const ScantyService = {
  getPage(pageIndex: number, pageSize: number, keyword: string, done: Done<ListPage<ScantyRow>>): void {
    const fields = {
      ...{ ToFKId: user.fkId, ToFKFlag: 1, FKWay: 2, Keyword: keyword, Token: userToken() },
      ...{ sortField: 'AddTime', sortDirect: 'DESC', PageIndex: pageIndex, PageSize: pageSize },
    };
    callPage<Data>('mall.scanty.page', fields, (ok, page) =>
      ok ? done(true, { ...page, rows: page.rows.map(toRow) }) : done(false, page),
    );
  },

  remove: (id: number, done: Done<unknown>): void =>
    call('mall.scanty.remove', { scantyId: id, Token: userToken() }, done),
};
