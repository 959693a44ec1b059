import type { Done } from '@/core/answer';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import type { IconName } from '@/kit/iconTable';
import type { AppliedPayment, PayMethod, PayRequest } from '@/services/payment/payment';

/** Wallets that pay into the account of one site: Alipay, WeChat and UnionPay. */
const OWN_WALLETS = [2, 3, 62];
const MINI_PROGRAM = 66;

export const byCode = (method: PayMethod | undefined): boolean => Number(method?.PayMode) === 1;

/** WeChat pays in the app itself or in a mini program of the platform. */
export const byMiniProgram = ({ KindId, ChannelId, IsAssemble, Terminal }: PayMethod): boolean =>
  KindId === MINI_PROGRAM || (Number(ChannelId) === 3 && Number(IsAssemble) === 1 && Number(Terminal) === 2);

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
/** Balance and credit as one text, to see whether they have changed. */
export const leftOf = (record: AppliedPayment | null): string => `${record?.EnbBalance} ${record?.CreditBalance}`;
export const isPayable = (record: AppliedPayment | null): boolean => Number(record?.IsPayable) === 1;

export type Send = (request: PayRequest, done: Done<unknown>) => void;

/** The store's balance or credit with the seller. It can pay from there if it is enough. */
export interface Purse {
  send: Send;
  name: '余额' | '额度';
  amount: 'EnbBalance' | 'CreditBalance';
  isEnough: 'IsEnough' | 'IsCreditEnough';
  /** If it is not enough: the text beside the method, and the message when the button is pressed. */
  short: string;
  refusal: string;
  /** The page on which the store fills it up. */
  filledUp?: 'Recharge';
}

export const covers = ({ isEnough }: Purse, record: AppliedPayment | null): boolean => Number(record?.[isEnough]) === 1;

/** What is left to pay with, as it stands beside the method's name. */
export const leftText = (purse: Purse, record: AppliedPayment): string =>
  covers(purse, record) ? `可用${purse.name}${formatFloat(toFloat(record[purse.amount], 2), 2)}元` : purse.short;

/** The change to give back; negative if the cash is not enough. */
export const changeOf = (cash: number, due: number): number => toFloat(cash - due, 2);

export function cashFault(cash: number | null, due: number): string {
  if (cash === null) return '请输入正确的金额！';
  return changeOf(cash, due) < 0 ? '收款金额不能少于应收金额！' : '';
}
