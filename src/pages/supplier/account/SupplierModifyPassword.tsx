import { LoginPasswordForm } from '@/components/account/LoginPasswordForm';
import { BasePage, type FrameState } from '@/frame/BasePage';

export default class SupplierModifyPassword extends BasePage {
  override state: FrameState = { pageTitle: '修改密码' };

  override _render() {
    return <LoginPasswordForm role="supplier" />;
  }
}
