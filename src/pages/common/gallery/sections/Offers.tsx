import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PackageSale } from '@/components/cart/PackageSale';
import { ProductSwiper } from '@/components/goods/ProductSwiper';
import { SteppedPrice } from '@/components/goods/SteppedPrice';
import { Coupons } from '@/components/marketing/Coupons';
import { GiftShadow } from '@/components/marketing/GiftShadow';
import { MarketGoods } from '@/components/marketing/MarketGoods';
import { getImageUrl } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { Overlay } from '@/kit/overlays/Overlay';
import { theme } from '@/kit/theme';
import { Card } from '../Card';

const picture = (name: string) => getImageUrl(`/images/${name}.png`, 400, 400);

const coupon = { name: '年货节满减券，全场食品饮料通用', discountValue: 30, discountName: '满500元可用' };
const time = '2026-01-05 00:00 - 2026-02-16 23:59';

const ladder = () => [
  { MinQuantity: 1, MaxQuantity: 9, Price: 42 },
  { MinQuantity: 10, MaxQuantity: 49, Price: 40.5 },
  { MinQuantity: 50, MaxQuantity: 2147483647, Price: 38.8 },
];

function showGift() {
  const close = () => Overlay.hide(key);
  const key = Overlay.show(
    <GiftShadow
      dataSource={[30, 80, 8.5, 15].map((value) => ({
        value,
        unit: value === 8.5 ? '折' : '元',
        name: `满${Math.round(value * 10)}元可用`,
      }))}
      onClickReceive={close}
      onClickClose={close}
    />,
  );
}

/** Coupons, activities, packages and what belongs to them. */
export function Offers() {
  const width = useWindowDimensions().width - 2 * theme.cardGap;
  const [steps] = useState(ladder);
  const [ends] = useState(() => new Date(Date.now() + 93_784_500).toISOString());
  const market = { productName: '精品西瓜 8424', defaultPic: picture('watermelon'), price: 18.8, salePrice: 24 };
  return (
    <>
      <View style={styles.column}>
        <Coupons
          {...coupon}
          discountTime={time}
          receiveStatus={1}
          showDescribe
          describes={[{ name: '适用终端', value: '不限终端' }]}
        />
        <Coupons {...coupon} discountTime={time} receiveStatus={8} showType={1} discountValue={8.5} />
        <Coupons {...coupon} discountTime={time} receiveStatus={7} />
        <Coupons
          {...coupon}
          mode="custom"
          discountTime={time}
          useTxt="不限终端"
          statusTxt="立即领取"
          discountText="满减"
          hasBtn
        />
        <Coupons {...coupon} mode="custom" discountTime={time} useTxt="仅移动端" statusTxt="已领完" showReceive />
      </View>
      <Card title="活动商品" flush>
        <MarketGoods {...market} hasTime showType={1} downTime={ends} />
        <MarketGoods {...market} type="decorate" hasTime showType={1} downTime={ends}>
          <Button type="primary" size="sm" title="立即抢购" />
        </MarketGoods>
        <MarketGoods {...market} type="decorate" hasTime showType={0} downTime={ends} beginTime={ends} />
        <View style={styles.row}>
          <MarketGoods {...market} type="decorate" show="three" />
          <MarketGoods {...market} type="decorate" show="three" />
        </View>
      </Card>
      <PackageSale
        Name="早餐搭配套餐"
        StartTime="2026-01-05"
        EndTime="2026-02-16"
        Species={2}
        PackedSalePrice={128}
        OriginalPrice={146.5}
        Top3Goods={[{ DefaultPic: '/images/milk.png' }, { DefaultPic: '/images/soda-crackers.png' }]}
      />
      <ProductSwiper
        images={['teacup-without-handle', 'cup-with-straw', 'cookie'].map(picture)}
        swiperWidth={width}
        swiperHeight={260}
      />
      <Card title="阶梯价">
        <SteppedPrice sources={steps} />
        <Button title="注册礼包" onPress={showGift} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({ column: { gap: theme.cardGap }, row: { flexDirection: 'row' } });
