import { FlatList, StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import type { OrderProps } from '@/components/goods/OrderLines';
import { Price } from '@/components/goods/Price';
import { ModifyLine } from '@/components/orders/ModifyLine';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/common';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { NoData } from '@/kit/lists/NoData';
import { ask } from '@/kit/overlays/ask';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import {
  addedIds,
  addGoods,
  type ChosenGoods,
  caculateProductAmount,
  confirmLines,
  earnestText,
  isPackage,
  isRemoved,
  OrderGoodsListMode as Mode,
  type OrderGoods,
  removeGoods,
  type SupplierGroup,
  thumbnail,
  writeRemark,
} from '@/models/orders/goodsLines';

interface Params {
  type: number;
  sources: (OrderGoods | SupplierGroup)[];
  isEdit: boolean | number;
  areaId: number;
  storeId: number;
}

interface State extends FrameState {
  priceDigits: number;
  quantityDigits: number;
}

/** The goods of one order. Remarks, and in an order that is being changed all the rest, go back to the opener. */
export default class OrderGoodsList extends BasePage<State> {
  private params = this.getNavigationParams<Params>();
  private mode = Number(this.params.type) || Mode.Detail;
  private sources = this.params.sources ?? [];
  private goodsList =
    this.mode === Mode.Confirm ? confirmLines(this.sources as SupplierGroup[]) : (this.sources as OrderGoods[]);

  override state: State = {
    pageTitle: '商品清单',
    menuRightIcon: this.mode === Mode.Modify ? 'add' : undefined,
    priceDigits: 2,
    quantityDigits: 0,
  };

  override _componentDidMount() {
    this.withSettings(({ PriceDigits, QuantityDigits }) =>
      this.setState({ priceDigits: PriceDigits || 2, quantityDigits: QuantityDigits || 0 }),
    );
  }

  override _componentWillUnmount() {
    this.onNavigationCallBack(this.sources);
  }

  // ---- an order that is being changed

  override onRightPress() {
    const { storeId = 0 } = this.params;
    NavigateHelper.navigate('SupplierGoodsChoose', {
      ...{ isShowArea: true, isShowScan: true, isShowStock: true, isShowGift: true, storeId },
      goodsIds: addedIds(this.goodsList, false),
      giftIds: addedIds(this.goodsList, true),
      onCallBack: this.onChooseGoodsCallback,
    });
  }

  onChooseGoodsCallback = (_ids: number[], models: ChosenGoods[]) => {
    addGoods(this.goodsList, models);
    this.redraw();
  };

  onRemoveGoodsEvent = (line: OrderGoods) => {
    const remove = () => {
      removeGoods(this.goodsList, line);
      this.redraw();
    };
    ask({
      title: '提示',
      text: '您确定要删除此商品信息吗？',
      buttons: [{ text: '取消' }, { text: '确定', main: true, press: remove }],
    });
  };

  // ---- rows

  onClickGoods = ({ sellerId = 0, productId = 0, discountType = 0, discountId = 0 }: OrderGoods) => {
    const route = user.fkFlag === 1 ? 'ProductDetail' : 'SupplierProductDetail';
    NavigateHelper.navigate(route, { sellerId, productId, discountType, discountId });
  };

  /** What the card shows of a goods. */
  private cardOf(line: OrderGoods): Omit<OrderProps, 'type'> {
    const { priceDigits, quantityDigits: digits } = this.state;
    if (this.mode === Mode.Confirm || this.mode === Mode.GroupConfirm || this.mode === Mode.GroupDetail) {
      const common = {
        pic: thumbnail(line.DefaultPic),
        modelSpec: line.ModelSpec,
        manufacturer: line.Manufacturer,
        productionDate: line.Med_ProductionDate,
        effectivePeriod: line.Med_EffectivePeriod,
        quantity: line.Quantity,
        unit: line.Unit,
        isOrder: true,
      };
      if (this.mode === Mode.Confirm) {
        const { ProductName: name, AuxPrice: auxPrice, AuxQty: auxQty, AuxUnit: auxUnit, market } = line;
        const spec = line.IsGift === 1 ? '' : specText(line.SpecValue);
        return { ...common, name, spec, auxPrice, auxQty, auxUnit, market, auxSalesIntegral: line.AuxSalesIntegral };
      }
      const group = { ...common, spec: specText(line.SpecValue), auxPrice: line.GroupPrice, auxQty: line.Quantity };
      if (this.mode === Mode.GroupDetail) {
        const earnest = earnestText(line, 2);
        const children = earnest ? (
          <Label type="gray" size="xs" wrap>
            含定金：{earnest}
          </Label>
        ) : null;
        return { ...group, name: line.GoodsName, unit: undefined, children };
      }
      const earnest = earnestText(line, priceDigits);
      const market = earnest ? [{ name: '含定金', detail: earnest }] : [];
      return { ...group, name: line.ProductName, auxUnit: line.Unit, market };
    }
    const { quantity = 0, sippingQuantity = 0, unit = '', giftTypeText = '' } = line;
    const facts = [
      giftTypeText === '--' ? '' : giftTypeText,
      `已发：${formatFloat(sippingQuantity, digits)}${unit}`,
      `剩余：${formatFloat(quantity - sippingQuantity, digits)}${unit}`,
    ];
    return {
      pic: line.imageSource,
      name: line.productName,
      spec: specText(line.specValue),
      modelSpec: line.modelSpec,
      manufacturer: line.manufacturer,
      productionDate: line.productionDate,
      effectivePeriod: line.effectivePeriod,
      auxPrice: Number(line.auxPrice) || 0,
      auxSalesIntegral: line.auxSalesIntegral || 0,
      diGrade: line.auxDeductionIntegral || 0,
      hasPrice: line.isGift !== 1,
      ...{ quantity, unit, auxQty: line.auxQty, auxUnit: line.auxUnit },
      onClickEvent: () => this.onClickGoods(line),
      children: <Label type="gray" size="xs" wrap text={facts.filter(Boolean).join('   ')} />,
    };
  }

  private mayRemark(line: OrderGoods): boolean {
    if (this.mode === Mode.Confirm) return line.IsGift !== 1 && !isPackage(line);
    if (this.mode === Mode.GroupDetail) return false;
    return this.mode === Mode.GroupConfirm || isOn(this.params.isEdit);
  }

  private remarkInput = (line: OrderGoods) => (
    <TextArea
      autoExpanding
      maxLength={100}
      placeholder="商品备注信息（100字以内）"
      value={line.buyRemark || line.BuyRemark || ''}
      onChangeText={(text) => {
        writeRemark(this.goodsList, line, text);
        this.redraw();
      }}
    />
  );

  private renderLine = (line: OrderGoods) => {
    if (this.mode === Mode.Modify) {
      if (isRemoved(line)) return null;
      return (
        <ModifyLine
          line={line}
          digits={this.state}
          changed={this.redraw}
          onRemove={() => this.onRemoveGoodsEvent(line)}
          remark={this.remarkInput(line)}
        />
      );
    }
    const remark = line.buyRemark || line.BuyRemark;
    const { priceDigits, quantityDigits } = this.state;
    return (
      <>
        <Goods type="order" {...this.cardOf(line)} {...{ priceDigits, quantityDigits }} style={styles.plain} />
        {this.mayRemark(line) ? (
          <View style={styles.remark}>{this.remarkInput(line)}</View>
        ) : remark ? (
          <Label type="gray" size="xs" wrap style={styles.remark} text={remark} />
        ) : null}
      </>
    );
  };

  private renderFooter() {
    const { totalMoney, totalIntegral, discountMoney } = caculateProductAmount(this.goodsList);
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
    return (
      <View style={pageStyles.flex1}>
        <FlatList
          data={this.goodsList.filter((line) => !isRemoved(line) || this.mode !== Mode.Modify)}
          style={pageStyles.flex1}
          contentContainerStyle={styles.list}
          keyboardShouldPersistTaps="handled"
          keyExtractor={(line, index) => `${line.goodsId ?? line.GoodsId} ${index}`}
          ListEmptyComponent={<NoData text="暂无商品" />}
          renderItem={({ item }) => <Card>{this.renderLine(item)}</Card>}
        />
        {this.mode === Mode.Modify ? this.renderFooter() : null}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap },
    plain: { borderBottomWidth: 0 },
    remark: { marginHorizontal: theme.cardPadding, marginBottom: theme.cardPadding },
    footer: { gap: 10, paddingHorizontal: theme.cardPadding },
    sure: { minWidth: 110 },
  }),
);
