import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageProps } from '@/frame/BasePage';
import { namesOf, type RuleSlot } from '@/models/office/rules';
import { RulePartList } from './RulePartList';

/** The hours of a rule. */
export default class ClockInTimeList extends RulePartList<RuleSlot> {
  protected override emptyText = '还没有打卡时间';

  constructor(props: PageProps) {
    super(props, '打卡时间');
  }

  protected override factsOf = ({ workDays, beginTime, endTime }: RuleSlot): [string, string][] => [
    ['工作日', namesOf(workDays)],
    ['时段', `${beginTime} - ${endTime}`],
  ];

  protected override edit = (index?: number) =>
    NavigateHelper.navigate('ClockInTimeAdd', { list: this.state.list, index, callback: this.change });
}
