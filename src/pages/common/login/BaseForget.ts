import { createRef } from 'react';
import { allowCode, typed } from '@/components/account/fields';
import type { Done } from '@/core/answer';
import { dns } from '@/core/context/site';
import { sendOnce, writeAction } from '@/core/flow/write';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import type { AInput, AInputChange } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { type AccountRole, PasswordService } from '@/services/account/account';
import { type FormField, forms } from '@/services/orders/forms';

export interface ForgetState extends FrameState {
  /** 0 proves the mobile number, 1 takes the new password, 2 is done. */
  step: number;
  forms: Record<'Mobile' | 'ValidateCode' | 'Password' | 'RepPassword', FormField>;
}

/** What the password reset does; `Forget` draws it. */
export class BaseForget extends BasePage<ForgetState> {
  override state: ForgetState = {
    showTitleBar: false,
    statusBarStyle: 'dark-content',
    step: 0,
    forms: {
      Mobile: { value: '', validate: 'isnull|mobile', error: '请输入正确的手机号' },
      ValidateCode: { value: '' },
      Password: { value: '', validate: 'isnull|pwd', error: '密码只能是6~20位英文、数字或者下划线以及点' },
      RepPassword: { value: '', validate: 'isnull|pwd', error: '确认密码只能是6~20位英文、数字或者下划线以及点' },
    },
  };

  protected mobile = createRef<AInput>();
  protected code = createRef<AInput>();
  private role: AccountRole =
    this.getNavigationParams<{ role: AccountRole }>().role === 'supplier' ? 'supplier' : 'store';
  private sending = writeAction();
  private step = writeAction();
  /** Names the account in every later request. */
  private mobileToken = '';
  private checkedMobile: unknown;
  /** It has been checked, or is being. */
  private askedMobile: unknown;

  override _componentDidMount() {
    if (this.code.current) this.code.current.bindCallBack = this.bindSmsVerifyCode;
  }

  onInputChange = (change: AInputChange) => this.setState(({ forms }) => ({ forms: typed(forms, change) }));

  /** The same number is not checked anew: a press may wait for the answer, and an SMS code counts for the token in it. */
  bindValidateUserName = () => {
    if (this.state.forms.Mobile.value !== this.askedMobile) this.checkMobile();
  };

  private checkMobile(then?: () => void) {
    const { Mobile } = this.state.forms;
    allowCode(this.code.current, true);
    this.mobileToken = '';
    this.checkedMobile = undefined;
    this.askedMobile = undefined;
    if (!forms.validate(Mobile)) return;
    this.askedMobile = Mobile.value;
    PasswordService.validateUserName(
      this.role,
      { mobile: Mobile.value, proprietorId: dns.proprietorId, zoneId: dns.zoneId },
      this.latest('account', (ok, answer) => {
        allowCode(this.code.current, ok);
        if (ok) {
          this.mobileToken = text(answer?.ForgetToken);
          this.checkedMobile = Mobile.value;
          then?.();
        } else {
          this.askedMobile = undefined;
          Toast.message(answer);
          this.mobile.current?.onFocus();
        }
      }),
    );
  }

  /** Whether an account is known for the number; `again` follows once that has been asked. */
  private validateFirstStep(again: () => void): boolean {
    const { Mobile } = this.state.forms;
    // On phones a press leaves no field: the number may have been corrected since.
    if (Mobile.value && Mobile.value !== this.checkedMobile) this.checkMobile(again);
    else if (Mobile.value && this.mobileToken) return true;
    else Toast.message('请输入注册的手机号码');
    return false;
  }

  bindSmsVerifyCode = (start: () => void) => {
    if (!this.validateFirstStep(() => this.bindSmsVerifyCode(start))) return;
    const ask = (done: Done<unknown>) =>
      PasswordService.getSmsCode(this.role, { mobile: this.mobileToken, forgetType: 0 }, done);
    sendOnce(this.sending, ask, { again: true, over: (ok, _) => ok && start() });
  };

  onBindVerify = (next: number) => {
    if (!this.validateFirstStep(() => this.onBindVerify(next))) return;
    // The operation spells its field this way.
    const fields = { Mobile: this.mobileToken, ForgetType: 0, verfiyCode: this.state.forms.ValidateCode.value };
    const failure = '验证失败，请稍后再试';
    const verify = (done: Done<unknown>) => PasswordService.verify(this.role, fields, done);
    sendOnce(this.step, verify, { failure, again: true, over: (ok, _) => ok && this.goStep(next) });
  };

  onBindForget = (next: number) => {
    const { Password: fresh, RepPassword } = this.state.forms;
    if (!forms.validate(fresh) || !forms.validate(RepPassword) || !forms.compare(fresh, RepPassword)) return;
    const fields = { forgetToken: this.mobileToken, forgetType: 0, password: fresh.value };
    sendOnce(this.step, (done) => PasswordService.forget(this.role, fields, done), {
      // To whoever sees the page it says so itself.
      success: () => (this.isOnTop() ? '' : '密码重置成功'),
      failure: '密码重置失败，请稍后再试',
      again: true,
      over: (ok, _) => ok && this.goStep(next),
    });
  };

  goStep(step: number) {
    this.setState({ step });
  }
}
