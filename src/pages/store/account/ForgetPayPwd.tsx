import { createRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { allowCode, codeField, mobileField, newPasswordField, unkept } from '@/components/account/fields';
import { StepRow } from '@/components/account/StepRow';
import type { Done } from '@/core/answer';
import { sendOnce } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { AInput } from '@/kit/fields/AInput';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { hideLayers } from '@/kit/overlays/layers';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { PasswordService } from '@/services/account/account';
import { MessageService } from '@/services/account/messages';
import { StoreProfileService } from '@/services/account/profile';
import { forms } from '@/services/orders/forms';

interface Props {
  /** False where another page shows this one within itself. */
  showTitleBar?: boolean | number;
  /** Closes the page there. */
  callback?: () => void;
}

interface State extends FrameState {
  /** 0 proves the reserved mobile, 1 takes the new password, 2 is done. */
  step: number;
  reserved: { Mobile?: string; EllipsisMobile?: string };
  code: string;
  password: string;
  again: string;
}

const STEPS = ['验证手机', '重置密码', '重置成功'];
const RULE = '密码只能是6~20位英文、数字或者下划线以及点';

/** Sets a new payment password for who holds the store's reserved mobile. */
export default class ForgetPayPwd extends BasePage<State, Props> {
  private code = createRef<AInput>();
  private again = createRef<AInput>();
  private sending = this.writeAction();
  private writing = this.writeAction();

  constructor(props: PageProps & Props) {
    super(props);
    const showTitleBar = props.showTitleBar === undefined || isOn(props.showTitleBar);
    this.state = {
      pageTitle: '忘记支付密码',
      showTitleBar,
      worker: !showTitleBar,
      step: 0,
      reserved: {},
      code: '',
      password: '',
      again: '',
    };
  }

  override _componentDidMount() {
    allowCode(this.code.current, true);
    if (this.code.current) this.code.current.bindCallBack = this.sendCode;
    this.loadMobile((mobile) => !mobile && this.askForMobile());
  }

  override refresh() {
    this.loadMobile();
  }

  private loadMobile(done?: (mobile: string) => void) {
    StoreProfileService.getInitiatorMobile(
      this.latest('mobile', (ok, answer) => {
        if (!ok) return void Toast.message(answer);
        this.setState({ reserved: answer ?? {} });
        done?.(answer?.Mobile ?? '');
      }),
    );
  }

  private askForMobile() {
    const press = () => {
      // In the cashier it stands in a sheet over another sheet.
      hideLayers();
      NavigateHelper.navigate('StoreAccountEdit', { refresh: this.refresh });
    };
    ask({
      title: '提示',
      text: '您还没有设置预留手机号码，需要去账号设置中设置手机号码？',
      buttons: [{ text: '确定', main: true, press }, { text: '取消' }],
    });
  }

  private mobile(): string {
    const { Mobile = '' } = this.state.reserved;
    if (!Mobile) {
      Toast.message('手机号未验证成功');
      // Its reply may have got lost: the next press finds it.
      this.refresh();
    }
    return Mobile;
  }

  private sendCode = (start: () => void) => {
    const mobile = this.mobile();
    if (!mobile) return;
    const ask = (done: Done<unknown>) =>
      MessageService.getSmsVerifyCode({ mobile }, 'account.store.validatecode.get', done, false);
    sendOnce(this.sending, ask, { again: true, over: (ok, _) => ok && start() });
  };

  private verify = () => {
    const mobile = this.mobile();
    if (!mobile) return;
    const check = (done: Done<unknown>) =>
      MessageService.validateSms('account.store.validatecode.validate', mobile, this.state.code, done);
    const failure = '验证失败，请稍后再试';
    sendOnce(this.writing, check, { failure, again: true, over: (ok, _) => ok && this.setState({ step: 1 }) });
  };

  private reset = () => {
    const { password, again } = this.state;
    const first = { value: password, validate: 'isnull|pwd', error: RULE };
    const second = { value: again, validate: 'isnull|pwd', error: `确认${RULE}` };
    if (!forms.validate(first) || !forms.validate(second) || !forms.compare(first, second)) return;
    sendOnce(this.writing, (done) => PasswordService.findPayPassword('store', password, done), {
      // To whoever sees the page it says so itself.
      success: () => (this.isOnTop() ? '' : '密码重置成功'),
      failure: '密码重置失败，请稍后再试',
      again: true,
      over: (ok, _) => ok && this.setState({ step: 2 }),
    });
  };

  private leave = () => {
    if (this.props.callback) this.props.callback();
    else this.goToBack();
  };

  private next(press: () => void) {
    return <Button type="primary" size="lg" title="下一步" disabled={this.writing.busy} onPress={press} />;
  }

  private renderMobile() {
    const { reserved, code } = this.state;
    return (
      <>
        <AInput {...mobileField} editable={false} placeholder="预留手机号码：" value={reserved.EllipsisMobile ?? ''} />
        <AInput
          {...codeField}
          ref={this.code}
          value={code}
          placeholder="请输入手机验证码"
          returnKeyType="done"
          returnKeyLabel="验证"
          onBindInputChange={({ value }) => this.setState({ code: value })}
          onSubmitPress={this.verify}
        />
        {this.next(this.verify)}
      </>
    );
  }

  private renderPassword() {
    const { password, again } = this.state;
    return (
      <>
        <AInput
          {...newPasswordField}
          autoComplete={unkept}
          key="new"
          value={password}
          placeholder="请输入新密码"
          returnKeyType="next"
          onBindInputChange={({ value }) => this.setState({ password: value })}
          onSubmitPress={() => this.again.current?.onFocus()}
        />
        <AInput
          {...newPasswordField}
          autoComplete={unkept}
          key="again"
          ref={this.again}
          value={again}
          placeholder="确认新密码"
          returnKeyLabel="确定"
          onBindInputChange={({ value }) => this.setState({ again: value })}
          onSubmitPress={this.reset}
        />
        {this.next(this.reset)}
      </>
    );
  }

  private renderDone() {
    return (
      <View style={styles.done}>
        <Icon icon="icon_success" size={72} color={theme.primaryColor} />
        <View style={styles.row}>
          <Label text="密码重置成功，" />
          <Button type="link" title="返回" onPress={this.leave} />
        </View>
      </View>
    );
  }

  override _render() {
    const { step } = this.state;
    return (
      <ScrollView contentContainerStyle={styles.body} keyboardShouldPersistTaps="handled">
        <View style={styles.steps}>
          <StepRow titles={STEPS} step={step} />
        </View>
        {step === 0 ? this.renderMobile() : step === 1 ? this.renderPassword() : this.renderDone()}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  body: { padding: 16 },
  steps: { marginTop: 8, marginBottom: 24 },
  done: { alignItems: 'center', gap: 16, marginTop: 16 },
  row: { flexDirection: 'row', alignItems: 'center' },
});
