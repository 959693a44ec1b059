import { expect, test } from 'vitest';
import type { ItemModel } from '@/models/goods/itemModel';
import { SellerStatus } from '@/models/goods/productDetail';
import { DetailData } from './detailData';

test('a variant of a group buy without a ladder costs what the activity says, whatever was picked before', () => {
  const data = new DetailData({ discountType: 1, discountId: 3 }, () => {});
  data.activityPrice = 9;
  const pick = (goodsId: number, rulePrices: object[]) => {
    data.onSpecChange({ goodsId, rulePrices, pics: [], stock: 5 } as unknown as ItemModel);
    return data.model.showMinPrice;
  };
  expect([pick(1, [{ MinQuantity: 4, Price: 7 }]), pick(2, [])]).toEqual([7, 9]);
});

test('a variant that was picked shows its own stock and its own price in points', () => {
  const pick = (page: object, of: object, goods: object) => {
    const data = new DetailData(page, () => {});
    Object.assign(data.model, of);
    data.goodsArray = [{ goodsId: 1, pics: [], source: {}, ...goods } as unknown as ItemModel];
    data.selectGoodsId = 1;
    return data;
  };
  const group = pick({ discountType: 1, discountId: 3 }, { groupType: 2, stock: 68 }, { stock: 34 });
  group.onGoodsDataChange();
  expect(group.model.stock).toBe(34);

  const prices = { isDeduction: 1, minPrice: 118, maxPrice: 128, minDeductPrice: 15, maxDeductPrice: 20 };
  const pot = pick({}, prices, { salesPrice: 128, deductPrice: 20 });
  pot.setSelectGoodsById(1);
  expect(pot.model).toMatchObject({ showMinPrice: 128, showMaxPrice: 0, tipMinPrice: 20, tipMaxPrice: 0 });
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
