import { type Done, isLost, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { type UserRecord, user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { latest } from '@/core/flow/latest';
import { Setting } from '@/core/site/settings';
import { now } from '@/core/utils/clock';
import { timeToStamp } from '@/core/utils/dates';
import { toFloat } from '@/core/utils/numbers';
import { list, num, text } from '@/core/utils/read';
import { getSelectGoodsId, toMarketGoodsModel, toNewGoodsModels } from '@/models/goods/goods';
import { toItemModel } from '@/models/goods/item';
import type { ItemModel, SpecialGoods } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import {
  type DetailProductModel,
  emptyProduct,
  toGroupProductModel,
  toProductModel,
} from '@/models/goods/productDetail';
import { bindAreaStock, bindInstantInfo, bindPanicBuyGoods } from '@/models/goods/productDetailGoods';
import { bindPanicBuy } from '@/models/goods/productDetailPrices';
import { bindMarkets, bindProductParams } from '@/models/goods/productDetailRelates';
import { keepChosen } from '@/services/cart/chosenGoods';
import { PackedSaleService } from '@/services/cart/packageSale';
import { whenPriced } from '@/services/cart/specialPrices';
import { sharing } from '@/services/distribution/sharing';
import { CommentService } from '@/services/feed/comment';
import { type GoodsStock, ProductService } from '@/services/goods/product';
import { userToken } from '@/services/identity';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';
import { MarketActivityService } from '@/services/marketing/market';
import { AreaService } from '@/services/places/area';
import { DetailData, type DetailParams } from './detailData';

interface LoadOptions {
  params: DetailParams;
  /** Draws the page again. */
  changed: () => void;
  /** The product may not be shown. */
  refused: (reason: string) => void;
  /** The product is known. */
  visited: (route: string, name: string) => void;
}

const VISITS = ['ProductDetail', 'GroupDetail', 'PresellDeail', 'PanicBuyDetail'];

/** The goods that the server has checked; without specifications the only one. */
const firstChoice = ({ specifications, goods }: DetailProductModel) =>
  specifications.length ? getSelectGoodsId(specifications) : num(goods[0]?.GoodsId);

/** Loads what the page of a product shows. Requests that don't depend on each other run at the same time. */
export class DetailLoader extends DetailData {
  /** Goes up with each load: replies to earlier ones are ignored. */
  private round = 0;
  private stockOnly = latest();
  /** Who has chosen the counts on the page. */
  private buyer: UserRecord = {};
  /** The opener has named the special price. */
  private isNamed: boolean;

  constructor(private options: LoadOptions) {
    super(options.params, options.changed);
    this.isNamed = num(options.params.discountType) === ItemDiscount.SpecialPrice;
  }

  /** A reply's handler; it hears nothing once the page has gone or loads anew. */
  private mine<T>(handler: Done<T>): Done<T> {
    const { round } = this;
    return (...answer) => {
      if (round !== this.round) return;
      handler(...answer);
      this.changed();
    };
  }

  close(): void {
    this.round += 1;
  }

  initialize = (): void => {
    this.round += 1;
    // The choice stays if a guest logs in, or if the same store had to log in again.
    if (this.buyer.fkId && !user.isSame(this.buyer)) Object.assign(this, { goodsArray: [], selectGoodsId: 0 });
    this.buyer = user.get();
    Object.assign(this, { phase: 'loading', message: '' });
    const { round } = this;
    Setting.Wholesale.loadConfig((site) => {
      if (round !== this.round) return;
      this.site = site;
      this.shareInfo = { ...this.shareInfo, description: this.shareText(), imagePath: site.SiteLogo };
      this.getProductDetail();
      if (!site.AddressAssignDepot || user.area.areaId) return;
      AreaService.getDefaultAreaIdByBuyerId(user.fkId, true, () => {});
    });
  };

  private shareText(): string {
    const site = this.site.SiteName || ApiConfig.appName;
    const { None, GroupBuy, Presale } = ItemDiscount;
    if (this.pageType === None) return `我在${site}上发现了一个不错的商品，赶快来看看吧。`;
    const activity = { [GroupBuy]: '拼团', [Presale]: '预售' }[this.pageType as 1 | 2] ?? '限时特价';
    return `正在${site}上参加${activity}活动，赶快来看看吧。`;
  }

  // ---- the product

  getProductDetail(): void {
    if (this.isGroup) return this.loadActivity();
    ProductService.getProductBaseinfo(
      this.productId,
      this.mine((ok, content) => {
        if (!ok) return this.fail(content, '商品下架或不存在，请联系商家');
        if (!content || !Object.keys(content).length) {
          return this.refuse('很抱歉，您暂无权限访问该商品(或已下架或已删除)！');
        }
        const model = toProductModel(this.pageType, content);
        if (!this.goodsArray.length) {
          this.specifications = model.specifications;
          this.selectGoodsId = this.showsChips ? firstChoice(model) : 0;
        }
        this.take(model);
        this.loadProductGoods();
        this.loadPackedSale();
      }),
    );
  }

  private refuse(reason: string): void {
    Object.assign(this, { phase: 'failed', message: reason });
    this.options.refused(reason);
  }

  /** Without a reply the user may ask again; with an empty one the login has ended, as has been said. */
  private fail(message: string, reason: string): void {
    if (message && !isLost(message)) this.refuse(reason);
    else Object.assign(this, { phase: 'failed', message });
  }

  /** The steps with which both kinds of product begin. */
  private take(model: DetailProductModel): void {
    this.phase = 'ready';
    this.model = model;
    this.sellerId = model.fkId;
    this.images = model.pics;
    this.takeProductFigures();
    this.shareInfo = { ...this.shareInfo, title: model.productName, imagePath: model.defaultPic };
    this.options.visited(VISITS[this.pageType], model.productName);
    this.loadExtendParams();
    this.loadComment();
    this.getProductShareInfo();
  }

  /**
   * Finds the activity that sells the product at a special price: a link may not name it, and since the list that opened
   * the page was loaded, one may have begun.
   */
  private findActivity(): ItemModel {
    const { productId, sellerId, discountType, discountId, digits } = this;
    const item = toItemModel('product', { FKFlag: 2, FKId: sellerId, ProductId: productId });
    // Without an answer from the server, the activity that is known still holds.
    Object.assign(item, { discountType, discountId });
    const { ruleId } = this.options.params;
    if (!this.isNamed && !ruleId) loadItemMarkets([item], { userId: user.fkId, isAlone: true, ...digits }, () => {});
    return item;
  }

  /** Prices and stock of the moment. */
  loadProductGoods = (): void => {
    const { productId, discountId, discountType, model } = this;
    const isSpecial = discountType === ItemDiscount.SpecialPrice && discountId > 0;
    const goodsIds = [...new Set(model.goods.map((goods) => Number(goods.GoodsId)))].join(',');
    const query = { productId, goodsIds, ...(isSpecial && { discountId, discountType }) };
    const activity = this.findActivity();
    this.goodsPhase = 'loading';
    ProductService.getProductInstantInfo(
      query,
      this.mine((ok, info) => {
        if (!ok || !info) return this.missGoods();
        // Only once it is known what they cost: until then the former ones stay.
        const bound = () => {
          const goodsArray = toNewGoodsModels(model, bindInstantInfo(this.pageType, model, info), this.digits);
          bindMarkets(goodsArray, model.promotions);
          return goodsArray;
        };
        const { round } = this;
        whenPriced(activity, () => {
          if (round !== this.round) return;
          this.discountId = activity.discountType === ItemDiscount.SpecialPrice ? activity.discountId : 0;
          this.discountType = this.discountId > 0 ? activity.discountType : ItemDiscount.None;
          if (this.discountType) this.getPanicBuyDetail(bound);
          else {
            const goodsArray = bound();
            // The activity that sold the product may be over.
            this.pageType = ItemDiscount.None;
            this.takeGoods(goodsArray);
          }
          this.changed();
        });
      }),
    );
  };

  private takeGoods(goodsArray: ItemModel[]) {
    keepChosen(this.goodsArray, goodsArray);
    Object.assign(this, { goodsArray, goodsPhase: 'ready' });
    this.refreshChoice();
    this.loadAreaGoodsStock();
  }

  /** Loads the special price. Until it is known, nothing can be counted or bought. */
  getPanicBuyDetail(bound: () => ItemModel[]): void {
    const { discountId } = this;
    MarketActivityService.getPanicBuyDetailById(
      { discountId, token: userToken() },
      this.mine((ok, panicBuy) => {
        if (isLost(panicBuy)) return this.missGoods();
        // Another activity may have taken the place of the one that was named.
        if (ok && !panicBuy && this.isNamed) {
          this.isNamed = false;
          return this.loadGoods();
        }
        const goodsArray = bound();
        // Without the activity the goods have their ordinary prices.
        const { PanicGoods, EndTime } = (ok && panicBuy) || {};
        const special = list<SpecialGoods>(PanicGoods);
        this.endTime = text(EndTime);
        this.setTicks();
        const isRunning = special.length > 0 && (!this.endTime || this.groupStatus === 2);
        this.pageType = isRunning ? ItemDiscount.SpecialPrice : ItemDiscount.None;
        if (isRunning) {
          const { auxiliaryUnits, defaultUnit } = this.model;
          const unit = auxiliaryUnits.find(({ Name }) => Name === defaultUnit);
          bindPanicBuy(this.model, special, unit?.Translated ?? 1);
          bindPanicBuyGoods(goodsArray, special, discountId, this.site.QuantityDigits);
        }
        this.takeGoods(goodsArray);
      }),
    );
  }

  // ---- group buys and presales

  private get activity() {
    return { flag: this.pageType, buyerId: user.fkId, token: userToken() };
  }

  private loadActivity(): void {
    const { activity, discountId } = this;
    const { QuantityDigits } = this.site;
    if (flags.isLogin) {
      MarketActivityService.getGroupOrderCount(
        { ...activity, groupId: discountId, buyerFlag: user.fkFlag },
        this.mine((ok, count) => {
          if (ok) this.limitOrderCount = toFloat(count, QuantityDigits);
        }),
      );
    }
    MarketActivityService.getGroupBuyDetail(
      { ...activity, id: discountId },
      this.mine((ok, content) => {
        const model = ok ? toGroupProductModel(this.pageType, content, QuantityDigits) : emptyProduct();
        if (!model.productId) {
          Object.assign(this, { phase: 'failed', message: ok ? '活动不存在或已结束' : reasonOf(content) });
          return;
        }
        this.beginTime = model.groupBeginTime;
        this.endTime = model.groupEndTime;
        this.activityPrice = model.minPrice;
        this.setTicks();
        this.take(model);
        this.loadGroupGoods();
      }),
    );
  }

  loadGroupGoods = (): void => {
    const { model, activity, discountId, pageType } = this;
    this.goodsPhase = 'loading';
    MarketActivityService.getGroupGoodsById(
      { ...activity, groupId: discountId, groupType: model.groupType || 1 },
      this.mine((ok, goods) => {
        if (!ok) return this.missGoods();
        this.goodsPhase = 'ready';
        const goodsArray = toMarketGoodsModel(pageType, model, goods, this.digits);
        keepChosen(this.goodsArray, goodsArray);
        this.goodsArray = goodsArray;
        if (this.picksGoods && goodsArray.length) this.onSpecChange(this.chosen ?? goodsArray[0]);
        this.loadAreaGoodsStock();
      }),
    );
  };

  /** Loads the prices and stock of the moment again, once the product is there. What is known stays until then. */
  loadGoods = (): void => {
    if (this.phase !== 'ready') return;
    const { goodsPhase } = this;
    if (this.isGroup) this.loadGroupGoods();
    else this.loadProductGoods();
    if (goodsPhase === 'ready') this.goodsPhase = goodsPhase;
  };

  private missGoods(): void {
    if (this.goodsPhase === 'loading') this.goodsPhase = 'failed';
  }

  /** How long it is to the activity's start, else to its end. */
  setTicks = (): void => {
    const left = (time: string) => (time ? timeToStamp(time) - now() : 0);
    const [toBegin, toEnd] = [left(this.beginTime), left(this.endTime)];
    const wasRunning = this.groupStatus === 2;
    if (toBegin > 0) Object.assign(this, { groupStatus: 1, downTime: toBegin });
    else if (toEnd > 0) Object.assign(this, { groupStatus: 2, downTime: toEnd });
    else Object.assign(this, { groupStatus: -1, downTime: 0 });
    // The ordinary prices come back.
    const isOver = wasRunning && this.groupStatus === -1;
    if (isOver && this.discountType === ItemDiscount.SpecialPrice) this.loadProductGoods();
    this.changed();
  };

  // ---- what belongs to the product

  loadAreaGoodsStock = (): void => {
    const { areaId } = user.area;
    const goodsIds = [...new Set(this.goodsArray.map((goods) => goods.goodsId))].join(',');
    if (!goodsIds || !areaId) return;
    const loaded = this.mine<GoodsStock[] | null>((ok, stocks) => {
      if (!ok || !stocks?.length) return;
      bindAreaStock(this.model, this.goodsArray, stocks);
      this.refreshChoice();
    });
    ProductService.getStockByArea({ productId: this.productId, goodsIds, areaId }, this.stockOnly(loaded));
  };

  loadExtendParams(): void {
    const { model, productId, pageType } = this;
    ProductService.getProductExtend(
      productId,
      this.mine((ok, relates) => {
        if (!ok) return;
        bindProductParams(model, relates ?? {}, pageType);
        bindMarkets(this.goodsArray, model.promotions);
      }),
    );
  }

  loadPackedSale(): void {
    PackedSaleService.getProductPackage(
      this.productId,
      this.mine((ok, packages) => {
        if (ok) this.packedSales = packages ?? [];
      }),
    );
  }

  loadComment(): void {
    const { productId, goodsId, sellerId } = this;
    if (!this.site.OpenComment) return;
    CommentService.getComment(
      { productId, goodsId, fkId: sellerId },
      this.mine((ok, counts) => {
        if (ok) this.comments = { count: counts?.Count ?? 0, score: counts?.AvgScore ?? 0 };
      }),
    );
  }

  getProductShareInfo(): void {
    sharing.getShareInfoByType(
      { type: 'product', productId: this.productId },
      this.mine((ok, rows) => {
        const [row] = (ok && rows) || [];
        if (!row) return;
        const { title, description, imagePath } = this.shareInfo;
        this.shareInfo = {
          title: row.Title || title,
          description: row.TempContent || description,
          imagePath: row.ImgSrc || imagePath,
          sharePrice: Number(row.SharePrice) !== 0,
        };
      }),
    );
  }
}
