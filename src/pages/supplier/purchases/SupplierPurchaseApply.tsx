import { firstRegion } from '@/components/places/RegionPicker';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { GoodsLineRow } from '@/components/stock/GoodsLineRow';
import { keptOf, NO_SHIPPING, type Shipping, ShippingRows, shippingOf } from '@/components/stock/ShippingRows';
import { StockFigures } from '@/components/stock/StockFigures';
import { StockGoodsCard } from '@/components/stock/StockGoods';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { joinDocument } from '@/core/flow/joinLines';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getCurrentDate } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { NumberRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import { amountText } from '@/models/goods/prices';
import { mergeGoods } from '@/models/stock/documentGoods';
import { lineText } from '@/models/stock/goodsLine';
import { mayBeOwn } from '@/services/identity';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import type { Vendor } from '@/services/site/supplier';
import { type PurchaseDetail, type PurchaseInput, purchases } from '@/services/stock/purchases';
import {
  billsXml,
  fromBill,
  moneyOf,
  type PurchaseLine,
  ratesOf,
  type Terms,
  toPurchase,
  totalsOf,
  volumeOf,
  weightOf,
} from './purchaseLines';
import { isCancelled, isOpen } from './purchaseState';

interface Form extends Shipping {
  vendor?: { id: number; name: string };
  depotId?: number;
  /** null: the field is empty. */
  discountRate: number | null;
  taxRate: number | null;
  saleMoney: number | null;
  lines: PurchaseLine[];
  /** Of an existing document: sent back as it was. */
  carrier: Pick<PurchaseInput, 'moveCode' | 'moveUnit' | 'contactMode'>;
}

type State = FrameState & Form;

const decimal = (value: number) => value.toFixed(2);

function toForm(purchase: PurchaseDetail): Form {
  const { DID = 0, DName = '', MoveCode, MoveUnit, ContactMode, Bills = [] } = purchase;
  const { discount, tax } = ratesOf(purchase);
  return {
    ...shippingOf(purchase),
    depotId: purchase.SINID,
    vendor: DID || DName ? { id: DID, name: DName } : undefined,
    discountRate: discount,
    taxRate: tax,
    saleMoney: num(purchase.CutOffMoney) || null,
    lines: Bills.map(fromBill),
    carrier: { moveCode: MoveCode, moveUnit: MoveUnit, contactMode: ContactMode },
  };
}

/** An empty discount rate counts as 1: no discount. */
const termsOf = ({ discountRate, taxRate, saleMoney }: Form): Terms => ({
  discount: discountRate || 1,
  tax: taxRate ?? 0,
  cutOff: saleMoney ?? 0,
});

/** Writes what is bought from a vendor. The office posts it when the goods have come. */
export default class SupplierPurchaseApply extends BasePage<State> {
  private id = Number(this.getNavigationParams<'SupplierPurchaseApply'>().inventoryId) || 0;
  private saving = this.writeAction();
  private depots = this.askedChoices<DepotRow[]>((done) => AnnexService.getDepotList(user, done));
  private purchase = editedRecord<PurchaseDetail, Form>({
    ...this.pageHooks,
    name: `purchase ${this.id}`,
    read: (done) => purchases.getPurchaseStorageDetail(this.id, done),
    toForm,
    form: () => ({ ...this.state, depotId: this.depot?.Id ?? this.state.depotId }),
    fill: (part) => this.setState(part as Form),
    written: (form) => {
      const { discount: discountRate, tax: taxRate, cutOff: saleMoney } = termsOf(form);
      return {
        ...keptOf(form),
        vendor: form.vendor?.id,
        depotId: form.depotId,
        carrier: form.carrier,
        discountRate,
        taxRate,
        saleMoney,
        lines: form.lines.map(lineText),
      };
    },
    join: joinDocument<PurchaseLine>(lineText),
    added: !this.id && {
      newest: (done) => purchases.getPurchasePages({}, done),
      read: ({ Id }, done) => purchases.getPurchaseStorageDetail(Id, done),
      // Not every server names the reduction.
      by: ['vendor', 'depotId', 'lines', 'discountRate', 'taxRate'],
      subject: ({ vendor, lines }) => [vendor?.id, lines.map(({ id }) => id)],
      isOwn: (purchase) => mayBeOwn(purchase.EName),
      isCancelled,
    },
    closed: (purchase) => (isOpen(purchase) ? '' : (purchase.BillStatus ?? '')),
  });

  override state: State = {
    pageTitle: '采购入库',
    discountRate: 1,
    taxRate: 0,
    saleMoney: null,
    lines: [],
    carrier: {},
    ...NO_SHIPPING,
    isPickup: true,
  };

  // ---- loading

  override _componentDidMount() {
    this.withSettings();
    this.depots.load();
    this.refresh();
  }

  override refresh() {
    if (this.id) {
      const fill = (form: Form) => this.setState(form);
      return this.load(this.purchase.read, fill, (message) => message || '获取采购入库单信息失败');
    }
    firstRegion(([province, city, area]) => {
      if (this.alive && !this.state.province) this.setState({ province, city, area });
    });
  }

  protected override isUnsent() {
    return this.id ? this.purchase.isChanged() : this.state.lines.length > 0;
  }

  private get depot() {
    const { content: depots } = this.depots;
    return depotOf(depots, this.state.depotId || depots?.findLast((one) => one.IsDefault === 1)?.Id);
  }

  // ---- the form

  private chooseSupplier = () =>
    NavigateHelper.navigate('SupplierManagerList', {
      callback: ({ SupplierId, Id, Name }: Vendor) => this.setState({ vendor: { id: SupplierId || Id, name: Name } }),
    });

  private chooseGoods = () =>
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowArea: true,
      isShowScan: true,
      isShowStock: true,
      isShowGift: false,
      goodsIds: this.state.lines.map(({ id }) => id),
      onCallBack: (ids, goods) => this.setState(({ lines }) => ({ lines: mergeGoods(lines, ids, goods, toPurchase) })),
    });

  private changeDiscountRate = (rate: number | null) => {
    if ((rate ?? 0) > 1) Toast.message('请输入正确的折扣率(0-1)');
    this.setState({ discountRate: rate === null ? null : Math.min(rate, 1) });
  };

  private changeTaxRate = (rate: number | null) => {
    if ((rate ?? 0) > 100) Toast.message('请输入正确的税率(0-100)');
    this.setState({ taxRate: rate === null ? null : Math.min(rate, 100) });
  };

  // ---- saving

  private fault(): string {
    const { lines, province, city, area, address } = this.state;
    if (!this.depot) return '请选择入库仓库';
    if (!lines.length) return '请选择入库商品';
    if (!province || !city || !area) return '请选择发货地址';
    if (!address.trim()) return '请输入发货详细地址';
    const empty = lines.find(({ count }) => count <= 0);
    return empty ? `请为${empty.name}录入数量` : '';
  }

  onSubmitEvent = () => {
    const fault = this.fault();
    if (fault) return Toast.message(fault);
    const { vendor, lines, carrier, province, city, area, address, remark, isPickup } = this.state;
    const { depot } = this;
    if (!depot) return;
    const terms = termsOf(this.state);
    const totals = totalsOf(lines, terms);
    const input: PurchaseInput = {
      id: this.id,
      billType: '5101',
      billDate: getCurrentDate(),
      supplierId: vendor?.id,
      supplierName: vendor?.name,
      depotId: depot.Id,
      depotName: depot.Name,
      discount: totals.discount_amount,
      tax: totals.tax_amount,
      cutOffMoney: terms.cutOff,
      realDealMoney: totals.payable_price,
      ...carrier,
      moveMode: isPickup ? 'ZT' : 'DELIVERY',
      province,
      city,
      area,
      address: address.trim(),
      remark,
      goodsXml: billsXml(lines, terms, depot, wholesale.coreConfig.PriceDigits),
    };
    const send = (done: Done<unknown>) => purchases.savePurchaseStorage(input, done);
    this.commit(this.saving, (done) => this.purchase.write(send, done), { success: '保存成功！' });
  };

  // ---- the page

  private renderLine = (line: PurchaseLine, at: number) => (
    <GoodsLineRow
      title="数量"
      priceDigits={wholesale.coreConfig.PriceDigits}
      line={line}
      onChange={(next) =>
        this.setState(({ lines }) => ({ lines: lines.map((one, i) => (i === at ? { ...one, ...next } : one)) }))
      }
      onRemove={() => this.setState(({ lines }) => ({ lines: lines.filter((_, i) => i !== at) }))}
    >
      <StockFigures
        figures={[
          ['金额', amountText(moneyOf(line))],
          ['重量', decimal(weightOf(line))],
          ['体积', decimal(volumeOf(line))],
        ]}
      />
    </GoodsLineRow>
  );

  private renderTotals() {
    const totals = totalsOf(this.state.lines, termsOf(this.state));
    return (
      <Card>
        <ListRow title="总重量" detail={decimal(totals.weight)} />
        <ListRow title="总体积" detail={decimal(totals.volume)} />
        <ListRow title="商品总额" detail={amountText(totals.product_amount)} />
        <ListRow title="折扣金额" detail={amountText(totals.discount_amount)} />
        <ListRow title="税费金额" detail={amountText(totals.tax_amount)} />
        <NumberRow
          title="优惠金额"
          placeholder="0.00"
          value={this.state.saleMoney}
          refusal="请输入正确的金额"
          onChange={(saleMoney) => this.setState({ saleMoney })}
        />
        <ListRow
          title="付款金额"
          detailType="danger"
          detail={amountText(totals.payable_price)}
          bottomSeparator="none"
        />
      </Card>
    );
  }

  override _render() {
    const { vendor, discountRate, taxRate, lines } = this.state;
    return (
      <EditorFrame saving={this.saving} save={this.onSubmitEvent}>
        <Card>
          <ListRow title="供应商" detail={vendor?.name} placeholder="请选择供应商" onPress={this.chooseSupplier} />
          <DepotField
            required
            title="入库仓库"
            depots={this.depots.content}
            depot={this.depot}
            asked={this.depots}
            onChange={({ Id }) => this.setState({ depotId: Id })}
          />
          <NumberRow
            title="折扣率"
            placeholder="请输入折扣率(0-1)"
            value={discountRate}
            maxLength={4}
            onChange={this.changeDiscountRate}
            // Show the rate that an empty field stands for.
            onDone={(rate) => rate || this.setState({ discountRate: 1 })}
          />
          <NumberRow
            isLast
            title="税率"
            placeholder="请输入税率(0-100)"
            value={taxRate}
            maxLength={4}
            onChange={this.changeTaxRate}
          />
        </Card>
        <StockGoodsCard title="商品清单" add="＋添加商品" onAdd={this.chooseGoods}>
          <LongRows rows={lines} draw={this.renderLine} />
        </StockGoodsCard>
        {this.renderTotals()}
        <Card>
          <ShippingRows
            required
            place="发货地址"
            value={this.state}
            onChange={(part) => this.setState(part as Shipping)}
          />
        </Card>
      </EditorFrame>
    );
  }
}
