import type { Call, Operations } from '../call.ts';
import { staffOf } from '../orders/finding.ts';
import { REGIONS } from '../places/regions.ts';
import type { Row } from '../records.ts';
import { profile } from './profile.ts';
import { SITE, TAX_RATES } from './site.ts';

const wholesale: Row = {
  LogoForMobile: '/images/site.png',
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
  PTInvoiceRate: String(TAX_RATES[1]),
  ZZInvoiceRate: String(TAX_RATES[2]),
  FreightMode: '1',
  GoodsDisplayMode: '0',
  CODOrderAudit: 'False',
  OfflinePayOrderAudit: 'True',
  AddressAssignDepot: 'False',
  ProprietorWaterMark: '$1$2',
  TravellingBill: 'True',
  MinBalance: '100.00',
  InvalidMinutes: '60',
  IsOpenDeliveryTime: 'True',
  DeliveryDeadLine: '16:00',
  IsNecessityAddress: 'False',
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

/** What some scenarios set up in another way. */
const scenarioSettings: Record<string, Row> = {
  oneVariant: { GoodsDisplayMode: '1', AddressAssignDepot: 'True' },
  onePriceDigit: { PriceDigits: '1', QuantityDigits: '2' },
  threePriceDigits: { PriceDigits: '3' },
  noTopUp: { IsRecharge: 'False' },
};

const isPlatform = (call: Call) => call.state.scenario === 'platform';

export const operations: Operations = {
  'core.domain.getproprietordomain': (call) => {
    if (isPlatform(call) && call.text('Terminal') === 'pc') return [{ Proprietor: 0, ProprietorId: 0 }];
    return [{ ...pick(), FKWay: 2, FKFlag: SITE.Proprietor, FKId: SITE.ProprietorId, VirtualDir: SITE.code }];
  },
  'core.domain.getvirtualdir': () => SITE.code,
  'core.proprietor.wholesale.get': (call) =>
    call.text('GroupName') === 'Store'
      ? { ContactBottomTip: '', ContactButtonTip: '联系业务员' }
      : { ...wholesale, SiteName: profile(call).Name, ...scenarioSettings[call.state.scenario] },
  'core.proprietor.config.get': () => ({ OrderAudit: 1, AutoReceiveDays: 7 }),
  'core.role.config.get': (call) => {
    const key = call.text('ModuleKey').toLowerCase();
    if (key === 'website' && isPlatform(call)) return { IsOpenUniteAccount: 1, UniteAccountDomain: call.origin };
    return role[key] ?? {};
  },
  'core.function.authority': (call) => ({
    TakePhoto: 1,
    IsScanty: 1,
    Comment: 1,
    ContactsCredit: 1,
    GroupSell: 1,
    PreSell: 1,
    Special: 1,
    TravellingBill: 1,
    Distribution: call.state.scenario === 'distributionByRequest' ? 2 : 1,
  }),
  'core.region.get': () => REGIONS,
  'core.regiondetail.get': (call) => {
    const [, city, district] = call.list('QueryCode', '-');
    // The map calls a city 杭州, addresses 杭州市.
    const parent = REGIONS.find((row) => row.Name === city || row.Name === `${city}市`);
    const found = REGIONS.find((row) => row.Name === district && row.ParentId === parent?.CodeId);
    return found ? [{ AreaCode: found.CodeId }] : [];
  },
  'supplier.manager.authority': (call) => {
    const clerk = staffOf(call).manager.DutyType === 1;
    const granted = RIGHTS.split(' ').map((code) => [code, clerk && CHIEF_ONLY.test(code) ? 0 : 1]);
    return {
      operate: Object.fromEntries(granted),
      function: { Distribution: clerk ? 0 : 1, Toker: 1, DataMarket: 1, CustomTag: 1 },
    };
  },
};

/** What staff may do; some of it only the manager. */
const RIGHTS =
  'KH_LB_TJ KH_LB_XG KH_SH_M SP_S_F SP_S_M SZ_KD_DZ SZ_XX_JY XS_DD_CA XS_DD_DR XS_DD_FH XS_DD_FJ XS_DD_GJ XS_DD_PZ XS_DD_QX XS_DD_RZ XS_DD_SH XS_DD_SHC XS_DD_SK XS_DD_XG XS_DD_ZDH XS_DD_ZZ XS_TH_A XS_TH_FH XS_TH_SH XS_TH_TK XS_TH_XST YD_M_BF YD_M_BFTJ YD_M_CK YD_M_CX YD_M_DD YD_M_GX YD_M_HT YD_M_JB YD_M_JHB YD_M_KD YD_M_KH YD_M_LD YD_M_OV YD_M_SC YD_M_SH YD_M_SP YD_M_TC YD_M_TH YD_M_WL YD_M_XS YD_M_YJ';
const CHIEF_ONLY = /^(KH_SH_M|SZ_|XS_DD_(GJ|RZ|ZZ)|XS_TH_TK|YD_M_(GX|HT|JB|JHB))/;

function pick() {
  return { Proprietor: SITE.Proprietor, ProprietorId: SITE.ProprietorId };
}
