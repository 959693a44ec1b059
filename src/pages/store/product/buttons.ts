import { ItemDiscount } from '@/models/goods/prices';
import { SellerStatus } from '@/models/goods/productDetail';
import type { DetailData } from './detailData';

export type Deed = 'login' | 'joinBuy' | 'onceBuy' | 'goGroupBuy' | 'goProductBuy';

/** A button of the bottom bar; without a deed it only says something. */
export interface BarButton {
  title: string;
  type: 'primary' | 'secondary' | 'gray';
  deed?: Deed;
}

const LOGIN: BarButton = { title: '登录购买', type: 'primary', deed: 'login' };
const NO_RIGHT: BarButton = { title: '无购买权限', type: 'gray' };

type Offer = Pick<DetailData, 'pageType' | 'groupStatus' | 'limitOrderCount'> & {
  model: Pick<DetailData['model'], 'allowBuy' | 'groupLimitOrders' | 'sellerStatus'>;
};

/** What the buyer may do with the product. */
export function buttonsOf(offer: Offer, isLogin: boolean, cartName: string): BarButton[] {
  const { pageType, groupStatus, limitOrderCount, model } = offer;
  const { groupLimitOrders, sellerStatus } = model;
  const isFull = groupLimitOrders > 0 && limitOrderCount >= groupLimitOrders;
  const take = (title: string): BarButton => {
    if (isFull) return { title: '已达购买上限', type: 'gray' };
    return { title: groupStatus === 1 ? '即将开始' : title, type: 'primary', deed: 'goGroupBuy' };
  };

  if (pageType === ItemDiscount.GroupBuy) {
    const alone: BarButton = { title: '单独购买', type: 'secondary', deed: 'goProductBuy' };
    const first = isLogin ? alone : LOGIN;
    if (model.allowBuy) return [first, take('一键拼团')];
    return isLogin ? [first, NO_RIGHT] : [first];
  }
  if (!isLogin) return [LOGIN];
  if (pageType === ItemDiscount.Presale) {
    if (!model.allowBuy) return [NO_RIGHT];
    if (groupStatus === -1) return [{ title: '已经结束', type: 'primary' }];
    return groupStatus > 0 ? [take('立即购买')] : [];
  }
  if (sellerStatus === SellerStatus.Unknown) return [];
  if (sellerStatus === SellerStatus.NoPower) return [NO_RIGHT];
  const [join, buy] = [`加入${cartName}`, '立即购买'];
  if (sellerStatus !== SellerStatus.Buyable) {
    return [
      { title: join, type: 'gray' },
      { title: buy, type: 'gray' },
    ];
  }
  return [
    { title: join, type: 'secondary', deed: 'joinBuy' },
    { title: buy, type: 'primary', deed: 'onceBuy' },
  ];
}
