import { type Done, isLost } from '@/core/answer';
import { dns } from '@/core/context/site';
import { callList, callReply, callText } from '@/core/http/http';
import { cdata, plainNumber, toXml, type XmlFields } from '@/core/utils/xml';
import { siteFields, userToken } from '@/services/identity';
import { refusalText } from '@/services/refusals';

export interface InvoiceRates {
  /** Tax rates in percent, of ordinary and of value-added-tax invoices. */
  PTInvoiceRate: number;
  ZZInvoiceRate: number;
  /** Whether this buyer may take invoices. */
  IsInvoice: boolean;
}

/** A store's invoice details on the server. */
export interface InvoiceRow {
  Id?: number;
  /** 0 none, 1 ordinary, 2 value-added tax. */
  InvType?: number;
  /** 0 a person, 1 a company. */
  TaxpayerType?: number;
  InvTitle?: string;
  Code?: string;
  Content?: string;
  Name?: string;
  Address?: string;
  Tel?: string;
  Bank?: string;
  Account?: string;
  PostAddress?: string;
}

export interface FreightQuery {
  /** 1: freight is charged by rules. */
  FreightMode: number;
  /** The supplier ships free of freight. */
  FreeFreight?: number | boolean;
  /** 1: the platform settles the supplier's orders. */
  SettleType?: number;
  SupplierId?: number;
  Quantity?: number;
  Weight?: number;
  AddressId?: number;
  TotalAmount?: number;
  FreightAmount?: number;
  DeliveryId?: number;
  BuyerId?: number;
  /** 1: none of the goods bears freight. */
  Flag?: number;
}

type Amount = number | string | null | undefined;

const money = (value: Amount) => Number(value) || 0;

/** An amount as it was meant: not rounded, but without the noise of binary fractions. */
export const exact = (value: number): number => Number(plainNumber(value));

export const NO_INVOICE = '<Invoice><InvType>0</InvType></Invoice>';

const invoice = (InvType: number, fields: XmlFields) => toXml({ Invoice: { InvType, ...fields } });

function storedInvoice(type: number, row: InvoiceRow): string {
  if (type === 1) {
    const { TaxpayerType, InvTitle, Code, Content } = row;
    return invoice(1, {
      TaxpayerType: TaxpayerType || 0,
      InvTitle: cdata(InvTitle),
      Code,
      Content: cdata(Content || '明细'),
    });
  }
  if (type !== 2) return NO_INVOICE;
  return invoice(2, {
    Name: cdata(row.Name),
    Code: row.Code,
    Address: cdata(row.Address),
    Tel: row.Tel,
    Bank: cdata(row.Bank),
    Account: row.Account,
    PostAddress: cdata(row.PostAddress),
  });
}

const toInvoiceInfo = (row: InvoiceRow) => ({
  TaxpayerType: row.TaxpayerType || 0,
  InvPTTitle: row.InvTitle ?? '',
  InvoPTCode: row.Code ?? '',
  InvoPTContent: row.Content || '明细',
  InvoZZName: row.Name ?? '',
  InvoZZCode: row.Code ?? '',
  InvoZZAddress: row.Address ?? '',
  InvoZZTel: row.Tel ?? '',
  InvoZZBank: row.Bank ?? '',
  InvoZZAccount: row.Account ?? '',
  InvoZZPostAddress: row.PostAddress ?? '',
});

/** The same details as the invoice form edits them. */
export type InvoiceInfo = ReturnType<typeof toInvoiceInfo>;

function toDefaults(row: InvoiceRow, rates: InvoiceRates) {
  const type = rates.IsInvoice ? Number(row.InvType) || 0 : 0;
  const [rate, kind] =
    type === 1 ? [rates.PTInvoiceRate, '开普通'] : type === 2 ? [rates.ZZInvoiceRate, '开增值税'] : [0, '不开具'];
  return {
    InvoiceId: row.Id ?? 0,
    invoiceRate: rates,
    nowInvoiceRate: rate,
    InvoiceType: type,
    invoiceMsg: `您已经选择${kind}发票！`,
    invoice: storedInvoice(type, row),
    invoiceInfo: toInvoiceInfo(row),
  };
}

export type InvoiceDefaults = ReturnType<typeof toDefaults>;

/** What an order costs beside its goods: freight, tax, reductions. */
export const FeeService = {
  /** The freight of one supplier's share; null where none is charged, so that nobody was asked. */
  calFreight(query: FreightQuery, done: Done<number | null>): void {
    if (Number(query.FreightMode) !== 1 || Number(query.FreeFreight ?? 0) !== 0) return done(true, null);
    const fields = {
      FKFlag: dns.proprietor,
      FKId: query.SettleType === 1 ? 0 : query.SupplierId || 0,
      ...siteFields(),
      BuyCount: query.Quantity || 0,
      Weight: query.Weight || 0,
      AddressId: query.AddressId || 0,
      TotalAmount: exact(money(query.TotalAmount)),
      FreightAmount: exact(money(query.FreightAmount)),
      DeliveryId: query.DeliveryId || 0,
      BuyerId: query.BuyerId || 0,
      Flag: query.Flag || 0,
    };
    callReply('order.freight.get', fields, (reply) => {
      if (reply.Success) done(true, money(reply.Content as Amount));
      else done(false, refusalText(reply, ''));
    });
  },

  /** The buyer's invoice details, blank where none are stored; `IsInvoice` of the rates is asked for first. */
  initInvoiceInfo(storeId: number, rates: InvoiceRates, done: Done<InvoiceDefaults>): void {
    const fields = { StoreId: storeId || 0, FKFlag: dns.proprietor, Token: userToken() };
    callText('store.storerelate.isinvice', fields, (ok, may) => {
      if (!ok && isLost(may)) return done(false, may);
      const IsInvoice = ok && ['1', 'true'].includes(may.toLowerCase());
      FeeService.findDefaultInvo(storeId, { ...rates, IsInvoice }, done);
    });
  },

  findDefaultInvo(storeId: number, rates: InvoiceRates, done: Done<InvoiceDefaults>): void {
    const fields = { FKFlag: dns.proprietor, StoreId: storeId || 0, Token: userToken() };
    callList<InvoiceRow>('order.invoice.info', fields, (ok, rows) => {
      if (!ok && isLost(rows)) return done(false, rows);
      done(true, toDefaults((ok && rows?.[0]) || {}, rates));
    });
  },

  calInvRate: (of: Record<'ProductAmount' | 'CouponDiscount' | 'DeductionTotal' | 'NowInvoiceRate', Amount>): number =>
    exact(
      ((money(of.ProductAmount) - money(of.CouponDiscount) - money(of.DeductionTotal)) * money(of.NowInvoiceRate)) /
        100,
    ),

  savePTInvo: (info: InvoiceInfo): string =>
    invoice(1, {
      TaxpayerType: info.TaxpayerType,
      InvTitle: info.InvPTTitle,
      ...(Number(info.TaxpayerType) === 1 && { Code: info.InvoPTCode }),
      Content: info.InvoPTContent,
    }),

  saveZZInvo: (info: InvoiceInfo): string =>
    invoice(2, {
      Name: info.InvoZZName,
      Code: info.InvoZZCode,
      Address: info.InvoZZAddress,
      Tel: info.InvoZZTel,
      Bank: info.InvoZZBank,
      Account: info.InvoZZAccount,
      PostAddress: info.InvoZZPostAddress,
    }),

  /** Goods, freight and tax less all reductions; points count only while `useGrade` is set. */
  calPayables(of: {
    ProductAmount?: Amount;
    Freight?: Amount;
    Taxes?: Amount;
    DiscountAmount?: Amount;
    CouponDiscount?: Amount;
    PayDiscount?: Amount;
    OrderDiscountAmount?: Amount;
    DeductionTotal?: Amount;
    useGrade?: boolean | number;
  }): number {
    const less = [of.DiscountAmount, of.CouponDiscount, of.PayDiscount, of.OrderDiscountAmount];
    if (of.useGrade) less.push(of.DeductionTotal);
    const due = money(of.ProductAmount) + money(of.Freight) + money(of.Taxes);
    return exact(due - less.reduce<number>((sum, amount) => sum + money(amount), 0));
  },

  /** The money that a number of points takes off. */
  calDeductionTotal(points: number, done: Done<number>): void {
    const fields = { FKFlag: dns.proprietor, ProprietorId: dns.proprietorId, DeductionIntegral: points };
    callReply('order.trade.deductionintegral', fields, (reply) => {
      const worth = reply.Content as { Result?: number; DeductionTotal?: number; Error?: string } | null;
      if (reply.Success && Number(worth?.Result) === 1) done(true, money(worth?.DeductionTotal));
      else done(false, worth?.Error || refusalText(reply, ''));
    });
  },
};
