import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageProps } from '@/frame/BasePage';
import { RulePartList } from './RulePartList';
import type { ClockInPositionListItem } from './routes';

/** The places of a rule. */
export default class ClockInPositionList extends RulePartList<ClockInPositionListItem> {
  protected override emptyText = '还没有打卡位置';

  constructor(props: PageProps) {
    super(props, '打卡位置');
  }

  protected override factsOf = ({ name, address, scopeValue = 0 }: ClockInPositionListItem): [string, string][] => [
    ['地点：', name],
    ['地址：', address],
    ['范围：', `${scopeValue}米`],
  ];

  protected override edit = (index?: number) =>
    NavigateHelper.navigate('ClockInPositionAdd', { list: this.state.list, index, callback: this.change });
}
