import { createRef } from 'react';
import { typed } from '@/components/account/fields';
import { mobileCheck } from '@/components/account/mobileCheck';
import { type Done, reading } from '@/core/answer';
import { dns } from '@/core/context/site';
import { sendOnce, writeAction } from '@/core/flow/write';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import type { AInput, AInputChange } from '@/kit/fields/AInput';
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
  /** Its token names the account in every later request. */
  private check = mobileCheck({
    code: this.code,
    form: () => this.state.forms,
    missing: '请输入注册的手机号码',
    ask: (done) => {
      const fields = { mobile: this.state.forms.Mobile.value, proprietorId: dns.proprietorId, zoneId: dns.zoneId };
      const told = this.latest<string>('account', (...answer) => {
        done(...answer);
        if (!answer[0]) this.mobile.current?.onFocus();
      });
      PasswordService.validateUserName(
        this.role,
        fields,
        reading(({ ForgetToken }) => text(ForgetToken), told),
      );
    },
  });

  override _componentDidMount() {
    if (this.code.current) this.code.current.bindCallBack = this.bindSmsVerifyCode;
  }

  onInputChange = (change: AInputChange) => this.setState(({ forms }) => ({ forms: typed(forms, change) }));

  bindValidateUserName = this.check.onBlur;

  bindSmsVerifyCode = (start: () => void) => {
    if (!this.check.isDone(() => this.bindSmsVerifyCode(start))) return;
    const ask = (done: Done<unknown>) =>
      PasswordService.getSmsCode(this.role, { mobile: this.check.token, forgetType: 0 }, done);
    sendOnce(this.sending, ask, { again: true, over: (ok, _) => ok && start() });
  };

  onBindVerify = (next: number) => {
    if (!this.check.isDone(() => this.onBindVerify(next))) return;
    // The operation spells its field this way.
    const fields = { Mobile: this.check.token, ForgetType: 0, verfiyCode: this.state.forms.ValidateCode.value };
    const failure = '验证失败，请稍后再试';
    const verify = (done: Done<unknown>) => PasswordService.verify(this.role, fields, done);
    sendOnce(this.step, verify, { failure, again: true, over: (ok, _) => ok && this.goStep(next) });
  };

  onBindForget = (next: number) => {
    const { Password: fresh, RepPassword } = this.state.forms;
    if (!forms.validate(fresh) || !forms.validate(RepPassword) || !forms.compare(fresh, RepPassword)) return;
    const fields = { forgetToken: this.check.token, forgetType: 0, password: fresh.value };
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
