import { type Data, type Done, reading } from '@/core/answer';
import { callList, callNumber, WRITES } from '@/core/http/http';
import { managerToken, partyFields } from '@/services/identity';
import { type Form, forms } from '@/services/orders/forms';
import { worded } from '@/services/refusals';

/** A party's cash or bank account. */
export interface CashAccount {
  Id: number;
  Name?: string;
  BankName?: string;
  Account?: string;
  /** The number as refunds name it. */
  BlockAccount?: string;
  /** 1 a bank account. */
  AccountType?: number;
  /** 1 in use. */
  Status?: number;
}

/** Whether refunds and commissions can go there. */
export const takesMoney = ({ Id, AccountType, Status }: CashAccount): boolean =>
  Id > 0 && Number(AccountType) === 1 && Number(Status) === 1;

export const accountText = ({ Name, BankName, Account }: CashAccount): string => [Name, BankName, Account].join('-');

export interface Bank {
  BankName: string;
  Code: string;
}

/** A party's cash and bank accounts. */
export const BankAccountService = {
  getAccountList: (owner: { token: string; fkId: number; fkFlag?: number }, done: Done<CashAccount[]>): void =>
    callList(
      'Finance.cashaccount.list',
      { Token: owner.token, FKId: owner.fkId || 0, FKFlag: owner.fkFlag || 1, UserId: 0 },
      worded(done, (message) => `操作失败:${message}`),
    ),

  getBankAccounts: (done: Done<Bank[]>): void =>
    callList(
      'finance.bankcode.list',
      { Token: managerToken(), ...partyFields(), UserId: 0 },
      worded(done, (message) => `操作失败:${message}`),
    ),

  /** Adds the account of a form, which says itself what it lacks, and hands it back with its id. */
  addAccount(form: Form, done: Done<Data & { Id: number }>): void {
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
};
