import { createRef } from 'react';
import { allowCode, bound, codeField, mobileField, newPasswordField, typed } from '@/components/account/fields';
import { type Data, type Done, reasonOf } from '@/core/answer';
import { dns } from '@/core/context/site';
import { sendOnce, writeAction } from '@/core/flow/write';
import { text } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import type { AInputChange } from '@/kit/fields/AInput';
import { AInput } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { LoginService, RegistrationService, type WeChatRecord } from '@/services/account/account';
import { MessageService } from '@/services/account/messages';
import { type FormField, forms } from '@/services/orders/forms';
import { QuietLink } from './QuietLink';

interface Props {
  record: WeChatRecord;
  /** Gets what was bound; nothing when the user would rather not. */
  callBack: (values?: Data) => void;
}

interface State {
  forms: Record<'Mobile' | 'PicVerifyCode' | 'ValidateCode' | 'Password', FormField>;
  isExecuting: boolean;
}

/** Binds a store account to a WeChat user who has none yet. */
export class WeChatBindView extends Part<Props, State> {
  override state: State = {
    isExecuting: false,
    forms: {
      Mobile: { value: '', validate: 'isnull|mobile', error: '请输入正确的手机号' },
      PicVerifyCode: { value: '', validate: 'isnull', error: '请输入正确的图片校验码' },
      ValidateCode: { value: '', validate: 'isnull', error: '请输入正确的短信校验码' },
      Password: { value: '', validate: 'isnull|pwd', error: '密码只能是6~20位英文、数字或者下划线以及点' },
    },
  };

  private picture = createRef<AInput>();
  private code = createRef<AInput>();
  private password = createRef<AInput>();
  private sending = writeAction();
  private binding = writeAction((isExecuting) => this.setState({ isExecuting }));
  /** Stands for the checked number. */
  private mobileToken = '';
  private checkedMobile: unknown;
  /** It has been checked, or is being. */
  private askedMobile: unknown;

  override componentDidMount() {
    if (this.code.current) this.code.current.bindCallBack = this.bindSmsVerifyCode;
    if (!this.picture.current) return;
    this.picture.current.bindCallBack = (show) =>
      MessageService.getPicVerifyCode((ok, answer) => (ok ? show(answer) : Toast.message(answer)));
    this.picture.current.bindPicVerifyCode();
  }

  private change = (change: AInputChange) => this.setState(({ forms }) => ({ forms: typed(forms, change) }));

  /** The same number is not checked anew: a press may wait for the answer. */
  bindValidateUserName = () => {
    if (this.state.forms.Mobile.value !== this.askedMobile) this.checkMobile();
  };

  private checkMobile(then?: () => void) {
    const { Mobile } = this.state.forms;
    if (!Mobile.value) return;
    allowCode(this.code.current, true);
    this.mobileToken = '';
    this.checkedMobile = undefined;
    this.askedMobile = undefined;
    if (!forms.validate(Mobile)) return;
    this.askedMobile = Mobile.value;
    const fields = { mobile: Mobile.value, proprietorId: dns.proprietorId, zoneId: dns.zoneId, wxbind: 1 };
    RegistrationService.validateUserName(
      '',
      'store',
      fields,
      this.latest('code', (ok, token) => {
        this.mobileToken = ok ? text(token) : '';
        allowCode(this.code.current, Boolean(this.mobileToken));
        if (!ok) {
          this.askedMobile = undefined;
          return void Toast.message(reasonOf(token) || '校验手机号码失败');
        }
        this.checkedMobile = Mobile.value;
        then?.();
      }),
    );
  }

  bindSmsVerifyCode = (start: () => void) => {
    const { Mobile, PicVerifyCode } = this.state.forms;
    const verifyCode = PicVerifyCode.value;
    // On phones a press leaves no field: the number may have been corrected since.
    if (Mobile.value && Mobile.value !== this.checkedMobile) {
      return this.checkMobile(() => this.bindSmsVerifyCode(start));
    }
    if (!Mobile.value || !this.mobileToken) return void Toast.message('手机号未验证成功');
    if (!verifyCode) return void Toast.message('请先输入图片验证码');
    const ask = (done: Done<unknown>) =>
      MessageService.getSmsVerifyCode({ mobile: this.mobileToken, verifyCode }, 'account.store.validatecode.get', done);
    sendOnce(this.sending, ask, { again: true, over: (ok, _) => ok && start() });
  };

  bindRegister = () => {
    if (this.binding.busy || !forms.formValidate(this.state.forms)) return;
    sendOnce(this.binding, (done: Done<Data>) => LoginService.wxBind(this.state.forms, this.props.record, done), {
      success: '账号绑定成功',
      failure: '账号绑定失败，请联系客服处理',
      over: (ok, answer) => ok && this.props.callBack(answer),
    });
  };

  override render() {
    const { forms, isExecuting } = this.state;
    const field = (name: keyof State['forms']) => bound(forms, name, this.change);
    return (
      <>
        <AInput
          {...field('Mobile')}
          {...mobileField}
          placeholder="手机号码，绑定后作为登录账号"
          onBindBlur={this.bindValidateUserName}
          onSubmitPress={() => this.picture.current?.onFocus()}
        />
        <AInput
          {...field('PicVerifyCode')}
          ref={this.picture}
          type="authImg"
          placeholder="验证码"
          returnKeyType="next"
          onSubmitPress={() => this.code.current?.onFocus()}
        />
        <AInput
          {...field('ValidateCode')}
          {...codeField}
          ref={this.code}
          onSubmitPress={() => this.password.current?.onFocus()}
        />
        <AInput
          {...field('Password')}
          {...newPasswordField}
          ref={this.password}
          returnKeyLabel="绑定"
          onSubmitPress={this.bindRegister}
        />
        <Button
          type="primary"
          size="lg"
          title={isExecuting ? '正在提交.........' : '立即绑定'}
          onPress={this.bindRegister}
        />
        <QuietLink title="暂不绑定，返回登录" onPress={() => this.props.callBack()} />
      </>
    );
  }
}
