import { formatFloat, toFloat } from '@/core/utils/numbers';
import type { IconName } from '@/kit/iconTable';
import type { AppliedPayment, PayMethod } from '@/services/payment/payment';

/** The kinds of payment, by `KindId`. Some wallets go by several. */
export const PayKind = {
  balance: 1,
  cash: 14,
  card: 15,
  remit: 17,
  credit: 18,
  offline: 38,
  enterprise: 51,
  unionPay: 62,
  miniProgram: 66,
} as const;

const ALIPAY = [2, 30];
const WECHAT = [3, 31, PayKind.miniProgram];
/** Wallets that pay into the account of one site. */
const OWN_WALLETS = [2, 3, PayKind.unionPay];

export const isAlipay = ({ KindId }: PayMethod): boolean => ALIPAY.includes(KindId);
export const isWeChat = ({ KindId }: PayMethod): boolean => WECHAT.includes(KindId);
export const byCode = (method: PayMethod | undefined): boolean => Number(method?.PayMode) === 1;

/** WeChat pays in the app itself or in a mini program of the platform. */
export const byMiniProgram = ({ KindId, ChannelId, IsAssemble, Terminal }: PayMethod): boolean =>
  KindId === PayKind.miniProgram || (Number(ChannelId) === 3 && Number(IsAssemble) === 1 && Number(Terminal) === 2);

/** The methods that serve this app and this user. */
export function offeredMethods(
  methods: readonly PayMethod[] | null | undefined,
  { isAlone, isClerk }: { isAlone: boolean; isClerk: boolean },
): PayMethod[] {
  return (methods ?? []).filter(
    ({ TypeId, KindId }) => !(!isAlone && TypeId === 2 && OWN_WALLETS.includes(KindId)) && !(isClerk && TypeId === 5),
  );
}

const ICONS = ['prestore', 'unionpay', 'alipay', 'wechat', 'credit', 'remit', 'cash'] as const;

export function payIcon(icon = ''): IconName {
  if (icon === 'offline' || icon === 'poscard') return 'pay_card';
  return `pay_${ICONS.find((known) => known === icon) ?? 'prestore'}`;
}

export const dueOf = (record: AppliedPayment | null): number => toFloat(record?.Payable, 2);
/** What a store may pay from, to be compared. */
export const leftOf = (record: AppliedPayment | null): string => `${record?.EnbBalance} ${record?.CreditBalance}`;
export const isPayable = (record: AppliedPayment | null): boolean => Number(record?.IsPayable) === 1;

/** Whether the balance or the credit line covers the payment; other methods have no such limit. */
export function covers({ KindId }: PayMethod, record: AppliedPayment): boolean {
  if (KindId === PayKind.balance) return Number(record.IsEnough) === 1;
  return KindId !== PayKind.credit || Number(record.IsCreditEnough) === 1;
}

const plain = (amount: unknown) => `${formatFloat(toFloat(amount, 2), 2)}元`;

/** What is left to pay with, as it stands beside the method's name. */
export function leftText(method: PayMethod, record: AppliedPayment): string {
  const isEnough = covers(method, record);
  if (method.KindId === PayKind.balance) {
    return isEnough ? `可用余额${plain(record.EnbBalance)}` : '可用余额不足，请先充值';
  }
  if (method.KindId !== PayKind.credit) return '';
  return isEnough ? `可用额度${plain(record.CreditBalance)}` : '可用额度不足';
}

/** What has to be given back of the cash; negative when it is too little. */
export const changeOf = (cash: number, due: number): number => toFloat(cash - due, 2);

export function cashFault(cash: number | null, due: number): string {
  if (cash === null) return '请输入正确的金额！';
  return changeOf(cash, due) < 0 ? '收款金额不能少于应收金额！' : '';
}
