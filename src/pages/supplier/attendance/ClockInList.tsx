import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import type { Pages } from '@/core/navigation/pages';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Tag } from '@/kit/Tag';
import { lineBelow, theme } from '@/kit/theme';
import type { PunchRow } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';

type Params = Pages['ClockInList'];

const STATUS: Record<string, string> = { Late: '迟到', LeaveEarly: '早退', CardMissing: '缺卡', Miner: '旷工' };

/** The punches of one kind in a period, the user's own or everybody's. */
export default class ClockInList extends BasePage {
  private params = this.getNavigationParams<'ClockInList'>();
  private list = this.pagedList<PunchRow, Pick<Params, 'queryMonth' | 'isPersonal' | 'exceptionType'>>({
    query: {
      queryMonth: this.params.queryMonth ?? '',
      isPersonal: isOn(this.params.isPersonal),
      exceptionType: this.params.exceptionType as Params['exceptionType'],
    },
    load: (query, pageIndex, pageSize, done) =>
      SupplierWorkService.getClockInList({ ...query, pageIndex, pageSize }, done),
  });

  override state: FrameState = { pageTitle: this.params.pageTitle || '打卡明细' };

  private renderRow = ({ item }: { item: PunchRow }) => {
    const status = item.Status || item.STATUS || '';
    return (
      <View style={styles.row}>
        <Face path={item.Face} />
        <View style={styles.texts}>
          <Label text={item.Name} />
          <Label type="gray" size="sm" number text={item.CheckinDate} />
        </View>
        <Tag tone={STATUS[status] ? 'warning' : 'success'} text={STATUS[status] ?? '正常'} />
      </View>
    );
  };

  override _render() {
    return <RefreshListView list={this.list} shape="rows" emptyText="这段时间还没有记录" renderItem={this.renderRow} />;
  }
}

const styles = StyleSheet.create({
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  texts: { flex: 1, gap: 2 },
});
