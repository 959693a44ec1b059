import { CustomerList } from '@/components/customers/customerList';
import type { MenuEntry } from '@/components/site/FuncSec';
import { wholesale } from '@/core/context/wholesale';
import type { IconName } from '@/kit/iconTable';
import { OrderGroup } from '@/models/orders/orderStates';
import { isClerk } from '@/services/identity';
import { type Desk, has, may } from './desk';

/** The entries that show: what nobody may open needs no place, nor does a section without any. */
const shown = (entries: MenuEntry[]): MenuEntry[] => entries.filter(({ show }) => show !== false);

export function orderMenu(desk: Desk, unpaid = '待支付'): MenuEntry[] {
  const { counts, figures } = desk;
  const isAudited = wholesale.auditsOrders();
  const orders = may(desk, 'YD_M_OV');
  const tab = (title: string, orderStatus: number, icon: IconName, dot = 0, show = true): MenuEntry => ({
    title,
    link: 'SupplierOrderList',
    linkParameter: { orderStatus },
    icon,
    dot,
    show: orders && show,
  });
  return shown([
    tab('待审核', OrderGroup.toAudit, 'icon_daishenhe', counts?.waitConfirmCount, isAudited),
    tab(unpaid, OrderGroup.unpaid, 'icon_daifukuan', counts?.notPayCount1),
    tab('待发货', OrderGroup.toShip, 'icon_daifahuo', counts?.sendCount),
    tab('待收货', OrderGroup.toReceive, 'icon_daishouhuo', counts?.receiptCount, !isAudited),
    tab('待入账', OrderGroup.toBook, 'icon_dairuzhang', counts?.accountedCount),
    {
      title: '退换货',
      link: 'SupplierRetreatList',
      icon: 'icon_tuihuan',
      dot: figures?.WaitRetreatCount,
      show: may(desk, 'YD_M_TH'),
    },
  ]);
}

/** Staff who bring in customers: the site pays for it, or only counts them. */
const reach = (desk: Desk): MenuEntry =>
  has(desk, 'Distribution')
    ? { title: '分销', link: 'DistributionMain', icon: 'icon_distribution' }
    : { title: '拓客', link: 'ShareToker', icon: 'icon_add_share', show: has(desk, 'Toker') };

/** Entries that the management centre and the business tab have in common. */
const work = (
  desk: Desk,
): Record<'sale' | 'delivery' | 'collect' | 'retreat' | 'stock' | 'goods' | 'deals', MenuEntry> => ({
  sale: {
    title: '开单',
    link: 'SupplierStoreList',
    linkParameter: { pageType: CustomerList.toOrder },
    icon: 'icon_retail',
    show: may(desk, 'YD_M_KD'),
  },
  delivery: {
    title: '送货',
    link: 'SupplierStoreList',
    linkParameter: { pageType: CustomerList.toDeliver },
    icon: 'icon_send',
    dot: desk.figures?.SendOrderCount,
    show: may(desk, 'YD_M_SH'),
  },
  collect: {
    title: '收款',
    link: 'SupplierStoreList',
    linkParameter: { pageType: CustomerList.toCollect },
    icon: 'icon_receivables',
    dot: desk.figures?.NoPayCount,
    show: may(desk, 'XS_DD_SK'),
  },
  retreat: {
    title: '退货',
    link: 'SupplierRetreatList',
    icon: 'icon_retreat',
    dot: desk.figures?.WaitRetreatCount,
    show: may(desk, 'YD_M_TH'),
  },
  stock: { title: '查库', link: 'SupplierStockScan', icon: 'icon_search', show: may(desk, 'YD_M_CK') },
  goods: { title: '商品', link: 'SupplierProductList', icon: 'icon_goods', show: may(desk, 'YD_M_SP') },
  deals: { title: '促销', link: 'PromotionList', icon: 'icon_promotion', show: may(desk, 'YD_M_CX') },
});

const mall = (desk: Desk): MenuEntry => ({
  title: '商城',
  link: 'SupplierMall',
  icon: 'icon_mall',
  show: may(desk, 'YD_M_SC'),
});

/** "便捷工作" of the management centre. */
export function workMenu(desk: Desk): MenuEntry[] {
  const { sale, delivery, collect, retreat, stock, goods, deals } = work(desk);
  return shown([
    {
      title: '客户',
      link: 'SupplierStoreList',
      linkParameter: { pageType: CustomerList.all },
      icon: 'icon_customer',
      show: may(desk, 'YD_M_KH'),
    },
    { title: '拜访', link: 'SupplierVisitMain', icon: 'icon_callon', show: may(desk, 'YD_M_BF') && isClerk() },
    deals,
    reach(desk),
    goods,
    stock,
    mall(desk),
    { title: '对账', link: 'SupplierDealingMain', icon: 'icon_dealing', show: may(desk, 'YD_M_WL') },
    sale,
    delivery,
    collect,
    retreat,
  ]);
}

/** "业务" of the business tab. */
export function businessMenu(desk: Desk): MenuEntry[] {
  const { sale, delivery, collect, retreat, stock, goods, deals } = work(desk);
  const orders: MenuEntry = {
    title: '订单',
    link: 'SupplierOrderList',
    icon: 'icon_daishenhe',
    show: may(desk, 'YD_M_OV'),
  };
  return shown([sale, delivery, collect, retreat, stock, goods, orders, deals]);
}

/** The lists behind the catalogue: gifts, and what goes in and out of the depots. */
export function depotMenu(desk: Desk): MenuEntry[] {
  if (!may(desk, 'YD_M_SP')) return [];
  const show = may(desk, 'SP_S_M');
  return shown([
    { title: '赠品列表', link: 'SupplierGiftList', icon: 'gift-line', show },
    { title: '商品类型', link: 'SupplierGiftTypeList', icon: 'tag-line', show },
    { title: '入库单列表', link: 'SupplierStorageList', icon: 'download-2-line' },
    { title: '出库单列表', link: 'SupplierOutboundList', icon: 'upload-2-line' },
    { title: '采购入库单列表', link: 'SupplierPurchaseList', icon: 'shopping-cart-2-line' },
    { title: '回收单列表', link: 'SupplierRecycleList', icon: 'recycle-line' },
  ]);
}

/** What is drawn from the site's figures: each needs the function and a right. */
function analysis(desk: Desk) {
  const holds = (code: string) => has(desk, 'DataMarket') && may(desk, code);
  return {
    warnings: { title: '客情预警', link: 'SupplierDasWarn', icon: 'icon_warn', show: holds('YD_M_YJ') },
    radar: { title: '老板雷达', link: 'SupplierDasRadar', icon: 'icon_radar', show: holds('YD_M_LD') },
    recruit: { title: '新客到店', link: 'SupplierDasRecruit', icon: 'icon_recruit', show: holds('YD_M_DD') },
    returning: { title: '熟客回头', link: 'SupplierDasVisit', icon: 'icon_visit', show: holds('YD_M_HT') },
    relations: { title: '客情关系', link: 'SupplierRelationship', icon: 'icon_relationship', show: holds('YD_M_GX') },
    purchases: { title: '客户进货榜', link: 'SupplierPurchase', icon: 'icon_champion', show: holds('YD_M_JHB') },
    gold: { title: '金榜题名', link: 'SupplierGoldList', icon: 'icon_flag', show: holds('YD_M_JB') },
    visits: { title: '拜访统计', link: 'SupplierSignBook', icon: 'icon_callon', show: holds('YD_M_BFTJ') },
    map: { title: '业务员地图', link: 'SupplierClerkMap', icon: 'map-line', show: holds('YD_M_GX') },
    sales: {
      title: '销售业绩',
      link: isClerk() ? 'AchievementSale' : 'SupplierClerkList',
      icon: 'icon_rank',
      show: holds('YD_M_XS'),
    },
    royalties: {
      title: '业绩提成',
      link: isClerk() ? 'AchievementRoyalty' : 'SupplierClerkCommissions',
      icon: 'icon_trend',
      show: holds('YD_M_TC'),
    },
  } satisfies Record<string, MenuEntry>;
}

/** "经营分析" of the management centre. */
export function analysisMenu(desk: Desk): MenuEntry[] {
  const { warnings, radar, recruit, returning, relations, purchases, gold, visits, sales, royalties } = analysis(desk);
  return shown([warnings, radar, recruit, returning, relations, purchases, gold, visits, sales, royalties]);
}

/** "经营" of the business tab. */
export function serviceMenu(desk: Desk): MenuEntry[] {
  const { radar, visits, map } = analysis(desk);
  return shown([mall(desk), radar, visits, map]);
}

/** "业绩" of the business tab. */
export function performanceMenu(desk: Desk): MenuEntry[] {
  const { sales, gold, royalties } = analysis(desk);
  return shown([sales, gold, royalties]);
}

/** "客户" of the customer tab. */
export function customerMenu(desk: Desk): MenuEntry[] {
  const { warnings, recruit, returning, relations, purchases } = analysis(desk);
  const customers = may(desk, 'YD_M_KH');
  const list = { link: 'SupplierStoreList', linkParameter: { pageType: CustomerList.all }, show: customers } as const;
  return shown([
    { title: '客户列表', icon: 'icon_customer', ...list },
    { title: '待跟进客户', icon: 'user-follow-2-line', ...list },
    { title: '拜访', link: 'SupplierVisitMain', icon: 'icon_callon', show: may(desk, 'YD_M_BF') && isClerk() },
    reach(desk),
    relations,
    purchases,
    { title: '客户往来账', link: 'SupplierDealingMain', icon: 'icon_dealing', show: may(desk, 'YD_M_WL') },
    { title: '客户分布', link: 'SupplierStoreMap', icon: 'map-pin-line', show: customers },
    { title: '邀请注册', link: 'SupplierStoreInvitation', icon: 'qrcode-line', show: customers },
    { title: '拜访路线', link: 'SupplierVisitRoute', icon: 'route-line', show: customers },
    warnings,
    recruit,
    returning,
  ]);
}
