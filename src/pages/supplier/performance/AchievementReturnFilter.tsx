import { StyleSheet, View } from 'react-native';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { DayRows } from '@/kit/fields/DayRows';
import { Icon } from '@/kit/Icon';
import type { TableIcon } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { ClerkService } from '@/services/customers/clerk';
import type { PaymentKind } from '@/services/figures/clerkReports';
import { CustomerRow, FilterPage } from './FilterPage';
import { NO_RECEIPT_FILTER, RANGES } from './receiptFilter';
import type { AchievementReturnFilterValue } from './routes';

interface State extends FrameState {
  filter: AchievementReturnFilterValue;
  payWayList: PaymentKind[];
}

const ICONS: Record<string, TableIcon | undefined> = {
  alipay: 'pay_alipay',
  wechat: 'pay_wechat',
  credit: 'pay_credit',
  offline: 'pay_card',
  poscard: 'pay_card',
  remit: 'pay_remit',
  cash: 'pay_cash',
};

const CHANNELS: Record<number, string | undefined> = { 3: '(汇付)', 5: '(网商)' };

/** What the receipts are narrowed by. */
export default class AchievementReturnFilter extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { callback: _, ...given } = this.getNavigationParams<'AchievementReturnFilter'>();
    this.state = { pageTitle: '筛选', filter: { ...NO_RECEIPT_FILTER, ...given }, payWayList: [] };
  }

  override _componentDidMount() {
    ClerkService.getClerkPaymentList(this.latest('kinds', (ok, payWayList) => ok && this.setState({ payWayList })));
  }

  private set = (part: Partial<AchievementReturnFilterValue>) =>
    this.setState(({ filter }) => ({ filter: { ...filter, ...part } }));

  private confirmSearch = () => {
    if (!this.isOnTop()) return;
    this.onNavigationCallBack(this.state.filter);
    this.goToBack();
  };

  private renderKind = ({ Id, Name, Icon: code = '', ChannelId = 0 }: PaymentKind) => {
    const checked = Id === this.state.filter.paymentId;
    return (
      <ChoseItem
        key={Id}
        checked={checked}
        onPress={() => this.set({ paymentId: checked ? 0 : Id })}
        text={
          <View style={pageStyles.pair}>
            <Icon icon={ICONS[code] ?? 'pay_prestore'} size={20} />
            <Label type={checked ? 'accent' : 'default'} bold={checked} text={Name + (CHANNELS[ChannelId] ?? '')} />
          </View>
        }
      />
    );
  };

  override _render() {
    const { filter, payWayList } = this.state;
    // Days that are given count alone.
    const hasDays = !!(filter.beginTime || filter.endTime);
    return (
      <FilterPage onReset={() => this.set(NO_RECEIPT_FILTER)} onConfirm={this.confirmSearch}>
        <Card title="收款方式">
          <View style={styles.chips}>{payWayList.map(this.renderKind)}</View>
        </Card>
        <Card>
          <CustomerRow title="收款客户" filter={filter} set={this.set} />
        </Card>
        <Card title="交易时间">
          <View style={styles.chips}>
            {RANGES.map(({ dateType, name }) => (
              <ChoseItem
                key={dateType}
                text={name}
                checked={!hasDays && dateType === filter.dateType}
                onPress={() => this.set({ dateType, beginTime: '', endTime: '' })}
              />
            ))}
          </View>
          <DayRows filter={filter} set={this.set} />
        </Card>
      </FilterPage>
    );
  }
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: theme.cardPadding - 4, paddingBottom: 8 },
});
