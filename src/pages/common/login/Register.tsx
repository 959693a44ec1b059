import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { bound, codeField, mobileField, newPasswordField } from '@/components/account/fields';
import { flags } from '@/core/context/flags';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Button } from '@/kit/Button';
import { AInput } from '@/kit/fields/AInput';
import { Logo } from '@/kit/Logo';
import { AgreeRow } from './AgreeRow';
import { BaseRegister, type RegisterState } from './BaseRegister';
import { LoginBackground } from './LoginBackground';
import { QuietLink } from './QuietLink';

/** Opens a new account; its mobile number becomes the login. */
export default class Register extends BaseRegister {
  private company = createRef<AInput>();
  private mobile = createRef<AInput>();
  private password = createRef<AInput>();

  private submitTitle(): string {
    if (this.state.isExecuting) return '正在注册.........';
    if (this.state.role === 'supplier') return '注册批发商';
    return flags.hiddenManager ? '注册开通' : '注册订货商';
  }

  override _render() {
    const { role, forms, supplier, userName } = this.state;
    const field = (name: keyof RegisterState['forms']) => bound(forms, name, this.onInputChange);
    return (
      <LoginBackground bgstyle={styles.page}>
        <View style={styles.logo}>
          <Logo size={56} />
        </View>
        {!this.locRegister && forms.VirtualDir.validate ? (
          <AInput
            {...field('VirtualDir')}
            type="invite"
            placeholder="批发商为您提供的邀请码"
            returnKeyType="next"
            onBindBlur={this.onBindBlur}
            onSubmitPress={() => this.company.current?.onFocus()}
          />
        ) : null}
        {this.locRegister ? (
          <AInput type="invite" value={supplier.Name} placeholder="正在定位附近经销商" editable={false} />
        ) : null}
        {Number(userName.Status) === 1 || role === 'supplier' ? (
          <AInput
            {...field('Name')}
            ref={this.company}
            type="company"
            placeholder={userName.Placeholder || '您的企业名称'}
            autoComplete="organization"
            returnKeyType="next"
            onSubmitPress={() => this.mobile.current?.onFocus()}
          />
        ) : null}
        <AInput
          {...field('Mobile')}
          {...mobileField}
          ref={this.mobile}
          placeholder="手机号码，注册后作为登录账号"
          onBindBlur={this.bindValidateUserName}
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
          returnKeyLabel="注册"
          onSubmitPress={this.bindRegister}
        />
        <View style={styles.agreement}>
          <AgreeRow
            title="已阅读并同意以下协议："
            checked={forms.IsAgree.value === true}
            onChange={this.onPressAgree}
          />
        </View>
        <Button type="primary" size="lg" title={this.submitTitle()} style={styles.button} onPress={this.bindRegister} />
        <QuietLink title="已有账号，直接登录" onPress={() => NavigateHelper.goBack()} />
      </LoginBackground>
    );
  }
}

const styles = StyleSheet.create({
  page: { justifyContent: 'flex-start' },
  logo: { alignItems: 'center', marginBottom: 32 },
  agreement: { marginBottom: 18 },
  button: { minHeight: 46, marginBottom: 8 },
});
