import { BasePage, type FrameState } from '@/frame/BasePage';
import { WorkMomentFeed } from './WorkMomentFeed';

/** The moments of one colleague, or those that mention the user. */
export default class WorkMomentList extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '工作圈' };

  override _render() {
    const { managerId, mentionMeHistory } = this.getNavigationParams<'WorkMomentList'>();
    return <WorkMomentFeed managerId={managerId} mentionMeHistory={mentionMeHistory} />;
  }
}
