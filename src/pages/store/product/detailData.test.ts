import { expect, test } from 'vitest';
import type { ItemModel } from '@/models/goods/itemModel';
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
