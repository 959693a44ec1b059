import { createRef } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { CartFooter } from '@/components/cart/CartFooter';
import { PackageHead, PromotionHead, SellerHead } from '@/components/cart/CartHeads';
import { user } from '@/core/context/account';
import type { Command } from '@/core/events';
import { feedback } from '@/core/feedback';
import { afterPress } from '@/core/flow/afterPress';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { StepperParabolic } from '@/kit/fields/StepperParabolic';
import { Placeholder } from '@/kit/lists/Placeholder';
import { RefreshSectionList } from '@/kit/lists/RefreshSectionList';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { CartDiscount, type CartGoods, type CartRule, type CartSubmitItem, cart, RuleType } from '@/models/cart';
import { listChanges } from '@/services/cart/listCart';
import { buyerCart } from './buyerCart';
import { onShowCoupon } from './CartCoupons';
import { GoodsLine, type LineHandlers, lineFrame, Ticked } from './CartLine';
import type { Loading } from './reading';
import { globalProductNumberNotice } from './rows';
import type { CartLine, CartSection } from './sections';

interface BuyCartProps {
  /** Staff work on the cart of `buyerId`. */
  worker?: Flag;
  buyerId?: number;
  showTitle?: Flag;
  showFooter?: Flag;
}

interface SectionItem {
  item: CartLine;
  index: number;
  section: CartSection;
}

interface State {
  priceDigits: number;
  quantityDigits: number;
  cartName: string;
  isManage: boolean;
  submitStatus: boolean;
}

/** After this time the cart is loaded again: another device may have changed it. */
const FRESH = 5000;

/** The store's cart. */
export default class BuyCart extends BasePage<State, BuyCartProps> {
  private cart = buyerCart({
    buyerId: () => this.buyerId,
    digits: () => this.state,
    changed: this.redraw,
    isOnTop: () => this.isOnTop(),
  });
  private buyerId = this.owner();
  /** Something has changed since the last load. */
  private isStale = false;
  private readAt = 0;
  private flight = createRef<StepperParabolic>();
  private handlers = new WeakMap<CartGoods, LineHandlers>();
  private listeners: (() => void)[] = [];

  constructor(props: PageProps & BuyCartProps) {
    super(props);
    this.state = {
      pageTitle: '购物车',
      menuLeftIcon: '',
      menuRightText: '管理',
      showTitleBar: !isOff(props.showTitle),
      worker: isOn(props.worker),
      priceDigits: 2,
      quantityDigits: 0,
      cartName: '购物车',
      isManage: false,
      submitStatus: false,
    };
  }

  private owner(): number {
    return isOn(this.props.worker) ? this.props.buyerId || 0 : user.fkId || 0;
  }

  override _componentDidMount() {
    const { navigation } = this.props;
    this.onReturn(this.comeToFront);
    this.onShown('cart', () => {
      // Whoever comes back wants to order: he would find the button that deletes in the place of the one that settles.
      if (this.state.isManage) this.onRightPress();
      this.comeToFront();
    });
    const state = AppState.addEventListener('change', (now) => {
      if (now !== 'active') this.cart.flush();
      else if (this.isOnTop()) this.comeToFront();
    });
    this.listeners = [() => state.remove(), ...(navigation ? [navigation.addListener('blur', this.cart.flush)] : [])];
    this.initialize();
  }

  override componentDidUpdate({ buyerId }: PageProps & BuyCartProps) {
    if (this.props.buyerId !== buyerId && this.owner() > 0 && this.owner() !== this.buyerId) this.startAfresh();
  }

  override _componentWillUnmount() {
    for (const end of this.listeners) end();
    if (this.owner() === this.buyerId) this.cart.flush();
    // Ticks that wait for an answer would go out in the name of who logs in next.
    else this.cart.clear();
  }

  // ---- loading

  override parseCommander([command, told]: Command) {
    if (command !== 'refresh_product_number' && command !== 'refresh_cart_product') return;
    if (told?.isRead) return;
    this.isStale = true;
    // Goods added on another page may reach the server after this page has opened.
    if (told?.type !== 'cart' && this.isOnTop()) this.comeToFront();
  }

  override account_login_refresh() {
    this.isStale = true;
    if (this.owner() === this.buyerId) return;
    // Another account has logged in: the old cart is not shown, and its changes are not sent.
    this.cart.clear();
    this.setState({ submitStatus: false });
  }

  override area_update_refresh() {
    this.isStale = true;
  }

  override app_network_changed() {
    if (this.cart.phase === 'failed' && this.isOnTop()) this.initialize();
  }

  private comeToFront = () => {
    const isKnown = !this.isStale && !listChanges.busy && this.cart.phase !== 'failed';
    if (isKnown && Date.now() - this.readAt < FRESH) return;
    if (this.owner() === this.buyerId) this.initialize({ isQuiet: isKnown });
    else this.startAfresh();
  };

  private startAfresh() {
    this.buyerId = this.owner();
    this.cart.clear();
    this.initialize();
  }

  initialize = (loading: Loading = {}) => {
    this.isStale = false;
    this.readAt = Date.now();
    this.withSettings(({ PriceDigits, QuantityDigits, CartName }) => {
      const cartName = CartName || '购物车';
      const digits = { priceDigits: PriceDigits || 2, quantityDigits: QuantityDigits || 0 };
      this.setState({ ...digits, cartName, pageTitle: cartName }, () => {
        if (!(this.buyerId > 0)) return loading.done?.();
        this.cart.load(loading);
      });
    });
  };

  // ---- rows

  private handlersOf = (goods: CartGoods): LineHandlers => {
    const known = this.handlers.get(goods);
    if (known) return known;
    const made: LineHandlers = {
      onCheck: (checked) => this.cart.check(goods, checked),
      onClickEvent: () => this.onClickNavigate(goods),
      onNumChangeEvent: ({ value }) => this.cart.setCount(goods, value),
      onChangeUnit: (Name, Translated) => this.cart.setUnit(goods, { Name, Translated }),
      onFavorite: isOn(this.props.worker) ? undefined : () => this.cart.favour([goods]),
      onRemove: () => this.cart.delete([goods]),
    };
    this.handlers.set(goods, made);
    return made;
  };

  onClickNavigate = ({ discountType, discountId, productId, sellerId }: CartGoods) => {
    const route = isOn(this.props.worker) ? 'SupplierProductDetail' : 'ProductDetail';
    const type = discountType === CartDiscount.SpecialPrice ? 3 : 0;
    NavigateHelper.navigate(route, { discountType: type, discountId, productId, sellerId });
  };

  /** Where something is still missing for the promotion, its goods; otherwise all. */
  private openRule = ({ difference, id }: CartRule) =>
    NavigateHelper.pushTo('ProductList', difference > 0 ? { ruleId: id } : undefined);

  private runParabolic = (x: number, y: number, toX: number, toY: number) => this.flight.current?.run(x, y, toX, toY);

  // ---- many rows at once

  override onRightPress() {
    this.setState(({ isManage }) => ({ isManage: !isManage, menuRightText: isManage ? '管理' : '完成' }));
  }

  /** Deletes the ticked rows or, with 1, moves them to the favourites. */
  onBatchCheckeds = (way: 0 | 1) => {
    const rows = this.cart.rows('checked');
    if (!rows.length) return feedback.message('没有商品被选中！', 2);
    // Ask first: they were ticked to be ordered. Keep the ids, since the cart may be loaded again before the answer.
    const asked = new Set(rows.map(({ id }) => id));
    const press = () => {
      const leaving = this.cart.rows('checked').filter(({ id }) => asked.has(id));
      if (way === 1) this.cart.favour(leaving);
      else this.cart.delete(leaving);
    };
    const goods = `选中的${rows.length}种商品`;
    const text = way === 1 ? `您确定要将${goods}移入收藏夹吗？` : `您确定要删除${goods}吗？`;
    feedback.ask({ title: '提示', text, buttons: [{ text: '取消' }, { text: '确定', main: true, press }] });
  };

  onClearExpired = () => {
    const rows = this.cart.rows('gone');
    if (rows.length) this.cart.delete(rows);
    else feedback.message('没有失效商品可清理！', 2);
  };

  // ---- settling

  onSubmitOrder = () => {
    if (this.cart.phase === 'failed') return this.initialize();
    if (this.cart.phase !== 'ready' || this.state.submitStatus) return;
    this.setState({ submitStatus: true });
    // This takes a while for a full cart.
    afterPress(this.settle);
  };

  private settle = () => {
    this.cart.settle((...answer) => {
      this.setState({ submitStatus: false });
      if (!answer[0] || !this.isOnTop()) return;
      const [, items, productinfo] = answer;
      NavigateHelper.navigate('OrderConfirm', {
        productinfo,
        worker: isOn(this.props.worker),
        user: { buyerId: this.buyerId || 0 },
        onPlaced: () => this.tellOrdered(items),
        onSubmitNoticed: this.onSubmitNoticed,
      });
    });
  };

  /** At once: what lists count from now on lies in the cart again. */
  private tellOrdered(items: CartSubmitItem[]) {
    for (const { sellerId, productId, goodsId, discountType, translated: auxRate } of items) {
      // The same goods may be left there without the package.
      if (discountType !== CartDiscount.Package) {
        globalProductNumberNotice({ sellerId, productId, goodsId, discountType, auxRate });
      }
    }
  }

  private onSubmitNoticed = () => {
    // The ordered rows disappear until the cart is loaded again, so that nothing is ordered twice by mistake.
    this.cart.clear();
    this.isStale = true;
    GlobalContext.refreshCartCount(this.buyerId);
    // The user may have gone back to the cart already.
    if (this.isOnTop()) this.initialize();
  };

  // ---- drawing

  private renderHead = ({ seller }: CartSection) => {
    if (!seller) return null;
    const worker = isOn(this.props.worker);
    const { allCheck, quantity } = this.cart.totals;
    return (
      <SellerHead
        seller={seller}
        checked={worker ? allCheck : allCheck || seller.checkStatus}
        onCheck={(checked) => this.cart.checkAll(worker ? 0 : seller.id, checked)}
        onCoupons={
          !worker && seller.hasCoupon
            ? () => onShowCoupon(seller, this.redraw, () => this.initialize({ isQuiet: true }))
            : undefined
        }
        onDelete={worker && quantity > 0 ? () => this.onBatchCheckeds(0) : undefined}
      />
    );
  };

  private renderRuleHead(rule: CartRule) {
    if (rule.discountType !== RuleType.Package) {
      return <PromotionHead rule={rule} onLink={isOn(this.props.worker) ? undefined : () => this.openRule(rule)} />;
    }
    return (
      <PackageHead
        rule={rule}
        total={cart.packagePrice(rule, rule.multiple || 1)}
        priceDigits={this.state.priceDigits}
        onCheck={(checked) => this.cart.checkPackage(rule, checked)}
        onCount={(count) => this.cart.setPackageCount(rule, count)}
        onDelete={() => this.cart.deletePackage(rule)}
      />
    );
  }

  private renderLine = ({ item: { goods, rule, isFirst }, index, section }: SectionItem) => {
    const { priceDigits, quantityDigits } = this.state;
    const { key, isChecked: _, ...fields } = goods;
    return (
      <>
        {isFirst && rule.id > 0 && rule.name ? <View style={lineFrame}>{this.renderRuleHead(rule)}</View> : null}
        <Ticked key={key} value={this.cart.isChecked(goods)}>
          <GoodsLine
            {...fields}
            handlers={this.handlersOf(goods)}
            isFirst={!section.seller && index === 0}
            isLast={index === section.data.length - 1}
            priceDigits={priceDigits}
            quantityDigits={quantityDigits}
            onStepperParabolic={this.runParabolic}
          />
        </Ticked>
      </>
    );
  };

  private renderNothing() {
    const { phase } = this.cart;
    if (phase === 'loading' && this.buyerId > 0) return this.renderLoadingView();
    const failed = phase === 'failed';
    if (failed) {
      return <Placeholder state="failed" again={() => this.initialize()} />;
    }
    return (
      <Placeholder text={`${this.state.cartName}空空如也，赶快去加购吧`}>
        {isOn(this.props.worker) ? null : (
          <Button type="primary" title="去逛逛" onPress={() => NavigateHelper.pushTo('ProductList')} />
        )}
      </Placeholder>
    );
  }

  override _render() {
    const { sections, totals, phase } = this.cart;
    const { isManage, submitStatus, quantityDigits } = this.state;
    const worker = isOn(this.props.worker);
    return (
      <View style={pageStyles.flex1}>
        {sections.length ? (
          <RefreshSectionList
            sections={sections}
            stickySectionHeadersEnabled
            onHeaderRefresh={(done) => this.initialize({ done: () => done() })}
            keyExtractor={({ goods }) => String(goods.id)}
            contentContainerStyle={styles.list}
            renderSectionFooter={() => <View style={styles.gap} />}
            renderSectionHeader={({ section }) => this.renderHead(section)}
            renderItem={this.renderLine}
          />
        ) : (
          this.renderNothing()
        )}
        {isOff(this.props.showFooter) ? null : (
          <CartFooter
            totals={totals}
            quantityDigits={quantityDigits}
            allCheck={totals.allCheck && totals.quantity > 0}
            onCheckAll={(checked) => this.cart.checkAll(0, checked)}
            manage={
              isManage
                ? [
                    { text: '一键删除失效商品', press: this.onClearExpired },
                    ...(worker ? [] : [{ text: '移入收藏夹', press: () => this.onBatchCheckeds(1) }]),
                    { text: '删除', press: () => this.onBatchCheckeds(0), main: true },
                  ]
                : undefined
            }
            isReady={phase !== 'loading'}
            submitStatus={submitStatus}
            onSubmit={this.onSubmitOrder}
          />
        )}
        <StepperParabolic ref={this.flight} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  // The first head stands below the list's edge: at the edge it would be drawn twice, as one that stays there.
  list: { paddingTop: theme.cardGap },
  gap: { height: theme.cardGap },
});
