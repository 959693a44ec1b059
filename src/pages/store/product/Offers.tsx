import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Label, Run } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { ItemDiscount } from '@/models/goods/prices';
import { isAllPanicGoods } from '@/models/goods/productDetailGoods';
import { covers } from '@/models/goods/productDetailRelates';
import type { DetailData } from './detailData';
import { Entry, Section } from './parts';

/** What applies to the goods on show; a special price leaves no room for promotions. */
function offersOf({ model, pageType, showsChips, selectGoodsId, goodsArray, goodsPhase }: DetailData) {
  const { promotions, coupons } = model;
  if (showsChips && selectGoodsId > 0) {
    if (pageType === ItemDiscount.SpecialPrice) return { promotions: [], coupons: [] };
    const here = (offer: { goodsIds: string }) => covers(offer, selectGoodsId);
    return { promotions: promotions.filter(here), coupons: coupons.filter(here) };
  }
  const isSpecial = goodsPhase === 'ready' && isAllPanicGoods(goodsArray);
  return { promotions: isSpecial ? [] : promotions, coupons };
}

/** Promotions, coupons and gifts. */
export function Offers({ data }: { data: DetailData }) {
  const { promotions, coupons } = offersOf(data);
  const { gifts } = data.model;
  if (data.isGroup || !(promotions.length + coupons.length + gifts.length)) return null;
  return (
    <Section>
      {promotions.map((promotion, at) => (
        <Entry
          key={promotion.id}
          isNext={at > 0}
          onPress={() => NavigateHelper.navigate('PromotionDetail', { ...promotion })}
        >
          <Tag text={promotion.mark} />
          <Label size="sm" numberOfLines={2} style={styles.text} text={promotion.name} />
        </Entry>
      ))}
      {coupons.length ? (
        <Entry
          isNext={promotions.length > 0}
          onPress={() => NavigateHelper.navigate('CouponList', { productId: data.productId })}
        >
          <Tag text="领券" />
          <Label size="sm" style={styles.text} text={`共${coupons.length}张，点击查看`} />
        </Entry>
      ) : null}
      {gifts.map((gift, at) => (
        <Entry key={`${gift.goodsId} ${at}`} isNext={promotions.length + coupons.length + at > 0}>
          <Tag text="赠品" />
          <View style={styles.gift}>
            <Label size="sm" style={styles.text}>
              {`${gift.name} x${gift.quantity}`}
              <Run type="lightgray" size="xs">
                （赠完即止）
              </Run>
            </Label>
          </View>
        </Entry>
      ))}
    </Section>
  );
}

const styles = StyleSheet.create({ gift: { flex: 1 }, text: { flexShrink: 1 } });
