import { ScrollView } from 'react-native';
import { ClockInCalendar } from '@/components/office/ClockInCalendar';
import { ClockInStatisticBlock } from '@/components/office/ClockInStatisticBlock';
import { getCurrentDate } from '@/core/utils/dates';
import type { PageProps } from '@/frame/BasePage';
import { PeriodPage } from './PeriodPage';
import { sectionStyles } from './sectionStyles';

/** How everybody kept the hours of a day or a month. */
export default class ClockInStatistic extends PeriodPage<{ round: number }> {
  protected override identity = 'statistic';

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '团队统计', dateTime: getCurrentDate(), round: 0 };
  }

  /** The block loads by itself. */
  override _componentDidMount() {}

  protected override show = (dateTime: string) => this.setState({ dateTime });

  override refresh() {
    this.setState(({ round }) => ({ dateTime: getCurrentDate(), round: round + 1 }));
  }

  override _render() {
    const { dateTime, round } = this.state;
    return (
      <ScrollView contentContainerStyle={sectionStyles.page}>
        <ClockInCalendar
          date={dateTime}
          dateChange={this.show}
          clickReport={this.isReport ? undefined : this.onClickReport}
        />
        <ClockInStatisticBlock type={this.isReport ? 'month' : 'day'} dateTime={dateTime} round={round} />
      </ScrollView>
    );
  }
}
