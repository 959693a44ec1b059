import { expect, test } from 'vitest';
import type { ItemModel } from '@/models/goods/itemModel';
import { SellerStatus } from '@/models/goods/productDetail';
import { DetailData } from './detailData';

test('a sort of a group buy without a ladder costs what the activity says, whatever was picked before', () => {
  const data = new DetailData({ discountType: 1, discountId: 3 }, () => {});
  data.activityPrice = 9;
  const pick = (goodsId: number, rulePrices: object[]) => {
    data.onSpecChange({ goodsId, rulePrices, pics: [], stock: 5 } as unknown as ItemModel);
    return data.model.showMinPrice;
  };
  expect([pick(1, [{ MinQuantity: 4, Price: 7 }]), pick(2, [])]).toEqual([7, 9]);
});

test('less of a special price than one must take is out of stock', () => {
  const data = new DetailData({}, () => {});
  Object.assign(data.model, { shelved: 1, status: 1, stock: 90 });
  const offer = (stock: number) => {
    const goods = { goodsId: 1, discountType: 3, discountId: 3, buyLowerLimit: 5, stock, pics: [], source: {} };
    data.goodsArray = [goods as unknown as ItemModel];
    data.setSelectGoodsById(1);
    return data.model.sellerStatus;
  };
  expect([offer(5), offer(2)]).toEqual([SellerStatus.Buyable, SellerStatus.OutOfStock]);
});
