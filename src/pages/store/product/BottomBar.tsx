import { StyleSheet, View } from 'react-native';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { ItemDiscount } from '@/models/goods/prices';
import { buttonsOf, type Deed } from './buttons';
import type { DetailData } from './detailData';

interface BottomBarProps {
  data: DetailData;
  userCartCount: number;
  deeds: Record<Deed, () => void>;
  isFavourite: boolean;
  onFavourite: () => void;
  /** The ways to the seller's staff that there are. */
  contact: { chat?: () => void; call?: () => void };
}

interface SmallProps {
  icon: IconName;
  text: string;
  count?: number;
  pressed?: boolean;
  onPress: () => void;
}

const Small = ({ icon, text, count, pressed, onPress }: SmallProps) => (
  <Touch onPress={onPress} aria-pressed={pressed} style={styles.small}>
    <Icon icon={icon} size={22} />
    <Label type="gray" size="xxs" text={text} />
    <Badge count={count} style={styles.badge} />
  </Touch>
);

/** The ways elsewhere, and what can be done with the product. */
export function BottomBar({ data, userCartCount, deeds, isFavourite, onFavourite, contact }: BottomBarProps) {
  const { chat, call } = contact;
  const { pageType, site } = data;
  const cartName = site.CartName || '购物车';
  const isGroupBuy = pageType === ItemDiscount.GroupBuy;
  const openMore = (groupType: number, fkWay: number) => NavigateHelper.pushTo('MarketList', { groupType, fkWay });
  const buttons = data.phase === 'ready' ? buttonsOf(data, flags.isLogin, cartName) : [];
  // Until its goods are there nothing can be counted, nor bought.
  const waits = (deed: Deed) => data.goodsPhase !== 'ready' && deed !== 'login' && deed !== 'goProductBuy';
  // Leads to where that can be done.
  const askToLoad = () => void Toast.message('请重新加载价格和库存');
  const askStaff = () => {
    if (!chat || !call) return (chat ?? call)?.();
    ask({
      title: '联系商家',
      buttons: [{ text: '取消' }, { text: '电话', press: call }, { text: '客服', press: chat, main: true }],
    });
  };
  return (
    <View style={[styles.bar, pageStyles.iosXAdjustFooter]}>
      <Small icon="ft_home" text="首页" onPress={() => NavigateHelper.navigate('Home')} />
      {chat || call ? (
        <Small icon={chat ? 'service' : 'icon_tel'} text={chat ? '客服' : '电话'} onPress={askStaff} />
      ) : null}
      {isGroupBuy ? (
        <Small icon="moregroup" text="更多拼团" onPress={() => openMore(1, dns.fkWay)} />
      ) : (
        <Small icon={isFavourite ? 'star_on' : 'star'} text="收藏" pressed={isFavourite} onPress={onFavourite} />
      )}
      {pageType === ItemDiscount.Presale ? (
        <Small icon="moreprev" text="更多预售" onPress={() => openMore(2, 2)} />
      ) : null}
      {data.isGroup ? null : (
        <Small
          icon="shopping_car"
          text={cartName}
          count={userCartCount}
          onPress={() => NavigateHelper.navigate('Cart')}
        />
      )}
      <View style={styles.buttons}>
        {buttons.map(({ title, type, deed }) => (
          <Button
            key={title}
            type={type}
            title={title}
            disabled={!deed || (waits(deed) && data.goodsPhase === 'loading')}
            onPress={deed && (waits(deed) ? askToLoad : deeds[deed])}
            style={styles.button}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    ...lineAbove,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 4,
    paddingRight: 8,
    backgroundColor: theme.cardColor,
  },
  small: { minWidth: 42, height: 52, alignItems: 'center', justifyContent: 'center', gap: 2 },
  badge: { position: 'absolute', top: 4, left: 24 },
  buttons: { flex: 1, flexDirection: 'row', gap: 8, marginLeft: 6 },
  button: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 6 },
});
