import { chooseCustomer } from '@/components/customers/customerList';
import { firstRegion } from '@/components/places/RegionPicker';
import { ENTERED } from '@/components/returns/entering';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { GoodsLineRow } from '@/components/stock/GoodsLineRow';
import { keptOf, NO_SHIPPING, type Shipping, ShippingRows } from '@/components/stock/ShippingRows';
import { StockGoodsCard } from '@/components/stock/StockGoods';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { joinDocument } from '@/core/flow/joinLines';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { askToEmpty } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { amountText } from '@/models/goods/prices';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { RetreatKind } from '@/models/returns/retreat';
import { mergeGoods } from '@/models/stock/documentGoods';
import { fromCatalogue, fromDocument, type GoodsLine, goodsXml, lineText, totalsOf } from '@/models/stock/goodsLine';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';
import { depotIdOf } from './recycleLines';
import { isCancelled, isOpen, recycleState } from './recycleState';

interface Form extends Shipping {
  storeId: number;
  storeName: string;
  depotId?: number;
  lines: GoodsLine[];
  /** Of an existing document: sent back as it was. */
  former: Pick<ManualReturn, 'inventoryId' | 'moveCode' | 'moveUnit' | 'contactMode'>;
  /** A second remark of the document: shown behind the first, and not sent as a part of it. */
  aside: string;
}

interface State extends FrameState, Form {
  /** The depots that the server offers for this document. */
  own?: DepotRow[];
}

function toForm(record: RetreatDetail): Form {
  const { Retreat: retreat, RetreatItem: items } = record;
  const { MoveCode, MoveUnit, ContactMode, MoveMode, Reason = '', Remark } = retreat;
  const aside = Remark ? `(${Remark})` : '';
  return {
    ...NO_SHIPPING,
    storeId: num(retreat.fromFKId),
    storeName: retreat.from_name ?? '',
    lines: items.map(fromDocument),
    depotId: depotIdOf(record),
    former: { inventoryId: retreat.Id, moveCode: MoveCode, moveUnit: MoveUnit, contactMode: ContactMode },
    province: retreat.ShipProvince ?? '',
    city: retreat.ShipCity ?? '',
    area: retreat.ShipArea ?? '',
    address: retreat.ShipAddress ?? '',
    isPickup: MoveMode === 'ZT',
    remark: Reason + aside,
    aside,
  };
}

/** Without the second remark, wherever the user has gone on writing. */
function ownRemark({ remark, aside }: Pick<Form, 'remark' | 'aside'>): string {
  const at = remark.lastIndexOf(aside);
  return at < 0 ? remark : remark.slice(0, at) + remark.slice(at + aside.length);
}

/** Writes down goods that staff fetch from a customer, and what he gets for them. */
export default class SupplierRecycleApply extends BasePage<State> {
  private oddNumber = String(this.getNavigationParams<'SupplierRecycleApply'>().oddNumber ?? '');
  private saving = this.writeAction();
  private depots = this.askedChoices<DepotRow[]>((done) => AnnexService.getDepotList(user, done));
  private document = editedRecord<RetreatDetail, Form, RetreatModel>({
    ...this.pageHooks,
    name: `return ${this.oddNumber}`,
    read: (done) =>
      RetreatService.getDetail(this.oddNumber, (...answer) => {
        if (answer[0]) this.setState({ own: answer[1].ToStorage.map(({ Id, depotName: Name }) => ({ Id, Name })) });
        done(...answer);
      }),
    toForm,
    form: () => ({ ...this.state, depotId: this.depot?.Id ?? this.state.depotId }),
    fill: (part) => this.setState(part as Form),
    written: ({ storeId, depotId, lines, former, ...shipping }) => {
      // The remark as the server will send it after saving.
      const remark = ownRemark(shipping) + shipping.aside;
      return {
        ...keptOf({ ...shipping, remark }),
        aside: remark,
        storeId,
        storeName: storeId,
        depotId,
        former: { ...former, inventoryId: 0 },
        lines: lines.map(lineText),
      };
    },
    join: joinDocument(lineText),
    added: !this.oddNumber && {
      newest: (done) => RetreatService.getRetreatList({ reType: RetreatKind.recycling }, done),
      read: ({ OddNumber }, done) => RetreatService.getDetail(OddNumber, done),
      by: ['storeId', 'lines'],
      subject: ({ storeId, lines }) => [storeId, lines.map(({ id }) => id)],
      isCancelled: ({ Retreat: { Status } }) => isCancelled(Status),
    },
    closed: ({ Retreat: { Status, RetreatStatus } }) => (isOpen(Status) ? '' : recycleState(RetreatStatus)),
  });

  override state: State = {
    pageTitle: '回收',
    storeId: 0,
    storeName: '',
    lines: [],
    former: {},
    aside: '',
    ...NO_SHIPPING,
  };

  // ---- loading

  override _componentDidMount() {
    this.withSettings();
    if (!this.oddNumber) this.depots.load();
    this.refresh();
  }

  override refresh() {
    if (this.oddNumber) return this.load(this.document.read, (form) => this.setState(form));
    firstRegion(([province, city, area]) => {
      if (this.alive && !this.state.province) this.setState({ province, city, area });
    });
  }

  protected override isUnsent() {
    return this.oddNumber ? this.document.isChanged() : this.state.lines.length > 0;
  }

  private get depot() {
    return depotOf(this.state.own ?? this.depots.content, this.state.depotId);
  }

  // ---- the form

  private chooseStore = () =>
    askToEmpty(this.state.lines, () =>
      chooseCustomer(({ Id, ShopName }) => {
        if (Id !== this.state.storeId) this.setState({ storeId: Id, storeName: ShopName, lines: [] });
      }),
    );

  private chooseGoods = () => {
    const { storeId, lines } = this.state;
    if (!storeId) return Toast.message('请先选择客户');
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowArea: true,
      isShowScan: true,
      isShowStock: true,
      isShowGift: false,
      storeId,
      goodsIds: lines.map(({ id }) => id),
      onCallBack: (ids, goods) => this.setState((now) => ({ lines: mergeGoods(now.lines, ids, goods, fromCatalogue) })),
    });
  };

  // ---- saving

  private fault(): string {
    const { storeId, lines } = this.state;
    if (!storeId) return '请选择客户';
    if (!this.depot) return '请选择入库仓库';
    if (!lines.length) return '请选择回收商品';
    const empty = lines.find(({ count }) => count <= 0);
    return empty ? `请为${empty.name}录入退货数量` : '';
  }

  onSubmitEvent = () => {
    const fault = this.fault();
    if (fault) return Toast.message(fault);
    const { storeId, storeName, lines, former } = this.state;
    const { province, city, area, address, isPickup } = this.state;
    const { depot } = this;
    const document: ManualReturn = {
      ...former,
      storeId,
      storeName,
      retreatType: 0,
      isRecycle: true,
      refundType: 1,
      depotId: depot?.Id,
      remark: ownRemark(this.state),
      moveMode: isPickup ? 'ZT' : 'DELIVERY',
      province,
      city,
      area,
      address,
      amount: totalsOf(lines).payable_price,
      xml: goodsXml(lines, 'RetreatItem', depot?.Id),
    };
    const send = (done: Done<unknown>) => RetreatService.submitRetreatApply(document, done);
    this.commit(this.saving, (done) => this.document.write(send, done), { success: ENTERED });
  };

  // ---- the page

  private renderLine = (line: GoodsLine, at: number) => (
    <GoodsLineRow
      title="退货数量"
      line={line}
      onChange={(next) => this.setState(({ lines }) => ({ lines: lines.map((one, i) => (i === at ? next : one)) }))}
      onRemove={() => this.setState(({ lines }) => ({ lines: lines.filter((_, i) => i !== at) }))}
    />
  );

  override _render() {
    const { storeName, own, lines } = this.state;
    return (
      <EditorFrame saving={this.saving} save={this.onSubmitEvent}>
        <Card>
          <ListRow required title="客户" detail={storeName} placeholder="请选择客户" onPress={this.chooseStore} />
          <DepotField
            required
            title="入库仓库"
            depots={own ?? this.depots.content}
            depot={this.depot}
            asked={own ? undefined : this.depots}
            onChange={({ Id }) => this.setState({ depotId: Id })}
          />
        </Card>
        <StockGoodsCard title="回收商品" add="＋选择商品" onAdd={this.chooseGoods}>
          <LongRows rows={lines} draw={this.renderLine} />
          <ListRow
            title="退款金额"
            detailType="danger"
            detail={amountText(totalsOf(lines).payable_price)}
            bottomSeparator="none"
          />
        </StockGoodsCard>
        <Card>
          <ShippingRows place="收货地址" value={this.state} onChange={(part) => this.setState(part as Shipping)} />
        </Card>
      </EditorFrame>
    );
  }
}
