import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { FuncSec } from '@/components/site/FuncSec';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { statusBarHeight } from '@/core/utils/device';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { HeadIcon, MessagesIcon } from '@/kit/bars/HeadIcon';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { PullFrame } from '@/kit/lists/PullFrame';
import { Head } from '@/kit/lists/parts';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { StoreProfileService } from '@/services/account/profile';
import { OrderService } from '@/services/orders/order';
import { IntegralService } from '@/services/payment/integral';
import { activityMenu, type Counts, orderMenu, wholesaleMenu } from './menus';

interface State extends FrameState {
  hasNew: boolean;
  /** The store may check in today. */
  allowCheckIn: boolean;
  showMySalesMan: boolean;
  refreshing: boolean;
  name: string;
  userName: string;
  functions: Record<string, number>;
  hasComments: boolean;
  counts?: Counts;
}

const names = () => ({ name: user.role.Name || '', userName: user.manager.UserName || '' });

/** What belongs to the account that is logged in; another one starts with this. */
const fresh = () => ({
  ...names(),
  hasNew: false,
  allowCheckIn: false,
  showMySalesMan: false,
  functions: wholesale.functionConfig,
  hasComments: wholesale.coreConfig.OpenComment,
  counts: undefined,
});

/** The store's own tab: its orders by state, its services and the activities. */
export default class StoreMain extends BasePage<State> {
  /** Another account has logged in since the last load. */
  private isStale = false;
  /** The services of the store could not be read: some of its entries are not there. */
  private isMissing = false;

  override state: State = { showTitleBar: false, statusBarStyle: 'light-content', refreshing: false, ...fresh() };

  override _componentDidMount() {
    this.onReturn(() => {
      if (this.isMissing) return this.initialize();
      // The wholesaler ships and cancels meanwhile.
      this.refresh();
      // Whichever way led to the points, the day has been counted there.
      if (this.state.allowCheckIn) this.testCheckIn();
    });
    this.onNewDay(() => flags.isLogin && this.testCheckIn());
    this.onWake(() => flags.isLogin && this.refresh());
    this.onShown('storemain', () => this.isStale && this.initialize());
    this.initialize();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'app_has_newmessage') this.setState({ hasNew: told.hasMessage });
    else if (command === 'refresh_order_count') this.refresh();
  }

  override account_login_refresh() {
    if (user.isStore()) this.isStale = true;
  }

  initialize = () => {
    if (!flags.isLogin) {
      this.setState({ refreshing: false });
      return this.loginOut();
    }
    this.setState(this.isStale ? fresh() : names());
    this.isStale = false;
    this.testCheckIn();
    StoreProfileService.getIsShowMySalesMan(
      'customercenter',
      this.latest('salesman', (ok, shown) => ok && this.setState({ showMySalesMan: shown })),
    );
    this.loadSettings();
    GlobalContext.refreshCartCount();
    GlobalContext.getHasNewMessage();
  };

  private testCheckIn = () =>
    IntegralService.getCheckInInfo(
      this.latest('checkin', (ok, info) =>
        this.setState({ allowCheckIn: ok && !info.isCheckin && info.checkinIntegralRule.length > 0 }),
      ),
    );

  private loadSettings() {
    const taken = this.latest('services', (functions: Record<string, number>, ok: boolean) => {
      this.isMissing = !ok;
      if (!ok) return this.setState({ refreshing: false });
      this.setState({ functions });
      this.withSettings(
        this.latest('services', ({ OpenComment }: CoreConfig) => {
          this.setState({ hasComments: OpenComment });
          this.refresh();
        }),
        true,
      );
    });
    const party = { fkFlag: user.proprietor, fkId: user.proprietorId };
    Setting.Wholesale.functionConfig(taken, { anew: true, party });
  }

  /** All counts come together; without one of the two answers the former ones stay. */
  override refresh() {
    const end = (counts = this.state.counts) => this.setState({ counts, refreshing: false });
    OrderService.getOrderCount(
      { fromFKFlag: 1, fromFKId: user.fkId },
      this.latest('counts', (ok, orders) => {
        if (!ok) return end();
        StoreProfileService.getIndexCount(
          this.latest('counts', (hasReturns, returns) =>
            end(hasReturns ? { ...orders, retreats: Number(returns?.RetreatWholesaleCount) || 0 } : undefined),
          ),
        );
      }),
    );
  }

  private pull = () => {
    this.setState({ refreshing: true });
    this.initialize();
  };

  private renderHeader() {
    const { name, userName, allowCheckIn, hasNew, showMySalesMan } = this.state;
    return (
      <View style={styles.header}>
        <View style={styles.icons}>
          {/* It comes late: at the left it moves none from under the finger. */}
          {allowCheckIn ? (
            <HeadIcon icon="icon_signin" name="签到" link={['Integral', { refresh: this.testCheckIn }]} />
          ) : null}
          <HeadIcon icon="icon_set" name="设置" link={['StoreSetting']} />
          <MessagesIcon hasNew={hasNew} />
        </View>
        <Label type="white" size="xxl" bold role="heading" numberOfLines={2} text={name} />
        <View style={styles.line}>
          <Label type="white" size="sm" style={pageStyles.flex1} text={userName} />
          {showMySalesMan ? (
            <Touch reach={8} style={styles.salesman} onPress={() => NavigateHelper.navigate('MySalesMan')}>
              <Icon icon="icon_salesman" size={16} color={theme.warningColor} />
              <Label type="warning" size="sm" text="我的业务员" />
            </Touch>
          ) : null}
        </View>
      </View>
    );
  }

  override _render() {
    const { functions, hasComments, counts, refreshing } = this.state;
    return (
      <View style={pageStyles.flex1}>
        {this.renderHeader()}
        <PullFrame onPull={this.pull}>
          <ScrollView
            style={pageStyles.flex1}
            contentContainerStyle={pageStyles.cards}
            refreshControl={<RefreshControl refreshing={false} onRefresh={this.pull} />}
          >
            <Head reloading={refreshing} />
            <UnderHead>
              <FuncSec
                title="我的订单"
                columns={5}
                moreText="全部订单"
                moreLink="OrderList"
                itemSource={orderMenu(counts, hasComments)}
              />
            </UnderHead>
            <FuncSec title="我的服务" itemSource={wholesaleMenu(functions, user.fkId)} />
            <FuncSec title="便捷服务" itemSource={activityMenu(functions)} />
          </ScrollView>
        </PullFrame>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    header: {
      padding: 20,
      paddingTop: 12 + statusBarHeight(),
      paddingBottom: 11,
      // Leaves no line between it and the strip below.
      marginBottom: -1,
      backgroundColor: theme.primaryColor,
    },
    icons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 22 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 28, marginTop: 4 },
    salesman: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      height: 28,
      paddingHorizontal: 12,
      borderRadius: 14,
      backgroundColor: theme.cardColor,
    },
  }),
);
