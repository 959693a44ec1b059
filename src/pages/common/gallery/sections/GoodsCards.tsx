import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { theme } from '@/kit/theme';
import { toItemModel } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { Card } from '../Card';

const unit = (Name: string, Translated: number) => ({ Name, Translated, IsDefaultUnit: Translated > 1 ? 1 : 0 });

const product = (ProductName: string, icon: string, price: number, stock: number, more: object = {}): ItemModel => {
  const source = {
    ProductId: stock + price,
    ProductName,
    DefaultPic: `/images/${icon}.png`,
    PackageSpec: '15瓶/箱',
    Unit: '瓶',
    AuxUnit: '箱',
    AuxRate: 15,
    AuxiliaryUnits: [unit('瓶', 1), unit('箱', 15)],
    SalesPrice: price,
    Price: price * 1.3,
    Stock: stock * 15,
    StockText: stock ? `${stock}箱` : '缺货',
    IsSingle: 1,
    ...more,
  };
  return toItemModel('product', source, { quantityDigits: 0 });
};

const tags = (...names: string[]) => ({ DisplayTags: names.map((TagName) => ({ TagName })) });
const activity = (name: string, type: number) =>
  ({ name, type, marketLadder: [] }) as unknown as ItemModel['market'][0];

const products = [
  { ...product('无糖乌龙茶 500ml×15瓶', 'oolong-tea', 42, 186, tags('满减', '可用券')), cartCount: 2 },
  product('柠檬红茶 1L×8瓶', 'lemon-tea', 36.8, 54, { ...tags('新品'), IsSingle: 0 }),
  {
    ...product('婴幼儿配方奶粉 3段 800g 罐装整箱 原装进口', 'milk-powder', 1068, 18, { PackageSpec: '6罐/箱' }),
    market: [activity('特价', 3), activity('赠品', 5)],
    sourcePrice: 1288,
    cartCount: 12,
  },
  product('冰糖雪梨 250ml×24盒', 'pear-drink', 31.2, 0),
];

const cart = {
  id: 1,
  salesPrice: 40.5,
  quantity: 10,
  auxUnit: '箱',
  translated: 15,
  translated_radix: 15,
  translated_unit: '瓶',
  stock: 2790,
  totalMoney: 405,
};

/** The goods card in its layouts. */
export function GoodsCards() {
  const width = useWindowDimensions().width - 2 * theme.cardGap;
  const [rows, setRows] = useState(products);
  const [first, second, third, last] = rows;
  const list = (show: 'line' | 'view' | 'three', viewWidth: number) =>
    rows.map((item, at) => (
      <Goods
        key={item.productName}
        {...item}
        show={show}
        viewWidth={viewWidth}
        onItemClick={() => {}}
        onChangeNumber={({ value }) => setRows(rows.with(at, { ...item, cartCount: value }))}
        onChangeUnit={(auxUnit, translated) => setRows(rows.with(at, { ...item, auxUnit, translated }))}
      />
    ));
  return (
    <>
      <Card title="商品列表" flush>
        {list('line', width)}
      </Card>
      <Card title="分类旁的列表" flush>
        {list('line', 290)}
      </Card>
      <View style={styles.grid}>{list('view', width)}</View>
      <View style={styles.grid}>{list('three', width)}</View>
      <Card title="购物车" flush>
        <Goods
          type="cart"
          {...cart}
          productName={first.productName}
          imageUrl={first.imageSource}
          isOffer
          showSubtotal
          market={[{ name: '赠品', detail: '一次性纸杯  x2', num: 2 }]}
          ladders={['1-9箱 ¥42.00', '10-49箱 ¥40.50', '50箱起 ¥38.80']}
        />
        <Goods
          type="cart"
          {...cart}
          productName={last.productName}
          imageUrl={last.imageSource}
          showStatus={2}
          quantity={1}
        />
        <Goods
          type="pickcart"
          ProductName={second.productName}
          DefaultPic={second.defaultPic}
          SpecValue="柠檬味"
          SalesPrice={35.5}
          OriginalPrice={36.8}
          AuxQty={3}
          AuxUnit="箱"
          AuxRate={8}
          Unit="瓶"
          Stock={400}
          TotalPrice={106.5}
          isAdjustPrice
        />
      </Card>
      <Card title="订单与退货" flush>
        <Goods type="orderItem" {...third} auxQty={2} quantity={12} auxPrice={1068} specValue="3段" />
        <Goods
          type="order"
          pic={first.imageSource}
          name={first.productName}
          spec="原味"
          auxPrice={42}
          auxQty={2}
          quantity={30}
          unit="瓶"
          auxUnit="箱"
          quantityDigits={0}
          hasTrash
          isOrder
          market={[{ name: '满减', detail: '单品金额满200元，立减10元' }]}
        />
        <Goods
          type="retreat"
          pic={second.imageSource}
          name={second.productName}
          auxPrice={36.8}
          quantity={8}
          unit="瓶"
          auxUnit="箱"
          auxRate={8}
          quantityDigits={0}
        />
      </Card>
      <Card title="选择与登记" flush>
        <Goods
          type="barCode"
          imageSource={first.imageSource}
          productName={first.productName}
          showMinPrice={38.8}
          showMaxPrice={42}
          showUnit="箱"
        />
        <Goods type="choose" {...first} optional isChosen isShowPrice isShowStock specValue="原味" />
        <Goods type="choose" {...second} isShowStock enableMultiUnit={1} equalStockText="54箱3瓶" />
        <Goods type="scanty" show hasTrash imageSource={last.imageSource} productName={last.productName} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({ grid: { flexDirection: 'row', flexWrap: 'wrap' } });
