import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { num } from '@/core/utils/read';
import { type BarCodeProduct, toBarCodeMarks, toBarCodeModels } from '@/models/goods/barCode';
import type { ItemOptions } from '@/models/goods/item';
import { ProductService } from '@/services/goods/product';
import { AreaService } from '@/services/places/area';

/** The products of a bar code with all their goods, as a buyer sees them. One whose goods can't be had is left out. */
export function findByBarCode(
  barCode: string,
  buyerId: number,
  options: ItemOptions,
  done: Done<BarCodeProduct[]>,
): void {
  const loadGoods = ([product, ...others]: Data[], loaded: Data[]): void => {
    if (!product) {
      if (!loaded.length) return done(false, '商品信息获取失败！请稍后重试');
      return done(true, toBarCodeModels(loaded, barCode, options));
    }
    const wanted = { fkId: num(product.SupplierId), fkFlag: 2, productId: num(product.ProductId), userId: buyerId };
    ProductService.getGoodsByIds(wanted, (ok, detail) => {
      if (!ok || !detail) return loadGoods(others, loaded);
      const { Units: AuxiliaryUnits, Goods, Specifiction, Stock, StockText } = detail;
      const { MinSalesPrice, MinSalesIntegral, MaxSalesPrice, MaxSalesIntegral } = detail;
      const prices = { MinSalesPrice, MinSalesIntegral, MaxSalesPrice, MaxSalesIntegral };
      loadGoods(others, [...loaded, { ...product, AuxiliaryUnits, Goods, Specifiction, Stock, StockText, ...prices }]);
    });
  };

  const find = () =>
    ProductService.getProductsByBarCode({ buyerFlag: user.isStaff() ? 2 : 1, buyerId, barCode }, (ok, products) => {
      if (!ok) return done(false, products);
      if (!products.length) return done(false, '未找到与此条码匹配的商品！请核对后重试');
      const fkIds = products.map((product) => product.SupplierId).join(',');
      const productIds = products.map((product) => product.ProductId).join(',');
      ProductService.getMarketExtends({ fkIds, productIds, userId: buyerId }, (known, markets) =>
        loadGoods(known ? toBarCodeMarks(products, markets) : products, []),
      );
    });
  AreaService.whenKnown(buyerId, find);
}
