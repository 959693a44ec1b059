import { createRef } from 'react';
import { StyleSheet } from 'react-native';
import { FollowCart } from '@/components/goods/FollowCart';
import { Goods } from '@/components/goods/Goods';
import { listBuying } from '@/components/goods/listBuying';
import { openProduct } from '@/components/goods/openProduct';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import type { PageAnswer } from '@/core/flow/pagedList';
import { StepperParabolic } from '@/kit/fields/StepperParabolic';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { ProductService } from '@/services/goods/product';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';
import { TabList, type TabListProps } from './TabList';

interface BuyingListProps extends TabListProps {
  type: 'favorite' | 'often';
}

const sources = {
  favorite: { ask: ProductService.getFavoritePage, emptyText: '还没有收藏商品' },
  often: { ask: ProductService.getOftenPage, emptyText: '还没有常购商品' },
};

/** Goods that the store knows, each counted straight into the cart. */
export class BuyingList extends TabList<ItemModel, BuyingListProps> {
  private source = sources[this.props.type];
  private buying = listBuying({
    type: this.props.type,
    changed: this.redraw,
    buyer: () => {
      const { PriceDigits: priceDigits, QuantityDigits: quantityDigits, EnableZeroStockBuy } = wholesale.coreConfig;
      const buyer = { buyerId: user.fkId, buyerMobile: user.role.Tel, isCanBuy: true };
      return { ...buyer, priceDigits, quantityDigits, enableZeroStockBuy: EnableZeroStockBuy };
    },
  });
  private handlers = new WeakMap<ItemModel, { onItemClick: () => void; onClickRemove: () => void }>();
  /** By the goods' keys: the list may be read anew meanwhile. */
  private removing = new Set<string>();
  private flight = createRef<StepperParabolic>();

  protected override ask(pageIndex: number, pageSize: number, answer: PageAnswer<ItemModel>) {
    this.source.ask(pageIndex, pageSize, { FKId: user.fkId, FKFlag: 1 }, (ok, page) => {
      if (!ok) return answer(false, page);
      const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
      const rows = toItemModels(this.props.type, page.rows, { priceDigits, isDesc: true });
      answer(true, { rows, total: page.total });
      loadItemMarkets(rows, { userId: user.fkId, quantityDigits }, this.redraw);
    });
  }

  protected override hear([name]: Command) {
    if (name === 'area_update_refresh' || (name === 'refresh_favorite_product' && this.isFavorite())) this.empty();
  }

  private isFavorite = () => this.props.type === 'favorite';

  private remove(item: ItemModel) {
    const { favoriteId: favouriteId, fkId, goodsKey } = item;
    if (this.removing.has(goodsKey)) return;
    this.removing.add(goodsKey);
    this.redraw();
    ProductService.removeFavorite({ favouriteId, fkId, fkFlag: 2 }, (ok, answer) => {
      this.removing.delete(goodsKey);
      if (ok) this.list.edit((rows) => rows.filter((row) => row.goodsKey !== goodsKey));
      else this.redraw();
      // It may be gone all the same.
      if (!ok) this.list.refresh();
      Toast.message(ok ? '移除收藏商品成功！' : String(answer));
    });
  }

  private handlersOf(item: ItemModel) {
    const own = this.handlers.get(item) ?? {
      onItemClick: () => openProduct(item),
      onClickRemove: () => this.remove(item),
    };
    this.handlers.set(item, own);
    return own;
  }

  private runParabolic = (x: number, y: number, toX: number, toY: number) => this.flight.current?.run(x, y, toX, toY);

  private renderItem = ({ item }: { item: ItemModel }) => {
    const site = wholesale.coreConfig;
    return (
      <Goods
        enableZero
        showImgBig
        hasTrash={this.isFavorite()}
        isScanty={site.IsScanty}
        priceDigits={site.PriceDigits}
        quantityDigits={site.QuantityDigits}
        showRetailPrice={site.ShowRetailPrice}
        {...item}
        type="normal"
        {...this.handlersOf(item)}
        {...this.buying.handlers(item)}
        onStepperParabolic={this.runParabolic}
      />
    );
  };

  override render() {
    const { rows } = this.list.state;
    return (
      <>
        <RefreshListView
          {...this.listProps()}
          data={this.removing.size ? rows.filter((item) => !this.removing.has(item.goodsKey)) : rows}
          keyExtractor={(item) => item.goodsKey}
          shape="goods"
          emptyText={this.source.emptyText}
          renderItem={this.renderItem}
          style={styles.list}
        />
        <FollowCart rows={() => this.list.state.rows} changed={this.redraw} />
        <StepperParabolic ref={this.flight} />
      </>
    );
  }
}

const styles = StyleSheet.create({ list: { flex: 1, backgroundColor: theme.cardColor } });
