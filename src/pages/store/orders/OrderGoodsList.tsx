import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import type { OrderProps } from '@/components/goods/OrderLines';
import { Price } from '@/components/goods/Price';
import { ModifyLine, RemarkField } from '@/components/orders/ModifyLine';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { isOn } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { NoData } from '@/kit/lists/NoData';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import {
  addedIds,
  addGoods,
  type ChosenGoods,
  calculateProductAmount,
  isKept,
  isRemoved,
  OrderGoodsListMode as Mode,
  type OrderGoods,
  writeRemark,
} from '@/models/orders/goodsLines';
import {
  confirmLines,
  confirmWithRemarks,
  type GoodsRecord,
  groupLines,
  groupOrderLines,
  type SupplierGroup,
  withRemarks,
} from '@/models/orders/goodsRecords';
import { ScrollView } from '@/platform/scroll';

interface Params {
  type: number;
  sources: (OrderGoods | GoodsRecord | SupplierGroup)[];
  isEdit: boolean | number;
  areaId: number;
  storeId: number;
}

const digitsOf = ({ PriceDigits, QuantityDigits }: typeof wholesale.coreConfig) => ({
  priceDigits: PriceDigits || 2,
  quantityDigits: QuantityDigits || 0,
});

function linesOf(mode: Mode, sources: Params['sources']): OrderGoods[] {
  if (mode === Mode.Confirm) return confirmLines(sources as SupplierGroup[]);
  if (mode === Mode.GroupConfirm)
    return groupLines(sources as GoodsRecord[], digitsOf(wholesale.coreConfig).priceDigits);
  return mode === Mode.GroupDetail ? groupOrderLines(sources as GoodsRecord[]) : (sources as OrderGoods[]);
}

/** What the opener gets back, under the names that it uses. */
function handedBack(mode: Mode, sources: Params['sources'], lines: OrderGoods[]): Params['sources'] {
  if (mode === Mode.Confirm) return confirmWithRemarks(sources as SupplierGroup[], lines);
  return mode === Mode.GroupConfirm ? withRemarks(sources as GoodsRecord[], lines.values()) : lines.filter(isKept);
}

/** The goods of one order. Remarks, and in an order that is being changed all the rest, go back to the opener. */
export default class OrderGoodsList extends BasePage {
  private params = this.getNavigationParams<Params>();
  private mode = Number(this.params.type) || Mode.Detail;
  private sources = this.params.sources ?? [];
  private lines = linesOf(this.mode, this.sources);

  override state = {
    pageTitle: '商品清单',
    menuRightIcon: this.mode === Mode.Modify ? ('add' as const) : undefined,
  };

  override _componentDidMount() {
    this.withSettings();
  }

  override _componentWillUnmount() {
    this.onNavigationCallBack(handedBack(this.mode, this.sources, this.lines));
  }

  private show(lines: OrderGoods[]) {
    this.lines = lines;
    this.redraw();
  }

  // ---- an order that is being changed

  override onRightPress() {
    const { storeId = 0 } = this.params;
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowArea: true,
      isShowScan: true,
      isShowStock: true,
      isShowGift: true,
      storeId,
      goodsIds: addedIds(this.lines, false),
      giftIds: addedIds(this.lines, true),
      onCallBack: this.onChooseGoodsCallback,
    });
  }

  onChooseGoodsCallback = (_ids: number[], models: ChosenGoods[]) => this.show(addGoods(this.lines, models));

  // ---- rows

  onClickGoods = ({ sellerId = 0, productId = 0, discountType = 0, discountId = 0 }: OrderGoods) => {
    const route = user.isStore() ? 'ProductDetail' : 'SupplierProductDetail';
    NavigateHelper.navigate(route, { sellerId, productId, discountType, discountId });
  };

  /** What the card shows of a goods. */
  private cardOf(line: OrderGoods): Omit<OrderProps, 'type'> {
    const { quantity = 0, sippingQuantity = 0, unit = '', auxUnit = '', giftTypeText = '', offers = [] } = line;
    const card = {
      pic: line.imageSource ?? getImageUrl(line.defaultPic, 80, 80),
      name: line.productName,
      spec: specText(line.specValue),
      modelSpec: line.modelSpec,
      manufacturer: line.manufacturer,
      productionDate: line.productionDate,
      effectivePeriod: line.effectivePeriod,
      auxPrice: Number(line.auxPrice) || 0,
      auxSalesIntegral: line.auxSalesIntegral,
      quantity,
      unit,
      auxQty: line.auxQty,
      auxUnit,
    };
    if (this.mode === Mode.Confirm || this.mode === Mode.GroupConfirm)
      return { ...card, isOrder: true, market: offers };
    const note = (texts: string[]) =>
      texts.length ? <Label type="gray" size="xs" text={texts.filter(Boolean).join('   ')} /> : null;
    if (this.mode === Mode.GroupDetail)
      return { ...card, children: note(offers.map(({ name, detail }) => `${name}：${detail}`)) };
    const { quantityDigits: digits } = digitsOf(wholesale.coreConfig);
    const facts = [
      giftTypeText === '--' ? '' : giftTypeText,
      `已发：${formatFloat(sippingQuantity, digits)}${unit}`,
      `剩余：${formatFloat(quantity - sippingQuantity, digits)}${unit}`,
    ];
    return {
      ...card,
      diGrade: line.auxDeductionIntegral,
      hasPrice: line.isGift !== 1,
      onClickEvent: () => this.onClickGoods(line),
      children: note(facts),
    };
  }

  private renderLine = (line: OrderGoods, at: number) => {
    const onRemark = (text: string) => this.show(writeRemark(this.lines, line, text));
    const digits = digitsOf(wholesale.coreConfig);
    if (this.mode === Mode.Modify) {
      if (isRemoved(line)) return null;
      return (
        <Card>
          <ModifyLine
            line={line}
            digits={digits}
            change={(step) => this.show(this.lines.map((line, place) => (place === at ? step(line) : line)))}
            onRemark={onRemark}
          />
        </Card>
      );
    }
    const { buyRemark: remark, mayRemark = isOn(this.params.isEdit) } = line;
    return (
      <Card>
        <Goods type="order" {...this.cardOf(line)} {...digits} style={styles.plain} />
        {mayRemark ? (
          <View style={styles.remark}>
            <RemarkField value={remark} onChangeText={onRemark} />
          </View>
        ) : remark ? (
          <Label type="gray" size="xs" style={styles.remark} text={remark} />
        ) : null}
      </Card>
    );
  };

  private renderFooter() {
    const { totalMoney, totalIntegral, discountMoney } = calculateProductAmount(this.lines);
    return (
      <View style={[pageStyles.footerCart, styles.footer]}>
        <View style={pageStyles.flex1}>
          <Price price={totalMoney - discountMoney} grade={totalIntegral} size="xl" />
          <Label type="gray" size="xs">
            总额：{formatFloat(totalMoney, 2)}，已减：{formatFloat(discountMoney, 2)}
          </Label>
        </View>
        <Button type="primary" title="确定" onPress={() => this.goLeftBack()} style={styles.sure} />
      </View>
    );
  }

  override _render() {
    const hasGoods = this.mode === Mode.Modify ? !this.lines.every(isRemoved) : this.lines.length > 0;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.list} keyboardShouldPersistTaps="handled">
          {hasGoods ? <LongRows rows={this.lines} draw={this.renderLine} /> : <NoData text="暂无商品" />}
        </ScrollView>
        {this.mode === Mode.Modify ? this.renderFooter() : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap },
  plain: { borderBottomWidth: 0 },
  remark: { marginHorizontal: theme.cardPadding, marginBottom: theme.cardPadding },
  footer: { gap: 10, paddingHorizontal: theme.cardPadding },
  sure: { minWidth: 110 },
});
