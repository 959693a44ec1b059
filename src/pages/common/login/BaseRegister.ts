import { createRef } from 'react';
import { allowCode, typed } from '@/components/account/fields';
import { mobileCheck } from '@/components/account/mobileCheck';
import { type Data, type Done, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { safeUrl, serverUrl } from '@/core/config/build';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { telling } from '@/core/feedback';
import { sendOnce, writeAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import type { AInput, AInputChange } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { type AccountRole, LoginService, RegistrationService as Service } from '@/services/account/account';
import { StoreProfileService } from '@/services/account/profile';
import { type FormField, forms } from '@/services/orders/forms';
import { AMapService, AreaService } from '@/services/places/area';
import { type Supplier, SupplierService } from '@/services/site/supplier';
import type { NewAccount } from './BaseLogin';

interface Params {
  role: AccountRole;
  /** The site's settings of the role. */
  protocol: Data;
  callback: (account: NewAccount) => void;
}

type RegisterForm = Record<'VirtualDir' | 'Name' | 'Mobile' | 'ValidateCode' | 'Password' | 'IsAgree', FormField>;

export interface RegisterState extends FrameState {
  role: AccountRole;
  forms: RegisterForm;
  /** The dealer nearest to a store that registers by its place. */
  supplier: Supplier;
  /** How the site wants the company's name asked for. */
  userName: { Name?: string; Placeholder?: string; Status?: number; Required?: number };
  isExecuting: boolean;
}

const NO_DEALER = '尚未定位到附近经销商，请确认开启定位功能！';
const FALLBACK_CITY = '北京市';

/** What the registration page does; `Register` draws it. */
export class BaseRegister extends BasePage<RegisterState> {
  protected code = createRef<AInput>();
  private params = this.getNavigationParams<Params>();
  /** The edition in which stores join the dealer nearest to them; suppliers have none. */
  protected locRegister = flags.locRegister && this.params.role !== 'supplier';
  private submitting = writeAction((isExecuting) => this.setState({ isExecuting }));
  private sending = writeAction();
  private uniteDomain = '';
  /** The server to which an invitation code leads; without one the app's own. */
  private registerDomain = '';
  private registerCode = '';
  private check = mobileCheck({
    code: this.code,
    form: () => this.state.forms,
    isValid: () => {
      const { Mobile, VirtualDir } = this.state.forms;
      return !this.lacksDealer() && forms.validate(Mobile) && (this.locRegister || forms.validate(VirtualDir));
    },
    ask: (done) => this.askForNumber(done),
  });
  /** With this account the login page goes on. */
  private opened?: NewAccount;

  constructor(props: PageProps) {
    super(props);
    const role = this.params.role === 'supplier' ? 'supplier' : 'store';
    const invited = dns.proprietorId > 0 || role === 'supplier' || this.locRegister;
    this.state = {
      showTitleBar: false,
      statusBarStyle: 'dark-content',
      role,
      supplier: { Id: 0, Name: '' },
      userName: { Name: '企业名称', Placeholder: '请输入您的企业名称', Status: 1, Required: 1 },
      isExecuting: false,
      forms: {
        VirtualDir: { value: '', validate: invited ? '' : 'isnull', error: '邀请码不能为空' },
        Name: { value: '', validate: 'isnull|companyname', error: '请输入正确的企业名称' },
        Mobile: { value: '', validate: 'isnull|mobile', error: '请输入正确的手机号' },
        ValidateCode: { value: '', validate: 'isnull', error: '请输入正确的短信校验码' },
        Password: { value: '', validate: 'isnull|pwd', error: '密码只能是6~20位英文、数字或者下划线以及点' },
        IsAgree: { value: false, fixed: true, validate: 'isnull', error: '请阅读并同意服务协议' },
      },
    };
  }

  override _componentDidMount() {
    if (this.code.current) this.code.current.bindCallBack = this.bindSmsVerifyCode;
    this.loadSettings();
  }

  /** What the bad network has withheld is asked for again. */
  override app_network_changed() {
    if (flags.appNetWorkConnected) this.loadSettings();
  }

  override _componentWillUnmount() {
    if (this.opened) this.onNavigationCallBack(this.opened);
  }

  // ---- what the site wants to know

  private loadSettings() {
    if (!this.uniteDomain) this.getLoginDomain();
    if (this.lacksDealer()) this.getCurrentArea(this.findDealer);
  }

  private getLoginDomain() {
    if (flags.isAlone) {
      if (this.state.role === 'store') this.getStoreRegisterConfig();
      return;
    }
    LoginService.getLoginDomain((domain) => {
      this.uniteDomain = domain;
    });
  }

  private loginUrl = () => this.uniteDomain && this.uniteDomain + ApiConfig.loginPath;

  private getStoreRegisterConfig() {
    Service.getRegisterConfig(this.loginUrl(), (ok, config) => {
      if (!ok || !this.alive || !config || !Object.keys(config).length) return;
      const needed = Number(config.Status) === 1 && Number(config.Required) === 1;
      const rule = { validate: needed ? 'isnull|companyname' : '', error: `请输入正确的${config.Name || '企业名称'}` };
      this.setState(({ forms }) => ({ userName: config, forms: { ...forms, Name: { ...forms.Name, ...rule } } }));
    });
  }

  /** The province and city of the phone; empty when they can't be told. */
  private getCurrentArea(done: (province: string, city: string) => void) {
    AreaService.getCurrentLocation(
      ({ province, city, longitude, latitude }) => {
        if (province && city) return done(province, city);
        if (longitude <= 0 || latitude <= 0) return done('', '');
        AMapService.getAddress(longitude, latitude, (ok, at) => (ok ? done(at.province, at.city) : done('', '')));
      },
      () => done('', ''),
    );
  }

  private findDealer = (province: string, city: string) =>
    SupplierService.getSupplierByArea(province || FALLBACK_CITY, city || FALLBACK_CITY, (ok, answer) => {
      if (!this.alive) return;
      if (!ok) return void Toast.error(reasonOf(answer) || '获取附近经销商失败');
      if (answer?.length) this.setState({ supplier: answer[0] });
    });

  // ---- the form

  onInputChange = (change: AInputChange) => this.setState(({ forms }) => ({ forms: typed(forms, change) }));
  onPressAgree = (IsAgree: boolean) =>
    this.setState(({ forms }) => ({ forms: { ...forms, IsAgree: { ...forms.IsAgree, value: IsAgree } } }));

  /** Whom the new account will buy from. */
  private site() {
    const { supplier } = this.state;
    return this.locRegister
      ? { proprietorId: supplier.Id, proprietor: 2 }
      : { proprietorId: dns.proprietorId, proprietor: dns.proprietor };
  }

  private lacksDealer = () => this.locRegister && !this.state.supplier.Id;

  onBindBlur = () => {
    const { VirtualDir, Mobile } = this.state.forms;
    if (Mobile.value) this.check.onBlur();
    else if (VirtualDir.value) this.atServer((_, found) => found(true, null), telling());
  };

  /** Asks the server to which the invitation code in its field leads. */
  private atServer<T>(ask: (url: string, done: Done<T>) => void, done: Done<T>) {
    const code = text(this.state.forms.VirtualDir.value);
    const go = () => ask(this.registerDomain && this.registerDomain + ApiConfig.path, done);
    if (!this.uniteDomain || code === this.registerCode) return go();
    Service.getRegisterDomain(this.loginUrl(), code, (ok, domain) => {
      if (!ok) return done(false, domain);
      this.registerCode = code;
      this.registerDomain = domain && safeUrl(domain.startsWith('http') ? domain : serverUrl(domain));
      go();
    });
  }

  bindValidateUserName = this.check.onBlur;

  private askForNumber(done: Done<string>) {
    const { Mobile, VirtualDir } = this.state.forms;
    const { proprietorId } = this.site();
    const fields = { mobile: Mobile.value, proprietorId, zoneId: dns.zoneId, virtualDir: VirtualDir.value };
    let isAsked = false;
    this.atServer<string>(
      (url, told) => {
        isAsked = true;
        Service.validateUserName(url, this.state.role, fields, told);
      },
      this.latest('mobile', (...answer) => {
        done(...answer);
        // Where only the invitation code led nowhere, a press asks again.
        if (!isAsked) allowCode(this.code.current, true);
      }),
    );
  }

  bindSmsVerifyCode = (start: () => void) => {
    const { VirtualDir } = this.state.forms;
    if (this.lacksDealer()) return void Toast.message(NO_DEALER);
    if (VirtualDir.validate && !VirtualDir.value) return void Toast.message('请输入正确的邀请码');
    if (!this.check.isDone(() => this.bindSmsVerifyCode(start))) return;
    const { proprietorId } = this.site();
    const fields = { mobile: this.check.token, code: VirtualDir.value, VerifyType: 1, proprietorId };
    const ask = (url: string, done: Done<unknown>) => Service.getSmsVerifyCode(url, this.state.role, fields, done);
    sendOnce(this.sending, (done) => this.atServer(ask, done), { again: true, over: (ok, _) => ok && start() });
  };

  bindRegister = () => {
    if (this.lacksDealer()) return void Toast.message(NO_DEALER);
    if (this.submitting.busy || !forms.formValidate(this.state.forms)) return;
    const fields = { ...forms.getValues(this.state.forms), ...this.site(), zoneId: dns.zoneId, terminalId: 2 };
    const register = (url: string, done: Done<string>) => Service.submitRegister(url, this.state.role, fields, done);
    sendOnce(this.submitting, (done: Done<string>) => this.atServer(register, done), {
      failure: '注册失败，请稍后再试！',
      over: (ok, answer) => ok && this.onRegistered(text(answer)),
    });
  };

  private onRegistered(answer: string) {
    const [, h5Domain = '', , status, profileToken = ''] = answer.split('|');
    const { role, forms } = this.state;
    const then = (message: string, step: () => void) => {
      Toast.success(message, 2);
      this.later(step, 2000);
    };
    if (role === 'store' && StoreProfileService.checkProfileStatus(status)) {
      return then('注册成功，请先完善资料！', () => NavigateHelper.navigate('PerfectProfile', { profileToken }));
    }
    const audit = this.params.protocol?.JoinAudit;
    if (role === 'store' && (Number(audit) === 1 || audit === 'True')) {
      return then('注册成功，请等待管理员审核！', () => this.goToBack());
    }
    this.opened = {
      role,
      userName: text(forms.Mobile.value),
      password: text(forms.Password.value),
      registerDomain: this.registerDomain || ApiConfig.apiDomain,
      h5Domain,
    };
    then('恭喜您，注册成功！', () => this.goToBack());
  }
}
