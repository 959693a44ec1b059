import { typed } from '@/components/account/fields';
import type { Data, Done } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { ekeys } from '@/core/context/ekeys';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { writeAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { SqliteDatabase } from '@/core/storage/database';
import { StorageUtils } from '@/core/storage/storage';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { hideLayers } from '@/kit/overlays/layers';
import { Toast } from '@/kit/overlays/Toast';
import { WeChat, type WeChatReply } from '@/platform/wechat';
import {
  type AccountRole,
  LoginService,
  type PassportAccount,
  RegistrationService,
  roleOf,
  type WeChatRecord,
} from '@/services/account/account';
import type { LoginContent } from '@/services/account/authorize';
import { StoreProfileService } from '@/services/account/profile';
import type { FormField } from '@/services/orders/forms';
import { accountsOf, askWeChat, consented, isAnswer } from './weChatLogin';

/** What registration hands back. */
export interface NewAccount {
  role?: AccountRole;
  userName?: string;
  password?: string;
  /** The API server that holds the account, and the site's mall. */
  registerDomain?: string;
  h5Domain?: string;
}

type LoginForm = Record<'UserName' | 'Password', FormField>;

export interface LoginState extends FrameState {
  role: AccountRole;
  canBack: boolean;
  forms: LoginForm;
  isExecuting: boolean;
  isRemember: boolean;
  isApprove: boolean;
  /** What the site allows at each entry, once loaded. */
  protocols: Partial<Record<AccountRole, Data>>;
}

/** One account that has been chosen, and what was typed for it. */
export interface Attempt {
  role: AccountRole;
  userName: string;
}

const emptyForm = (UserName = '', Password = ''): LoginForm => ({
  UserName: { value: UserName, validate: 'isnull|username', error: '请输入正确的帐号' },
  Password: { value: Password, validate: 'isnull|pwd', error: '密码只能是6~20位英文、数字或者下划线以及点' },
});

/** The protocol's switches may hold any text; only these mean no. */
const isAllowed = (value: unknown) => !/^(|0|false)$/i.test(String(value ?? ''));
const readRole = (role: unknown): AccountRole => (role === 'supplier' ? 'supplier' : 'store');

/** What the login page does; `Login` draws it. */
export abstract class BaseLogin extends BasePage<LoginState> {
  private params = this.getNavigationParams<'Login'>();
  private attempt = writeAction((isExecuting) => this.setState({ isExecuting }));
  /** The login server that all sites share; without one the API itself checks passwords. */
  private uniteDomain = '';
  private isWeChatAsked = false;
  private endWeChat = () => {};

  constructor(props: PageProps) {
    super(props);
    const { role = roleOf(StorageUtils.getItem(ekeys.login_flag_key)), canBack } = this.params;
    this.state = {
      showTitleBar: false,
      statusBarStyle: 'dark-content',
      enableHardwareExit: !canBack,
      role: readRole(role),
      canBack: Boolean(canBack),
      forms: emptyForm(),
      isExecuting: false,
      isRemember: true,
      isApprove: false,
      protocols: {},
    };
  }

  /** Lets the user choose among the accounts that the password opens. */
  abstract showUsersOverlay(accounts: PassportAccount[], attempt: Attempt): void;
  abstract showValidateOverlay(account: PassportAccount, attempt: Attempt): void;
  abstract showBindOverlay(record: WeChatRecord): void;
  /** Scrolls to the agreement: on a small screen it lies below the edge. */
  abstract showAgreement(): void;

  override _componentDidMount() {
    // It may have been asked for in a sheet.
    hideLayers();
    this.endWeChat = WeChat.onReply(this.wxAuthBack);
    this.initialize();
    this.loadSettings();
    // The account will be remembered: the database is fetched while the user types.
    SqliteDatabase.prepare();
  }

  override _componentWillUnmount() {
    this.endWeChat();
  }

  override account_login_refresh() {
    this.initialize();
  }

  /** What the bad network has withheld is asked for again. */
  override app_network_changed() {
    if (flags.appNetWorkConnected) this.loadSettings();
  }

  private loadSettings() {
    const { role, protocols } = this.state;
    if (!protocols[role]) this.getProtocol(role);
    if (!this.uniteDomain) this.getLoginDomain();
  }

  initialize() {
    flags.isRememberMe = true;
    const approved = StorageUtils.getItem(ekeys.privacy_approve_key);
    this.setState({ isRemember: true, isApprove: approved === true || Number(approved) === 1 });
  }

  private getLoginDomain() {
    if (flags.isAlone) return;
    LoginService.getLoginDomain((domain) => {
      this.uniteDomain = domain;
    });
  }

  private getProtocol(role: AccountRole) {
    RegistrationService.getProtocol(role, (ok, settings) => {
      if (!ok || !this.alive) return;
      this.setState(
        ({ protocols }) => ({ protocols: { ...protocols, [role]: settings } }),
        () => {
          if (this.enableWXLogin && ApiConfig.universalLink)
            void WeChat.registerApp(ApiConfig.wxAppId, ApiConfig.universalLink);
        },
      );
    });
  }

  /** Only stores open their accounts themselves. */
  get enableJoin(): boolean {
    const { role, protocols } = this.state;
    return role === 'store' && isAllowed(protocols.store?.EnableJoin);
  }

  get enableWXLogin(): boolean {
    const { role, protocols } = this.state;
    return role === 'store' && isAllowed(protocols.store?.WXRegisterAndLogin) && Boolean(ApiConfig.wxAppId);
  }

  // ---- the page's switches and links

  onInputChange = (change: Parameters<typeof typed>[1]) =>
    this.setState(({ forms }) => ({ forms: typed(forms, change) }));
  clearInput = () => this.setState({ forms: emptyForm() });

  onRememberMe = (isRemember: boolean) => {
    flags.isRememberMe = isRemember;
    this.setState({ isRemember });
  };

  onChangeIsApprove = (isApprove: boolean) => {
    this.setState({ isApprove });
    StorageUtils.setItem(ekeys.privacy_approve_key, isApprove, 0);
  };

  changeRole = () => {
    const role = this.state.role === 'store' ? 'supplier' : 'store';
    this.setState({ role }, () => this.loadSettings());
  };

  onContinueToHome = () => {
    if (this.state.canBack && NavigateHelper.beneath() !== 'StartUp') this.goToBack();
    else this.begin('Home');
  };

  /** Opens a home. What lies beneath the login belongs to somebody else. */
  private begin(home: ReturnType<typeof user.initRoute>) {
    // A start whose picture has led here goes on by itself.
    if (flags.isClickAdvert && NavigateHelper.beneath() === 'StartUp') return this.goToBack();
    if (NavigateHelper.beneath() !== 'StartUp') NavigateHelper.popToTop();
    NavigateHelper.follow(home === 'Login' ? [home, { canBack: false }] : [home]);
  }

  /** Whoever was asked to log in goes on where he was. */
  private goOn() {
    const { canBack, owner } = this.params;
    const beneath = NavigateHelper.beneath();
    const isAwaited = owner ? user.isSame(owner) : canBack && user.isStore();
    if (!isAwaited || beneath === 'StartUp' || !this.isOnTop()) this.begin(user.initRoute('Home'));
    // Its tabs hear that they are shown.
    else if (beneath === 'Home') NavigateHelper.navigate('Home');
    else NavigateHelper.goBack();
  }

  onRegister = () => {
    const { role, protocols } = this.state;
    this.clearInput();
    NavigateHelper.navigate('Register', { role, protocol: protocols[role], callback: this.onAutoLogin });
  };

  onForget = () => {
    this.clearInput();
    NavigateHelper.navigate('Forget', { role: this.state.role });
  };

  // ---- one login at a time

  private hasApproved(): boolean {
    if (this.state.isApprove) return true;
    Toast.message('请阅读并同意隐私政策', 1);
    this.showAgreement();
    return false;
  }

  onPressLogin = () => {
    if (!this.hasApproved()) return;
    const { role, forms, isRemember } = this.state;
    this.attempt.run(() => {
      flags.isRememberMe = isRemember;
      this.onAccountLogin(role, forms);
    });
  };

  /** Logs in with an account that has just been opened or bound. */
  onAutoLogin = ({ role, userName, password, registerDomain, h5Domain }: NewAccount) => {
    if (this.attempt.busy) return;
    const forms = emptyForm(userName, password);
    const entry = readRole(role);
    this.setState({ forms, role: entry, isRemember: true });
    if (!this.hasApproved()) return;
    this.attempt.run(() => {
      flags.isRememberMe = true;
      if (!this.uniteDomain || !registerDomain) return this.onAccountLogin(entry, forms);
      const login = () => this.onAccountLogin(entry, forms, registerDomain + ApiConfig.path);
      LoginService.changeLoginDomain(registerDomain, () => {
        if (!h5Domain) return login();
        Setting.getProprietorDomain('h5', h5Domain, (site, ok) => {
          if (ok && Object.keys(site).length) this.enterSite(site);
          login();
        });
      });
    });
  };

  private enterSite(record: Data) {
    const number = (name: string, otherwise = 0) => Number(record[name]) || otherwise;
    const fkFlag = number('FKFlag');
    const fkId = number('FKId');
    const site = {
      proprietor: number('Proprietor'),
      proprietorId: number('ProprietorId'),
      fkWay: number('FKWay', 3),
      fkFlag,
      fkId,
      zoneId: fkFlag === 3 ? fkId : 0,
      invitationCode: text(record.VirtualDir),
    };
    dns.set(site, false, true);
  }

  onAccountLogin(
    role: AccountRole,
    forms: LoginForm,
    url = this.uniteDomain && this.uniteDomain + ApiConfig.loginPath,
  ) {
    LoginService.verifyLogin(url, role, forms, (ok, answer) => {
      // Whoever has gone on as a guest no longer waits for this.
      if (!this.isOnTop()) return this.onLoginCallback(false);
      if (!ok) {
        this.onLoginCallback(false);
        return this.onRefused(role, answer);
      }
      const attempt = { role, userName: text(forms.UserName.value) };
      if (answer.length > 1) this.showUsersOverlay(answer, attempt);
      else if (answer.length) this.onSelectUserAccount(answer[0], attempt);
      else this.onTokenLogin(role, '');
    });
  }

  onSelectUserAccount(account: PassportAccount, attempt: Attempt) {
    const next = () => {
      if (attempt.role === 'store' && Number(account.LoginSmsValidate) === 1)
        this.showValidateOverlay(account, attempt);
      else this.onTokenLogin(attempt.role, account.Token);
    };
    if (this.uniteDomain && account.MasterDomain) LoginService.changeLoginDomain(account.MasterDomain, next);
    else next();
  }

  onValidateStoreToken(ok: boolean, token: string) {
    if (ok) this.onTokenLogin('store', token);
    else this.onLoginCallback(false);
  }

  onTokenLogin(role: AccountRole, token: string) {
    if (!token) {
      Toast.message('登录失败，请重试', 1);
      return this.onLoginCallback(false);
    }
    const entered: Done<LoginContent> = (ok, answer) => {
      this.onLoginCallback(ok);
      if (!ok) return this.onRefused(role, answer);
      const { ProfileStatus, ProfileToken } = answer.manager ?? {};
      if (role === 'store' && StoreProfileService.checkProfileStatus(ProfileStatus))
        this.perfectProfile(text(ProfileToken));
      else this.goOn();
    };
    // Whoever has gone on as a guest no longer waits for this.
    LoginService.tokenLogin(role, token, entered, () => this.isOnTop());
  }

  /** The end of an attempt, whichever way it went. */
  onLoginCallback(ok: boolean) {
    this.hideLoadingOverlay();
    this.attempt.reset();
    if (ok) this.clearInput();
  }

  private onRefused(role: AccountRole, refusal: string) {
    const { message, incomplete, profileToken } = StoreProfileService.readProfileMessage(refusal);
    if (role === 'store' && incomplete) this.perfectProfile(profileToken);
    else Toast.message(message, 1);
  }

  private perfectProfile = (profileToken: string) => NavigateHelper.navigate('PerfectProfile', { profileToken });

  // ---- WeChat

  wxLogin = async () => {
    if (!this.hasApproved()) return;
    this.isWeChatAsked = true;
    if (!(await askWeChat())) this.isWeChatAsked = false;
  };

  wxAuthBack = (reply: WeChatReply) => {
    if (!this.isWeChatAsked || !isAnswer(reply)) return;
    this.isWeChatAsked = false;
    if (!consented(reply)) return;
    this.showLoadingOverlay();
    accountsOf(reply.code ?? '', (ok, answer) => {
      if (!this.alive) return;
      if (ok && answer.accounts.length) return this.onTokenLogin('store', answer.accounts[0].Token);
      this.hideLoadingOverlay();
      if (!ok) Toast.error(answer);
      else if (answer.unbound) this.showBindOverlay(answer.unbound);
    });
  };

  onBindStoreLogin({ Mobile, Password }: Data) {
    if (Mobile && Password) this.onAutoLogin({ role: 'store', userName: text(Mobile), password: text(Password) });
  }
}
