import type { MenuEntry } from '@/components/site/FuncSec';
import { dns } from '@/core/context/site';
import { isOn } from '@/core/utils/read';
import type { IconName } from '@/kit/iconTable';
import { OrderGroup } from '@/models/orders/orderStates';
import type { OrderCounts } from '@/services/orders/order';

/** Switches of the account's functions by name; 1: on. */
type Functions = Record<string, number>;

export type Counts = OrderCounts & { retreats: number };

export const orderMenu = (counts: Counts | undefined, hasComments: boolean): MenuEntry[] => {
  const tab = (title: string, orderStatus: number, icon: IconName, dot?: number, show?: boolean): MenuEntry => ({
    title,
    link: 'OrderList',
    linkParameter: { orderStatus },
    icon,
    dot,
    show,
  });
  return [
    tab('待支付', OrderGroup.unpaid, 'icon_daifukuan', counts?.NotPayCount1),
    tab('待发货', OrderGroup.toShip, 'icon_daifahuo', counts?.SendCount),
    tab('待收货', OrderGroup.toReceive, 'icon_daishouhuo', counts?.ReceiptCount),
    tab('待评价', OrderGroup.toComment, 'icon_daipingjia', counts?.WaitCommentCount, hasComments),
    tab('已完成', OrderGroup.done, 'icon_yiwancheng', counts?.completeCount, !hasComments),
    { title: '退换货', link: 'RetreatList', icon: 'icon_tuihuan', dot: counts?.retreats },
  ];
};

export function wholesaleMenu(functions: Functions, storeId: number): MenuEntry[] {
  const distribution = Number(functions.Distribution) || 0;
  return [
    { title: '我的积分', link: 'Integral', icon: 'icon_grade' },
    { title: '我的优惠券', link: 'Coupon', icon: 'icon_coupon' },
    { title: '我的预存款', link: 'Recharge', icon: 'icon_money' },
    { title: '我的授信', link: 'Credit', icon: 'icon_credit', show: isOn(functions.ContactsCredit) },
    { title: '我的拼团', link: 'Group', icon: 'icon_group', show: isOn(functions.GroupSell) },
    { title: '我的预售', link: 'Presale', icon: 'icon_presale', show: isOn(functions.PreSell) },
    { title: '欠款订单', link: 'Arrears', icon: 'icon_arrears' },
    { title: '促销活动', link: 'Promotions', icon: 'icon_promotion' },
    { title: '缺货登记', link: 'ScantyGoods', icon: 'icon_shortage', show: isOn(functions.IsScanty) },
    { title: '我的评价', link: 'CommentList', icon: 'icon_comment', show: isOn(functions.Comment) },
    {
      title: '分销',
      // Above 1: the store has still to apply.
      link: distribution === 1 ? 'DistributionMain' : 'DistributionApply',
      icon: 'icon_distribution',
      show: distribution > 0,
    },
    {
      title: '对账',
      link: 'StoreDealingMain',
      linkParameter: { storeId },
      icon: 'icon_dealing',
      show: isOn(functions.TravellingBill),
    },
  ];
}

export function activityMenu(functions: Functions): MenuEntry[] {
  const { fkWay } = dns;
  const markets = (groupType: number) => ({ link: 'MarketList', linkParameter: { groupType, fkWay } }) as const;
  return [
    { title: '领券', link: 'CouponList', icon: 'coupon-fill', tone: 'accent' },
    { title: '特价', link: 'PanicBuy', icon: 'sale-fill', tone: 'warning', show: isOn(functions.Special) },
    { title: '预售', ...markets(2), icon: 'calendar-time-add-fill', tone: 'link', show: isOn(functions.PreSell) },
    { title: '拼团', ...markets(1), icon: 'group-3-fill', tone: 'success', show: isOn(functions.GroupSell) },
  ];
}
