import { type Call, type Operations, refuse } from '../call.ts';
import { cents } from '../money.ts';
import { records } from '../records.ts';
import { balanceOf, ledgerOf, REWARDS, rewardOf } from './prestore.ts';

interface BankAccount {
  Id: number;
  FKId: number;
  FKFlag: number;
  Name: string;
  BankName: string;
  BankCode: string;
  Account: string;
  BlockAccount: string;
  /** 1 a bank account. */
  AccountType: number;
  Status: number;
  IsDefault: number;
}

const BANKS = [
  ['ICBC', '中国工商银行'],
  ['ABC', '中国农业银行'],
  ['BOC', '中国银行'],
  ['CCB', '中国建设银行'],
  ['BCM', '交通银行'],
  ['PSBC', '中国邮政储蓄银行'],
  ['CMB', '招商银行'],
  ['HZB', '杭州银行'],
].map(([Code, BankName]) => ({ Code, BankName }));

const account = (Id: number, FKId: number, FKFlag: number, Name: string, bank: number, Account: string) => ({
  Id,
  FKId,
  FKFlag,
  Name,
  BankName: BANKS[bank]?.BankName ?? '',
  BankCode: BANKS[bank]?.Code ?? '',
  Account,
  BlockAccount: Account,
  AccountType: 1,
  Status: 1,
  IsDefault: 1,
});

export const accounts = records((): BankAccount[] => [
  account(1, 101, 1, '王女士', 1, '6228480320001002046'),
  account(2, 102, 1, '赵国强', 0, '6222021202001002103'),
  account(3, 8, 2, '百川食品批发有限公司', 7, '571900012088001'),
]);

/** The party that a call names, else the caller's own. */
const party = (call: Call) => {
  const own = call.caller;
  return { id: call.number('FKId') || own.partyId, flag: call.number('FKFlag') || (own.flag === 1 ? 1 : 2) };
};

const accountsOf = (call: Call) => {
  const { id, flag } = party(call);
  return accounts(call).filter((row) => row.FKId === id && row.FKFlag === flag);
};

export const operations: Operations = {
  'finance.bankcode.list': () => BANKS,
  'finance.cashaccount.list': accountsOf,
  'finance.cashaccount.distributionlist': accountsOf,
  'finance.cashaccount.distributionadd': (call) => {
    const { id, flag } = party(call);
    const number = call.text('Account');
    if (!/^\d{8,30}$/.test(number)) refuse('请输入正确的帐号');
    if (accountsOf(call).some((row) => row.Account === number)) refuse('该账号已存在');
    const Id = accounts(call).length + 1;
    accounts(call).push({
      ...account(Id, id, flag, call.text('Name'), -1, number),
      BankName: call.text('BankName'),
      BankCode: call.text('BankCode'),
      AccountType: call.number('AccountType', 1),
      Status: call.number('Status', 1),
      IsDefault: call.number('IsDefault'),
    });
    return Id;
  },

  'finance.prestore.get': (call) => {
    const { id } = party(call);
    const Balance = balanceOf(call, id);
    const Rewards = cents(ledgerOf(call, id).reduce((sum, row) => sum + row.Rewards, 0));
    return { Balance, EnbBalance: Balance, DisBalance: 0, Rewards };
  },
  'finance.prestore.page': (call) => {
    const word = call.text('Keyword');
    const rows = ledgerOf(call, call.number('FKId')).filter((row) => (row.PayName + row.PayNumber).includes(word));
    return { count: rows.length, data: call.page(rows) };
  },
  'finance.recharge.reward': () => ({ data: REWARDS }),
  'finance.reward.amount': (call) => rewardOf(call.number('Amount')),
};
