import { memo, useEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { FollowCart } from '@/components/goods/FollowCart';
import { Goods } from '@/components/goods/Goods';
import { listBuying } from '@/components/goods/listBuying';
import { openProduct } from '@/components/goods/openProduct';
import { user } from '@/core/context/account';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { ProductService } from '@/services/goods/product';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';

interface RecommendedProductsProps {
  productId: number;
  priceDigits?: number;
  quantityDigits?: number;
  /** Goods out of stock may be asked for, or bought all the same. */
  isScanty?: boolean;
  enableZeroStockBuy?: boolean;
  showProductSells?: boolean;
}

/** Products like the one on show, to be bought in place. */
export const RecommendedProducts = memo(function RecommendedProducts(props: RecommendedProductsProps) {
  const { productId, priceDigits = 2, quantityDigits = 0, isScanty, showProductSells } = props;
  const { width } = useWindowDimensions();
  const [products, setProducts] = useState<ItemModel[]>([]);
  const redraw = useRedraw();
  const latest = useRef(props);
  latest.current = props;
  const [buying] = useState(() =>
    listBuying({
      type: 'category',
      changed: redraw,
      buyer: () => ({ ...latest.current, buyerId: user.fkId, buyerMobile: user.role.Tel, isCanBuy: false }),
    }),
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: other settings choose no other products
  useEffect(() => {
    let here = true;
    if (productId > 0) {
      ProductService.getProductsByRandom({ productId, fkId: user.fkId }, (ok, rows) => {
        if (!ok || !here) return;
        const items = toItemModels('sold', rows, { priceDigits, isDesc: true });
        setProducts(items);
        loadItemMarkets(items, { userId: user.fkId, quantityDigits }, () => here && redraw());
      });
    }
    return () => {
      here = false;
    };
  }, [productId]);

  if (!products.length) return null;
  return (
    <View style={styles.strip}>
      <FollowCart rows={() => products} changed={redraw} />
      <Label type="gray" size="sm" role="heading" style={styles.title} text="相关商品" />
      <View style={styles.cards}>
        {products.map((item) => (
          <Goods
            key={item.gKey}
            {...item}
            {...buying.handlers(item)}
            type="guess"
            show="view"
            viewWidth={width - theme.cardGap}
            enableZero
            enableMark
            showParabolic={false}
            isScanty={isScanty}
            showProductSells={showProductSells}
            priceDigits={priceDigits}
            quantityDigits={quantityDigits}
            onItemClick={() => openProduct(item)}
          />
        ))}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  strip: { marginTop: theme.cardGap },
  title: { paddingHorizontal: theme.cardPadding, paddingVertical: 6 },
  cards: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: theme.cardGap / 2 },
});
