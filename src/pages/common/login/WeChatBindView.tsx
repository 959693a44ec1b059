import { createRef } from 'react';
import { bound, codeField, mobileField, newPasswordField, typed } from '@/components/account/fields';
import { mobileCheck } from '@/components/account/mobileCheck';
import type { Data, Done } from '@/core/answer';
import { dns } from '@/core/context/site';
import { sendOnce, writeAction } from '@/core/flow/write';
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
  private check = mobileCheck({
    code: this.code,
    form: () => this.state.forms,
    ask: (done) => {
      const { value: mobile } = this.state.forms.Mobile;
      const fields = { mobile, proprietorId: dns.proprietorId, zoneId: dns.zoneId, wxbind: 1 };
      RegistrationService.validateUserName('', 'store', fields, this.latest('code', done));
    },
  });

  override componentDidMount() {
    if (this.code.current) this.code.current.bindCallBack = this.bindSmsVerifyCode;
    if (!this.picture.current) return;
    this.picture.current.bindCallBack = (show) =>
      MessageService.getPicVerifyCode((ok, answer) => (ok ? show(answer) : Toast.message(answer)));
    this.picture.current.bindPicVerifyCode();
  }

  private change = (change: AInputChange) => this.setState(({ forms }) => ({ forms: typed(forms, change) }));

  bindSmsVerifyCode = (start: () => void) => {
    const verifyCode = this.state.forms.PicVerifyCode.value;
    if (!this.check.isDone(() => this.bindSmsVerifyCode(start))) return;
    if (!verifyCode) return void Toast.message('请先输入图片验证码');
    const ask = (done: Done<unknown>) =>
      MessageService.getSmsVerifyCode({ mobile: this.check.token, verifyCode }, 'account.store.validatecode.get', done);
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
          onBindBlur={() => forms.Mobile.value && this.check.onBlur()}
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
