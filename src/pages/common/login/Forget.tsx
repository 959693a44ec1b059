import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { bound, codeField, mobileField, newPasswordField } from '@/components/account/fields';
import { StepRow } from '@/components/account/StepRow';
import { NavigateHelper } from '@/core/navigation/navigate';
import { statusBarHeight } from '@/core/utils/device';
import { Button } from '@/kit/Button';
import { AInput } from '@/kit/fields/AInput';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { BaseForget, type ForgetState } from './BaseForget';
import { LoginBackground } from './LoginBackground';
import { QuietLink } from './QuietLink';

const STEPS = ['验证手机', '重置密码', '重置成功'];
const toLogin = () => NavigateHelper.goBack();

/** Sets a new password for who proves the account's mobile number. */
export default class Forget extends BaseForget {
  private repeated = createRef<AInput>();

  private field = (name: keyof ForgetState['forms']) => bound(this.state.forms, name, this.onInputChange);

  private renderMobile() {
    return (
      <>
        <AInput
          {...this.field('Mobile')}
          {...mobileField}
          ref={this.mobile}
          placeholder="请输入手机号码"
          onBindBlur={this.bindValidateUserName}
          onSubmitPress={() => this.code.current?.onFocus()}
        />
        <AInput
          {...this.field('ValidateCode')}
          {...codeField}
          ref={this.code}
          placeholder="请输入手机验证码"
          returnKeyType="done"
          returnKeyLabel="验证"
          onSubmitPress={() => this.onBindVerify(1)}
        />
        <Button type="primary" size="lg" title="验证" style={styles.button} onPress={() => this.onBindVerify(1)} />
        <QuietLink title="我要登录" onPress={toLogin} />
      </>
    );
  }

  private renderPassword() {
    return (
      <>
        <AInput
          {...this.field('Password')}
          {...newPasswordField}
          key="new"
          placeholder="请输入新密码"
          returnKeyType="next"
          onSubmitPress={() => this.repeated.current?.onFocus()}
        />
        <AInput
          {...this.field('RepPassword')}
          {...newPasswordField}
          key="again"
          ref={this.repeated}
          placeholder="确认新密码"
          onSubmitPress={() => this.onBindForget(2)}
        />
        <Button type="primary" size="lg" title="提交" style={styles.button} onPress={() => this.onBindForget(2)} />
      </>
    );
  }

  private renderDone() {
    return (
      <View style={styles.done}>
        <Icon icon="icon_success" size={72} color={theme.primaryColor} />
        <View style={styles.doneRow}>
          <Label type="gray" text="密码重置成功，" />
          <Button type="link" title="去登录" onPress={toLogin} />
        </View>
      </View>
    );
  }

  override _render() {
    const { step } = this.state;
    return (
      <LoginBackground bgstyle={styles.page}>
        <View style={styles.progress}>
          <StepRow titles={STEPS} step={step} />
        </View>
        {step === 0 ? this.renderMobile() : step === 1 ? this.renderPassword() : this.renderDone()}
      </LoginBackground>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { justifyContent: 'flex-start', paddingTop: statusBarHeight() },
    progress: { marginTop: 56, marginBottom: 40 },
    button: { minHeight: 46, marginTop: 8, marginBottom: 8 },
    done: { alignItems: 'center', gap: 20, marginTop: 40 },
    doneRow: { flexDirection: 'row', alignItems: 'center' },
  }),
);
