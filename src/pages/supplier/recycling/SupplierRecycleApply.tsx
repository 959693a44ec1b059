import { firstRegion } from '@/components/places/RegionPicker';
import { ENTERED, returnEntry } from '@/components/returns/entering';
import { DepotRow as DepotField, depotOf as usualDepot } from '@/components/stock/DepotRow';
import { GoodsLineRow } from '@/components/stock/GoodsLineRow';
import { NO_SHIPPING, type Shipping, ShippingRows } from '@/components/stock/ShippingRows';
import { StockGoodsCard } from '@/components/stock/StockGoods';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import type { CustomerRow } from '@/models/customers/customer';
import { amountText } from '@/models/goods/prices';
import { mergeGoods } from '@/models/stock/documentGoods';
import { fromCatalogue, fromDocument, type GoodsLine, goodsXml, totalsOf } from '@/models/stock/goodsLine';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import type { RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';
import { depotOf } from './recycleLines';

interface State extends FrameState {
  storeId: number;
  storeName: string;
  depots: DepotRow[];
  depot?: DepotRow;
  lines: GoodsLine[];
  shipping: Shipping;
}

/** Writes down goods that staff fetch from a customer, and what he gets for them. */
export default class SupplierRecycleApply extends BasePage<State> {
  private oddNumber = String(this.getNavigationParams<'SupplierRecycleApply'>().oddNumber ?? '');
  /** Of a document that is written anew. */
  private former: Pick<ManualReturn, 'inventoryId' | 'moveCode' | 'moveUnit' | 'contactMode'> = {};
  /** A second remark of the document: shown behind the first, and not sent as a part of it. */
  private aside = '';
  private saving = this.writeAction();
  private enter = returnEntry(4);
  private document = editedRecord<RetreatDetail>({
    ...this.asked,
    name: `return ${this.oddNumber}`,
    read: (done) => RetreatService.getDetail(this.oddNumber, done),
    print: ({ Retreat, RetreatItem }) => JSON.stringify([Retreat, RetreatItem]),
    take: (record) => this.take(record),
  });

  override state: State = {
    pageTitle: '回收',
    ...{ storeId: 0, storeName: '', depots: [], lines: [], shipping: NO_SHIPPING },
  };

  // ---- loading

  override _componentDidMount() {
    this.withSettings();
    this.refresh();
  }

  override refresh() {
    if (this.oddNumber) {
      return this.load<RetreatDetail>(this.document.read, (record) => this.take(record));
    }
    this.getDepotist();
    firstRegion(([province, city, area]) => {
      if (this.alive && !this.state.shipping.province) this.ship({ province, city, area });
    });
  }

  private getDepotist = () =>
    AnnexService.getDepotist(
      user,
      this.latest('depots', (ok, depots) => ok && this.setState({ depots, depot: usualDepot(depots) })),
    );

  private take(record: RetreatDetail) {
    const { Retreat: retreat, RetreatItem: items, ToStorage } = record;
    const { MoveCode, MoveUnit, ContactMode, MoveMode, Reason = '', Remark } = retreat;
    this.aside = Remark ? `(${Remark})` : '';
    const depots = ToStorage.map(({ Id, depotName: Name }) => ({ Id, Name }));
    this.former = { inventoryId: retreat.Id, moveCode: MoveCode, moveUnit: MoveUnit, contactMode: ContactMode };
    this.setState({
      ...{ storeId: num(retreat.fromFKId), storeName: retreat.from_name ?? '', depots, lines: items.map(fromDocument) },
      depot: usualDepot<DepotRow>(depots, depotOf(record)?.Id),
    });
    this.ship({
      province: retreat.ShipProvince ?? '',
      city: retreat.ShipCity ?? '',
      area: retreat.ShipArea ?? '',
      address: retreat.ShipAddress ?? '',
      isPickup: MoveMode === 'ZT',
      remark: Reason + this.aside,
    });
  }

  // ---- the form

  private ship = (part: Partial<Shipping>) => this.setState(({ shipping }) => ({ shipping: { ...shipping, ...part } }));

  private chooseStore = () =>
    NavigateHelper.pushTo('SupplierStoreList', {
      pageType: 0,
      callback: ({ Id, ShopName, Name }: CustomerRow) => {
        if (Id !== this.state.storeId) this.setState({ storeId: Id, storeName: ShopName || Name || '', lines: [] });
      },
    });

  private chooseGoods = () => {
    const { storeId, lines } = this.state;
    if (!storeId) return Toast.message('请先选择客户');
    NavigateHelper.navigate('SupplierGoodsChoose', {
      ...{ isShowArea: true, isShowScan: true, isShowStock: true, isShowGift: false, storeId },
      goodsIds: lines.map(({ id }) => id),
      onCallBack: (ids, goods) => this.setState((now) => ({ lines: mergeGoods(now.lines, ids, goods, fromCatalogue) })),
    });
  };

  // ---- saving

  private fault(): string {
    const { storeId, depot, lines } = this.state;
    if (!storeId) return '请选择客户';
    if (!depot) return '请选择入库仓库';
    if (!lines.length) return '请选择回收商品';
    const empty = lines.find(({ count }) => count <= 0);
    return empty ? `请为${empty.name}录入退货数量` : '';
  }

  onSubmitEvent = () => {
    const fault = this.fault();
    if (fault) return Toast.message(fault);
    const { storeId, storeName, depot, lines, shipping } = this.state;
    const { province, city, area, address, isPickup, remark } = shipping;
    const document: ManualReturn = {
      ...this.former,
      ...{ storeId, storeName, retreatType: 0, isRecycle: true, refundType: 1, depotId: depot?.Id },
      remark: remark.endsWith(this.aside) ? remark.slice(0, remark.length - this.aside.length) : remark,
      ...{ moveMode: isPickup ? 'ZT' : 'DELIVERY', province, city, area, address },
      amount: totalsOf(lines).payable_price,
      xml: goodsXml(lines, 'RetreatItem', depot?.Id),
    };
    const send = (done: Done<unknown>) => RetreatService.submitRetreatApply(document, done);
    const isSame = ({ RetreatItem: items }: RetreatDetail) =>
      items.length === lines.length &&
      lines.every(({ id, count }, at) => id === items[at].GoodsId && count === num(items[at].Quantity));
    const save = (done: Done<unknown>) =>
      this.oddNumber ? this.document.write(send, isSame, done) : this.enter(document, done);
    this.commit(this.saving, save, { success: ENTERED });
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
    const { storeName, depots, depot, lines, shipping } = this.state;
    return (
      <EditorFrame saving={this.saving} save={this.onSubmitEvent}>
        <Card>
          <ListRow required title="客户" detail={storeName} placeholder="请选择客户" onPress={this.chooseStore} />
          <DepotField
            required
            title="入库仓库"
            depots={depots}
            depot={depot}
            reload={this.getDepotist}
            onChange={(chosen) => this.setState({ depot: chosen })}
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
          <ShippingRows place="收货地址" value={shipping} onChange={this.ship} />
        </Card>
      </EditorFrame>
    );
  }
}
