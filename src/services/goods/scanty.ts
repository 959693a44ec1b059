import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callPage, callTold } from '@/core/http/http';
import { getImageUrl } from '@/core/utils/images';
import { num, text } from '@/core/utils/read';
import { userToken } from '@/services/identity';
import { readingRows } from '@/services/paged';

const toRow = (from: Data) => ({
  id: num(from.Id),
  productId: num(from.ProductId),
  sellerId: num(from.FKId),
  imageSource: getImageUrl(text(from.DefaultPic)),
  productName: text(from.ProductName),
  specValue: text(from.SpecValue),
  stock: num(from.Stock),
  buyLowerLimit: num(from.BuyLowerLimit),
  createTime: text(from.AddTime),
});

/** A goods that the store wants to hear of when it is in stock again. */
export type ScantyRow = ReturnType<typeof toRow>;

export const ScantyService = {
  getPage(pageIndex: number, pageSize: number, keyword: string, done: Done<ListPage<ScantyRow>>): void {
    const fields = {
      ToFKId: user.fkId,
      ToFKFlag: 1,
      FKWay: 2,
      Keyword: keyword,
      Token: userToken(),
      sortField: 'AddTime',
      sortDirect: 'DESC',
      PageIndex: pageIndex,
      PageSize: pageSize,
    };
    callPage('mall.scanty.page', fields, readingRows(toRow, done));
  },

  remove: (id: number, done: Done<string>): void =>
    callTold('mall.scanty.remove', { scantyId: id, Token: userToken() }, done),
};
