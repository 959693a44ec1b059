import { day } from '../dates.ts';
import type { Coupon } from './market.ts';
import type { Store } from './parties.ts';
import type { Invoice } from './trade.ts';

/** What a store holds with the wholesaler. */
export interface Wallet {
  StoreId: number;
  /** Prepaid money to spend, and what of it is frozen. */
  Balance: number;
  Frozen: number;
  /** All rewards that recharges have brought. */
  Rewards: number;
  /** The credit line and how much of it is in use; no line: 0. */
  Credit: number;
  CreditUsed: number;
  Points: number;
  /** Empty: the initial one holds and has to be changed before it pays. */
  PayPassword: string;
}

/** A movement of prepaid money. */
export interface Booking {
  StoreId: number;
  PayName: string;
  PayNumber: string;
  /** After the movement. */
  Balance: number;
  DepositMoney: number;
  DepositTime: string;
  Remark: string;
  Rewards: number;
}

/** A coupon that a store has taken. */
export interface StoreCoupon {
  Id: number;
  StoreId: number;
  CouponId: number;
  GotTime: string;
  /** The order that used it; 0: none yet. */
  OrderId: number;
}

/** A bank account to which refunds can go. */
export interface CashAccount {
  Id: number;
  FKFlag: number;
  FKId: number;
  /** 1 a bank account; only those with status 1 are in use. */
  AccountType: number;
  Status: number;
  IsDefault: number;
  Name: string;
  BankName: string;
  BankCode: string;
  Account: string;
  BlockAccount: string;
}

export const seedCashAccounts = (stores: Store[]): CashAccount[] =>
  stores.slice(0, 1).map((store, at) => ({
    Id: at + 1,
    FKFlag: 1,
    FKId: store.Id,
    AccountType: 1,
    Status: 1,
    IsDefault: 1,
    Name: store.Contact,
    BankName: '杭州银行',
    BankCode: 'HCCB',
    Account: `62317600${store.Id}0046881`,
    BlockAccount: `62317600${store.Id}0046881`,
  }));

export const seedWallets = (stores: Store[]): Wallet[] =>
  stores.map(({ Id, LevelId }, at) => ({
    StoreId: Id,
    Balance: at ? 320 * LevelId : 3680.5,
    Frozen: at ? 0 : 200,
    Rewards: at ? 0 : 60,
    Credit: LevelId > 1 ? LevelId * 5000 : 0,
    CreditUsed: LevelId > 1 ? 1260.4 : 0,
    Points: 860 * LevelId,
    PayPassword: at ? '' : 'linxi888',
  }));

export const seedBookings = (wallets: Wallet[]): Booking[] =>
  wallets.flatMap(({ StoreId, Balance }, at) => {
    const row = (age: number, PayName: string, DepositMoney: number, left: number, Rewards = 0) => ({
      StoreId,
      PayName,
      PayNumber: `CZ${StoreId}${100 + age}`,
      Balance: left,
      DepositMoney,
      DepositTime: day(-age, '10:12:08'),
      Remark: PayName === '充值' ? '微信支付' : '订单支付',
      Rewards,
    });
    if (at) return [row(20, '充值', Balance, Balance)];
    return [row(3, '消费', -379.5, Balance), row(6, '充值', 2060, 4060, 60), row(30, '充值', 2000, 2000)];
  });

export const seedStoreCoupons = (stores: Store[], coupons: Coupon[]): StoreCoupon[] =>
  stores.slice(0, 3).flatMap((store, at) =>
    coupons.slice(0, 4 - at).map((coupon, i) => ({
      Id: store.Id * 10 + i,
      StoreId: store.Id,
      CouponId: coupon.CouponId,
      GotTime: day(-2, '09:00:00'),
      OrderId: 0,
    })),
  );

/** Invoice details by store. */
export const seedInvoices = (stores: Store[]): Map<number, Invoice> =>
  new Map(
    stores.slice(0, 4).map((store, at) => [
      store.Id,
      {
        Id: at + 1,
        InvType: at === 1 ? 2 : at === 2 ? 0 : 1,
        TaxpayerType: 1,
        InvTitle: `杭州${store.Name}`,
        Code: `91330110MA2${7000000 + store.Id}`,
        Content: '食品',
        Name: `杭州${store.Name}`,
        Address: `${store.City}${store.Area}${store.Address}`,
        Tel: store.Tel,
        Bank: '杭州银行余杭支行',
        Account: `3301040160${store.Id}88`,
        PostAddress: `${store.City}${store.Area}${store.Address}`,
      },
    ]),
  );
