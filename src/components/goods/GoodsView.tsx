import { useLayoutEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Done } from '@/core/answer';
import type { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { mayBeDone } from '@/core/flow/lookFirst';
import { sendOnce, writeAction } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { addUp, formatFloat } from '@/core/utils/numbers';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Pager } from '@/kit/bars/Pager';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Toast } from '@/kit/overlays/Toast';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import type { BarCodeProduct } from '@/models/goods/barCode';
import { getSelectGoodsId } from '@/models/goods/goods';
import { type ItemModel, type MarketEntry, MarketType } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import type { SpecGroup } from '@/models/goods/specs';
import { marketLines } from '@/models/marketing/marketLines';
import { ScrollView } from '@/platform/scroll';
import { buyable } from '@/services/cart/chosenGoods';
import { handOver } from '@/services/cart/listCart';
import { type JoinResult, onceBuy } from '@/services/cart/quickBuy';
import { ProductService } from '@/services/goods/product';
import { Goods } from './Goods';
import { isLowestPrice } from './rules';
import { openScanty } from './ScantyView';
import { SpecTable } from './SpecTable';

export interface GoodsViewProps {
  /** One product, or those that a bar code has found. */
  type?: 'normal' | 'barcode';
  /** Staff fill a customer's picking cart. */
  worker?: Flag;
  /** For whom the goods are bought. */
  buyerId?: number;
  /** Puts them into the cart. */
  putIn?: typeof ProductService.joinBuy;
  goodsKey?: string;
  product?: Partial<ItemModel>;
  /** The goods of the product, or of the first page; quantities are written into them. */
  goodsModels?: ItemModel[];
  specifications?: SpecGroup[];
  barSource?: BarCodeProduct[];
  isShowBottom?: Flag;
  /** Offers to buy without the cart. */
  isCanBuy?: Flag;
  priceDigits?: number;
  quantityDigits?: number;
  onCloseBack?: () => void;
}

/** A product in the panel. */
interface Page {
  product: Partial<ItemModel> & Partial<Pick<BarCodeProduct, 'limitText'>>;
  goods: ItemModel[];
  groups: SpecGroup[];
  markets: MarketEntry[];
  goodsId: number;
}

function pagesOf(props: GoodsViewProps): Page[] {
  if (props.type === 'barcode') {
    return (props.barSource ?? []).map(({ market, goods, specifications, selectGoodsId, ...product }) => ({
      product: { ...product, goodsKey: 'barCode', pKey: `${product.fkFlag}_${product.fkId}_${product.productId}` },
      goods,
      groups: specifications as unknown as SpecGroup[],
      markets: market.markets ?? [],
      goodsId: selectGoodsId,
    }));
  }
  const { product = {}, goodsModels: goods = [], specifications: groups = [] } = props;
  const goodsId = groups.length ? getSelectGoodsId(groups) : (goods[0]?.goodsId ?? 0);
  return [{ product, goods, groups, markets: product.market ?? [], goodsId }];
}

/** The price of the chosen goods, or the range over all. */
function priceRange({ product, goods, goodsId }: Page) {
  const chosen = goods.find((each) => each.goodsId === goodsId);
  if (chosen) {
    return {
      imageSource: chosen.defaultPic ? chosen.imageSource : product.imageSource,
      showMinPrice: chosen.salesPrice,
      showMinIntegral: chosen.salesIntegral,
      showMinDeductPrice: chosen.deductPrice,
      showUnit: chosen.auxUnit || chosen.unit,
      isFrom: isLowestPrice(chosen, chosen.cartCount),
    };
  }
  return {
    showMinPrice: product.minPrice || product.salesPrice,
    showMinIntegral: product.minIntegral || product.salesIntegral,
    showMinDeductPrice: product.minDeductPrice || product.deductPrice,
    showMaxPrice: product.maxPrice,
    showMaxIntegral: product.maxIntegral,
    showMaxDeductPrice: product.maxDeductPrice,
    showUnit: product.auxUnit || product.defaultUnit || product.unit,
  };
}

/** Buys a product without its own page. It stands in a sheet from the bottom: see `openGoodsView`. */
export function GoodsView(props: GoodsViewProps) {
  const { buyerId = 0, putIn = ProductService.joinBuy, onCloseBack = () => {} } = props;
  const worker = isOn(props.worker);
  const isScan = props.type === 'barcode';
  const [pages, setPages] = useState(() => pagesOf(props));
  const [at, setAt] = useState(0);
  const [site, setSite] = useState<typeof wholesale.coreConfig>();
  const redraw = useRedraw();
  const [adding] = useState(() => writeAction(redraw));
  const { height } = useWindowDimensions();
  useLayoutEffect(() => Setting.Wholesale.loadConfig(setSite), []);

  const { goodsModels, barSource, specifications } = props;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other goods begin anew, other callbacks don't
  useLayoutEffect(() => setPages(pagesOf(props)), [goodsModels, barSource, specifications]);

  const { priceDigits, quantityDigits, goodsDisplayMode, cartName } = {
    priceDigits: site?.PriceDigits ?? props.priceDigits ?? 2,
    quantityDigits: site?.QuantityDigits ?? props.quantityDigits ?? 0,
    goodsDisplayMode: site?.GoodsDisplayMode ?? 0,
    cartName: site?.CartName || '购物车',
  };
  const isSingle = goodsDisplayMode === 1;
  const page = pages[at] as Page | undefined;
  const options = { goodsDisplayMode, quantityDigits, selectGoodsId: page?.goodsId };

  const collect = ({ goods, goodsId }: Page) => {
    if (isSingle && !goodsId) return Toast.message('请先选择购买商品规格！');
    const goodsList = isSingle ? goods.filter((each) => each.goodsId === goodsId) : goods;
    if (addUp(goodsList, (each) => each.cartCount) <= 0) return Toast.message('请确定需要购买的货品数量！');
    handOver(goodsList);
    onCloseBack();
  };

  const join = () => {
    if (!page) return;
    if (worker && !isScan) return collect(page);
    const { product, goods } = page;
    sendOnce(
      adding,
      (done: Done<JoinResult | null>) => putIn(goods, { ...options, userId: buyerId }, mayBeDone(done)),
      {
        success: `恭喜您，加入${cartName}成功！`,
        over: (ok, answer) => {
          if (!ok) return;
          const row = answer?.Products?.find(({ ProductId }) => ProductId === product.productId);
          const quantity = row ? row.Quantity || 0 : product.cartCount;
          pushCommander('refresh_product_number', { type: 'goods', key: product.pKey, quantity });
          if (!worker) GlobalContext.refreshCartCount(buyerId);
          onCloseBack();
        },
      },
    );
  };

  const marketLine = (market: MarketEntry, { productId = 0, sellerId = 0 }: Page['product']) => {
    const isGift = market.type === MarketType.gift;
    const follows = !worker && !isGift && market.type !== MarketType.special;
    const follow = () => {
      onCloseBack();
      const { id: discountId, type: discountType } = market;
      const isActivity = discountType === ItemDiscount.GroupBuy || discountType === ItemDiscount.Presale;
      if (isActivity) NavigateHelper.navigate('ProductDetail', { productId, sellerId, discountType, discountId });
      else NavigateHelper.navigate('PromotionDetail', { ...market });
    };
    return (
      <Touch
        key={`${market.type} ${market.id} ${market.goodsIds}`}
        role={follows ? 'link' : 'none'}
        disabled={!follows}
        onPress={follow}
        style={styles.market}
      >
        <Tag text={market.name} />
        <Label type="gray" size="xs" numberOfLines={2} style={styles.marketText}>
          {market.marketName}
          {isGift ? ` x${formatFloat(market.quantity || 1, quantityDigits)} (赠完即止)` : null}
          {follows ? ' 详情 >' : null}
        </Label>
      </Touch>
    );
  };

  const render = (each: Page) => {
    const { product, goods, groups, goodsId } = each;
    const lines = marketLines(each.markets, { goods, goodsId, isSingle, isScanned: isScan });
    const isLimited = Boolean(product.buyLowerLimit || product.buyUpperLimit);
    const limit = isScan ? isLimited && product.limitText : product.buyLimitText;
    const notes = [
      isScan && product.barCode ? `条码：${product.barCode}` : '',
      isSingle || isScan ? '' : product.auxiliaryUnitsText?.trim(),
      isSingle || !limit ? '' : `起订量：${limit}`,
    ];
    return (
      <ScrollView style={styles.scroll} keyboardShouldPersistTaps="handled">
        <View style={styles.head}>
          <View style={styles.card}>
            <Goods
              {...product}
              {...(isSingle && priceRange(each))}
              type="barCode"
              enableZero={false}
              isShowPrice={isSingle}
              priceDigits={priceDigits}
            >
              {notes.filter(Boolean).map((note) => (
                <Label type="gray" size="xs" key={note} text={note} />
              ))}
            </Goods>
          </View>
        </View>
        {lines.map((market) => marketLine(market, product))}
        {/* What is counted while it is being sent would be lost. */}
        <View pointerEvents={adding.busy ? 'none' : 'auto'}>
          <SpecTable
            hasStock
            {...product}
            type={isSingle ? 'item' : 'table'}
            dataSource={goods}
            defaultGoodsId={goodsId}
            specifications={groups}
            enableLimitText={isSingle}
            enableZeroStockBuy={site?.EnableZeroStockBuy}
            isScanty={!worker && site?.IsScanty}
            priceDigits={priceDigits}
            quantityDigits={quantityDigits}
            onSpecChange={(_key, _groups, chosen) => {
              each.goodsId = chosen;
              redraw();
            }}
            onDataChange={redraw}
            addScanty={(model) => openScanty({ model, buyerId })}
          />
        </View>
      </ScrollView>
    );
  };

  const isTall = isScan || (!isSingle && (page?.goods.length ?? 0) > 2);
  return (
    <View style={[styles.panel, isTall && { height: height * (isScan ? 0.75 : 0.7) }]}>
      {isScan && pages.length > 1 ? (
        <>
          <Pager pages={pages.map(render)} index={at} onChange={setAt} />
          {/* A mouse turns no pages. */}
          <Touch
            aria-label={`第${at + 1}件，共${pages.length}件`}
            onPress={() => setAt((at + 1) % pages.length)}
            style={styles.dots}
          >
            {pages.map(({ product }, i) => (
              <View key={product.productId} style={[styles.dot, i === at && styles.current]} />
            ))}
          </Touch>
        </>
      ) : page ? (
        render(page)
      ) : null}
      <Touch aria-label="关闭" onPress={onCloseBack} style={[overlayStyles.close, styles.close]}>
        <Icon icon="icon_close" size={22} color={theme.textHint} />
      </Touch>
      {isOff(props.isShowBottom) ? (
        <View style={styles.foot} />
      ) : (
        <View style={overlayStyles.footer}>
          <Button
            size="lg"
            type={isOff(props.isCanBuy) ? 'primary' : 'secondary'}
            title={`加入${cartName}`}
            style={overlayStyles.footerBtn}
            onPress={join}
          />
          {isOff(props.isCanBuy) ? null : (
            <Button
              size="lg"
              type="primary"
              title="立即购买"
              style={overlayStyles.footerBtn}
              onPress={() => page && onceBuy(2, buyable(page.goods), options, onCloseBack)}
            />
          )}
        </View>
      )}
    </View>
  );
}

/** Shows the panel in a sheet, which the returned function closes. `closed` runs once it has gone, whichever way. */
export function openGoodsView(props: Omit<GoodsViewProps, 'onCloseBack'>, closed?: () => void): () => void {
  const close = () => Overlay.hide(key);
  const key = Overlay.show(
    <Overlay.PullView name="选择商品规格" onDisappearCompleted={closed}>
      <GoodsView {...props} onCloseBack={close} />
    </Overlay.PullView>,
  );
  return close;
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    panel: { flexShrink: 1 },
    foot: { height: 10 },
    scroll: { flexGrow: 1, flexShrink: 1 },
    head: { ...lineBelow, marginBottom: 6, paddingRight: 32 },
    // The line below the card is drawn over by one that also runs below the cross.
    card: { marginBottom: -theme.hairline },
    close: { position: 'absolute', top: 0, right: 0 },
    market: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      gap: 6,
      paddingVertical: 4,
      paddingHorizontal: theme.cardPadding,
    },
    marketText: { flex: 1 },
    dots: { flexDirection: 'row', justifyContent: 'center', gap: 6, padding: 10 },
    dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: theme.textDisabled },
    current: { backgroundColor: theme.primaryColor },
  }),
);
