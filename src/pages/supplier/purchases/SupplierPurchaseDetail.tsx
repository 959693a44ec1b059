import { moveText } from '@/components/stock/ShippingRows';
import { reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import type { PageProps } from '@/frame/BasePage';
import { DocumentPage, type DocumentRecord } from '@/frame/DocumentPage';
import { amountText, decimalsOf } from '@/models/goods/prices';
import { type PurchaseDetail, purchases } from '@/services/stock/purchases';
import { ratesOf } from './purchaseLines';
import { deletePurchase, isOpen, purchaseTone } from './purchaseState';

function read(purchase: PurchaseDetail): DocumentRecord {
  const { Bills = [], EName } = purchase;
  const { discount, tax } = ratesOf(purchase);
  return {
    state: purchase.BillStatus ?? '',
    tone: purchaseTone(purchase),
    isOpen: isOpen(purchase),
    facts: [
      ['入库单号', purchase.BillCode],
      ['入库时间', formatDateTime(purchase.BillDate)],
      ['入库方式', '采购入库'],
      ['供应商名称', purchase.DName],
      ['折扣率', discount],
      ['税率', tax],
      ['仓库名称', purchase.SINName],
      ['运送方式', moveText(purchase.MoveMode)],
      ['经手人', EName],
      ['操作人', EName],
    ],
    place: '发货地址',
    way: purchase,
    title: '商品清单',
    goods: Bills.map((item) => ({
      pic: item.DefaultPic,
      name: item.ProductName,
      spec: item.SpecValue,
      figures: [
        ['商品条码', item.BarCode ?? null],
        ['商品单价', amountText(item.Price, decimalsOf(num(item.Price), wholesale.coreConfig.PriceDigits))],
        ['采购数量', `${num(item.Qty)}${item.Unit ?? ''}`],
        ['金额', amountText(item.TotalMoney)],
        ['重量', `${num(item.Weight)}`],
        ['体积', `${num(item.Volume)}`],
      ],
    })),
    written: purchase,
  };
}

/** One purchase from a vendor; until its goods have come it can change. */
export default class SupplierPurchaseDetail extends DocumentPage {
  constructor(props: PageProps) {
    super(props, {
      name: '采购入库单',
      failure: '获取采购入库单信息失败',
      ask: (id, done) => purchases.getPurchaseStorageDetail(id, reading(read, done)),
      ends: [
        { what: '删除', send: deletePurchase },
        { what: '取消', send: purchases.cancelPurchaseStorage },
      ],
      openEditor: (of) => NavigateHelper.navigate('SupplierPurchaseApply', of),
    });
  }
}
