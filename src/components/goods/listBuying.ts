import { type Done, found } from '@/core/answer';
import { locks } from '@/core/context/locks';
import { telling } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { StepperReport } from '@/kit/fields/Stepper';
import { goodsReader, toGoodsModels } from '@/models/goods/goods';
import type { ItemModel } from '@/models/goods/itemModel';
import type { SpecGroup } from '@/models/goods/specs';
import { type ListBuyer, type ListCartOptions, listCart } from '@/services/cart/listCart';
import { whenPriced } from '@/services/cart/specialPrices';
import { type GoodsDetail, ProductService } from '@/services/goods/product';
import { openGoodsView } from './GoodsView';
import { openScanty } from './ScantyView';

interface Buyer extends ListBuyer {
  priceDigits?: number;
  /** Offers to buy without the cart. */
  isCanBuy?: boolean;
  /** For registrations of goods out of stock. */
  buyerMobile?: string;
}

/** What a goods card of a list is given besides its item. */
export interface BuyingHandlers {
  onChangeNumber: (change: StepperReport) => void;
  onChangeUnit: (name: string, rate: number) => void;
  addScanty: () => void;
}

/**
 * Buying from a list of goods cards: a single goods goes straight into the cart, a product with several opens its panel.
 * `handlers(item)` are the same at every call, so that cards are not drawn again for them.
 */
export function listBuying(options: Omit<ListCartOptions, 'buyer'> & { buyer: () => Buyer }) {
  const cart = listCart(options);
  const kept = new WeakMap<ItemModel, BuyingHandlers>();

  const showGoodsModal = (item: ItemModel) => {
    const { fkFlag, fkId, goodsId, productId } = item;
    const goodsKey = [fkFlag, fkId, productId, goodsId].join('_');
    const lock = `category_modal_${goodsKey}`;
    if (locks.get(lock)) return;
    locks.lock(lock);
    const release = () => locks.unlock(lock);
    const screen = NavigateHelper.screen();
    const { buyerId, worker, priceDigits, quantityDigits, isCanBuy } = options.buyer();
    const show = (answer: GoodsDetail) => {
      // Whoever has gone on to another page has given the product up.
      if (NavigateHelper.screen() !== screen) return release();
      const goodsModels = toGoodsModels(answer, item, { priceDigits, quantityDigits, isDesc: true });
      openGoodsView(
        {
          buyerId,
          worker,
          goodsKey,
          goodsModels,
          product: item,
          specifications: (answer.Specifiction ?? []) as unknown as SpecGroup[],
          isCanBuy,
          isShowBottom: goodsReader(goodsModels).allowBuy,
          priceDigits,
          quantityDigits,
        },
        release,
      );
    };
    const take: Done<GoodsDetail> = (ok, answer) => (ok ? whenPriced(item, () => show(answer)) : release());
    const asked = { fkId, fkFlag, goodsId, productId, userId: buyerId };
    ProductService.getGoodsByIds(asked, found('商品信息获取失败！请稍后重试', telling(take)));
  };

  const create = (item: ItemModel): BuyingHandlers => ({
    onChangeNumber: ({ value }) => (item.isSingle === 1 ? cart.setCount(item, value) : showGoodsModal(item)),
    onChangeUnit: (name, rate) => cart.setUnit(item, name, rate),
    addScanty: () => {
      const { buyerId, buyerMobile } = options.buyer();
      if (item.isSingle === 1) openScanty({ model: item, buyerId, buyerMobile });
      else showGoodsModal(item);
    },
  });

  return {
    handlers(item: ItemModel): BuyingHandlers {
      const own = kept.get(item) ?? create(item);
      kept.set(item, own);
      return own;
    },
  };
}
