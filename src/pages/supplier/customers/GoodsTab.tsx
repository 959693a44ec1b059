import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { NavigateHelper } from '@/core/navigation/navigate';
import { present } from '@/core/utils/clock';
import { readDate } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { Card } from '@/kit/Card';
import { Search } from '@/kit/fields/Search';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { saleFigures } from '@/models/goods/priceText';
import { payStatusText } from '@/models/orders/orderStates';
import type { CustomerCartRow, CustomerOrder, TradedGoods } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { PageRows, type TabProps, useNumberedPages } from './pages';

const Goods = ({ picture, name, children }: { picture?: string; name: string; children?: ReactNode }) => (
  <View style={styles.goods}>
    <Imager source={getImageUrl(picture, 70, 70)} style={styles.picture} />
    <View style={styles.text}>
      <Label numberOfLines={2} text={name} />
      {children}
    </View>
  </View>
);

interface SearchedProps {
  value: string;
  placeholder: string;
  change: (text: string) => void;
  search: () => void;
}

const SearchLine = ({ value, placeholder, change, search }: SearchedProps) => (
  <Search value={value} placeholder={placeholder} style={styles.search} onChangeText={change} onPress={search} />
);

/** What the customer has bought. */
export function GoodsTab({ storeId, stamp }: TabProps) {
  const [keyword, setKeyword] = useState('');
  const pages = useNumberedPages<TradedGoods>((paging, done) =>
    SupplierStoreService.getStoreDealGoods({ storeId, keyword: keyword.trim(), ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  return (
    <>
      <SearchLine
        value={keyword}
        placeholder="请输入商品编号或者商品名称搜索"
        change={setKeyword}
        search={() => pages.load()}
      />
      <PageRows
        pages={pages}
        emptyText="暂无成交商品"
        renderRow={(goods, at) => (
          <Card key={at}>
            <Goods picture={goods.DefaultPic} name={goods.Name ?? ''} />
            <Facts>
              <Fact name="商品编号：" value={goods.GoodsCode} />
              <Fact name="商品规格：" value={goods.SpecValue} />
              <Fact name="商品分类：" value={goods.CateName} />
              <Fact name="下单笔数：" value={goods.OrderCount || ''} />
              <Fact name="销售数量：" value={goods.SaleNum ?? 0} />
              <Fact name="成交金额：" value={amountText(goods.Payables)} />
            </Facts>
          </Card>
        )}
      />
    </>
  );
}

function CartRow({ row }: { row: CustomerCartRow }) {
  const { ProductName = '', SpecValue, SalesPrice = 0, SalesIntegral = 0, DeductRate = 0, AuxQty = 0 } = row;
  const { SaleMode: saleMode, IsDeduction: isDeduction, AuxUnit = '', Addtime } = row;
  const figures = (count: number) =>
    saleFigures(
      { saleMode, isDeduction },
      SalesPrice * count,
      SalesIntegral * count,
      SalesIntegral * DeductRate * count,
    );
  // Days begin at midnight: what came yesterday evening has not lain there for one.
  const lain = present().setHours(0, 0, 0, 0) - readDate(Addtime).getTime();
  const days = Math.floor(lain / 86_400_000);
  return (
    <Card>
      <Goods picture={row.DefaultPic} name={ProductName + (SpecValue && SpecValue !== '无' ? ` ${SpecValue}` : '')}>
        <View style={styles.line}>
          <Label type="gray" size="sm" text="单价：" />
          <Price {...figures(1)} size="md" unit={AuxUnit} enableZero />
        </View>
        <View style={styles.line}>
          <Label type="gray" size="sm" number text={`数量：${AuxQty}${AuxUnit}`} style={pageStyles.flex1} />
          <Label type="gray" size="sm" text="小计：" />
          <Price {...figures(AuxQty)} size="md" enableZero />
        </View>
        {Addtime ? (
          <Label type="gray" size="xs" number text={`加入购物车时间：${Addtime}${days > 0 ? `(${days}天前)` : ''}`} />
        ) : null}
      </Goods>
    </Card>
  );
}

/** What the customer is about to order. */
export function CartTab({ storeId, stamp }: TabProps) {
  const pages = useNumberedPages<CustomerCartRow>((paging, done) =>
    SupplierStoreService.getStoreBuyCart({ storeId, ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  return <PageRows pages={pages} emptyText="购物车暂无商品" renderRow={(row, at) => <CartRow key={at} row={row} />} />;
}

/** The customer's orders, each with the way to it. */
export function OrdersTab({ storeId, stamp }: TabProps) {
  const [keyword, setKeyword] = useState('');
  const pages = useNumberedPages<CustomerOrder>((paging, done) =>
    SupplierStoreService.getStoreOrders({ storeId, keyword: keyword.trim(), ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  const open = (oddNumber: string) =>
    NavigateHelper.navigate('SupplierOrderDetail', { oddNumber, refresh: () => pages.load() });
  return (
    <>
      <SearchLine value={keyword} placeholder="请输入订单编号或来源" change={setKeyword} search={() => pages.load()} />
      <PageRows
        pages={pages}
        emptyText="暂无销售订单"
        renderRow={(order) => (
          <Card key={order.OddNumber}>
            <Touch role="link" style={styles.number} onPress={() => open(order.OddNumber)}>
              <Label type="gray" size="sm" text="订单编号：" />
              <Label type="link" number text={order.OddNumber} />
            </Touch>
            <Facts>
              <Fact name="订单金额：" value={amountText(order.Payables)} />
              <Fact name="订单来源：" value={order.SourceName} />
              <Fact name="订单类型：" value={order.OrderType} />
              <Fact name="支付状态：" value={payStatusText(order.PayStatus)} />
              <Fact wide name="下单时间：" value={order.Addtime} />
            </Facts>
          </Card>
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  goods: { flexDirection: 'row', gap: 10, padding: theme.cardPadding },
  picture: { width: 70, height: 70, borderRadius: 6, backgroundColor: theme.fieldColor },
  text: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'baseline' },
  search: { backgroundColor: theme.cardColor },
  number: { flexDirection: 'row', alignItems: 'baseline', padding: theme.cardPadding, paddingBottom: 10 },
});
