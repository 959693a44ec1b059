import { StaffChooser, staffChoice } from '@/components/office/StaffChooser';
import { user } from '@/core/context/account';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SupplierWorkService } from '@/services/office/work';

/** Colleagues who are told of something: a report, the punches of a rule. */
export default class ApprovalManagerList extends BasePage {
  private params = this.getNavigationParams<'ApprovalManagerList'>();
  private chosen = staffChoice(this.params.selectedList);

  override state: FrameState = { pageTitle: this.params.pageTitle || '员工列表' };

  protected override isUnsent() {
    // Without a callback nobody is told of the choice: leaving loses nothing.
    return !!this.params.callback && this.chosen.isChanged;
  }

  override _render() {
    const { ruleId, isDisableMe, callback } = this.params;
    return (
      <StaffChooser
        chosen={this.chosen}
        redraw={this.redraw}
        without={isOff(isDisableMe) ? 0 : user.managerId}
        ask={(search, done) => SupplierWorkService.getApprovalManagerList({ ...search, ruleId }, done)}
        save={(chosen) => {
          callback?.(chosen);
          this.goToBack();
        }}
      />
    );
  }
}
