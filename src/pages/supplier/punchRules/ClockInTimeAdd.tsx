import { ScrollView, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { pickDate } from '@/kit/fields/DateSelect';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { namesOf, type RuleSlot, slotText } from '@/models/office/rules';

/** The hours of some weekdays. */
export default class ClockInTimeAdd extends BasePage<RuleSlot> {
  private params = this.getNavigationParams<'ClockInTimeAdd'>();
  private list = this.params.list ?? [];
  private index = this.params.index ?? -1;

  private former: string;

  constructor(props: PageProps) {
    super(props);
    const { workDays = [], beginTime = '09:00', endTime = '17:00' } = this.list[this.index] ?? {};
    this.state = { pageTitle: '添加打卡时间', workDays, beginTime, endTime };
    this.former = slotText(this.state);
  }

  protected override isUnsent() {
    return slotText(this.state) !== this.former;
  }

  private chooseWeekDay = () =>
    NavigateHelper.navigate('ClockInTimeDate', {
      selectedDays: this.state.workDays,
      disabledDays: this.list.flatMap((one, at) => (at === this.index ? [] : one.workDays)),
      callback: (workDays) => this.setState({ workDays }),
    });

  private onSave = () => {
    const { workDays, beginTime, endTime } = this.state;
    if (!workDays.length) return void Toast.message('请设置工作日！');
    if (!beginTime) return void Toast.message('请设置上班时间！');
    if (!endTime) return void Toast.message('请设置下班时间！');
    const hours = { workDays, beginTime, endTime };
    const known = this.list[this.index];
    this.params.callback?.(
      known ? this.list.map((one) => (one === known ? { ...one, ...hours } : one)) : [...this.list, hours],
    );
    this.goToBack();
  };

  override _render() {
    const { workDays, beginTime, endTime } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <Card>
            <ListRow
              required
              title="工作日"
              placeholder="选择工作日"
              bottomSeparator="none"
              detail={namesOf(workDays)}
              onPress={this.chooseWeekDay}
            />
          </Card>
          <Card title="上下班时段">
            <ListRow
              title="上班"
              placeholder="选择上班时间"
              detail={beginTime}
              onPress={() => pickDate('time', beginTime, (time) => this.setState({ beginTime: time }))}
            />
            <ListRow
              title="下班"
              placeholder="选择下班时间"
              bottomSeparator="none"
              detail={endTime}
              onPress={() => pickDate('time', endTime, (time) => this.setState({ endTime: time }))}
            />
          </Card>
        </ScrollView>
        <FootBar>
          <Button type="primary" size="lg" title="确定" onPress={this.onSave} />
        </FootBar>
      </View>
    );
  }
}
