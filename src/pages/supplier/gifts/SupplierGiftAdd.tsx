import { QuantityRow } from '@/components/stock/QuantityRow';
import { StockGoodsCard, StockGoodsRow } from '@/components/stock/StockGoods';
import { reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { newDocument, type Writing } from '@/core/flow/newDocument';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { cdata, toXml } from '@/core/utils/xml';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { EditorFrame } from '@/kit/EditorFrame';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import type { ItemModel } from '@/models/goods/itemModel';
import { mergeGoods } from '@/models/stock/documentGoods';
import type { GiftRow } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';

/** A goods that is to become a gift, and how many of it. */
interface Line {
  id: number;
  goods: ItemModel;
  quantity: number;
}

interface State extends FrameState {
  lines: Line[];
}

const toGoods = ({ goods, quantity }: Line) => ({
  GoodsId: goods.goodsId,
  Name: cdata(goods.productName),
  ProductId: goods.productId || 0,
  PreStock: goods.stock || 0,
  Quantity: quantity,
  Price: goods.auxPrice,
  MarkType: 0,
});

/** Makes gifts of goods. */
export default class SupplierGiftAdd extends BasePage<State> {
  private saving = this.writeAction();
  private gifts = newDocument<GiftRow & { Id: number }>({
    name: 'gifts',
    newest: (done) =>
      SupplierMallService.getGiftPages(
        { status: -1 },
        reading(({ rows }) => ({ rows: rows.map((gift) => ({ ...gift, Id: gift.id })) }), done),
      ),
  });

  override state: State = { pageTitle: '添加赠品', menuRightIcon: 'add', lines: [] };

  override _componentDidMount() {
    this.withSettings();
  }

  protected override isUnsent() {
    return this.state.lines.length > 0;
  }

  override onRightPress() {
    this.choose();
  }

  private choose = () =>
    NavigateHelper.navigate('SupplierGiftProductChoose', {
      goodsIds: this.state.lines.map((line) => line.id),
      onCallBack: (ids, chosen) =>
        this.setState(({ lines }) => ({
          lines: mergeGoods(lines, ids, chosen, (goods) => ({ id: goods.goodsId, goods, quantity: 1 })),
        })),
    });

  private setLines = (change: (lines: Line[]) => Line[]) => this.setState(({ lines }) => ({ lines: change(lines) }));

  private save = () => {
    const { lines } = this.state;
    if (!lines.length) return Toast.message('请选择商品');
    const open = lines.find((line) => !(line.quantity > 0));
    if (open) return Toast.message(`请为${open.goods.productName}录入数量`);
    const writing: Writing<GiftRow> = {
      // Without the stock: goods may have been sold since.
      text: JSON.stringify(lines.map(({ id, quantity }) => [id, quantity])),
      send: (done) => SupplierMallService.saveGift(toXml({ Goods: lines.map(toGoods) }), done),
      isIt: (gift, done) =>
        done(
          true,
          lines.some(({ id, quantity }) => id === gift.goodsId && quantity === gift.stock),
        ),
    };
    this.commit(this.saving, (done) => this.gifts.write(writing, done), { success: '保存成功！' });
  };

  override _render() {
    const { lines } = this.state;
    const { QuantityDigits } = wholesale.coreConfig;
    return (
      <EditorFrame saving={this.saving} save={this.save}>
        <StockGoodsCard title="赠品" add="＋选择商品" onAdd={this.choose}>
          {lines.map(({ id, goods, quantity }) => (
            <StockGoodsRow
              key={id}
              pic={getImageUrl(goods.defaultPic, 200, 200)}
              name={goods.productName}
              spec={goods.specValue}
              onRemove={() => this.setLines((all) => all.filter((line) => line.id !== id))}
            >
              <QuantityRow
                title={`库存：${formatFloat(goods.stock, QuantityDigits)}`}
                value={quantity}
                unit={goods.unit}
                onChange={({ value }) =>
                  this.setLines((all) => all.map((line) => (line.id === id ? { ...line, quantity: value } : line)))
                }
              />
            </StockGoodsRow>
          ))}
          {lines.length ? null : <Placeholder state="empty" text="请选择要作为赠品的商品" />}
        </StockGoodsCard>
      </EditorFrame>
    );
  }
}
