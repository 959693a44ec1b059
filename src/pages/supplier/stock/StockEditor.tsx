import { firstRegion } from '@/components/places/RegionPicker';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { QuantityRow } from '@/components/stock/QuantityRow';
import { keptOf, NO_SHIPPING, type Shipping, ShippingRows, shippingOf } from '@/components/stock/ShippingRows';
import { StockFigures } from '@/components/stock/StockFigures';
import { StockGoodsCard, StockGoodsRow } from '@/components/stock/StockGoods';
import { type Done, isLost, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { joinDocument, type LineText } from '@/core/flow/joinLines';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { NumberRow } from '@/kit/fields/InputRow';
import { tellCorrected } from '@/kit/fields/leave';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import { mergeGoods, shortText } from '@/models/stock/documentGoods';
import { mayBeOwn } from '@/services/identity';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import { type InventoryDetail, type InventoryHead, stockDocuments } from '@/services/stock/stockDocuments';
import { fitted, fromGoods, fromItem, goodsXml, headXml, type StockLine, stockAfter } from './stockLines';
import { draftState, isCancelled, STOCK_IN, type StockWay } from './ways';

interface Form extends Shipping {
  depotId?: number;
  isDraft: boolean;
  lines: StockLine[];
  /** Of an existing document: sent back as it was. */
  carrier: Pick<InventoryHead, 'MoveCode' | 'MoveUnit' | 'ContactMode'>;
}

interface State extends FrameState, Form {
  /** Set for all goods at once; new ones start with it. */
  batch: number | null;
}

const written: LineText<StockLine> = ({ id, quantity }) => [id, quantity];

/** Writes a document that brings goods into a depot, or takes them out. */
export class StockEditor extends BasePage<State> {
  /** A getter, since the fields below need it already. */
  protected get way(): StockWay {
    return STOCK_IN;
  }

  private id = Number(this.getNavigationParams<'SupplierAddStorage'>().inventoryId) || 0;
  private saving = this.writeAction();
  /** The user may not read the depot's stock: the server alone checks what may leave. */
  private isUntold = false;
  private depots = this.askedChoices<DepotRow[]>(
    (done) => AnnexService.getDepotList(user, done),
    () => {
      this.redraw();
      this.getProductProStock();
    },
  );
  private document = editedRecord<InventoryDetail, Form>({
    ...this.pageHooks,
    name: `stock document ${this.id} ${this.way.isOut}`,
    read: (done) => stockDocuments.getInventoryDetail(this.id, done),
    toForm: ({ Inventory: [head = { Id: 0 }] = [], Items = [] }) => {
      const { DepotId: depotId, IsDraft, MoveCode, MoveUnit, ContactMode } = head;
      const carrier = { MoveCode, MoveUnit, ContactMode };
      return { ...shippingOf(head), depotId, isDraft: Number(IsDraft) === 1, lines: Items.map(fromItem), carrier };
    },
    form: () => ({ ...this.state, depotId: this.depot?.Id ?? this.state.depotId }),
    fill: (part) => this.fill(part),
    // Without the stock in the depot, which changes by itself.
    written: ({ depotId, isDraft, lines, carrier, ...shipping }) => ({
      ...keptOf(shipping),
      depotId,
      isDraft,
      carrier,
      lines: lines.map(written),
    }),
    join: joinDocument(written),
    added: !this.id && {
      newest: (done) => stockDocuments.getInventoryPages({ isOut: this.way.isOut }, done),
      read: ({ Id }, done) => stockDocuments.getInventoryDetail(Id, done),
      by: ['depotId', 'isDraft', 'lines'],
      subject: ({ depotId, lines }) => [depotId, lines.map(({ id }) => id)],
      isOwn: ({ Inventory: [head] = [] }) => mayBeOwn(head?.Operator),
      isCancelled: ({ Inventory: [head] = [] }) => isCancelled(head?.IsDraft),
    },
    closed: ({ Inventory: [head] = [] }) => (Number(head?.IsDraft) === 1 ? '' : draftState(head?.IsDraft).state),
  });

  override state: State = {
    pageTitle: `手动${this.way.word}`,
    isDraft: true,
    batch: null,
    lines: [],
    ...NO_SHIPPING,
    carrier: {},
  };

  // ---- loading

  override _componentDidMount() {
    this.withSettings();
    this.depots.load();
    this.refresh();
    // Colleagues may have shipped some of the goods meanwhile.
    this.onWake(this.getProductProStock);
  }

  override refresh() {
    if (this.id)
      return this.load(this.document.read, this.fill, (message) => message || `获取${this.way.word}单信息失败`);
    firstRegion(([province, city, area]) => {
      if (this.alive && !this.state.province) this.setState({ province, city, area });
    });
  }

  protected override isUnsent() {
    return this.id ? this.document.isChanged() : this.state.lines.length > 0;
  }

  private fill = (part: Partial<Form>) => this.setState(part as Form, this.getProductProStock);

  private get depot() {
    return depotOf(this.depots.content, this.state.depotId);
  }

  /** The depot may hold less by now than stands here. */
  override readAgain() {
    this.getProductProStock();
  }

  /** Loads the stock in the chosen depot. Only the last request counts. */
  private getProductProStock = () => {
    const { lines } = this.state;
    const { depot } = this;
    if (!depot || !lines.length) return;
    stockDocuments.getProductProStockByDepotId(
      { depotId: depot.Id, goodsIds: lines.map(({ id }) => id) },
      this.latest('stock', (ok, rows) => {
        this.isUntold = !ok && !isLost(rows);
        if (!ok) return Toast.outdated(reasonOf(rows) || '未能查询仓库库存');
        const stocks = new Map(rows.map(({ GoodsId, Stock = 0 }) => [GoodsId, Stock]));
        const known = (line: StockLine) => ({ ...line, stock: stocks.get(line.id) ?? 0 });
        // After a refusal its reason is read first.
        this.tellLowered(this.state.lines.map(known), Toast.outdated);
        this.edit(known);
      }),
    );
  };

  /** Says which lines have been lowered to the stock. */
  private tellLowered(lines: StockLine[], tell: (why: string) => void) {
    const lowered = lines.filter((line) => fitted(line, this.way.isOut) !== line);
    if (lowered.length) tell(shortText(lowered, '出库'));
  }

  // ---- the form

  private edit = (change: (line: StockLine, at: number) => StockLine) =>
    this.setState(({ lines }) => ({ lines: lines.map((line, at) => fitted(change(line, at), this.way.isOut)) }));

  private selectDepot = (depot: DepotRow) => {
    if (depot.Id === this.depot?.Id) return;
    this.isUntold = false;
    const lines = this.state.lines.map(({ wanted, ...line }) => ({
      ...line,
      quantity: wanted ?? line.quantity,
      stock: null,
    }));
    this.setState({ depotId: depot.Id, lines }, this.getProductProStock);
  };

  private setBatchNum = (batch: number | null) => {
    this.setState({ batch });
    // If the field is emptied, the quantities stay.
    if (batch === null) return;
    const { lines } = this.state;
    const change = (line: StockLine) => ({ ...line, quantity: batch, wanted: undefined });
    // Easily mistaken for the total: say that it counts for each goods, before the user presses 确认入库.
    if (lines.length > 1 && lines.some(({ quantity }) => quantity > 0 && quantity !== batch))
      tellCorrected(`每种商品的${this.way.word}数量已改为${batch}，请核对`);
    this.tellLowered(lines.map(change), tellCorrected);
    this.edit(change);
  };

  private chooseGoods = () =>
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowArea: true,
      isShowScan: true,
      isShowStock: true,
      isShowGift: false,
      goodsIds: this.state.lines.map(({ id }) => id),
      onCallBack: (ids, goods) =>
        this.setState(
          ({ lines, batch }) => ({ lines: mergeGoods(lines, ids, goods, (one) => fromGoods(one, batch ?? 0)) }),
          this.getProductProStock,
        ),
    });

  // ---- saving

  onSubmitEvent = () => {
    const { isOut, word } = this.way;
    const { lines, isDraft, carrier } = this.state;
    const { depot } = this;
    if (!depot) return Toast.message(`请选择${word}仓库`);
    if (!lines.length) return Toast.message(`请选择${word}商品`);
    const empty = lines.find(({ quantity }) => quantity <= 0);
    if (empty) return Toast.message(`请为${empty.name}录入${word}数量`);
    // Only goods that leave the depot depend on its stock.
    if (isOut && !this.isUntold && lines.some(({ stock }) => stock === null)) {
      Toast.message('正在查询仓库库存，请稍后再试');
      return this.getProductProStock();
    }
    const inventoryXml = headXml({ isOut, isDraft, depot, shipping: this.state, carrier });
    const document = { inventoryId: this.id, inventoryXml, goodsXml: goodsXml(lines, isOut) };
    const send = (done: Done<unknown>) => stockDocuments.saveInventory(document, done);
    this.commit(this.saving, (done) => this.document.write(send, done), {
      success: isDraft ? '草稿已保存！' : `${word}成功！`,
    });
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
          onChange={({ value }) =>
            this.edit((one, i) => (i === at ? { ...one, quantity: value, wanted: undefined } : one))
          }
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
    const { isDraft, batch, lines } = this.state;
    return (
      <EditorFrame title={`确认${word}`} saving={this.saving} save={this.onSubmitEvent}>
        <Card>
          <DepotField
            required
            title={`${word}仓库`}
            depots={this.depots.content}
            depot={this.depot}
            asked={this.depots}
            onChange={this.selectDepot}
          />
          <ListRow title="是否草稿">
            <SwitchBar aria-label="是否草稿" value={isDraft} onValueChange={(on) => this.setState({ isDraft: on })} />
          </ListRow>
          <NumberRow
            isLast
            title={`${word}数量`}
            placeholder={`批量设置${word}数量`}
            value={batch}
            digits={wholesale.coreConfig.QuantityDigits}
            maxLength={10}
            onDone={this.setBatchNum}
          />
        </Card>
        <StockGoodsCard title={`${word}商品`} add="＋添加商品" onAdd={this.chooseGoods}>
          <LongRows rows={lines} draw={this.renderLine} />
        </StockGoodsCard>
        <Card>
          <ShippingRows place={place} value={this.state} onChange={(part) => this.setState(part as Shipping)} />
        </Card>
      </EditorFrame>
    );
  }
}
