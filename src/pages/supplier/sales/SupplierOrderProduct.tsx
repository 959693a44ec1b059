import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { ModifyLine } from '@/components/orders/ModifyLine';
import { reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { addUp, formatFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { PullPicker } from '@/kit/fields/pickers';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { calculateProductAmount, isKept, isRemoved } from '@/models/orders/goodsLines';
import { ScrollView } from '@/platform/scroll';
import { SupplierMallService } from '@/services/goods/supplierMall';
import type { SupplierOrderProductLine } from './routes';
import { asGift, type GiftType, giftAt, NO_GIFT, toLine } from './salesLines';

/** The goods of an order that staff write or change: prices, units, quantities, gifts. */
export default class SupplierOrderProduct extends BasePage {
  override state: FrameState = { pageTitle: '商品清单', menuRightIcon: 'add' };
  private params = this.getNavigationParams<'SupplierOrderProduct'>();
  private lines = this.params.goodslist ?? [];
  private giftTypes = this.askedChoices<GiftType[]>((done) =>
    SupplierMallService.getGiftTypeList(reading((types) => [NO_GIFT, ...types], done)),
  );

  override _componentDidMount() {
    this.withSettings();
    this.giftTypes.load();
  }

  override _componentWillUnmount() {
    this.params.callback?.(this.lines.filter(isKept));
  }

  private show(lines: SupplierOrderProductLine[]) {
    this.lines = lines;
    this.redraw();
  }

  private change(at: number, step: (now: SupplierOrderProductLine) => SupplierOrderProductLine) {
    this.show(this.lines.map((line, place) => (place === at ? step(line) : line)));
  }

  override onRightPress = () =>
    NavigateHelper.navigate('SupplierGoodsChoose', {
      isShowScan: true,
      isShowStock: true,
      storeId: 0,
      onCallBack: (_, chosen) => this.show([...this.lines, ...chosen.map(toLine)]),
    });

  private chooseGift = (at: number) =>
    this.giftTypes.whenThere((types) => {
      const names = types.map(({ Name }) => Name);
      PullPicker.show('选择赠品类型', names, giftAt(types, this.lines[at]), (_, chosen) =>
        this.change(at, (now) => asGift(now, types[chosen])),
      );
    });

  private renderLine = (line: SupplierOrderProductLine, at: number) =>
    isRemoved(line) ? null : (
      <Card>
        <ModifyLine
          isSales
          line={line}
          digits={{
            priceDigits: wholesale.coreConfig.PriceDigits,
            quantityDigits: wholesale.coreConfig.QuantityDigits,
          }}
          change={(step) => this.change(at, step)}
          onRemark={(buyRemark) => this.change(at, (now) => ({ ...now, buyRemark }))}
        >
          <View style={styles.facts}>
            {/* Of the base unit, so that a box weighs what its cans do. */}
            <Label type="gray" size="xs" number text={`重量：${formatFloat(line.quantity * line.weight, 2)}kg`} />
            <Label type="gray" size="xs" number text={`体积：${formatFloat(line.quantity * line.volume, 2)}`} />
            <Touch reach={12} aria-haspopup="listbox" onPress={() => this.chooseGift(at)}>
              <Label type="link" size="xs" text={`类型：${line.giftTypeText || NO_GIFT.Name}`} />
            </Touch>
          </View>
        </ModifyLine>
      </Card>
    );

  override _render() {
    const live = this.lines.filter((line) => !isRemoved(line));
    const { totalMoney, totalIntegral } = calculateProductAmount(live);
    const quantity = addUp(live, ({ auxQty }) => auxQty);
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.list} keyboardShouldPersistTaps="handled">
          {live.length ? (
            <LongRows rows={this.lines} draw={this.renderLine} />
          ) : (
            <Placeholder text="还没有商品">
              <Button type="secondary" title="＋添加商品" onPress={this.onRightPress} />
            </Placeholder>
          )}
        </ScrollView>
        <View style={[pageStyles.footerCart, styles.footer]}>
          <View style={pageStyles.flex1}>
            <Price enableZero price={totalMoney} grade={totalIntegral} priceDigits={2} size="xl" />
            <Label
              type="gray"
              size="xs"
              number
              text={`数量：${formatFloat(quantity, wholesale.coreConfig.QuantityDigits)}`}
            />
          </View>
          <Button type="primary" title="确定" onPress={() => this.goLeftBack()} style={styles.sure} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 14, minHeight: 30 },
  footer: { gap: 10, paddingHorizontal: theme.cardPadding },
  sure: { minWidth: 110 },
});
