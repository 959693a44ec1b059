import { FlatList, StyleSheet, View } from 'react-native';
import type { Pages } from '@/core/navigation/pages';
import { num } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { type CouponRow, CouponService } from '@/services/marketing/coupon';

interface State extends FrameState {
  couponsList: CouponRow[];
  chosen: ReadonlySet<number>;
}

/** Chooses coupons of the site for the page that opened this one. */
export default class SupplierCouponList extends BasePage<State> {
  private params = this.getNavigationParams<Pages['SupplierCouponList']>();
  protected override shape = 'rows' as const;

  constructor(props: PageProps) {
    super(props);
    const chosen = new Set((this.params.couponIds ?? []).map(Number));
    this.state = { pageTitle: '优惠券列表', couponsList: [], chosen };
  }

  override _componentDidMount() {
    this.refresh();
  }

  override refresh = () =>
    this.load(CouponService.GetSupplierCouponList, (rows) =>
      this.setState({ couponsList: rows.filter(({ GrantType }) => num(GrantType) === 1) }),
    );

  private toggle = (id: number) =>
    this.setState(({ chosen }) => {
      const next = new Set(chosen);
      if (!next.delete(id)) next.add(id);
      return { chosen: next };
    });

  private save = () => {
    const { couponsList, chosen } = this.state;
    const maxCount = num(this.params.maxCount);
    const ids = couponsList.map(({ Id }) => num(Id)).filter((id) => chosen.has(id));
    if (maxCount > 0 && ids.length > maxCount) return void Toast.message(`最多可选择${maxCount}张优惠券`);
    if (!this.isOnTop()) return;
    this.params.onCallBack?.(ids);
    this.goToBack();
  };

  override _render() {
    const { couponsList, chosen } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <FlatList
          data={couponsList}
          extraData={chosen}
          style={pageStyles.flex1}
          contentContainerStyle={styles.list}
          keyExtractor={({ Id }) => String(Id)}
          refreshing={false}
          onRefresh={this.refresh}
          ListEmptyComponent={<Placeholder text="暂无优惠券" />}
          renderItem={({ item }) => {
            const id = num(item.Id);
            return (
              <ChosenFrame chosen={chosen.has(id)} style={styles.card}>
                <Touch role="checkbox" aria-checked={chosen.has(id)} onPress={() => this.toggle(id)} style={styles.row}>
                  <Label wrap text={item.Name} />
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

const styles = sheetOnUse(() =>
  StyleSheet.create({
    list: { flexGrow: 1, padding: theme.cardGap, gap: theme.cardGap },
    card: { backgroundColor: theme.cardColor },
    row: { minHeight: theme.rowHeight, justifyContent: 'center', padding: theme.cardPadding },
  }),
);
