import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { GoodsPicture } from '@/components/goods/parts';
import { openWebsite } from '@/components/site/openLink';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { InteractionModel, PostCoupon, PostPromotion } from '@/models/feed/posts';
import { openGoods } from './openGoods';

const openPromotion = ({ id, fkId, fkFlag }: PostPromotion) =>
  user.isStaff()
    ? NavigateHelper.pushTo('ProductList', { ruleId: id })
    : NavigateHelper.pushTo('PromotionDetail', { id, fkId, fkFlag });

/** What a coupon is worth: "8折" or "¥10.5". */
const worth = ({ showType, discountValue }: PostCoupon) =>
  showType === 1 ? `${toFloat(discountValue)}折` : wholesale.coreConfig.Currency + toFloat(discountValue);

/** What goes with a post: products, promotions, coupons and a link. */
export function PostOffers({ goodsCont, promote, coupon, linkSrc, linkName }: InteractionModel) {
  return (
    <>
      {goodsCont.length ? (
        <View style={styles.goods}>
          {goodsCont.map((goods) => (
            <Touch key={goods.productId} onPress={() => openGoods(goods)} style={styles.tile}>
              <GoodsPicture source={{ uri: goods.pic }} />
              <Label size="sm" numberOfLines={1} text={goods.name} />
              <Price price={goods.price} grade={goods.grade} size="md" />
            </Touch>
          ))}
        </View>
      ) : null}
      {promote.map((promotion) => (
        <Touch key={promotion.id} onPress={() => openPromotion(promotion)} style={styles.offer}>
          <View style={styles.head}>
            <Tag text={promotion.type} />
            <Label bold style={styles.shrink} text={promotion.name} />
          </View>
          {promotion.description.map((line, at) => (
            <Label key={at} type="gray" size="sm" text={line} />
          ))}
          <Label type="gray" size="xs" number text={promotion.time} />
        </Touch>
      ))}
      {coupon.map((one) => (
        <Touch
          key={one.id}
          disabled={user.isStaff()}
          onPress={() => NavigateHelper.pushTo('ProductList', { ruleId: one.id })}
          style={styles.offer}
        >
          <View style={styles.head}>
            <Tag text="优惠券" />
            <Label type="danger" size="lg" bold number text={worth(one)} />
            <Label type="gray" size="sm" style={styles.shrink} text={one.discountName} />
          </View>
          <Label size="sm" text={one.name} />
          <Label type="gray" size="xs" number text={one.discountTime} />
        </Touch>
      ))}
      {linkSrc ? (
        <Touch role="link" reach={8} onPress={() => openWebsite(linkSrc)} style={styles.link}>
          <Icon icon="share_link" size={18} color={theme.linkColor} />
          <Label type="link" style={styles.shrink} text={linkName || linkSrc} />
        </Touch>
      ) : null}
    </>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    // Three to a row, with gaps of 8 between them.
    goods: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, rowGap: 10 },
    tile: { width: '33.33%', paddingHorizontal: 4, gap: 4 },
    offer: { gap: 4, padding: 10, borderRadius: 8, backgroundColor: theme.groundColor },
    head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    shrink: { flexShrink: 1, minWidth: 0 },
    link: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  }),
);
