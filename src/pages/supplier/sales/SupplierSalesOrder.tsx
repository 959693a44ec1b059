import { StyleSheet, View } from 'react-native';
import { chooseCustomer } from '@/components/customers/customerList';
import type { AskedBlock } from '@/components/figures/Block';
import { AgingRow } from '@/components/orders/AgingRow';
import { openInvoice } from '@/components/orders/InvoiceForm';
import { AmountRow, GoodsStrip } from '@/components/orders/OrderParts';
import { PlaceRows } from '@/components/places/PlaceRows';
import { firstRegion } from '@/components/places/RegionPicker';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { isLost, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { type NewDocument, newDocument, type Writing } from '@/core/flow/newDocument';
import { NavigateHelper } from '@/core/navigation/navigate';
import { loadAreas } from '@/core/site/loaders';
import { toFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { Figure } from '@/kit/Figure';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { InputRow, NumberRow, TextRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { ask, askToEmpty } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { FeeService, type InvoiceDefaults, NO_INVOICE } from '@/services/cart/fee';
import { mayBeOwn } from '@/services/identity';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import { type NewestOrder, PlacingService } from '@/services/orders/placing';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import {
  type AddressRow,
  type AreaAddress,
  isSameAddress,
  StoreAddressService,
  toAreaAddress,
} from '@/services/places/address';
import type { LocatedAddress } from '@/services/places/area';
import { type AgingProduct, type NamedClerk, SupplierService } from '@/services/site/supplier';
import type { SupplierOrderProductLine } from './routes';
import {
  faultOf,
  forCustomer,
  formSums,
  isOrdered,
  NEW_ORDER,
  NOBODY,
  needsTime,
  ON_DELIVERY,
  type SalesForm,
  sentLines,
  timeFor,
  toRequest,
  traceOf,
  withCodes,
} from './salesForm';

const INVOICES = ['不需要', '普通发票', '增值税发票'];
const WAYS = ['配送', '自提'];

interface ChipsProps {
  title: string;
  names: readonly string[];
  index: number;
  onChange: (index: number) => void;
}

/** A few choices, all in sight. */
const Chips = ({ title, names, index, onChange }: ChipsProps) => (
  <ListRow required titlePlace="top" title={title}>
    <View style={pageStyles.choices} role="radiogroup">
      {names.map((name, at) => (
        <ChoseItem key={name} text={name} checked={at === index} onPress={() => onChange(at)} />
      ))}
    </View>
  </ListRow>
);

/** What could not be read of the customer, and the way to ask again. */
const Unread = ({ title, of }: { title: string; of: AskedBlock<unknown> }) =>
  of.fault ? (
    <ListRow title={title} placeholder={isLost(of.fault) ? '加载失败' : of.fault}>
      <Button type="link" size="sm" title="重新加载" onPress={of.load} />
    </ListRow>
  ) : null;

type State = FrameState & SalesForm;

/** An order that staff write for a customer, at the counter or in the customer's shop. */
export default class SupplierSalesOrder extends BasePage<State> {
  override state: State = { pageTitle: '销售开单', ...NEW_ORDER };
  private params = this.getNavigationParams<'SupplierSalesOrder'>();
  private saving = this.writeAction();
  private orders?: NewDocument<NewestOrder>;
  /** The address that was taken from the address book. */
  private taken?: AreaAddress;
  private depots = this.askedChoices<DepotRow[]>(
    (done) => AnnexService.getDepotList(user, done),
    () => this.change({ depot: depotOf(this.depots.content, this.state.depot?.Id) }),
  );
  private clerks = this.askedChoices<NamedClerk[]>((done) =>
    SupplierService.getStoreClerkList(this.state.storeId, done),
  );
  /** A customer without any pays on delivery. A lost reply does not mean that he has none. */
  private payTypes = this.askedChoices<SalesForm['payTypes']>(
    (done) =>
      SupplierService.getStorePaytype(this.state.storeId, (ok, rows) => {
        if (!ok && isLost(rows)) done(false, rows);
        else done(true, ok && rows.length ? rows : [ON_DELIVERY]);
      }),
    () => {
      const { content: payTypes = [ON_DELIVERY] } = this.payTypes;
      this.change({ payTypes, payTypeId: payTypes[0].Id });
    },
  );
  private invoice = this.askedChoices<InvoiceDefaults>(
    (done) =>
      // The rates may be others than when the app was opened.
      this.withSettings(({ PTInvoiceRate = 0, ZZInvoiceRate = 0 }) => {
        const rates = { PTInvoiceRate, ZZInvoiceRate, IsInvoice: false };
        FeeService.initInvoiceInfo(this.state.storeId, rates, done);
      }, true),
    () => this.takeInvoice(),
  );
  private address = this.askedChoices<AddressRow | null>(
    (done) => StoreAddressService.getBuyerAddress(this.state.storeId, done),
    () => this.fillAddress(),
  );

  private change = (part: Partial<SalesForm>, then?: () => void) => this.setState(part as State, then);

  // ---- loading

  override _componentDidMount() {
    this.depots.load();
    this.withSettings(() => {
      const { storeId = 0, storeName = '' } = this.params;
      if (storeId) this.openCustomer(Number(storeId), storeName);
      else firstRegion((region) => this.alive && !this.state.storeId && this.setRegion(region));
    });
  }

  protected override isUnsent() {
    const { lines, remark } = this.state;
    return lines.length > 0 || remark !== '';
  }

  private setRegion([province, city, area]: string[]) {
    this.setPlace({ province, city, area });
  }

  private openCustomer(storeId: number, storeName: string) {
    this.taken = undefined;
    this.change(forCustomer(storeId, storeName), () => this.loadCustomer());
    this.orders = newDocument({
      name: `sales ${storeId}`,
      newest: (done) =>
        PlacingService.getNewest(
          storeId,
          reading((rows) => ({ rows }), done),
        ),
    });
  }

  private loadCustomer() {
    for (const block of [this.clerks, this.payTypes, this.invoice, this.address]) block.load();
  }

  private takeInvoice() {
    this.redraw();
    const { content: found } = this.invoice;
    if (!found) return;
    const { invoice, InvoiceType, nowInvoiceRate, invoiceRate, invoiceInfo } = found;
    const kept = { invoice, invoiceType: InvoiceType, nowInvoiceRate, invoiceState: { invoiceInfo } };
    this.change({ mayInvoice: invoiceRate.IsInvoice, ...(invoiceRate.IsInvoice && kept) });
  }

  private chooseStore = () =>
    askToEmpty(this.state.lines, () =>
      chooseCustomer(({ Id, ShopName }) => {
        if (this.alive && Id !== this.state.storeId) this.openCustomer(Id, ShopName);
      }),
    );

  // ---- where the order goes

  /** The address has been corrected on a page that may have been left before the answer. What was typed here stays. */
  override parseCommander([command, told]: Command) {
    const { taken } = this;
    if (command !== 'address_changed' || told.id !== taken?.id) return;
    const { consignee: name, mobile, place } = this.state;
    const detail = place.province + place.city + place.area + place.address;
    if (isSameAddress(taken, { name, mobile, detail })) this.takeAddress(told);
  }

  private takeAddress(taken: AreaAddress) {
    const { name, mobile, province, city, area, address } = taken;
    this.taken = taken;
    this.change({ consignee: name, mobile });
    this.setPlace({ province, city, area, address });
  }

  private get isPlaced() {
    const { consignee, mobile, place } = this.state;
    return !!(consignee || mobile || place.province || place.address);
  }

  /** Takes the customer's default address; what was entered or chosen while it came stays. */
  private fillAddress() {
    this.redraw();
    const { content: row } = this.address;
    if (row === undefined || this.isPlaced) return;
    if (row) this.takeAddress(toAreaAddress(row));
    else firstRegion((region) => this.alive && !this.state.place.province && this.setRegion(region));
  }

  private chooseAddress = () => {
    const { storeId, mobile, place } = this.state;
    if (!storeId) return void Toast.message('请选择客户');
    NavigateHelper.navigate('AddressList', {
      worker: true,
      fkId: storeId,
      fkFlag: 1,
      // What has been typed stays until an address is pressed.
      setDefault: !mobile && !place.address,
      onCallBackEvent: (event, address) => {
        if (event === 'get') return this.taken;
        // The address book hands back the same address if the user has only looked: then what he has typed stays.
        if (address && address !== this.taken && this.alive) this.takeAddress(address);
        return undefined;
      },
    });
  };

  /** Another region has other delivery times. Where none are known, choosing it again asks again. */
  private setPlace = (part: Partial<LocatedAddress>) => {
    const { place, times } = this.state;
    const next = { ...place, ...part };
    const isElsewhere = (['province', 'city', 'area'] as const).some((name) => next[name] !== place[name]);
    const isOpen = isElsewhere || ('province' in part && !times?.length);
    this.setState(({ place: now }) => ({ place: { ...now, ...part } }), isOpen ? this.loadTimes : undefined);
  };

  private loadTimes = () => {
    this.change({ times: undefined, time: undefined, predict: 0 });
    loadAreas(
      this.latest('areas', (ok, areas) =>
        SupplierService.getPrescription(
          withCodes(ok ? areas.layers : [], this.state.place),
          this.latest('times', (got, rows) => {
            const times = got ? rows : [];
            this.change({ times, time: timeFor(times, this.state.promised) }, this.loadFreight);
          }),
        ),
      ),
    );
  };

  private loadFreight = () => {
    const { lines, time, place } = this.state;
    if (!lines.length) return this.change({ predict: 0 });
    loadAreas(
      this.latest('freight areas', (ok, areas) =>
        SupplierService.getPredictFreight(
          {
            ...withCodes(ok ? areas.layers : [], place),
            goodslist: sentLines(lines),
            orderType: 'OUT',
            prescriptionCode: time?.agingProduct,
          },
          this.latest('freight', (got, predict) => this.change({ predict: got ? predict : 0 })),
        ),
      ),
    );
  };

  private chooseTime = (time: AgingProduct) => this.change({ time, promised: time }, this.loadFreight);

  // ---- what is sold

  private openGoods = () =>
    NavigateHelper.navigate('SupplierOrderProduct', {
      goodslist: [...this.state.lines],
      callback: (lines: SupplierOrderProductLine[]) => {
        if (this.alive) this.change({ lines: [...lines] }, this.loadFreight);
      },
    });

  private chooseInvoice = (kind: number) => {
    if (!kind) return this.change({ invoice: NO_INVOICE, invoiceType: 0, nowInvoiceRate: 0 });
    const { PTInvoiceRate = 0, ZZInvoiceRate = 0 } = wholesale.coreConfig;
    openInvoice({
      invoiceType: kind,
      nowInvoiceRate: kind === 1 ? PTInvoiceRate : ZZInvoiceRate,
      invoiceState: this.state.invoiceState,
      invoiceCallBack: (saved) => this.alive && this.change(saved),
    });
  };

  private save = () => {
    const fault = faultOf(this.state);
    if (fault) return void Toast.message(fault, 2);
    const { content, fault: unread, load } = this.invoice;
    if (content) return this.send();
    if (!unread) return void Toast.message('正在查询发票信息，请稍后再试', 2);
    // Staff must be able to sell even if the server never answers.
    ask({
      title: '发票信息加载失败',
      text: '订单将没有发票和税费，是否继续保存？',
      buttons: [
        { text: '继续保存', press: this.send },
        { text: '重新加载', main: true, stays: true, press: load },
      ],
    });
  };

  private send = () => {
    const request = toRequest(this.state, wholesale.coreConfig.PriceDigits);
    const writing: Writing<NewestOrder> = {
      text: traceOf(request),
      send: (done) => SupplierService.saveSalesOrder(request, done),
      // The customer, or a colleague, may have ordered the same.
      isIt: (order, done) =>
        isOrdered(request, order)
          ? SupplierOrderService.getOrderLogInfo(
              order.Id,
              reading(
                (log) => log.some(({ Operator }) => Operator && Operator !== order.UserName && mayBeOwn(Operator)),
                done,
              ),
            )
          : done(true, false),
    };
    this.commit(this.saving, (done) => this.orders?.write(writing, done), {
      success: '保存成功！',
      next: () => this.later(() => this.goToBack(), 2000),
    });
  };

  // ---- the page

  private renderTerms() {
    const { storeId, storeName, clerk, depot, payTypes, payTypeId, mayInvoice, invoiceType } = this.state;
    const clerks = this.clerks.content ?? [];
    return (
      <Card>
        <ListRow required title="客户" detail={storeName} placeholder="请选择客户" onPress={this.chooseStore} />
        <ChoiceRow
          title="所属业务员"
          placeholder="请选择所属业务员"
          none={NOBODY.Name}
          asked={storeId ? this.clerks : undefined}
          items={clerks.map(({ Name }) => Name)}
          index={clerks.findIndex(({ Id }) => Id === clerk.Id)}
          onSelected={(at) => this.change({ clerk: clerks[at] ?? NOBODY })}
        />
        <DepotField
          required
          title="出库仓库"
          depots={this.depots.content}
          depot={depot}
          asked={this.depots}
          onChange={(next) => this.change({ depot: next })}
        />
        <Chips
          title="支付类型"
          names={payTypes.map(({ TypeName }) => TypeName)}
          index={payTypes.findIndex(({ Id }) => Id === payTypeId)}
          onChange={(at) => this.change({ payTypeId: payTypes[at].Id })}
        />
        <Unread title="其他支付类型" of={this.payTypes} />
        <Unread title="发票信息" of={this.invoice} />
        {mayInvoice ? (
          <Chips title="发票信息" names={INVOICES} index={invoiceType} onChange={this.chooseInvoice} />
        ) : null}
      </Card>
    );
  }

  private renderSums() {
    const { discount, isPickup, predict, isFree, collection } = this.state;
    const { goods, taxes, payables } = formSums(this.state, wholesale.coreConfig.PriceDigits);
    return (
      <Card>
        <View style={styles.sums}>
          <AmountRow name="商品总额" text={amountText(goods)} />
          <AmountRow name="运费" text={amountText(0)} />
          <AmountRow name="税费" text={amountText(taxes)} />
        </View>
        <NumberRow
          title="优惠"
          placeholder="0.00"
          refusal="请输入正确的金额"
          digits={4}
          value={discount}
          onChange={(amount) => this.change({ discount: amount === null ? null : toFloat(amount) })}
        />
        {/* It may be below 0, where a price would show nothing. */}
        <ListRow title="应付" detail={<Figure type="danger" text={amountText(payables)} />} />
        {Number(user.role.IsOpenPredict) === 1 && !isPickup ? (
          <ListRow title="预估运费" detail={amountText(predict)} />
        ) : null}
        <ListRow
          title="是否免邮"
          detail={
            <SwitchBar aria-label="是否免邮" value={isFree} onValueChange={(on) => this.change({ isFree: on })} />
          }
        />
        <NumberRow
          isLast
          title="代收货款"
          placeholder="请输入代收金额"
          refusal="请输入正确的数据"
          digits={4}
          value={collection}
          onChange={(amount) => this.change({ collection: amount })}
        />
      </Card>
    );
  }

  private renderDelivery() {
    const { isPickup, consignee, mobile, place, times, time, remark } = this.state;
    return (
      <Card>
        <ChoiceRow
          required
          title="运送方式"
          items={WAYS}
          index={isPickup ? 1 : 0}
          onSelected={(at) => this.change({ isPickup: at === 1 })}
        />
        <ListRow required title="收货人" detail={consignee} placeholder="请选择收货人" onPress={this.chooseAddress} />
        {this.isPlaced ? null : <Unread title="默认地址" of={this.address} />}
        <InputRow
          required
          title="联系电话"
          value={mobile}
          keyboardType="phone-pad"
          placeholder="请输入联系电话"
          onChangeText={(text) => this.change({ mobile: text })}
        />
        <PlaceRows required title="收货地区" value={place} onChange={this.setPlace} />
        {times && needsTime(this.state) ? <AgingRow times={times} time={time} choose={this.chooseTime} /> : null}
        <TextRow
          isLast
          title="订单备注"
          maxLength={100}
          value={remark}
          placeholder="选填：订单备注100字以内"
          onChangeText={(text) => this.change({ remark: text })}
        />
      </Card>
    );
  }

  private renderGoods() {
    const live = this.state.lines.filter(({ status }) => status !== -1);
    if (!live.length) {
      return (
        <Card
          title="商品清单"
          side={<Button size="sm" type="secondary" title="＋添加商品" onPress={this.openGoods} />}
        />
      );
    }
    const { kinds, quantity } = formSums(this.state, wholesale.coreConfig.PriceDigits);
    return <GoodsStrip goods={live} kinds={kinds} quantity={quantity} open={this.openGoods} />;
  }

  override _render() {
    return (
      <EditorFrame saving={this.saving} save={this.save}>
        {this.renderTerms()}
        {this.renderGoods()}
        {this.renderSums()}
        {this.renderDelivery()}
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({ sums: { paddingVertical: 6 } });
