import { expect, test } from 'vitest';
import { user } from '@/core/context/account';
import { toItemModels } from './item';
import { SellerStatus, sellerStatus, toGroupProductModel, toProductModel } from './productDetail';
import { bindAreaStock, bindInstantInfo, bindPanicBuyGoods } from './productDetailGoods';
import { bindPanicBuy, parsePriceRules } from './productDetailPrices';
import { bindMarkets } from './productDetailRelates';

const STEPS = [
  { MinQuantity: 10, MaxQuantity: 49, Price: 9 },
  { MinQuantity: 50, Price: 8 },
];

test.each([
  [STEPS, 0, { price: 9, nextQuantity: 10, nextPrice: 9 }],
  [STEPS, 30, { price: 9, nextQuantity: 20, nextPrice: 8 }],
  [STEPS, 60, { price: 8, nextQuantity: 0, nextPrice: 0 }],
  [[], 3, { price: 0, nextQuantity: 0, targetQuantity: 1 }],
])('a group buy on the ladder %j with %i joined', (rules, joined, expected) => {
  expect(parsePriceRules(rules, joined, 0)).toMatchObject(expected);
});

const product = (fields = {}) => ({
  Product: { ProductId: 7, SupplierId: 8, Unit: '瓶', DefaultUnit: '箱', Shelved: 1, Price: 4, ...fields },
});

test.each([
  [{ SaleMode: 1 }, [0, 0, 100, 100], { showMinPrice: -1, showMinIntegral: 100, showMaxIntegral: 0 }],
  [{ SaleMode: 2 }, [9, 9, 30, 40], { showMinPrice: 9, showMaxPrice: 9, showMinIntegral: 30, showMaxIntegral: 40 }],
  [{ IsDeduction: 1, DeductRate: 0.01 }, [10, 10, 200, 200], { showMinPrice: 10, showMaxPrice: 0, tipMinPrice: 2 }],
  [{}, [10, 12, 5, 5], { showMinPrice: 10, showMaxPrice: 12, showMinIntegral: 0, showUnit: '箱' }],
])('the price of a product sold by %j', (fields, [MinSalesPrice, MaxSalesPrice, ...points], expected) => {
  const model = toProductModel(0, product(fields));
  const [MinSalesIntegral, MaxSalesIntegral] = points;
  bindInstantInfo(0, model, { BuyPower: 1, MinSalesPrice, MaxSalesPrice, MinSalesIntegral, MaxSalesIntegral });
  expect(model).toMatchObject(expected);
});

test('the stock of the moment decides whether a product can be bought', () => {
  const model = toProductModel(0, product({ Stock: 50 }));
  bindInstantInfo(0, model, { BuyPower: 1, Stock: 0 });
  expect(model.sellerStatus).toBe(SellerStatus.OutOfStock);
  expect(sellerStatus({ purchasePower: 0, shelved: 0, status: 0 }, true)).toBe(SellerStatus.NoPower);
  expect(sellerStatus({ purchasePower: 1, shelved: 0, status: 0 }, true)).toBe(SellerStatus.NotOnSale);
});

test.each([
  ['3,5', 5, true],
  ['3,15', 5, false],
])('levels %s admit a store of level %i: %s', (LevelIds, level, allowBuy) => {
  user.levelId = level;
  expect(toGroupProductModel(1, { GroupProduct: [{ pid: 7, LevelIds }] }, 0).allowBuy).toBe(allowBuy);
});

const goods = (...rows: object[]) =>
  toItemModels(
    'goods',
    rows.map((row) => ({ Unit: '瓶', SalesPrice: 3, AuxRate: 1, ...row })),
  );

test.each([
  [{ Quantity: 100, BuyQuantity: 40, Stock: 50, MinQuantity: 2, MaxQuantity: 10 }, [50, '限购2-10瓶', 10]],
  [{ Quantity: 10, BuyQuantity: 8, Stock: 100, MinQuantity: 5 }, [2, '2瓶', 2]],
])('what is left of a special price: %j', (offer, expected) => {
  const [item, other] = goods({ GoodsId: 1, AuxRate: 12 }, { GoodsId: 2 });
  bindPanicBuyGoods([item, other], [{ GoodsId: 1, Price: 2, ...offer }], 4, 0);
  expect([item.stock, item.stockText, item.buyUpperLimit]).toEqual(expected);
  expect(item).toMatchObject({ salesPrice: 24, discountType: 3, discountId: 4 });
  bindMarkets(
    [item, other],
    [
      { id: 1, name: '', mark: '满减', fkFlag: 2, fkId: 8, goodsIds: '1,2' },
      { id: 2, name: '', mark: '打折', fkFlag: 2, fkId: 8, goodsIds: '2' },
    ],
  );
  expect([item.discountMark, other.discountMark]).toEqual(['特价', '打折']);
});

test('a special price is told in the unit of the ordinary one, which it strikes', () => {
  const model = toProductModel(3, product());
  bindInstantInfo(3, model, { MinSalesPrice: 58.5, MaxSalesPrice: 58.5 });
  bindPanicBuy(model, [{ Price: 3.5, UnitPrices: { 15: [{ Price: 52.5 }] } }, { Price: 3 }], 15);
  expect(model).toMatchObject({ showMinPrice: 45, showMaxPrice: 52.5, tipMinPrice: 58.5, tipDisabled: true });
});

test('another area brings back the stock that the first one lacked', () => {
  const model = toProductModel(0, product());
  const [item] = goods({ GoodsId: 1, Stock: 80 });
  const limits = [5, 0, 60].map((Stock) => {
    bindAreaStock(model, [item], [{ GoodsId: 1, Stock }]);
    return [item.stock, item.buyUpperLimit, model.sellerStatus];
  });
  expect(limits).toEqual([
    [5, 5, SellerStatus.Buyable],
    [0, 0, SellerStatus.OutOfStock],
    [60, 60, SellerStatus.Buyable],
  ]);
});
