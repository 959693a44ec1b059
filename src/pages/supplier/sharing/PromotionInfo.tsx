import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getImageUrl } from '@/core/utils/images';
import { num, text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { lineBelow, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import type { PromotionInfoGoods } from './routes';

interface Customer {
  Name?: string;
  Province?: string;
  City?: string;
  Area?: string;
  Address?: string;
}

type Row = Customer & Partial<PromotionInfoGoods>;

const regionOf = (part?: string) => (part && part !== '-1' ? part : '');

/** The customers or the goods of a promotion, which its page hands over. */
export default class PromotionInfo extends BasePage {
  private params = this.getNavigationParams<'PromotionInfo'>();
  private isGoods = num(this.params.pageType) === 1;
  private rows = (this.params.datas ?? []) as Row[];
  private list = this.pagedList<Row, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) => {
      const searched = (row: Row) => (this.isGoods ? [row.Name, row.BarCode, row.GoodsCode] : [row.Name]);
      const found = this.rows.filter((row) => !keyword || searched(row).some((one) => text(one).includes(keyword)));
      const rows = found.slice((pageIndex - 1) * pageSize, pageIndex * pageSize);
      answer(true, { rows, total: found.length });
    },
  });

  override state: FrameState = { pageTitle: this.isGoods ? '活动商品' : '活动对象' };

  private renderGoods(goods: Row) {
    const [pic = goods.DefaultPic] = text(goods.AllProductPicUrl).split(',').filter(Boolean);
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    return (
      <Goods
        type="order"
        pic={getImageUrl(pic, 200, 200)}
        name={goods.Name}
        spec={specText(goods.SpecValue)}
        auxPrice={num(goods.SalesPrice)}
        auxSalesIntegral={num(goods.SalesIntegral)}
        priceDigits={PriceDigits}
        quantityDigits={QuantityDigits}
        enableZero
        hasPrice
        hasNum={false}
        onClickEvent={() => NavigateHelper.navigate('SupplierProductDetail', { productId: num(goods.ProductId) })}
      />
    );
  }

  private renderCustomer = ({ Name, Province, City, Area, Address }: Customer) => (
    <View style={styles.row}>
      <Label numberOfLines={2} text={Name} />
      <Label type="gray" size="sm" text={[Province, City, Area].map(regionOf).join('') + (Address ?? '')} />
    </View>
  );

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder={this.isGoods ? '商品名称/条码/编号' : '客户名称'}
        emptyText="暂无数据"
        renderItem={({ item }) => (this.isGoods ? this.renderGoods(item) : this.renderCustomer(item))}
      />
    );
  }
}

const styles = StyleSheet.create({
  row: { ...lineBelow, gap: 4, padding: theme.cardPadding, backgroundColor: theme.cardColor },
});
