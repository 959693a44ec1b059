import { BasePage } from '@/frame/BasePage';
import { RequestList } from './RequestList';
import { sampleRecords } from './samples';

/** The requests that the user has submitted. */
export default class ApprovalMine extends BasePage {
  override state = { pageTitle: '已提交' };

  override _render() {
    return <RequestList hasReset heads={['审批类型', '提交日期']} records={sampleRecords} />;
  }
}
