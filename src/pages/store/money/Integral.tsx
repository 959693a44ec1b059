import { StyleSheet, View } from 'react-native';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { isLost } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { UnderHead } from '@/kit/bars/UnderHead';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { type CheckInInfo, type IntegralRow, IntegralService } from '@/services/payment/integral';
import { CheckIn, showSign } from './CheckIn';
import { LedgerRow } from './LedgerRow';

interface State extends FrameState {
  /** Null until the server has told it. */
  integral: number | null;
  info: CheckInInfo | null;
}

/** The store's points; opening the page checks it in for the day. */
export default class Integral extends BasePage<State> {
  private list = this.pagedList<IntegralRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => IntegralService.getIntegralPage(pageIndex, pageSize, answer),
  });

  override state: State = { pageTitle: '我的积分', integral: null, info: null };

  override _componentDidMount() {
    this.onNewDay(this.initialize);
    this.initialize();
  }

  private initialize = () => {
    this.loadInfo((info) => this.checkIn(info));
    this.loadPoints();
  };

  /** A site that refuses to tell may count the day all the same. */
  private loadInfo(then: (info: CheckInInfo | null) => void) {
    IntegralService.getCheckInInfo(
      this.latest('info', (ok, answer) => {
        if (ok) this.setState({ info: answer }, () => then(answer));
        else if (answer && !isLost(answer)) then(null);
      }),
    );
  }

  private loadPoints = (done?: () => void) => {
    IntegralService.getIntegral(
      this.latest('points', (ok, answer) => ok && this.setState({ integral: num(answer?.Integral) })),
    );
    // Only whoever pulls the list down stands at its top.
    if (done) this.list.loadPage(true, true, done);
    else this.list.refresh();
  };

  private loadPage = (isReload: boolean, _: boolean, done: () => void) =>
    isReload ? this.loadPoints(done) : this.list.more(done);

  private checkIn(info: CheckInInfo | null) {
    IntegralService.checkIn((ok, answer) => {
      if (ok) {
        this.refreshNavigation();
        if (!this.alive) return;
        this.setState({ info: info && { ...info, ...answer } });
        this.loadPoints();
        if (info?.checkinIntegralEnable && this.isOnTop())
          showSign(answer.latestIntegral, () => this.alive && this.initialize());
      } else if (isLost(answer) && this.alive) {
        // It may have counted all the same.
        this.loadInfo((now) => now?.isCheckin && this.refreshNavigation());
        this.loadPoints();
      }
    });
  }

  private open({ OddNumber = '' }: IntegralRow) {
    // Sales documents are no orders of the mall.
    if (!OddNumber || OddNumber.startsWith('XSDD')) return undefined;
    return () => NavigateHelper.navigate('OrderDetail', { oddNumber: OddNumber, refresh: () => this.loadPoints() });
  }

  override _render() {
    const { integral, info } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead title="可用积分" text={integral ?? '-'} />
        <RefreshListView
          list={this.list}
          shape="rows"
          loadPage={this.loadPage}
          emptyText="暂无积分明细"
          renderHeader={
            info?.checkinIntegralEnable ? (
              <View style={styles.head}>
                <UnderHead>
                  <CheckIn info={info} />
                </UnderHead>
              </View>
            ) : null
          }
          renderItem={({ item }) => {
            const points = num(item.Integral);
            return (
              <LedgerRow
                title={item.Action}
                amount={points > 0 ? `+${points}` : String(points)}
                isGain={points > 0}
                text={item.Description}
                time={item.AddTime}
                onPress={this.open(item)}
              />
            );
          }}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({ head: { padding: theme.cardGap } });
