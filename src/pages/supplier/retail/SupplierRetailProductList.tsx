import { StyleSheet, View } from 'react-native';
import { CategoryView } from '@/components/goods/CategoryView';
import { FollowCart } from '@/components/goods/FollowCart';
import { Goods } from '@/components/goods/Goods';
import { listBuying } from '@/components/goods/listBuying';
import { Price } from '@/components/goods/Price';
import { openStock } from '@/components/goods/StockView';
import type { Done } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { type Command, pushCommander } from '@/core/events';
import { changes } from '@/core/flow/changes';
import { NavigateHelper } from '@/core/navigation/navigate';
import { ProductStorage } from '@/core/storage/productStorage';
import { addUp, formatFloat, toFloat } from '@/core/utils/numbers';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { ask } from '@/kit/overlays/ask';
import { Projector } from '@/kit/overlays/Projector';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { toMoney } from '@/models/goods/prices';
import { AuthorizeService } from '@/services/account/authorize';
import { customerCart } from '@/services/cart/customerCart';
import { whenPriced } from '@/services/cart/specialPrices';
import { ProductService } from '@/services/goods/product';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';

interface State extends FrameState {
  tabIndex: number;
}

/** Goods for a customer, collected here before they go into its cart together. */
export default class SupplierRetailProductList extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierRetailProductList'>();
  private buyerId = this.params.buyerId ?? 0;
  /** Not in the state: a press that ends typing may also save or close the page, and has to find the new quantity. */
  private basket: ItemModel[] = [];
  private isShowImage = !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);
  private saving = this.writeAction();
  private join = customerCart();
  /** Goods whose activities are not known yet. */
  private pricing = changes();
  private buying = listBuying({
    type: 'often',
    changed: this.redraw,
    buyer: () => {
      const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
      const { EnableZeroStockBuy: enableZeroStockBuy } = wholesale.coreConfig;
      const buyer = { buyerId: this.buyerId, worker: true, isCanBuy: false };
      return { ...buyer, priceDigits, quantityDigits, enableZeroStockBuy };
    },
  });

  private often = this.pagedList<ItemModel, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => {
      const { buyerId: BuyerId } = this;
      ProductService.getOftenPage(pageIndex, pageSize, { FKId: BuyerId, FKFlag: 1, BuyerId }, (ok, page) => {
        if (!ok) return answer(false, page);
        const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
        const rows = toItemModels('often', page.rows, { priceDigits, quantityDigits });
        answer(true, { rows, total: page.total });
        loadItemMarkets(rows, { userId: BuyerId, quantityDigits }, this.redraw);
      });
    },
  });

  override state: State = { pageTitle: '选择商品', tabIndex: 0 };

  override _componentDidMount() {
    ProductStorage.clear();
    this.withSettings(undefined, true);
    // The lists must not load again while the user is entering quantities.
    this.onWake(() => {});
  }

  override _componentWillUnmount() {
    this.pricing.clear();
    ProductStorage.clear();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'product_join_pickcart' && this.isOnTop()) this.collect(told.goodsList);
  }

  override area_update_refresh() {
    if (this.state.tabIndex) this.often.refresh(null);
    else this.often.edit(() => []);
  }

  /** A goods lies in the basket once, as it was counted last. */
  private collect(goods: ItemModel[]) {
    for (const one of goods) {
      const at = this.basket.findIndex((known) => known.goodsKey === one.goodsKey);
      this.basket.splice(at < 0 ? this.basket.length : at, 1, one);
    }
    this.redraw();
    for (const one of goods) {
      this.pricing.put(one.goodsKey, (done) =>
        whenPriced(one, () => {
          this.redraw();
          done();
        }),
      );
    }
    // Both lists show what the basket holds.
    for (const key of new Set(goods.map(({ pKey }) => pKey))) {
      const { quantity } = ProductStorage.getProduct(key);
      pushCommander('refresh_product_number', { type: 'cart', key, quantity });
    }
  }

  private sums() {
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const { basket } = this;
    const sum = (of: (goods: ItemModel) => number) => addUp(basket, of);
    return {
      count: basket.filter((one) => one.cartCount > 0).length,
      quantity: sum((one) => toFloat(one.cartCount, QuantityDigits)),
      amount: sum((one) => toMoney(one.salesPrice * one.cartCount, PriceDigits)),
      integral: sum((one) => Math.max(0, toFloat(one.salesIntegral * one.cartCount, 0))),
    };
  }

  private showTab = (tabIndex: number) => {
    this.setState({ tabIndex });
    if (tabIndex && !this.often.state.rows.length) this.often.refresh();
  };

  private save = () => {
    if (!this.sums().quantity) return Toast.message('请选择需要购买的商品！');
    const { QuantityDigits: quantityDigits } = wholesale.coreConfig;
    const options = { quantityDigits, userId: this.buyerId, isStepper: true };
    const join = (done: Done<unknown>) =>
      this.join(this.basket, options, (...answer) => {
        // After a lost reply the cart tells what lies in it.
        pushCommander('refresh_cart_product');
        if (answer[0]) this.basket = [];
        done(...answer);
      });
    this.commit(this.saving, (done) => this.pricing.afterAll(() => join(done)), {
      // No message if the user was asked whether to change the unit, and has cancelled.
      success: '保存成功！',
      failure: '',
      next: () => this.later(() => this.goToBack(), 1000),
    });
  };

  protected override detour() {
    const buttons = [
      { text: '放弃', press: () => this.goToBack() },
      { text: '关闭', main: true },
    ];
    const text = `您选购的商品确定不加入${wholesale.coreConfig.CartName}吗？`;
    return !this.saving.running && this.sums().quantity > 0 && (() => void ask({ title: '提示', text, buttons }));
  }

  private openGoods = ({ productId }: ItemModel) => NavigateHelper.navigate('SupplierProductDetail', { productId });

  private renderGoods = ({ item }: { item: ItemModel }) => {
    const { PriceDigits, QuantityDigits, ShowRetailPrice } = wholesale.coreConfig;
    return (
      <Goods
        enableZero
        showImgBig
        clickStock
        enableStepper
        showImage={this.isShowImage}
        isScanty={false}
        priceDigits={PriceDigits}
        quantityDigits={QuantityDigits}
        showRetailPrice={ShowRetailPrice}
        {...item}
        type="normal"
        {...this.buying.handlers(item)}
        onItemClick={() => this.openGoods(item)}
        onClickStock={() => void openStock({ product: item, userId: this.buyerId })}
      />
    );
  };

  override _render() {
    const { tabIndex } = this.state;
    const { count, quantity, amount, integral } = this.sums();
    const { CartName, QuantityDigits } = wholesale.coreConfig;
    return (
      <View style={pageStyles.flex1}>
        {/* What is pressed while the others are being sent would be lost. */}
        <View style={pageStyles.flex1} pointerEvents={this.saving.busy ? 'none' : 'auto'}>
          <SegmentedBar activeIndex={tabIndex} onChange={this.showTab}>
            <SegmentedBar.Item title="目录" />
            <SegmentedBar.Item title="常购" />
          </SegmentedBar>
          <Projector index={tabIndex}>
            <CategoryView
              worker
              buyerId={this.buyerId}
              showCategory
              showLayout={false}
              enableReceive={false}
              showImage={this.isShowImage}
            />
            <RefreshListView
              list={this.often}
              shape="goods"
              emptyText="还没有常购商品"
              keyExtractor={(item) => item.goodsKey}
              renderItem={this.renderGoods}
              style={pageStyles.bgWhite}
            />
          </Projector>
        </View>
        <FollowCart rows={() => this.often.state.rows} changed={this.redraw} />
        <View style={[pageStyles.footer, styles.foot]}>
          <View style={pageStyles.flex1} role="status">
            <Price price={amount} grade={integral} size="xl" enableZero />
            <Label type="gray" size="xs" number text={`${count}种商品，总数${formatFloat(quantity, QuantityDigits)}`} />
          </View>
          <Button
            size="lg"
            type="primary"
            title={this.saving.running ? '保存中……' : `加入${CartName}`}
            disabled={this.saving.busy}
            onPress={this.save}
          />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({ foot: { gap: 12, paddingHorizontal: 12 } });
