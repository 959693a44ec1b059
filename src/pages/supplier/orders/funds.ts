import type { FactPair } from '@/components/orders/OrderRecords';
import { amountText } from '@/models/goods/prices';
import type { OrderFunds } from '@/services/orders/supplierRecords';

export interface FundSection {
  title: string;
  facts: FactPair[];
}

const REFUND_TYPES: Record<number, string> = { 1: '退款至银行卡', 2: '退款至原付款账户', 3: '退款至授信账户' };
const REFUND_STATES: Record<number, string> = {
  [-1]: '待退款',
  0: '不能退款',
  1: '待确认',
  2: '待审核',
  3: '待退款',
  4: '已退款',
};

/** What came in for an order, then each refund of it. */
export function fundSections({ Receive = [], Refund = [] }: OrderFunds = {}): FundSection[] {
  const received = Receive.slice(0, 1).map((row) => ({
    title: '收款信息',
    facts: [
      ['第三方交易流水号', row.TradeNumber],
      ['收款金额', amountText(row.Amount ?? 0)],
      ['支付方式', row.PayMethod],
      ['支付时间', row.AddTime],
      ['支付人', row.PayerName],
      ['支付账号', row.PayAccount],
      ['收款银行', row.BankName],
      ['银行账号', row.BankAccount],
      ['收款备注', row.Remark],
    ] as FactPair[],
  }));
  const refunded = Refund.map((row, at) => {
    const points = Number(row.Integral) > 0 ? `+${row.Integral}积分` : '';
    const bank: FactPair[] = [
      ['银行户名', row.AccountName],
      ['收款银行', row.BankName],
      ['银行账号', row.Account],
    ];
    return {
      title: at ? '' : '退款信息',
      facts: [
        ['退款单号', row.OddNumber],
        ['退款金额', amountText(row.Amount ?? 0) + points],
        ['申请退款时间', row.ApplyTime],
        ...(Number(row.RefundType) === 1 ? bank : []),
        ['退款方式', REFUND_TYPES[Number(row.RefundType)] ?? '退款至账户余额'],
        ['当前状态', REFUND_STATES[Number(row.Status)] ?? ''],
        ['退款备注', row.ApplyDesc],
      ] as FactPair[],
    };
  });
  return [...received, ...refunded];
}
