import { StaffChooser } from '@/components/office/StaffChooser';
import { isOn } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { SupplierWorkService } from '@/services/office/work';

/** Colleagues who are reminded to look at a share. */
export default class ManagerList extends BasePage {
  private params = this.getNavigationParams<'ManagerList'>();

  override state = { pageTitle: '员工列表' };

  override _render() {
    const { selectedList, isSelectAll, callback } = this.params;
    return (
      <StaffChooser
        before={selectedList}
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
