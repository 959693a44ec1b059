import { StyleSheet, View } from 'react-native';
import { CartFooter } from '@/components/cart/CartFooter';
import { GoodsOffer, PackageHead, PromotionHead } from '@/components/cart/CartHeads';
import { Goods } from '@/components/goods/Goods';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageName } from '@/core/navigation/pages';
import { isOff, num, text } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { ask, askToDrop } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { CartDiscount, type PickCartGoods, type PickCartRule, picking, RuleType } from '@/models/cart';
import { AuthorizeService } from '@/services/account/authorize';
import { AreaService } from '@/services/places/area';
import { isAgreed, pickingCart } from './pickingCart';

type SidePage = Extract<
  PageName,
  'SupplierRetailProductList' | 'SupplierRetailPackedList' | 'SupplierRetailOrderList' | 'SupplierRetailScanner'
>;

/** From where goods come into the cart. */
const SOURCES: [title: string, icon: IconName, page: SidePage][] = [
  ['商品', 'ft_goods', 'SupplierRetailProductList'],
  ['套餐', 'ft_classify', 'SupplierRetailPackedList'],
  ['复购', 'ft_fast', 'SupplierRetailOrderList'],
  ['扫码', 'scan', 'SupplierRetailScanner'],
];

interface Line {
  rule: PickCartRule;
  row: PickCartGoods;
  isFirst: boolean;
  isLast: boolean;
}

const linesOf = (rules: readonly PickCartRule[]): Line[] =>
  rules.flatMap((rule) =>
    rule.data.map((row, at) => ({ rule, row, isFirst: !at, isLast: at === rule.data.length - 1 })),
  );

const offerOf = (of: PickCartRule | PickCartGoods) => ({
  name: of.discountName ?? '',
  text: of.discountText ?? '',
  difference: of.discountDifference ?? 0,
  type: of.marketType ?? 0,
});

interface State extends FrameState {
  isShowImage: boolean;
}

/** Staff take an order for a customer. */
export default class SupplierRetailMain extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierRetailMain'>();
  private buyerId = this.params.buyerId ?? 0;
  private cart = pickingCart({
    buyerId: this.buyerId,
    changed: this.redraw,
    isOnTop: () => this.isOnTop(),
  });
  /** Another page has put something into the cart. */
  private isUpdate = false;
  /** The user has agreed on a price here. Those from before stay when he has only looked into the cart. */
  private isPriced = false;

  constructor(props: PageProps) {
    super(props);
    const isShowImage = !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);
    this.state = { pageTitle: '代下单', menuRightIcon: 'icon_set', isShowImage };
  }

  override _componentDidMount() {
    this.serve();
    this.initialize(false);
    this.onReturn(this.comeBack);
  }

  override _componentWillUnmount() {
    this.cart.flush();
    this.cart.close();
  }

  /** Agreed prices that are not ordered at go when the user leaves. */
  protected override isUnsent() {
    return this.isPriced && this.cart.rules.some(({ data }) => data.some(isAgreed));
  }

  protected override detour() {
    const leave = () => {
      this.cart.giveUp();
      this.goToBack();
    };
    return this.wouldLose() && (() => askToDrop(leave));
  }

  override parseCommander([command, told]: Command) {
    if (command !== 'refresh_product_number' && command !== 'refresh_cart_product') return;
    // Goods added on another page may reach the server after that one has been left.
    if (told?.type !== 'cart' && this.isOnTop()) this.cart.load();
    else this.isUpdate = true;
  }

  override refresh() {
    this.initialize(true);
  }

  private initialize(anew: boolean, done?: () => void) {
    this.renewRights();
    this.withSettings(() => this.cart.load(done), anew);
  }

  /** Whatever opens from here asks for goods of this customer's area. */
  private serve() {
    user.serve(this.buyerId);
    this.withSettings(() => AreaService.whenKnown(this.buyerId, () => {}));
  }

  override area_update_refresh() {
    if (this.isOnTop()) this.cart.load();
    else this.isUpdate = true;
  }

  private comeBack = () => {
    // Another customer may have been served above.
    if (user.buyerId !== this.buyerId) this.serve();
    if (!this.isUpdate) return;
    this.isUpdate = false;
    this.cart.load();
  };

  override onRightPress() {
    NavigateHelper.navigate('SupplierRetailSetting', {
      callback: (isShowImage) => this.alive && this.setState({ isShowImage }),
    });
  }

  private open = (page: SidePage) => NavigateHelper.navigate(page, { buyerId: this.buyerId });

  private openGoods = ({ ProductId: productId }: PickCartGoods) =>
    NavigateHelper.navigate('SupplierProductDetail', { productId });

  private removeTicked = () => {
    const { checkIds } = this.cart.summary;
    if (!checkIds.length) return Toast.message('没有选中要删除的商品！', 2);
    const press = () => this.cart.remove(checkIds);
    const buttons = [{ text: '取消' }, { text: '确定', main: true, press }];
    ask({ title: '提示', text: '您确定要删除选中的商品吗？', buttons });
  };

  private settle = () => {
    if (!this.cart.isReady) return;
    this.cart.settle((productinfo, ids) => {
      if (!this.isOnTop()) return;
      NavigateHelper.navigate('OrderConfirm', {
        productinfo,
        worker: true,
        user: { buyerId: this.buyerId, buyerName: this.params.buyerName },
        // At once: the prices of what has been ordered aren't kept.
        onPlaced: () => this.alive && this.cart.drop(ids),
        onSubmitNoticed: () => this.refreshNavigation(),
        onCallBack: () => this.alive && this.goToBack(),
      });
    });
  };

  private renderHead(rule: PickCartRule) {
    const id = num(rule.RuleId);
    if (id <= 0) return null;
    if (num(rule.RuleType) !== RuleType.Package) {
      return rule.discountName ? <PromotionHead rule={offerOf(rule)} /> : null;
    }
    const shown = {
      id,
      discountName: text(rule.RuleName),
      packagePrice: rule.PackagePrice,
      maxBuy: num(rule.MaxBuy),
      multiple: num(rule.Multiple) || 1,
      isChecked: rule.Checked === 1,
    };
    return (
      <PackageHead
        rule={shown}
        total={picking.rowsPrice(rule.data, shown.multiple)}
        priceDigits={wholesale.coreConfig.PriceDigits}
        onCheck={(checked) => this.cart.checkPackage(id, checked)}
        onCount={(count) => this.cart.setPackageCount(id, count)}
        onDelete={() => this.cart.removePackage(id)}
      />
    );
  }

  private renderLine = ({ item }: { item: Line }) => {
    const { rule, row, isFirst, isLast } = item;
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const isOpen = row.showStatus === 0;
    return (
      <View style={[styles.line, isFirst && styles.first, isLast && styles.last]}>
        {isFirst ? this.renderHead(rule) : null}
        {row.discountName ? <GoodsOffer {...offerOf(row)} unit={text(row.AuxUnit)} /> : null}
        <View style={styles.row}>
          <View style={styles.mark}>
            {isOpen ? (
              <CheckBox
                checked={num(row.IsChecked) === 1}
                disabled={num(row.DiscountType) === CartDiscount.Package}
                onChange={(checked) => this.cart.check(row, checked)}
                aria-label={`选择${row.ProductName}`}
              />
            ) : (
              <Label type="white" size="xxs" align="center" style={styles.gone} text="失效" />
            )}
          </View>
          <View style={pageStyles.flex1}>
            <Goods
              {...row}
              type="pickcart"
              showImage={this.state.isShowImage}
              isAdjustPrice={wholesale.canOperate('XS_DD_GJ')}
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              onClickEvent={() => this.openGoods(row)}
              onClickRemove={() => this.cart.remove([row.Id])}
              onNumChangeEvent={({ value }) => this.cart.setCount(row, value)}
              onPriceChange={(price) => {
                this.isPriced = true;
                this.cart.setPrice(row, price);
              }}
            />
          </View>
        </View>
      </View>
    );
  };

  private renderCart() {
    const { rules, phase } = this.cart;
    if (phase === 'loading') return this.renderLoadingView();
    if (phase === 'failed') {
      return <Placeholder state="failed" again={() => this.initialize(false)} />;
    }
    return (
      <RefreshListView
        data={linesOf(rules)}
        refreshStatus={ListStatus.end}
        onHeaderRefresh={(done) => this.initialize(true, () => done())}
        keyExtractor={({ row }) => String(row.Id)}
        renderItem={this.renderLine}
        ListEmptyComponent={
          <Placeholder text={`${wholesale.coreConfig.CartName}空空如也，赶快去加购吧`}>
            <Button type="secondary" title="选择商品" onPress={() => this.open('SupplierRetailProductList')} />
          </Placeholder>
        }
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={pageStyles.cardList}
      />
    );
  }

  override _render() {
    const { summary, allCheck, isReady } = this.cart;
    const { amount, discount, quantity, integral, checkIds } = summary;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          <View style={styles.buyer}>
            <Label bold style={pageStyles.flex1} text={`客户：${this.params.buyerName ?? ''}`} />
            {checkIds.length ? (
              <Touch reach={10} onPress={this.removeTicked}>
                <Label type="accent" size="sm" text="删除" />
              </Touch>
            ) : null}
          </View>
          <View style={styles.sources}>
            {SOURCES.map(([title, icon, page]) => (
              <Touch key={page} style={styles.source} onPress={() => this.open(page)}>
                <Icon icon={icon} size={24} color={theme.textColor} />
                <Label size="sm" text={title} />
              </Touch>
            ))}
          </View>
        </View>
        {this.renderCart()}
        <CartFooter
          totals={{ money: amount - discount, prices: amount, discount, quantity, integral }}
          quantityDigits={wholesale.coreConfig.QuantityDigits}
          allCheck={allCheck}
          onCheckAll={this.cart.checkAll}
          isReady={isReady}
          submitStatus={false}
          onSubmit={this.settle}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { backgroundColor: theme.cardColor },
  buyer: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: theme.cardPadding, paddingTop: 10 },
  sources: { flexDirection: 'row', paddingVertical: 4 },
  source: { flex: 1, alignItems: 'center', gap: 4, paddingVertical: 8 },
  line: { marginHorizontal: theme.cardGap, overflow: 'hidden', backgroundColor: theme.cardColor },
  first: { borderTopLeftRadius: theme.cardRadius, borderTopRightRadius: theme.cardRadius },
  last: {
    marginBottom: theme.cardGap,
    borderBottomLeftRadius: theme.cardRadius,
    borderBottomRightRadius: theme.cardRadius,
  },
  row: { flexDirection: 'row' },
  mark: { width: 34, paddingLeft: theme.cardPadding, justifyContent: 'center' },
  gone: { width: 26, marginLeft: -4, borderRadius: 3, backgroundColor: theme.textHint },
});
