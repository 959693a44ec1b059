import { StyleSheet, View } from 'react-native';
import { Coupons } from '@/components/marketing/Coupons';
import { flags } from '@/core/context/flags';
import { rowActions } from '@/core/flow/rowActions';
import { askLogin, NavigateHelper } from '@/core/navigation/navigate';
import { isOff, num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { parseCouponModel } from '@/models/marketing/coupons';
import { parseTerminalName } from '@/models/marketing/promotionTexts';
import { type CouponRow, CouponService } from '@/services/marketing/coupon';

const USE = 3;
const ALL_TAKEN = 4;
const texts: Record<number, string | undefined> = {
  1: '立即领取',
  2: '继续领取',
  [USE]: '立即使用',
  [ALL_TAKEN]: '已领完',
};

/** The coupons that the site gives away. */
export default class CouponList extends BasePage {
  private params = this.getNavigationParams<'CouponList'>();
  private list = this.pagedList<CouponRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      CouponService.getCouponPage({ pageIndex, pageSize, productId: num(this.params.productId) }, answer),
  });
  private actions = rowActions<'receive', CouponRow>({
    ...this.pageHooks,
    renew: (row) => this.list.renew(row, 'CouponId', () => this.list.refresh()),
    flows: {
      receive: (coupon, end) =>
        CouponService.receiveOnline(num(coupon.CouponId), (...answer) => {
          if (answer[0]) Toast.success('恭喜您，领取优惠券成功！', 1);
          else Toast.message(answer[1]);
          end(...answer);
        }),
    },
  });

  override state: FrameState = {
    pageTitle: '领券中心',
    menuLeftIcon: isOff(this.params.showBack) ? '' : undefined,
  };

  override _componentDidMount() {
    this.refresh();
    this.onReturn();
  }

  override account_login_refresh() {
    this.refresh();
  }

  private press(coupon: CouponRow, state: number) {
    if (state === USE) {
      if (num(coupon.Id) > 0) NavigateHelper.pushTo('ProductList', { ruleId: num(coupon.Id) });
    } else if (!flags.isLogin) askLogin();
    else this.actions.run('receive', coupon);
  }

  private renderItem = ({ item, index }: { item: CouponRow; index: number }) => {
    const coupon = parseCouponModel(index, item);
    const { receiveStatus, showType, terminal } = coupon;
    return (
      <Coupons
        {...coupon}
        mode="custom"
        discountText={showType ? '满折' : '满减'}
        useTxt={parseTerminalName(terminal)}
        statusTxt={texts[receiveStatus]}
        hasBtn={receiveStatus !== ALL_TAKEN && !this.actions.isBusy(item)}
        showReceive={receiveStatus === 2 || receiveStatus === USE}
        style={styles.card}
        onClickButton={() => this.press(item, receiveStatus)}
      />
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <RefreshListView
          list={this.list}
          emptyText="暂无可领取的优惠券"
          keyExtractor={({ Id }, at) => String(Id ?? at)}
          renderItem={this.renderItem}
        />
        <FootBar>
          <Button
            type="primary"
            size="lg"
            title="我的优惠券"
            onPress={() => (flags.isLogin ? NavigateHelper.pushTo('Coupon') : askLogin())}
          />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({ card: { marginHorizontal: theme.cardGap, marginTop: theme.cardGap } });
