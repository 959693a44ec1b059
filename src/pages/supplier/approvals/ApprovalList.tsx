import { BasePage } from '@/frame/BasePage';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { RequestList } from './RequestList';
import { sampleRecords } from './samples';

const tabList = ['待处理', '已处理', '抄送我'];

/** The requests of others: to decide on, decided, and copied to the user. */
export default class ApprovalList extends BasePage {
  override state = { pageTitle: '我的审批' };

  override _render() {
    return (
      <SegmentedView>
        {tabList.map((title) => (
          <SegmentedView.Sheet key={title} title={title}>
            <RequestList hasNames heads={['审批类型', '申请人', '提交日期']} records={sampleRecords} />
          </SegmentedView.Sheet>
        ))}
      </SegmentedView>
    );
  }
}
