import { isLowestPrice } from '@/components/goods/rules';
import { coreDefaults } from '@/core/context/wholesale';
import type { ItemModel } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import { addressesOf, type DetailProductModel, emptyProduct, sellerStatus } from '@/models/goods/productDetail';
import { noPrices, parsePriceRules, parseProduct } from '@/models/goods/productDetailPrices';
import { isStocked, type SpecGroup, takeUnit } from '@/models/goods/specs';
import type { PackageDetail } from '@/services/cart/packageSale';

type Id = number | string;

/** What opens a product's page; links write numbers as texts. */
export interface DetailParams {
  productId?: Id;
  goodsId?: Id;
  sellerId?: Id;
  /** 1 a group buy, 2 a presale, 3 a special price, with the activity's id. */
  discountType?: Id;
  discountId?: Id;
  /** The promotion that the product is to fill: special prices do not count for it. */
  ruleId?: number;
  /** 0: the page is a tab. */
  showBack?: Id | boolean;
}

const number = (value?: Id) => Number(value) || 0;

/** What a product's page knows, and what is chosen on it. Records are changed in place; `changed` tells of it. */
export class DetailData {
  readonly productId: number;
  readonly goodsId: number;
  discountType: ItemDiscount;
  discountId: number;
  sellerId: number;
  /** How the product is sold here; a special price may end. */
  pageType: ItemDiscount;
  phase: 'loading' | 'ready' | 'failed' = 'loading';
  /** Why the product is not there. */
  message = '';
  /** Whether prices and stock are known. */
  goodsPhase: 'loading' | 'ready' | 'failed' = 'loading';

  site = coreDefaults;
  model: DetailProductModel = emptyProduct();
  goodsArray: ItemModel[] = [];
  specifications: SpecGroup[] = [];
  selectGoodsId = 0;
  images: string[] = [];
  retailPrice = 0;
  /** Of a group buy; goods with a ladder have their own. */
  activityPrice = 0;
  buyLowerLimit = 0;
  buyUpperLimit = 0;
  packedSales: PackageDetail[] = [];
  comments?: { count: number; score: number };
  /** Orders that the buyer has placed in the activity. */
  limitOrderCount = 0;
  beginTime = '';
  endTime = '';
  /** 1 not started, 2 running, -1 over; 0 until the clock is known. */
  groupStatus: 0 | 1 | 2 | -1 = 0;
  /** Milliseconds to the activity's next boundary. */
  downTime = 0;
  shareInfo = { title: '', description: '', imagePath: '', sharePrice: true };

  constructor(
    params: DetailParams,
    /** Draws the page again. */
    protected changed: () => void,
  ) {
    this.productId = number(params.productId);
    this.goodsId = number(params.goodsId);
    this.sellerId = number(params.sellerId);
    this.discountType = number(params.discountType);
    this.discountId = number(params.discountId);
    const isKnown = this.discountId > 0 && this.discountType in ItemDiscount;
    this.pageType = isKnown ? this.discountType : ItemDiscount.None;
  }

  get isGroup(): boolean {
    return this.pageType === ItemDiscount.GroupBuy || this.pageType === ItemDiscount.Presale;
  }
  /** A group buy of which one goods is picked. */
  get picksGoods(): boolean {
    return this.pageType === ItemDiscount.GroupBuy && this.model.groupType === 2;
  }
  /** The values of its specifications lead to one goods; otherwise all are listed. */
  get showsChips(): boolean {
    return !this.isGroup && this.site.GoodsDisplayMode === 1;
  }
  get digits() {
    return { priceDigits: this.site.PriceDigits, quantityDigits: this.site.QuantityDigits };
  }
  get chosen(): ItemModel | undefined {
    return this.goodsArray.find(({ goodsId }) => goodsId === this.selectGoodsId);
  }

  /** More of the chosen goods costs another price. */
  get isFrom(): boolean {
    return this.showsChips && this.chosen !== undefined && isLowestPrice(this.chosen, this.chosen.cartCount);
  }

  protected takeProductFigures(): void {
    const { price, buyLowerLimit, buyUpperLimit } = this.model;
    Object.assign(this, { retailPrice: price, buyLowerLimit, buyUpperLimit });
  }

  // ---- choosing

  protected refreshChoice(): void {
    if (this.showsChips) this.setSelectGoodsById(this.selectGoodsId);
    // Without the stock of the other variants.
    else if (this.picksGoods && this.chosen) this.model.stock = this.chosen.stock;
  }

  /** Shows the price, pictures and limits of one goods; of the product when there is none with that id. */
  setSelectGoodsById(goodsId: number): void {
    this.selectGoodsId = goodsId;
    const { model, chosen } = this;
    this.pageType = ItemDiscount.None;
    this.takeProductFigures();
    this.images = model.pics;
    parseProduct(this.pageType, model);
    model.sellerStatus = sellerStatus(model, isStocked(model));
    if (!chosen) return;
    const { salesPrice, salesIntegral, deductPrice, sourcePrice, auxUnit } = chosen;
    const own = addressesOf(chosen.pics);
    if (own.length) this.images = own;
    const isSpecial = chosen.discountType === ItemDiscount.SpecialPrice && chosen.discountId > 0;
    if (isSpecial) {
      const { buyLowerLimit, buyUpperLimit } = chosen;
      Object.assign(this, { pageType: ItemDiscount.SpecialPrice, buyLowerLimit, buyUpperLimit });
      Object.assign(model, noPrices(auxUnit), {
        showMinPrice: salesPrice,
        tipMinPrice: sourcePrice,
        tipDisabled: true,
      });
    } else {
      const shown = { showMinPrice: salesPrice, showMaxPrice: 0, showMinIntegral: salesIntegral, showMaxIntegral: 0 };
      const tip = { tipMinPrice: Math.max(0, deductPrice), tipMaxPrice: 0 };
      Object.assign(model, shown, tip, { deductPrice, showUnit: auxUnit });
    }
    this.retailPrice = Number(chosen.source.Price) || 0;
    model.sellerStatus = sellerStatus(model, model.zeroStockBuy !== 0 || isStocked(chosen));
  }

  onSpecValueChange = (_goodsKey: string, specifications: SpecGroup[], goodsId: number): void => {
    this.specifications = specifications;
    this.setSelectGoodsById(goodsId);
    this.changed();
  };

  /** A quantity or unit has changed. Where all goods are listed, their own rows alone tell of it. */
  onGoodsDataChange = (): void => {
    if (!this.showsChips && !this.picksGoods) return;
    this.refreshChoice();
    this.changed();
  };

  /** Another goods of a group buy, which has a ladder of its own. */
  onSpecChange = (goods: ItemModel): void => {
    const { model } = this;
    this.selectGoodsId = goods.goodsId;
    const priceRules = goods.rulePrices ?? [];
    const actualQuantity = goods.groupActualQuantity ?? 0;
    const ladder = parsePriceRules(priceRules, actualQuantity, this.site.QuantityDigits);
    const minPrice = ladder.price || this.activityPrice;
    Object.assign(model, {
      priceRules,
      actualQuantity,
      minPrice,
      showMinPrice: minPrice,
      stock: goods.stock,
      groupPrice: ladder.price,
      groupNextPrice: ladder.nextPrice,
      groupNextQuantity: ladder.nextQuantity,
      groupMinQuantity: ladder.minQuantity,
      groupQuantity: ladder.targetQuantity,
    });
    const own = addressesOf(goods.pics);
    this.images = own.length ? own : model.pics;
    this.changed();
  };

  onUnitChange = (rate: number, name: string): void => {
    if (this.chosen) takeUnit(this.chosen, name, rate);
    this.changed();
  };

  singleStepperOnChange = ({ value }: { value: number }): void => {
    if (this.chosen) this.chosen.cartCount = value;
    this.changed();
  };
}
