import { createRef } from 'react';
import { openDelivery } from '@/components/goods/AreaButton';
import { openScanty } from '@/components/goods/ScantyView';
import { openShare } from '@/components/sharing/openShare';
import { productLink } from '@/components/sharing/productLink';
import { type Done, reading, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { on, pushCommander } from '@/core/events';
import { mayBeDone } from '@/core/flow/lookFirst';
import { GlobalContext } from '@/core/GlobalContext';
import { askLogin, NavigateHelper, withLogin } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { getCartCount } from '@/core/site/cartCount';
import { formatDateTime } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { format } from '@/core/utils/text';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Label, type LabelRef } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import type { ItemModel } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import { copyText } from '@/platform/clipboard';
import { buyable } from '@/services/cart/chosenGoods';
import { ProductService } from '@/services/goods/product';
import { userToken } from '@/services/identity';
import { OnlineService } from '@/services/site/serviceChat';
import type { DetailParams } from './detailData';
import { DetailLoader } from './detailLoader';

export interface DetailState {
  userCartCount: number;
  /** The open tab of the details; the site's own until one is pressed. */
  tabIndex?: number;
}

const TITLES: Partial<Record<ItemDiscount, string>> = {
  [ItemDiscount.GroupBuy]: '拼团详情',
  [ItemDiscount.Presale]: '预售详情',
};

/** What the page of a product does; `ProductDetail` draws it. */
export abstract class BaseDetail extends BasePage<DetailState> {
  protected data = new DetailLoader({
    params: this.getNavigationParams<DetailParams>(),
    changed: this.redraw,
    refused: (message) => this.openError(message),
    visited: (route, name) => this.pageVisit(route, name),
  });
  protected name = createRef<LabelRef>();
  private buying = this.writeAction();
  /** The star as the user pressed it last. What is loaded meanwhile may be older. */
  private isStarred = false;
  private isFavouring = false;
  private endCartCount = () => {};

  constructor(props: PageProps) {
    super(props);
    const { showBack } = this.getNavigationParams<DetailParams>();
    this.state = {
      pageTitle: TITLES[this.data.pageType] ?? '商品详情',
      menuLeftIcon: showBack === undefined || Number(showBack) ? 'back' : '',
      menuRightIcon: 'fenxiang',
      userCartCount: getCartCount(),
    };
  }

  override _componentDidMount() {
    OnlineService.registerOnlineService();
    if (this.data.productId < 1) return this.openWrongId();
    this.endCartCount = on('globalCartCount', (userCartCount: number) => this.setState({ userCartCount }));
    this.data.initialize();
    this.onWake(this.data.loadGoods);
  }

  override _componentWillUnmount() {
    this.data.close();
    this.endCartCount();
  }

  /** Prices, rights and favourites are those of the account. */
  override account_login_refresh() {
    if (this.data.productId > 0) this.data.initialize();
  }

  override area_update_refresh() {
    this.data.loadAreaGoodsStock();
    this.redraw();
  }

  override app_network_changed() {
    if (this.data.phase === 'failed' && this.isOnTop()) this.data.initialize();
  }

  private openError(message: string) {
    // A tab that has loaded anew in the background says it itself.
    if (!this.isOnTop()) return;
    const buttons = [{ title: '回到首页', callback: () => NavigateHelper.navigate('Home') }];
    NavigateHelper.navigate('Error', { title: '访问提示', message, buttons });
  }

  private openWrongId() {
    // This page is empty: the way back leads past it, unless it is a tab.
    const callback = () =>
      NavigateHelper.beneath() === 'ProductDetail' ? NavigateHelper.popToN(2) : NavigateHelper.goBack();
    NavigateHelper.navigate('Error', {
      title: '商品信息不正确',
      message: '参数传递错误，商品Id解析失败！请点击按钮返回',
      buttons: [{ title: '返回', callback }],
    });
  }

  // ---- buying

  private get buyOptions() {
    const { site, selectGoodsId } = this.data;
    const { GoodsDisplayMode: goodsDisplayMode, QuantityDigits: quantityDigits } = site;
    return { goodsDisplayMode, quantityDigits, selectGoodsId };
  }

  joinBuy = () => {
    const { model, goodsArray, site } = this.data;
    const join = (done: Done<unknown>) =>
      ProductService.joinBuy(
        goodsArray,
        { ...this.buyOptions, userId: user.fkId },
        mayBeDone((...joined) => {
          done(...joined);
          if (!joined[0]) return;
          const row = joined[1]?.Products?.find(({ ProductId }) => ProductId === model.productId);
          if (row) model.cartCount = row.Quantity;
          pushCommander('refresh_product_number', { type: 'detail', key: model.pKey, quantity: model.cartCount });
          GlobalContext.refreshCartCount();
        }),
      );
    const success = `恭喜您，加入${site.CartName || '购物车'}成功`;
    this.commit(this.buying, join, { success, failure: '', stays: true });
  };

  onceBuy = () => ProductService.onceBuy(2, buyable(this.data.goodsArray), this.buyOptions);

  goGroupBuy = () => {
    const { model, groupStatus, picksGoods, chosen, goodsArray, discountId, pageType } = this.data;
    if (groupStatus === 1) {
      const begin = formatDateTime(model.groupBeginTime, 'yyyy-MM-dd HH:mm');
      return void Toast.message(format('{0} 开始，敬请关注！', begin));
    }
    if (groupStatus === -1) return void Toast.message('活动已结束，下次再来！');
    if (picksGoods && !chosen) return void Toast.message('获取货品信息失败！请返回重试');
    const wanted = picksGoods && chosen ? [chosen] : goodsArray;
    const request = {
      fkWay: 2,
      fkId: model.fkId,
      groupId: discountId,
      groupType: model.groupType,
      marketType: pageType,
      userId: user.fkId,
      token: userToken(),
      // An order names the unit that its goods are counted in.
      goodModels: wanted.map((goods) => ({ ...goods, defaultUnit: goods.auxUnit || goods.defaultUnit })),
    };
    this.commit(this.buying, (done: Done<Pages['GroupOrderComfirm']>) => ProductService.groupBuy(request, done), {
      failure: '很抱歉，暂时无法参与',
      // The route's name is spelt like this.
      onward: (order) => NavigateHelper.navigate('GroupOrderComfirm', order),
    });
  };

  /** The same product at its ordinary price. */
  goProductBuy = () => {
    const { productId, sellerId } = this.data;
    NavigateHelper.pushTo('ProductDetail', { productId, sellerId, discountType: 0, discountId: 0 });
  };

  protected deeds = {
    login: askLogin,
    joinBuy: this.joinBuy,
    onceBuy: this.onceBuy,
    goGroupBuy: this.goGroupBuy,
    goProductBuy: this.goProductBuy,
  };

  // ---- favourites

  get isFavourite(): boolean {
    return this.isFavouring ? this.isStarred : this.data.model.isFavourite;
  }

  onFavourite = () =>
    withLogin(() => {
      this.isStarred = !this.isFavourite;
      this.showFavourite(this.isStarred);
      if (!this.isFavouring) this.sendFavourite();
    });

  private showFavourite(isFavourite: boolean, favouriteId = this.data.model.favouriteId) {
    Object.assign(this.data.model, { isFavourite, favouriteId });
    this.redraw();
  }

  /** Brings the server up to the star as it was pressed last, one request at a time. */
  private sendFavourite() {
    const { productId, sellerId } = this.data;
    const wanted = this.isStarred;
    const words = wanted ? '收藏' : '取消收藏';
    const end: Done<number> = (ok, answer) => {
      this.isFavouring = false;
      if (ok) {
        Toast.message(`${words}成功！`, 1);
        this.showFavourite(this.isStarred, answer);
        pushCommander('refresh_favorite_product');
        if (this.isStarred !== wanted) this.sendFavourite();
        return;
      }
      if (answer) Toast.message(reasonOf(answer) || `${words}失败，请稍后重试`, 1);
      this.showFavourite(!wanted);
      // It may be one already, or none any more.
      const read = this.latest<number>('favourite', (isRead, id) => {
        if (isRead && !this.isFavouring) this.showFavourite(id > 0, id);
      });
      ProductService.findFavorite(productId, read);
    };
    this.isFavouring = true;
    if (wanted) ProductService.addFavorite(productId, sellerId, end);
    else this.removeFavourite(reading(() => 0, end));
  }

  private removeFavourite(done: Done<unknown>) {
    const { model, productId } = this.data;
    const remove = (favouriteId: number) => ProductService.removeFavorite({ favouriteId, fkId: user.fkId }, done);
    if (model.favouriteId) return remove(model.favouriteId);
    // Some servers don't tell the id of a new one.
    ProductService.findFavorite(productId, (ok, answer) => {
      if (!ok) done(false, answer);
      else if (answer) remove(answer);
      else done(false, '未能取消收藏，请到收藏列表中查看');
    });
  }

  // ---- sharing

  getShareLinkUrl(): string {
    const { productId, sellerId, discountId, discountType } = this.data;
    const sale = discountId > 0 ? `&DiscountId=${discountId}&DiscountType=${discountType}` : '';
    return productLink(productId, sellerId, sale);
  }

  private posterPrice() {
    const { pageType, model } = this.data;
    const { GroupBuy, Presale, SpecialPrice } = ItemDiscount;
    const isFrom = this.data.isFrom || model.showMaxPrice > model.showMinPrice;
    if (pageType === GroupBuy) return { mark: '拼团', price: model.minPrice, unit: model.unit, isFrom };
    if (pageType === Presale) return { mark: '预售', price: model.minPrice, unit: model.unit, isFrom };
    if (pageType === SpecialPrice) return { mark: '特价', price: model.showMinPrice, unit: model.showUnit, isFrom };
    return { mark: model.promotions[0]?.mark ?? '', price: model.price, unit: model.unit };
  }

  override onRightPress() {
    const { model, shareInfo, site } = this.data;
    const { title, description, imagePath, sharePrice } = shareInfo;
    const linkUrl = this.getShareLinkUrl();
    const imageUrl = imagePath ? getImageUrl(imagePath).uri : '';
    openShare(
      { type: 'news', haslink: true, title, description, imageUrl, linkUrl },
      {
        type: 'product',
        title: '好东西，值得分享',
        logo: site.SiteLogo,
        product: model,
        ...this.posterPrice(),
        priceDigits: site.PriceDigits,
        qrUrl: linkUrl,
        sharePrice,
      },
    );
  }

  showCopyShadow = () =>
    this.name.current?.measureInWindow((x, y, width, height) => {
      const entries = [
        ['复制名称', this.data.model.productName],
        ['复制商品链接', this.getShareLinkUrl()],
      ];
      const copy = async (text: string) => {
        Overlay.hide(key);
        if (text) Toast.message((await copyText(text)) ? '复制成功' : '复制失败', 2);
      };
      const key = Overlay.show(
        <Overlay.PopoverView
          fromBounds={{ x, y, width, height }}
          direction="down"
          align="start"
          directionInsets={4}
          popoverStyle={overlayStyles.copyPopover}
        >
          {entries.map(([title, text], at) => (
            <Touch key={title} role="menuitem" onPress={() => copy(text)}>
              <Label
                type="white"
                align="center"
                style={[overlayStyles.copyItem, at > 0 && overlayStyles.copyItemLast]}
                text={title}
              />
            </Touch>
          ))}
        </Overlay.PopoverView>,
      );
    });

  // ---- the buyer and the seller

  showDelivery = () => openDelivery({ buyerId: user.fkId });

  showOutOfStock = (model: ItemModel) => openScanty({ model, buyerId: user.fkId, buyerMobile: user.role.Tel });

  contactCustomer = () => {
    if (flags.isLogin) OnlineService.setUserInfo();
    OnlineService.sendProduct({ ...this.data.model, shareUrl: this.getShareLinkUrl() });
  };
}
