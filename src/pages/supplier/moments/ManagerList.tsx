import { StaffChooser, staffChoice } from '@/components/office/StaffChooser';
import { isOn } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { SupplierWorkService } from '@/services/office/work';

/** Colleagues who are reminded to look at a share. */
export default class ManagerList extends BasePage {
  private params = this.getNavigationParams<'ManagerList'>();
  private chosen = staffChoice(this.params.selectedList);

  override state = { pageTitle: '员工列表' };

  protected override isUnsent() {
    return this.chosen.isChanged;
  }

  override _render() {
    const { isSelectAll, callback } = this.params;
    return (
      <StaffChooser
        chosen={this.chosen}
        redraw={this.redraw}
        hasAll={isOn(isSelectAll)}
        ask={SupplierWorkService.getManagerList}
        save={(chosen, isEverybody) => {
          callback?.({ selectedList: chosen, isSelectAll: isEverybody });
          this.goToBack();
        }}
      />
    );
  }
}
