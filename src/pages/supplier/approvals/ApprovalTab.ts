import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '../../BasePage';

/** A tab of the approvals: the way back leads to the home, whichever tab is shown. */
export class ApprovalTab<S extends object = object> extends BasePage<S> {
  override goLeftBack(): void {
    NavigateHelper.navigate('SupplierHome');
  }
}
