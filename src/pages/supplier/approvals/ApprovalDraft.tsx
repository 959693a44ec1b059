import { ApprovalTab } from './ApprovalTab';
import { RequestList } from './RequestList';

/** Requests that are not submitted yet. */
export default class ApprovalDraft extends ApprovalTab {
  override state = { pageTitle: '草稿' };

  override _render() {
    return <RequestList hasReset heads={['审批类型', '提交日期']} records={[]} />;
  }
}
