import { firstRegion } from '@/components/places/RegionPicker';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { QuantityRow } from '@/components/stock/QuantityRow';
import { NO_SHIPPING, type Shipping, ShippingRows, shippingOf } from '@/components/stock/ShippingRows';
import { StockFigures } from '@/components/stock/StockFigures';
import { StockGoodsCard, StockGoodsRow } from '@/components/stock/StockGoods';
import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { type NewDocument, newDocument } from '@/core/flow/newDocument';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { NumberRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import { mergeGoods } from '@/models/stock/documentGoods';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import { type InventoryDetail, type InventoryRow, stockDocuments } from '@/services/stock/stockDocuments';
import { fitted, fromGoods, fromItem, goodsXml, headXml, type StockLine, stockAfter } from './stockLines';
import type { StockWay } from './ways';

interface State extends FrameState {
  depots: DepotRow[];
  depot?: DepotRow;
  isDraft: boolean;
  /** What new goods start with. */
  batch: number;
  lines: StockLine[];
  shipping: Shipping;
}

/** Writes a document that brings goods into a depot, or takes them out. */
export class StockEditor extends BasePage<State> {
  private id = Number(this.getNavigationParams<'SupplierAddStorage'>().inventoryId) || 0;
  /** Of the document that is written anew. */
  private depotId?: number;
  private carrier: Parameters<typeof headXml>[0]['carrier'] = {};
  private saving = this.writeAction();
  private documents: NewDocument<InventoryRow>;
  private document = editedRecord<InventoryDetail>({
    ...this.asked,
    name: `stock document ${this.id}`,
    read: (done) => stockDocuments.getInventoryDetail(this.id, done),
    // What lies in the depot changes by itself.
    print: (document) => JSON.stringify(document, (name, value) => (name.endsWith('Stock') ? undefined : value)),
    take: (document) => this.take(document),
  });

  constructor(
    props: PageProps,
    private way: StockWay,
  ) {
    super(props);
    this.state = {
      pageTitle: `手动${way.word}`,
      ...{ depots: [], isDraft: true, batch: 0, lines: [], shipping: NO_SHIPPING },
    };
    const { isOut } = way;
    this.documents = newDocument({
      name: `stock_document_${isOut}`,
      newest: (done) => stockDocuments.getInventoryPages({ isOut }, done),
    });
  }

  // ---- loading

  override _componentDidMount() {
    this.withSettings();
    this.refresh();
  }

  override refresh() {
    if (!this.id) {
      firstRegion(
        ([province, city, area]) => this.alive && !this.state.shipping.province && this.ship({ province, city, area }),
      );
      return this.getDepotist();
    }
    this.load<InventoryDetail>(
      this.document.read,
      (document) => this.take(document),
      (message) => message || `获取${this.way.word}单信息失败`,
    );
  }

  private take({ Inventory: [head = { Id: 0 }] = [], Items = [] }: InventoryDetail) {
    const { MoveCode, MoveUnit, ContactMode } = head;
    this.carrier = { MoveCode, MoveUnit, ContactMode };
    this.setState({ lines: Items.map(fromItem) });
    this.ship(shippingOf(head));
    this.depotId = head.DepotId;
    this.getDepotist();
  }

  private getDepotist = () =>
    AnnexService.getDepotist(
      user,
      this.latest('depots', (ok, depots) => {
        if (ok) this.setState({ depots, depot: depotOf(depots, this.depotId) }, this.getProductProStock);
      }),
    );

  /** The depot may hold less by now than stands here. */
  override readAgain() {
    this.getProductProStock();
  }

  /** What lies in the chosen depot: the last one asked about counts. */
  private getProductProStock = () => {
    const { depot, lines } = this.state;
    if (!depot || !lines.length) return;
    stockDocuments.getProductProStockByDepotId(
      { depotId: depot.Id, goodsIds: lines.map(({ id }) => id) },
      this.latest('stock', (ok, rows) => {
        if (!ok) return Toast.outdated(rows);
        const stocks = new Map(rows.map(({ GoodsId, Stock = 0 }) => [GoodsId, Stock]));
        this.edit((line) => ({ ...line, stock: stocks.get(line.id) ?? 0 }));
      }),
    );
  };

  // ---- the form

  private ship = (part: Partial<Shipping>) => this.setState(({ shipping }) => ({ shipping: { ...shipping, ...part } }));

  private edit = (change: (line: StockLine, at: number) => StockLine) =>
    this.setState(({ lines }) => ({ lines: lines.map((line, at) => fitted(change(line, at), this.way.isOut)) }));

  private selectDepot = (depot: DepotRow) => {
    if (depot.Id === this.state.depot?.Id) return;
    const lines = this.state.lines.map((line) => ({ ...line, stock: null }));
    this.setState({ depot, lines }, this.getProductProStock);
  };

  private changeBatchNum = (quantity: number | null) => {
    const batch = quantity ?? 0;
    this.setState({ batch });
    this.edit((line) => ({ ...line, quantity: batch }));
  };

  private chooseGoods = () =>
    NavigateHelper.navigate('SupplierGoodsChoose', {
      ...{ isShowArea: true, isShowScan: true, isShowStock: true, isShowGift: false },
      goodsIds: this.state.lines.map(({ id }) => id),
      onCallBack: (ids, goods) =>
        this.setState(
          ({ lines, batch }) => ({ lines: mergeGoods(lines, ids, goods, (one) => fromGoods(one, batch)) }),
          this.getProductProStock,
        ),
    });

  // ---- saving

  onSubmitEvent = () => {
    const { isOut, word } = this.way;
    const { depot, lines, isDraft, shipping } = this.state;
    if (!depot) return Toast.message(`请选择${word}仓库`);
    if (!lines.length) return Toast.message(`请选择${word}商品`);
    const empty = lines.find(({ quantity }) => quantity <= 0);
    if (empty) return Toast.message(`请为${empty.name}录入${word}数量`);
    // More can come in whatever lies there.
    if (isOut && lines.some(({ stock }) => stock === null)) {
      Toast.message('正在查询仓库库存，请稍后再试');
      return this.getProductProStock();
    }
    const inventoryXml = headXml({ isOut, isDraft, depot, shipping, carrier: this.carrier });
    const document = { inventoryId: this.id, inventoryXml, goodsXml: goodsXml(lines, isOut) };
    const send = (done: Done<unknown>) => stockDocuments.saveInventory(document, done);
    // Without the stock, which the document itself changes.
    const text = JSON.stringify([depot.Id, isDraft, lines.map((line) => [line.id, line.quantity])]);
    const isSame = ({ Inventory: [head] = [], Items = [] }: InventoryDetail) =>
      JSON.stringify([
        ...[head?.DepotId, Number(head?.IsDraft) === 1],
        Items.map(({ GoodsId, Quantity }) => [GoodsId, num(Quantity)]),
      ]) === text;
    const isIt = ({ Id }: InventoryRow, told: Done<boolean>) =>
      stockDocuments.getInventoryDetail(Id, reading(isSame, told));
    const save = (done: Done<unknown>) =>
      this.id ? this.document.write(send, isSame, done) : this.documents.write({ text, send, isIt }, done);
    this.commit(this.saving, save, { success: `${word}成功！` });
  };

  // ---- the page

  private renderLine = (line: StockLine, at: number) => {
    const { isOut, word } = this.way;
    const { id, quantity, stock, unit } = line;
    return (
      <StockGoodsRow
        pic={line.pic}
        name={line.name}
        spec={line.spec}
        code={line.code}
        onRemove={() => this.setState(({ lines }) => ({ lines: lines.filter((_, i) => i !== at) }))}
      >
        <QuantityRow
          title={`${word}数量`}
          primaryId={id}
          value={quantity}
          max={isOut ? Math.max(0, stock ?? 0) : 0}
          isDefaultStock={!isOut || stock === null}
          unit={unit}
          onChange={({ value }) => this.edit((one, i) => (i === at ? { ...one, quantity: value } : one))}
        />
        <StockFigures
          figures={[
            [`${word}前数量`, stock],
            [`${word}后数量`, stockAfter(line, isOut)],
          ]}
        />
      </StockGoodsRow>
    );
  };

  override _render() {
    const { word, place } = this.way;
    const { depots, depot, isDraft, batch, lines, shipping } = this.state;
    return (
      <EditorFrame title={`确认${word}`} saving={this.saving} save={this.onSubmitEvent}>
        <Card>
          <DepotField
            required
            title={`${word}仓库`}
            depots={depots}
            depot={depot}
            reload={this.getDepotist}
            onChange={this.selectDepot}
          />
          <ListRow title="是否草稿">
            <SwitchBar aria-label="是否草稿" value={isDraft} onValueChange={(on) => this.setState({ isDraft: on })} />
          </ListRow>
          <NumberRow
            isLast
            title={`${word}数量`}
            placeholder={`批量设置${word}数量`}
            value={batch || null}
            digits={wholesale.coreConfig.QuantityDigits}
            maxLength={10}
            onChange={this.changeBatchNum}
          />
        </Card>
        <StockGoodsCard title={`${word}商品`} add="＋添加商品" onAdd={this.chooseGoods}>
          <LongRows rows={lines} draw={this.renderLine} />
        </StockGoodsCard>
        <Card>
          <ShippingRows place={place} value={shipping} onChange={this.ship} />
        </Card>
      </EditorFrame>
    );
  }
}
