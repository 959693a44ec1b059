import type { ComponentType } from 'react';
import { wholesale } from '@/core/context/wholesale';
import { Toast } from '@/kit/overlays/Toast';
import { type PayMethod, PaymentService } from '@/services/payment/payment';
import { DirectPayments } from './directPayments';
import { EnterpriseLogo, EnterpriseNotes } from './Enterprise';
import { byCode, covers, type Purse } from './methods';
import { OfflineVoucher } from './OfflineVoucher';
import type { PayCode } from './payCode';
import type { Till } from './till';
import type { Wallets } from './wallets';

/** All that is special about a way to pay. */
export interface Way {
  /** What the button does. */
  pay(method: PayMethod): void;
  /** What a tap on its row does beside choosing it. */
  tap?(method: PayMethod): void;
  /** The balance or credit that it pays from. */
  purse?: Purse;
  /** Stands in its row in place of icon and name, and what stands below. */
  Head?: ComponentType;
  Notes?: ComponentType;
  /** Paid on a web page that reports nothing: when the user comes back, the server is asked whether he has paid. */
  isPage?: boolean;
}

/** Tells how a method is paid. A new kind is a line in the table. */
export function waysToPay(till: Till, code: PayCode, wallets: Wallets): (method: PayMethod) => Way {
  const direct = new DirectPayments(till);

  const sheet = (open: Way['pay']): Way => ({ tap: open, pay: open });
  const received = (title: string) => sheet((method) => direct.askReceived(method, title));
  /** Opens another app. So a tap on the row only chooses it, and the button opens it. */
  const wallet = (open: (method: PayMethod) => Promise<void>): Way => ({
    pay: (method) => till.openWallet(() => open(method)),
  });
  const account = (purse: Purse): Way => {
    const isEnough = () => covers(purse, till.record);
    const open = (method: PayMethod) => direct.askPassword(method, purse);
    // If it was not enough, load the amounts again: it may have been topped up on another device.
    const look = (method: PayMethod) => till.whileDue(() => (isEnough() ? open(method) : Toast.message(purse.refusal)));
    return {
      purse,
      tap: (method) => isEnough() && open(method),
      pay: (method) => (isEnough() ? open(method) : look(method)),
    };
  };

  const alipay = wallet(wallets.onAlipay);
  const weChat = wallet(wallets.onWxPay);
  /** By `KindId`. */
  const ways: Record<number, Way | undefined> = {
    1: account({
      send: PaymentService.requestPrePay,
      name: '余额',
      amount: 'EnbBalance',
      isEnough: 'IsEnough',
      refusal: '预存款可用余额不足',
      // Some sites take no money in advance.
      ...(wholesale.coreConfig.IsRecharge
        ? { short: '可用余额不足，请先充值', filledUp: 'Recharge' }
        : { short: '可用余额不足' }),
    }),
    2: alipay,
    3: weChat,
    14: sheet(direct.takeCash),
    15: received('刷卡确认'),
    17: sheet(direct.remit),
    18: account({
      send: PaymentService.requestCreditPay,
      name: '额度',
      amount: 'CreditBalance',
      isEnough: 'IsCreditEnough',
      short: '可用额度不足',
      refusal: '授信可用额度不足',
    }),
    30: alipay,
    31: weChat,
    38: received('线下付款确认'),
    51: { ...wallet(wallets.onTenPay), Head: EnterpriseLogo, Notes: EnterpriseNotes, isPage: true },
    62: wallet(wallets.onUnionPay),
    66: weChat,
  };
  const unknown: Way = { pay: () => Toast.sad('很抱歉，平台尚未配置支付方式，请联系客服解决') };

  return (method) => {
    const way = byCode(method) ? sheet(code.load) : (ways[method.KindId] ?? unknown);
    // Whatever its `KindId`, a server may mark a method by this name.
    return method.KindName === '线下支付' ? { ...way, Notes: OfflineVoucher } : way;
  };
}
