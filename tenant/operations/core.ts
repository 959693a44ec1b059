import type { Operations } from '../call.ts';
import { REGIONS } from '../seed/regions.ts';
import { type Row, SITE } from '../state.ts';

const wholesale: Row = {
  SiteName: SITE.name,
  LogoForMobile: '/images/department-store.png',
  CartName: '购物车',
  Currency: '¥',
  PriceDigits: '2',
  QuantityDigits: '0',
  EnableZeroStockBuy: 'False',
  IsScanty: 'True',
  IsRecharge: 'True',
  IsStoreAffirmOrder: 'True',
  OpenComment: 'True',
  ShowRetailPrice: 'True',
  ShowProductSells: 'True',
  PTInvoiceRate: '6',
  ZZInvoiceRate: '13',
  FreightMode: '1',
  GoodsDisplayMode: '0',
  CODOrderAudit: 'False',
  OfflinePayOrderAudit: 'True',
  AddressAssignDepot: 'False',
  ProprietorWaterMark: SITE.name,
  TravellingBill: 'True',
  MinBalance: '100.00',
  InvalidMinutes: '60',
  IsOpenDeliveryTime: 'True',
  DeliveryDeadLine: '16:00',
  IsNecessityAddress: 'True',
  IsEnableSelfPickup: 'True',
  NoLoginShowPrice: '1',
  PickingFromCart: 'False',
  CloseBuyerCancel: 'False',
  IsEnableLogisticsExp: 'True',
  MIntroDefaultTab: '0',
  FieldDisplayName: '建议零售价,商品编号,商品销量',
  MClassDisplayField: 'PromotLadder|BuyLimit|PackageSpec|Price',
  MIntroDisplayField: 'Price|ProductCode|BarCode|BuyLimit|PackageSpec',
  IsStoreManagerAccount: '1',
  IsGoodsTrading: '0',
  CommentInfoPageSize: '10',
};

/** Settings of a role by module key. */
const role: Record<string, Row> = {
  mall: { ShowStock: 1, ShowSells: 1 },
  website: { IsOpenUniteAccount: 0, UniteAccountDomain: '' },
  storesetting: { EnableJoin: 1, WXRegisterAndLogin: 1, JoinAudit: 0, ForbidDeliveryEdit: 0 },
  suppliersetting: { EnableJoin: 0, JoinAudit: 1 },
};

export const operations: Operations = {
  'core.domain.getproprietordomain': () => [
    { ...pick(), FKWay: 2, FKFlag: SITE.Proprietor, FKId: SITE.ProprietorId, VirtualDir: SITE.code },
  ],
  'core.domain.getvirtualdir': () => SITE.code,
  'core.proprietor.wholesale.get': (call) =>
    call.text('GroupName') === 'Store' ? { ContactBottomTip: '', ContactButtonTip: '联系业务员' } : wholesale,
  'core.proprietor.config.get': () => ({ OrderAudit: 1, AutoReceiveDays: 7 }),
  'core.role.config.get': (call) => role[call.text('ModuleKey').toLowerCase()] ?? {},
  'core.function.authority': () => ({
    TakePhoto: 1,
    IsScanty: 1,
    Comment: 1,
    ContactsCredit: 1,
    GroupSell: 1,
    PreSell: 1,
    Special: 1,
    TravellingBill: 1,
    Distribution: 1,
  }),
  'core.region.get': () => REGIONS,
};

function pick() {
  return { Proprietor: SITE.Proprietor, ProprietorId: SITE.ProprietorId };
}
