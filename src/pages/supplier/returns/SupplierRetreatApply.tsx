import { StyleSheet } from 'react-native';
import { chooseCustomer } from '@/components/customers/customerList';
import { ENTERED, returnEntry } from '@/components/returns/entering';
import { RefundCard } from '@/components/returns/RefundCard';
import { ReturnFoot } from '@/components/returns/ReturnFoot';
import { GoodsLineRow } from '@/components/stock/GoodsLineRow';
import { StockGoodsCard } from '@/components/stock/StockGoods';
import { type Data, type Done, isInDoubt, reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import type { ListPage } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { askToEmpty } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import type { RefundWay } from '@/models/returns/retreat';
import { mergeGoods } from '@/models/stock/documentGoods';
import { fromCatalogue, fromOrder, type GoodsLine, goodsXml, repriced, totalsOf } from '@/models/stock/goodsLine';
import { userToken } from '@/services/identity';
import { everyRow } from '@/services/paged';
import { BankAccountService, type CashAccount, takesMoney } from '@/services/payment/bankAccounts';
import { RetreatService } from '@/services/returns/retreat';

const GOODS_FROM = ['普通退货', '按订单商品退货'];
const TO_BALANCE: RefundWay = '退款至账户余额';
const TO_BANK: RefundWay = '退款至银行卡';
/** How these returns name the ways. */
const CODES: Partial<Record<RefundWay, number>> = { [TO_BALANCE]: 1, [TO_BANK]: 2 };

interface State {
  customerId: number;
  customerName: string;
  /** 0 any goods, 1 goods of the customer's orders. */
  wayIndex: number;
  lines: GoodsLine[];
  reason: string;
  way: RefundWay;
  bank?: CashAccount;
}

/** Enters a return for a customer. */
export default class SupplierRetreatApply extends BasePage<State> {
  private sending = this.writeAction();
  private enter = returnEntry();
  /** The customer's. */
  private accounts = this.askedChoices<CashAccount[]>(
    (done) =>
      BankAccountService.getAccountList(
        { token: userToken(), fkId: this.state.customerId, fkFlag: 1 },
        reading((all) => all.filter(takesMoney), done),
      ),
    () => {
      const { content } = this.accounts;
      this.setState(({ way }) => ({ bank: content?.[0], way: content?.length === 0 ? TO_BALANCE : way }));
    },
  );

  constructor(props: PageProps) {
    super(props);
    const { storeId = 0, storeName = '' } = this.getNavigationParams<'SupplierRetreatApply'>();
    this.state = {
      pageTitle: '退货',
      customerId: storeId,
      customerName: storeName,
      wayIndex: 0,
      lines: [],
      reason: '',
      way: TO_BALANCE,
    };
  }

  override _componentDidMount() {
    this.withSettings();
    if (this.state.customerId) this.accounts.load();
  }

  protected override isUnsent() {
    const { lines, reason } = this.state;
    return lines.length > 0 || reason !== '';
  }

  // ---- what goes back

  private chooseStore = () =>
    askToEmpty(this.state.lines, () =>
      chooseCustomer(({ Id, ShopName }) => {
        if (Id === this.state.customerId || !this.alive) return;
        const customer = { customerId: Id, customerName: ShopName };
        this.setState({ ...customer, lines: [], way: TO_BALANCE }, this.accounts.load);
      }),
    );

  private addGoods = () => {
    const { customerId: storeId, wayIndex, lines } = this.state;
    if (!storeId) return Toast.message('请先选择客户');
    if (wayIndex) {
      const onCallBack = (_: number[], chosen: GoodsLine[]) => this.setState({ lines: chosen });
      return NavigateHelper.navigate('SupplierOrderChoose', { storeId, selectGoods: lines, onCallBack });
    }
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowArea: true,
      isShowScan: true,
      isShowStock: false,
      isShowGift: false,
      storeId,
      goodsIds: lines.map(({ id }) => id),
      onCallBack: (ids, goods) => this.setState((now) => ({ lines: mergeGoods(now.lines, ids, goods, fromCatalogue) })),
    });
  };

  private change = (at: number) => (line: GoodsLine, isNew?: boolean) =>
    this.setState(({ lines }) => ({
      lines: lines.map((one, i) => (i !== at ? one : isNew ? repriced(line, one) : line)),
    }));

  /** Loads how much of each order can be returned now: the customer may have asked for a return himself. */
  private renewLimits() {
    const { customerId: storeId, lines: shown } = this.state;
    for (const keywords of new Set(shown.map(({ oddNumber }) => oddNumber).filter(Boolean))) {
      const take = this.latest<ListPage<Data>>(keywords, (ok, page) => {
        if (!ok) return;
        const limits = new Map(page.rows.map(fromOrder).map((line) => [line.orderItemId, line.buyUpperLimit]));
        this.setState(({ lines }) => ({
          lines: lines.map((line) => ({ ...line, buyUpperLimit: limits.get(line.orderItemId) ?? line.buyUpperLimit })),
        }));
      });
      everyRow((paging, done) => RetreatService.getOrderGoodsPage({ storeId, keywords, ...paging }, done), take);
    }
  }

  // ---- sending

  private totals() {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
    return totalsOf(this.state.lines, { priceDigits, quantityDigits });
  }

  onSubmitEvent = () => {
    const { customerId, customerName, wayIndex, lines, reason, way, bank } = this.state;
    const { category_num, payable_price: amount } = this.totals();
    if (!category_num) return Toast.message('请选择货品');
    if (amount > 0 && way === TO_BANK && !bank) return Toast.message('请选择开户银行');
    const document = {
      storeId: customerId,
      storeName: customerName,
      retreatType: wayIndex,
      amount,
      refundType: CODES[way] ?? 0,
      bankId: bank?.Id ?? 0,
      remark: reason.trim(),
      xml: goodsXml(lines),
    };
    const write = (done: Done<unknown>) =>
      this.enter(document, (...answer) => {
        done(...answer);
        // If the result is unknown, the lines stay: the next try must be recognised as the same return.
        if (!answer[0] && !isInDoubt(answer[1])) this.renewLimits();
      });
    this.commit(this.sending, write, { success: ENTERED });
  };

  // ---- the page

  private renderLine = (line: GoodsLine, at: number) => (
    <GoodsLineRow
      title="申请退货数量"
      line={line}
      onChange={this.change(at)}
      onRemove={() => this.setState(({ lines }) => ({ lines: lines.filter((_, i) => i !== at) }))}
    />
  );

  override _render() {
    const { customerId, customerName, wayIndex, lines, reason, way, bank } = this.state;
    const { content: accounts } = this.accounts;
    const totals = this.totals();
    return (
      <>
        <EditorFrame saving={this.sending}>
          <Card>
            <ListRow required title="客户" detail={customerName} placeholder="请选择客户" onPress={this.chooseStore} />
            <ChoiceRow
              title="退货方式"
              items={GOODS_FROM}
              index={wayIndex}
              bottomSeparator="none"
              onSelected={(at) =>
                at !== wayIndex && askToEmpty(lines, () => this.setState({ wayIndex: at, lines: [] }))
              }
            />
          </Card>
          <StockGoodsCard title="退货清单" add="＋选品退货" onAdd={this.addGoods}>
            <LongRows rows={lines} draw={this.renderLine} />
            {lines.length ? null : (
              <Label type="gray" size="sm" align="center" style={styles.none} text="还没有选择商品" />
            )}
          </StockGoodsCard>
          <Card title="详细原因描述" inside>
            <TextArea
              value={reason}
              aria-label="详细原因描述"
              placeholder="请填写退货描述"
              onChangeText={(text) => this.setState({ reason: text })}
            />
          </Card>
          <RefundCard
            amount={totals.payable_price}
            ways={accounts?.length === 0 ? [TO_BALANCE] : [TO_BALANCE, TO_BANK]}
            way={way}
            chooseWay={(chosen) => this.setState({ way: chosen })}
            accounts={accounts}
            asked={customerId ? this.accounts : undefined}
            bank={bank}
            chooseBank={(chosen) => this.setState({ bank: chosen })}
          />
        </EditorFrame>
        <ReturnFoot totals={totals} sending={this.sending} submit={this.onSubmitEvent} />
      </>
    );
  }
}

const styles = StyleSheet.create({ none: { paddingVertical: 24 } });
