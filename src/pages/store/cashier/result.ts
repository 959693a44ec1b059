import { amountText } from '@/models/goods/prices';
import { PaidBy, parsePayName, paysLater } from '@/models/orders/orderStates';
import type { PayRecord } from '@/services/payment/payment';

/** A line of the payment's details. */
interface ShowItem {
  name: string;
  value: string;
  money?: string;
}

export interface PayResult {
  pageTitle: string;
  tradeTitle: string;
  tradeMessage: string;
  /** True: paid, or the order was placed and needs no payment now. */
  isGood: boolean;
  showItems: ShowItem[];
}

/** Orders that are paid later: what the page says once the money is there, and until then. */
const LATER: Record<number, { paid: string; open: string; hint: string }> = {
  [PaidBy.cashOnDelivery]: {
    paid: '恭喜您，收款成功！',
    open: '恭喜您，订单(货到付款)提交成功！',
    hint: '请等待卖家发货，卖家送货上门验收后请付款。',
  },
  [PaidBy.remittance]: {
    paid: '恭喜您，转账汇款订单，收款成功！',
    open: '恭喜您，订单(转账汇款)提交成功！',
    hint: '请及时转账给指定账户，再联系卖家确认款项。',
  },
  [PaidBy.offline]: { paid: '恭喜您，收款成功！', open: '恭喜您，订单(线下付款)提交成功！', hint: '' },
};
/** Paid with points alone, or reduced to nothing. */
const FREE = { paid: '', open: '恭喜您，订单提交成功！', hint: '' };

function detailsOf(record: PayRecord): ShowItem[] {
  const { PayTypeId = 0, Count = 1 } = record;
  const payName = { name: '支付方式：', value: parsePayName(record.PayName, PayTypeId) || '--' };
  const toPicker = (record.IsPay || 1) === 1 && paysLater(PayTypeId);
  return [
    { name: '支付单号：', value: record.PayOddNumber ?? '' },
    { name: '支付金额：', value: '', money: amountText(record.Payables) },
    ...(toPicker
      ? [
          payName,
          { name: '收货人：', value: record.PickerName ?? '' },
          { name: '联系方式：', value: record.PickerMobile ?? '' },
          { name: '收货地址：', value: record.PickerAddress ?? '' },
        ]
      : [{ name: '收款方：', value: record.ReceiveName ?? '' }, payName]),
    { name: `共${Count}笔单`, value: '' },
    ...(record.Data ?? []).map(({ OddNumber = '', Payables }, at) => ({
      name: String(at + 1),
      value: `、${OddNumber}`,
      money: `  ${amountText(Payables)}`,
    })),
  ];
}

/** What the result page says about a payment's record. */
export function readResult(record: PayRecord): PayResult {
  const isPaid = record.PayStatus === 1;
  const showItems = detailsOf(record);
  const later = !isPaid && record.Payables === 0 ? FREE : LATER[record.PayTypeId ?? 0];
  if (later) {
    return {
      pageTitle: isPaid ? '收款成功' : '提交成功',
      tradeTitle: isPaid ? later.paid : later.open,
      tradeMessage: isPaid ? '' : later.hint,
      isGood: true,
      showItems,
    };
  }
  const verb = (record.IsPay || 1) === 1 && record.SponsorTypeId !== 0 ? '支付' : '';
  return {
    pageTitle: isPaid ? '支付成功' : '支付失败',
    tradeTitle: '',
    tradeMessage: `${isPaid ? '恭喜您，' : '很抱歉，'}${record.SponsorTypeName ?? ''}${verb}${isPaid ? '成功' : '失败'}`,
    isGood: isPaid,
    showItems,
  };
}
