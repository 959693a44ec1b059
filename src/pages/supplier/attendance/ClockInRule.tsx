import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { weekdays } from '@/models/office/rules';
import type { RuleRow } from '@/services/office/punchRules';
import { SupplierWorkService } from '@/services/office/work';

const Line = ({ name, value }: { name: string; value: string }) => (
  <View style={styles.line}>
    <Label type="gray" size="sm" style={styles.name} text={name} />
    <Label size="sm" number style={pageStyles.flex1} text={value} />
  </View>
);

/** The rules by which staff punch. */
export default class ClockInRule extends BasePage {
  private list = this.pagedList<RuleRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, done) => SupplierWorkService.getClockInRuleList({ pageIndex, pageSize }, done),
  });

  override state = { pageTitle: '打卡规则' };

  private edit = (ruleId: number) =>
    NavigateHelper.navigate('ClockInRuleAdd', { ruleId, refresh: () => this.refresh() });

  private renderRow = ({ item }: { item: RuleRow }) => {
    const { Id, groupname, Reporter = [], DateDiffer = [], Location = [] } = item;
    const times = DateDiffer.map(({ Day, WorkTime, OffWorkTime }) => `${weekdays(Day)}，${WorkTime} - ${OffWorkTime}`);
    return (
      <Card style={styles.card}>
        <Touch style={styles.rule} onPress={() => this.edit(Id)}>
          <Label size="lg" bold text={groupname} />
          <Line name="协助管理" value={Reporter.map((one) => one.UserName).join(',')} />
          <Line name="时间" value={times.join('\n')} />
          <Line name="位置" value={Location.map((one) => one.LocationTitle).join(',')} />
        </Touch>
      </Card>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <RefreshListView
          list={this.list}
          emptyText="还没有打卡规则"
          renderItem={this.renderRow}
          style={pageStyles.flex1}
        />
        <FootBar>
          <Button type="primary" size="lg" title="＋添加打卡规则" onPress={() => this.edit(0)} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  card: { marginTop: theme.cardGap, marginHorizontal: theme.cardGap },
  rule: { gap: 6, padding: theme.cardPadding },
  line: { flexDirection: 'row' },
  name: { width: 70 },
});
