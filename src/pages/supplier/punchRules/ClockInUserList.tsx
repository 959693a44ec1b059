import { StaffChooser } from '@/components/office/StaffChooser';
import { BasePage } from '@/frame/BasePage';
import { SupplierWorkService } from '@/services/office/work';

/** Who punches by a rule. */
export default class ClockInUserList extends BasePage {
  private params = this.getNavigationParams<'ClockInUserList'>();

  override state = { pageTitle: '打卡人员列表' };

  override _render() {
    const { ruleId, selectedList, callback } = this.params;
    return (
      <StaffChooser
        before={selectedList}
        ask={(search, done) => SupplierWorkService.getApprovalUserList({ ...search, ruleId }, done)}
        save={(chosen) => {
          callback?.(chosen);
          this.goToBack();
        }}
      />
    );
  }
}
