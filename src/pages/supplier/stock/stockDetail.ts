import { moveText } from '@/components/stock/ShippingRows';
import { reading } from '@/core/answer';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import type { DocumentKind, DocumentRecord } from '@/frame/DocumentPage';
import { type InventoryDetail, stockDocuments } from '@/services/stock/stockDocuments';
import { draftState, type StockWay } from './ways';

function read({ word, place }: StockWay, { Inventory: [head] = [], Items = [] }: InventoryDetail): DocumentRecord {
  return {
    ...draftState(head?.IsDraft),
    isOpen: Number(head?.IsDraft) === 1,
    facts: [
      [`${word}单号`, head?.ODDNumber],
      [`${word}时间`, formatDateTime(head?.AddTime)],
      [`${word}方式`, head?.ModeName],
      ['仓库名称', head?.DepotName],
      ['运送方式', moveText(head?.MoveMode)],
      ['经手人', head?.Brokerage],
      ['操作人', head?.Operator],
    ],
    place,
    way: head ?? {},
    title: `${word}商品`,
    goods: Items.map((item) => ({
      pic: item.DefaultPic,
      name: item.Name,
      spec: item.SpecValue,
      figures: [
        ['商品条码', item.BarCode ?? null],
        [`${word}前数量`, `${num(item.PreStock)}`],
        [`${word}数量`, `${num(item.Quantity)}${item.Unit ?? ''}`],
        [`${word}后数量`, `${num(item.AfterStock)}`],
      ],
    })),
    written: [head, Items.map(({ GoodsId, Quantity }) => [GoodsId, Quantity])],
  };
}

/** Documents that brought goods into a depot, or took them out; a draft can still change. */
export const stockDetail = (way: StockWay): DocumentKind => ({
  name: `${way.word}单`,
  failure: `获取${way.word}单信息失败`,
  ask: (id, done) =>
    stockDocuments.getInventoryDetail(
      id,
      reading((document) => read(way, document), done),
    ),
  ends: [{ what: '取消', send: stockDocuments.cancelInventory }],
  openEditor: way.openEditor,
});
