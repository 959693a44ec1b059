import { createRef, type ReactElement } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { flags } from '@/core/context/flags';
import { getImageUrl } from '@/core/utils/images';
import { Button } from '@/kit/Button';
import { AInput } from '@/kit/fields/AInput';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { Onward } from '@/kit/Onward';
import { Overlay } from '@/kit/overlays/Overlay';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import type { PassportAccount, WeChatRecord } from '@/services/account/account';
import { AgreeRow } from './AgreeRow';
import { type Attempt, BaseLogin } from './BaseLogin';
import { Dialog } from './Dialog';
import { LoginBackground } from './LoginBackground';
import { QuietLink } from './QuietLink';
import { SmsValidateView } from './SmsValidateView';
import { WeChatBindView } from './WeChatBindView';

type Answered = <A extends unknown[]>(next: (...answer: A) => void) => (...answer: A) => void;

/** Where everybody comes in: stores by one entry, the supplier's staff by the other. */
export default class Login extends BaseLogin {
  private ground = createRef<ScrollView>();
  private password = createRef<AInput>();
  private overlay = 0;

  override _componentWillUnmount() {
    super._componentWillUnmount();
    Overlay.hide(this.overlay);
  }

  /** Shows a dialog that takes one answer and closes with it. */
  private ask(dialog: (answer: Answered) => ReactElement) {
    let open = true;
    const answer: Answered =
      (next) =>
      (...given) => {
        if (!open) return;
        open = false;
        Overlay.hide(key);
        next(...given);
      };
    const key = Overlay.show(dialog(answer));
    this.overlay = key;
  }

  private giveUp = () => this.onLoginCallback(false);

  override showUsersOverlay(accounts: PassportAccount[], attempt: Attempt) {
    this.ask((answer) => {
      const choose = answer((account: PassportAccount) => this.onSelectUserAccount(account, attempt));
      return (
        <Dialog
          title={attempt.role === 'store' ? '请选择进货商家' : '请选择登录账号'}
          onCloseRequest={answer(this.giveUp)}
        >
          <ScrollView>
            {accounts.map((account) => (
              <Touch key={account.Token} style={styles.account} onPress={() => choose(account)}>
                <Imager source={getImageUrl(account.pic, 80, 80)} style={styles.picture} />
                <Label style={styles.name} text={account.Name} />
                <Onward />
              </Touch>
            ))}
          </ScrollView>
        </Dialog>
      );
    });
  }

  override showValidateOverlay({ Domain = '', Token }: PassportAccount, { userName }: Attempt) {
    this.ask((answer) => (
      <Dialog title="验证您的手机号码" onCloseRequest={answer(this.giveUp)}>
        <SmsValidateView
          domain={Domain}
          mobile={userName}
          callBack={answer((ok: boolean) => this.onValidateStoreToken(ok, Token))}
        />
      </Dialog>
    ));
  }

  override showBindOverlay(record: WeChatRecord) {
    this.ask((answer) => (
      <Dialog title="绑定您的账号信息" onCloseRequest={answer(() => {})}>
        <WeChatBindView record={record} callBack={answer((values?: Data) => this.onBindStoreLogin(values ?? {}))} />
      </Dialog>
    ));
  }

  override showAgreement() {
    this.ground.current?.scrollToEnd();
  }

  private renderWeChat() {
    return (
      <View style={styles.quick}>
        <View style={styles.caption}>
          <View style={styles.line} />
          <Label type="lightgray" size="xs" text="快捷登录" />
          <View style={styles.line} />
        </View>
        <Touch aria-label="微信登录" onPress={this.wxLogin}>
          <Icon icon="share_wx" size={40} />
        </Touch>
      </View>
    );
  }

  override _render() {
    const { role, forms, isExecuting, isRemember, isApprove } = this.state;
    const isStore = role === 'store';
    return (
      <LoginBackground ref={this.ground} bgstyle={styles.page}>
        <View style={styles.head}>
          <Logo size={64} />
          <Label size="xxl" bold style={styles.app} text={ApiConfig.appName} />
        </View>
        <AInput
          type="phone"
          name="UserName"
          value={String(forms.UserName.value)}
          placeholder={isStore ? '请输入客户账号' : '请输入管理员账号'}
          autoComplete="username"
          returnKeyType="next"
          onBindInputChange={this.onInputChange}
          onSubmitPress={() => this.password.current?.onFocus()}
        />
        <AInput
          ref={this.password}
          type="psd"
          name="Password"
          value={String(forms.Password.value)}
          placeholder="请输入密码"
          autoComplete="current-password"
          returnKeyType="go"
          returnKeyLabel="登录"
          onBindInputChange={this.onInputChange}
          onSubmitPress={this.onPressLogin}
        />
        <View style={styles.row}>
          <CheckBox size="sm" title="记住账号" checked={isRemember} onChange={this.onRememberMe} />
          <Touch reach={12} onPress={this.onForget}>
            <Label type="gray" size="sm" text="忘记密码" />
          </Touch>
        </View>
        <Button
          type="primary"
          size="lg"
          title={isExecuting ? '正在登录...' : '登录'}
          style={styles.button}
          onPress={this.onPressLogin}
        />
        {this.enableJoin ? (
          <Button type="secondary" size="lg" title="注册" style={styles.button} onPress={this.onRegister} />
        ) : null}
        {flags.mustLogin ? null : <QuietLink title="暂不登录，先逛逛" onPress={this.onContinueToHome} />}
        {flags.isAlone && this.enableWXLogin ? this.renderWeChat() : null}

        <View style={styles.footer}>
          {flags.hiddenManager ? null : (
            <QuietLink title={isStore ? '切换至内部员工入口' : '切换至客户入口'} onPress={this.changeRole} />
          )}
          <AgreeRow title="已阅读并已同意" checked={isApprove} onChange={this.onChangeIsApprove} />
        </View>
      </LoginBackground>
    );
  }
}

const styles = StyleSheet.create({
  page: { justifyContent: 'flex-start' },
  head: { alignItems: 'center', gap: 10, marginBottom: 32 },
  app: { letterSpacing: 0.5 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: 22 },
  button: { minHeight: 46, marginBottom: 12 },
  quick: { alignItems: 'center', gap: 12, marginTop: 16 },
  caption: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  line: { width: 56, height: theme.hairline, backgroundColor: theme.textDisabled },
  footer: { alignItems: 'center', marginTop: 'auto', paddingTop: 16 },
  account: { ...lineAbove, flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64, paddingVertical: 8 },
  picture: { width: 40, height: 40, borderRadius: 8, backgroundColor: theme.fieldColor },
  name: { flex: 1 },
});
