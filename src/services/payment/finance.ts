import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callNumber, callOptional, callPage, callRecord, WRITES } from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { plainNumber, toXml } from '@/core/utils/xml';
import { exact } from '@/services/cart/fee';
import { managerToken, partyFields, userToken } from '@/services/identity';
import { type Form, forms } from '@/services/orders/forms';
import { worded } from '@/services/refusals';
import type { IntegralRow } from './integral';
import type { Prestore, RechargeReward } from './payment';

/** A party's cash or bank account. */
export interface CashAccount {
  Id: number;
  Name?: string;
  BankName?: string;
  Account?: string;
  BlockAccount?: string;
  /** 1 a bank account. */
  AccountType?: number;
  /** 1 in use. */
  Status?: number;
}

export interface Bank {
  BankName: string;
  Code: string;
}

export interface RewardRules {
  all: RechargeReward[];
  /** For exact amounts. */
  fixed: RechargeReward[];
  /** Percents of an amount. */
  rate: RechargeReward[];
}

export interface RewardResult {
  reward: number;
  /** The amount with its reward. */
  finalrecharge: number;
  rewardDesc: string;
}

const siteOfParty = () => ({
  Token: managerToken(),
  ...partyFields(),
  ProprietorId: dns.proprietorId,
  FKWay: dns.fkWay,
});

/** The money of a store: accounts, recharges, points. */
export const Finance = {
  get_account_list: (owner: { token: string; fkId: number; fkFlag?: number }, done: Done<CashAccount[]>): void =>
    callList(
      'Finance.cashaccount.list',
      { Token: owner.token, FKId: owner.fkId || 0, FKFlag: owner.fkFlag || 1, UserId: 0 },
      worded(done, (message) => `操作失败:${message}`),
    ),

  get_bank_accounts: (done: Done<Bank[]>): void =>
    callList(
      'finance.bankcode.list',
      { Token: managerToken(), ...partyFields(), UserId: 0 },
      worded(done, (message) => `操作失败:${message}`),
    ),

  /** Adds the account of a form, which says itself what it lacks, and hands it back with its id. */
  add_account(form: Form, done: Done<Data & { Id: number }>): void {
    if (!forms.formValidate(form)) return done(false, '');
    const fields = { ...forms.getValues(form), ...partyFields(), Token: managerToken() };
    callNumber(
      'finance.cashaccount.distributionadd',
      fields,
      worded(
        reading((Id) => ({ ...fields, Id }), done),
        (message) => `添加失败：${message}`,
      ),
      WRITES,
    );
  },

  get_prestore_info: (done: Done<Prestore | null>): void => callOptional('finance.prestore.get', siteOfParty(), done),

  get_recharge_reward_config(done: Done<RewardRules>): void {
    callOptional<{ data?: RechargeReward[] }>('finance.recharge.reward', siteOfParty(), (ok, answer) => {
      if (!ok) return done(false, answer);
      const all = answer?.data ?? [];
      const isRate = (rule: RechargeReward) => Number(rule.RewardType) === 1;
      done(true, { all, fixed: all.filter((rule) => !isRate(rule)), rate: all.filter(isRate) });
    });
  },

  /** What a recharge brings. A fixed reward for the amount ends the search; of several rates the last one holds. */
  caculate_reward(amount: number, rules: RechargeReward[]): RewardResult {
    let reward = 0;
    for (const rule of rules) {
      const [base, max, value] = [rule.BaseAmount, rule.MaxAmount, rule.Rewards].map((part) => Number(part) || 0);
      if (Number(rule.RewardType) === 0) {
        if (amount !== base) continue;
        reward = value;
        break;
      }
      if (amount >= base && (amount <= max || max === 0)) reward = exact((amount * value) / 100);
    }
    const rewardDesc = reward > 0 ? `（奖励${plainNumber(reward)}元） ` : '';
    return { reward, finalrecharge: exact(amount + reward), rewardDesc };
  },

  /** Starts a recharge, provided that the server still grants the reward that the user was shown. */
  goRecharge(amount: number, expected: number, done?: Done<unknown>): void {
    const fields = { FKFlag: user.fkFlag, Amount: amount, ProprietorId: dns.proprietorId };
    callNumber('finance.reward.amount', fields, (ok, granted) => {
      if (!ok) return done?.(false, granted);
      const { PriceDigits } = wholesale.coreConfig;
      const reward = toFloat(granted, PriceDigits, 0);
      if (reward === toFloat(expected, PriceDigits, 0)) Finance.rechargePay(reward, amount, done);
      else done?.(false, '充值奖励金额发生变化!请重新发起.');
    });
  },

  /** Opens the cashier for a recharge. */
  rechargePay(rewards: number, amount: number, done?: Done<unknown>): void {
    const content = toXml({
      PayTypeId: 2,
      IsMergePay: 0,
      PayFKFlag: user.fkFlag,
      PayFKId: user.fkId,
      ReceiveFKFlag: 2,
      ReceiveFKId: dns.proprietorId,
      SponsorTypeId: 1,
      SponsorIds: rewards,
      SponsorNumber: String(Date.now()),
      Payables: amount,
      IsPay: 1,
      IsUpdate: 0,
    });
    const fields = { Token: userToken(), ...partyFields(), Type: 1, DataType: 0, Terminal: 5, Content: content };
    callRecord<{ recordToken?: string }>('payment.cashier.passport', { ...fields, amount, rewards }, (...answer) => {
      if (answer[0]) NavigateHelper.navigate('TradePay', { recordToken: answer[1].recordToken ?? '' });
      done?.(...answer);
    });
  },

  get_self_integral: (done: Done<{ Integral?: number } | null>): void =>
    callOptional('store.integral.get', { Token: managerToken(), StoreId: user.fkId }, done),

  loadIntegralList: (query: { PageIndex: number; PageSize: number }, done: Done<ListPage<IntegralRow>>): void =>
    callPage('store.integral.list', { ...query, FKId: user.fkId }, done),
};
