import { FlatList, StyleSheet, View } from 'react-native';
import { choice } from '@/core/flow/choice';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type CouponRow, CouponService } from '@/services/marketing/coupon';

interface State extends FrameState {
  couponsList: CouponRow[];
}

/** Chooses coupons of the site for the page that opened this one. */
export default class SupplierCouponList extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierCouponList'>();
  private chosen = choice<CouponRow>(this.params.couponIds ?? [], ({ Id }) => num(Id));
  protected override shape = 'rows' as const;

  override state: State = { pageTitle: '优惠券列表', couponsList: [] };

  override refresh() {
    this.load(CouponService.getSupplierCouponList, (rows) =>
      this.setState({ couponsList: rows.filter(({ GrantType }) => num(GrantType) === 1) }),
    );
  }

  private toggle(coupon: CouponRow) {
    this.chosen.toggle(coupon);
    this.redraw();
  }

  private save = () => {
    const maxCount = num(this.params.maxCount);
    // The list is whole: what it lacks is no longer given away.
    const ids = this.state.couponsList.filter(this.chosen.has).map(({ Id }) => num(Id));
    if (maxCount > 0 && ids.length > maxCount) return void Toast.message(`最多可选择${maxCount}张优惠券`);
    if (!this.isOnTop()) return;
    this.params.onCallBack?.(ids);
    this.goToBack();
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <FlatList
          data={this.state.couponsList}
          extraData={this.chosen.ids}
          style={pageStyles.flex1}
          contentContainerStyle={styles.list}
          keyExtractor={({ Id }) => String(Id)}
          refreshing={false}
          onRefresh={this.refresh}
          ListEmptyComponent={<Placeholder text="暂无优惠券" />}
          renderItem={({ item }) => {
            const isChosen = this.chosen.has(item);
            return (
              <ChosenFrame chosen={isChosen} style={styles.card}>
                <Touch role="checkbox" aria-checked={isChosen} onPress={() => this.toggle(item)} style={styles.row}>
                  <Label text={item.Name} />
                </Touch>
              </ChosenFrame>
            );
          }}
        />
        <FootBar>
          <Button type="primary" size="lg" title="保存" onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap },
  card: { backgroundColor: theme.cardColor },
  row: { minHeight: theme.rowHeight, justifyContent: 'center', padding: theme.cardPadding },
});
