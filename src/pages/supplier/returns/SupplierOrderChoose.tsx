import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { choice } from '@/core/flow/choice';
import { formatFloat } from '@/core/utils/numbers';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { decimalsOf } from '@/models/goods/prices';
import { fromOrder, type GoodsLine } from '@/models/stock/goodsLine';
import { RetreatService } from '@/services/returns/retreat';

/** What a customer has ordered and can still give back. */
export default class SupplierOrderChoose extends BasePage {
  private params = this.getNavigationParams<'SupplierOrderChoose'>();
  private before = this.params.selectGoods ?? [];
  private chosen = choice<GoodsLine>(
    this.before.map((line) => line.orderItemId),
    (line) => line.orderItemId,
  );
  private list = this.pagedList<GoodsLine, string>({
    query: '',
    load: (keywords, pageIndex, pageSize, answer) =>
      RetreatService.getOrderGoodsPage(
        { storeId: this.params.storeId ?? 0, keywords, pageIndex, pageSize },
        (ok, page) => (ok ? answer(true, { ...page, rows: page.rows.map(fromOrder) }) : answer(false, page)),
      ),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '选择商品' };
    // What stood there comes back with the quantity and unit that it had.
    this.chosen.see(this.before);
  }

  override _componentDidMount() {
    this.withSettings(() => this.list.refresh());
  }

  protected override isUnsent() {
    return this.chosen.isChanged;
  }

  private save = () => {
    const { rows } = this.chosen;
    this.params.onCallBack?.(
      rows.map(({ id }) => id),
      rows,
    );
    this.goToBack();
  };

  private renderRow = ({ item }: { item: GoodsLine }) => {
    const { QuantityDigits, PriceDigits } = wholesale.coreConfig;
    const [single, pack = single] = item.auxiliaryunits;
    const isChosen = this.chosen.has(item);
    const left = formatFloat(item.buyUpperLimit, QuantityDigits);
    const toggle = () => {
      this.chosen.toggle(item);
      this.redraw();
    };
    return (
      <ChosenFrame chosen={isChosen} style={pageStyles.listCard}>
        <Touch
          role="checkbox"
          aria-checked={isChosen}
          aria-label={item.name}
          disabled={item.buyUpperLimit <= 0}
          onPress={toggle}
        >
          <Label type="gray" size="sm" number style={styles.order} text={`订单编号：${item.oddNumber}`} />
          <Goods
            type="retreat"
            {...item}
            auxUnit={pack.Name}
            auxRate={pack.Translated}
            unit={single.Name}
            priceUnit={single.Name}
            priceDigits={decimalsOf(item.auxPrice, PriceDigits)}
            quantityDigits={QuantityDigits}
            style={styles.goods}
          />
          <Label
            type={item.buyUpperLimit > 0 ? 'default' : 'lightgray'}
            size="sm"
            number
            style={styles.left}
            text={`可退货数量：${left}${single.Name}`}
          />
        </Touch>
      </ChosenFrame>
    );
  };

  override _render() {
    const { length: count } = this.chosen.ids;
    return (
      <View style={pageStyles.flex1}>
        <SearchedList
          list={this.list}
          placeholder="请输入订单编号/商品名称/条码/编号"
          emptyText="没有可退货的商品"
          keyExtractor={({ orderItemId }) => String(orderItemId)}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button size="lg" type="primary" title={count ? `确定选择(${count})` : '确定选择'} onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  order: { paddingHorizontal: theme.cardPadding, paddingTop: 10 },
  goods: { borderBottomWidth: 0, paddingBottom: 0 },
  left: { paddingHorizontal: theme.cardPadding, paddingTop: 4, paddingBottom: 10 },
});
