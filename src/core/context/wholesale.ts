import type { Data } from '../answer';

/** The tenant's main settings, normalised, with the defaults that hold until they are loaded. */
export const coreDefaults = {
  EnableZeroStockBuy: false,
  IsRecharge: true,
  IsScanty: true,
  IsStoreAffirmOrder: false,
  OpenComment: false,
  PriceDigits: 2,
  QuantityDigits: 0,
  ShowRetailPrice: false,
  CartName: '购物车',
  SiteName: '',
  SiteLogo: '',
  PTInvoiceRate: undefined as number | undefined,
  ZZInvoiceRate: undefined as number | undefined,
  FreightMode: 1,
  ShowProductSells: false,
  GoodsDisplayMode: 0,
  CODOrderAudit: false,
  OfflinePayOrderAudit: false,
  AddressAssignDepot: false,
  ProprietorWaterMark: '',
  TravellingBill: false,
  MinBalance: 0,
  InvalidMinutes: 0 as unknown,
  IsOpenDeliveryTime: false,
  DeliveryDeadLine: '' as unknown,
  IsNecessityAddress: false,
  IsEnableSelfPickup: false,
  Currency: '¥',
  NoLoginShowPrice: 0,
  IsPickingFromCart: false,
  CloseBuyerCancel: false,
  IsEnableLogisticsExp: false,
  MIntroDefaultTab: 0,
  FieldDisplayName: '',
  MClassDisplayField: '',
  MIntroDisplayField: '',
  IsStoreManagerAccount: 0 as unknown,
  IsGoodsTrading: false,
};

export type CoreConfig = typeof coreDefaults;

/** What a staff member may see (`function`) and do (`operate`, by permission code). */
export interface AuthorityConfig {
  function?: Record<string, number>;
  operate?: Record<string, number>;
}

/** The tenant's settings: typed main settings, the other groups as the server sends them. */
export const wholesale = {
  coreConfig: { ...coreDefaults } as CoreConfig,
  mallConfig: {} as Data,
  orderConfig: {} as Data,
  siteConfig: {} as Data,
  storeConfig: {} as Data,
  supplierConfig: {} as Data,
  functionConfig: {} as Record<string, number>,
  authorityConfig: {} as AuthorityConfig,

  /** The tenant's own name for one of three fields. It sets nothing. */
  setFieldDisplayName(name: string): string {
    const at = ['建议零售价', '商品编号', '商品销量'].indexOf(name);
    return (at >= 0 && wholesale.coreConfig.FieldDisplayName.split(',')[at]) || name;
  },
  showClassDisplayField: (field: string): boolean => wholesale.coreConfig.MClassDisplayField.split('|').includes(field),
  showDetailDisplayField: (field: string): boolean =>
    wholesale.coreConfig.MIntroDisplayField.split('|').includes(field),

  /** Whether orders that are paid on delivery or offline wait for an examination. */
  auditsOrders(config?: CoreConfig): boolean {
    const { CODOrderAudit, OfflinePayOrderAudit } = config ?? wholesale.coreConfig;
    return CODOrderAudit || OfflinePayOrderAudit;
  },

  /** Whether the staff member may do what this permission code stands for. */
  canOperate: (code: string): boolean => Number(wholesale.authorityConfig.operate?.[code]) === 1,
};
