import { NavigateHelper } from '@/core/navigation/navigate';

export interface OpenDocument {
  inventoryId: number;
  refresh: (reload: boolean) => void;
}

/** Goods come into a depot or leave it: what the pages of both say, and where they lead. */
export interface StockWay {
  isOut: 0 | 1;
  /** "入库". */
  word: string;
  /** Of the address: where the goods come from, or go. */
  place: string;
  /** By how they came or went; the first stands for all. */
  tabs: { key: string; name: string }[];
  openDetail: (of: OpenDocument) => void;
  openEditor: (of: Partial<OpenDocument> & Pick<OpenDocument, 'refresh'>) => void;
}

const tab = (key: string, name: string) => ({ key, name });

export const STOCK_IN: StockWay = {
  isOut: 0,
  word: '入库',
  place: '发货地址',
  tabs: [tab('', '全部'), tab('8', '采购入库'), tab('1', '手动入库'), tab('3', '批量入库'), tab('4', '退换货入库')],
  openDetail: (of) => NavigateHelper.navigate('SupplierStorageDetail', of),
  openEditor: (of) => NavigateHelper.navigate('SupplierAddStorage', of),
};

export const STOCK_OUT: StockWay = {
  isOut: 1,
  word: '出库',
  place: '收货地址',
  tabs: [
    ...[tab('', '全部'), tab('6', '发货出库'), tab('0', '手动出库'), tab('2', '批量出库')],
    ...[tab('5', '退换货出库'), tab('9', '采购退货出库')],
  ],
  openDetail: (of) => NavigateHelper.navigate('SupplierOutboundDetail', of),
  openEditor: (of) => NavigateHelper.navigate('SupplierAddOutbound', of),
};

export const isCancelled = (isDraft: unknown): boolean => Number(isDraft) === -1;

/** 1 a draft, -1 cancelled, else posted. */
export function draftState(isDraft: unknown): { state: string; tone: 'warning' | 'gray' | 'success' } {
  if (Number(isDraft) === 1) return { state: '草稿', tone: 'warning' };
  return isCancelled(isDraft) ? { state: '已取消', tone: 'gray' } : { state: '已过账', tone: 'success' };
}
