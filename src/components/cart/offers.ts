import { askFirst } from '@/services/refusals';

/** An order names the promotions of its goods: where nobody has told them, it costs more, and the user decides. */
export function askWithoutOffers(isOnTop: () => boolean, goOn: () => void, left: () => void): void {
  // Whoever has left the cart meanwhile orders nothing.
  if (!isOnTop()) return left();
  const question = '订单可能没有促销优惠，是否继续结算？';
  askFirst('促销信息获取失败', question, goOn, left, ['继续结算', '取消']);
}
