import { StaffChooser, staffChoice } from '@/components/office/StaffChooser';
import { BasePage } from '@/frame/BasePage';
import { SupplierWorkService } from '@/services/office/work';

/** Who punches by a rule. */
export default class ClockInUserList extends BasePage {
  private params = this.getNavigationParams<'ClockInUserList'>();
  private chosen = staffChoice(this.params.selectedList);

  override state = { pageTitle: '打卡人员列表' };

  protected override isUnsent() {
    return this.chosen.isChanged;
  }

  override _render() {
    const { ruleId, callback } = this.params;
    return (
      <StaffChooser
        chosen={this.chosen}
        redraw={this.redraw}
        ask={(search, done) => SupplierWorkService.getApprovalUserList({ ...search, ruleId }, done)}
        save={(chosen) => {
          callback?.(chosen);
          this.goToBack();
        }}
      />
    );
  }
}
