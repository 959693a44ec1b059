import { BasePage } from '@/frame/BasePage';
import { RequestList } from './RequestList';

/** Requests that are not submitted yet. */
export default class ApprovalDraft extends BasePage {
  override state = { pageTitle: '草稿' };

  override _render() {
    return <RequestList hasReset heads={['审批类型', '提交日期']} records={[]} />;
  }
}
