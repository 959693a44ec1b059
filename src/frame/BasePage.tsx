import { type NavigationProp, type ParamListBase, useNavigation, usePreventRemove } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { ActivityIndicator, Keyboard, Platform, StyleSheet, View } from 'react-native';
import { type Done, isInDoubt, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { type Command, onCommander, pushCommander } from '@/core/events';
import { afterPress, isLeaving } from '@/core/flow/afterPress';
import { READING_TEXT } from '@/core/flow/rowActions';
import { sendOnce, type Telling, type WriteAction } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { onNewDay } from '@/core/life/newDay';
import { NavigateHelper, NavigateRouter, type Params } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { PageStatusBar } from '@/kit/bars/PageStatusBar';
import { TitleBar, type TitleBarMenuItem } from '@/kit/bars/TitleBar';
import { leaveFields } from '@/kit/fields/leave';
import type { TableIcon } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import type { ShapeName } from '@/kit/lists/Shape';
import { askToDrop } from '@/kit/overlays/ask';
import { topLayer } from '@/kit/overlays/layers';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { PageRoom } from '@/kit/PageRoom';
import { Part } from '@/kit/Part';
import { onTurn, theme } from '@/kit/theme';
import { exitApp, onBackKey, shortNotice } from '@/platform/back';
import { reportFailure } from '@/platform/errors';
import { Authorize } from '@/services/account/authorize';

export interface PageProps {
  route?: { name: string; key: string; params?: object };
  navigation?: NavigationProp<ParamListBase>;
}

/** How a page is framed; part of its state, so it may change at any time. */
export interface FrameState {
  /** False hides the title bar. */
  showTitleBar?: boolean;
  pageTitle?: string;
  menuLeftIcon?: TableIcon | '';
  menuLeftText?: string;
  menuRightIcon?: TableIcon;
  menuRightText?: string;
  menuArray?: TitleBarMenuItem[];
  statusBarColor?: string;
  statusBarStyle?: '' | 'default' | 'light-content' | 'dark-content';
  /** True shows the loading view until `isLoad` is false. */
  isShowLoadAnim?: boolean;
  isLoad?: boolean;
  /** Why the page could not load: it stands in the body's place, with a button that calls `refresh`. */
  loadError?: string;
  /** True leaves the back key to others: the page stands inside another page. */
  worker?: boolean;
  enableHardwareBack?: boolean;
  enableHardwareExit?: boolean;
  allowHardwareBack?: boolean;
}

/** What follows a write. */
interface Ending<T> extends Telling<T> {
  /** The page shows what is written: it stays, and reads itself anew however the write ends. */
  stays?: boolean;
  /** What has come of it stands here already: the next write waits for nothing. */
  again?: boolean;
  /** What follows a success in place of the way back. */
  next?: (content: T) => void;
  /** Where a success leads further on, as to the cashier: this page stays beneath, and takes writes again. */
  onward?: (content: T) => void;
}

const HOMES = ['Home', 'SupplierMain', 'SupplierHome'];

/** An iPhone's swipe back asks nobody. While this stands in a page, it leads to `ask` instead. */
function SwipeGuard({ ask }: { ask: () => void }) {
  const navigation = useNavigation();
  usePreventRemove(true, ({ data: { action } }) => {
    // Only the native stack names a screen with its POP; whatever the app does itself goes on.
    if (action.type === 'POP' && action.source) ask();
    else navigation.dispatch(action);
  });
  return null;
}

/**
 * What every page derives from: one frame, the command channel, the back rules and the way back to the page that
 * opened it. Pages override `_render`, `_componentDidMount`, `_componentWillUnmount` and the points named below.
 */
export class BasePage<S extends object = object, P extends object = object> extends Part<
  PageProps & P,
  FrameState & S
> {
  private lastBackPress = 0;
  private loadingKey: number | null = null;
  private timers = new Set<ReturnType<typeof setTimeout>>();
  private isFilled = false;
  private isLoading = false;
  /** They have written, or may have, and rest until the page shows what has come of them. */
  private resting = new Set<WriteAction>();
  /** A guest has opened the page. */
  private isGuests = !flags.isLogin;
  /** Another page stands in front. */
  private isAway = false;
  /** Asked to load anew meanwhile, which waits for the return. */
  private isOutdated = false;
  private returnSteps: (() => void)[] = [];
  /** A step that was due while another page stood in front. */
  private due?: () => void;
  /** For the actions of rows and orders: how they redraw and reload the page. */
  protected asked = {
    isOnTop: () => this.isOnTop(),
    changed: this.redraw,
    refresh: () => this.refreshAll(),
    renewBeneath: () => this.refreshNavigation(),
  };
  /** What the page will look like, drawn in grey while it loads. */
  protected shape: ShapeName = 'cards';

  constructor(props: PageProps & P) {
    super(props);
    this.state = { pageTitle: '标题' } as FrameState & S;
    const read = this.refresh.bind(this);
    // A page overrides it as a method: a field would take the place of this one, and throws.
    Object.defineProperty(this, 'refresh', {
      value: (...given: []) => {
        const isCovered = this.isAway || props.navigation?.isFocused() === false;
        this.isOutdated = isCovered && this.returnSteps.length > 0;
        if (this.alive && !this.isOutdated) read(...given);
      },
    });
    this.ends.push(onCommander((command) => this.innerCommander(command)));
  }

  // ---- points to override

  /** The page's body. */
  _render(): ReactNode {
    return null;
  }
  /** Runs once the page stands: by itself it loads what the page shows. */
  _componentDidMount(): void {
    this.refresh();
  }
  /** Comes whichever way the page is left, so results are handed back here. */
  _componentWillUnmount(): void {}
  /** Commands of the app-wide channel. */
  parseCommander(_command: Command): void {}
  app_network_changed(): void {}
  /** By itself a page reads itself anew once the guest who opened it has logged in above it. */
  account_login_refresh(): void {
    if (this.isGuests && this.isAway && user.isStore()) this.refresh();
    this.isGuests = false;
  }
  area_update_refresh(): void {}
  /**
   * Loads anew what the page shows, by itself its lists. A covered page does so at once, so that nobody comes back to an
   * order that is still to be paid there; one that reads itself on each return waits for that.
   */
  refresh(): void {
    for (const list of this.paged) list.refresh();
  }
  /** Reads what a form has not been told of: a write was refused, or has no reply. What has been typed stays. */
  readAgain(): void {}
  /** Whether something has been written here that is nowhere else yet: whoever wants to leave is asked first. */
  protected isUnsent(): boolean {
    return false;
  }
  /** What whoever wants to leave meets just now instead of the way back: a question, another page. */
  protected detour(): (() => void) | false {
    return this.isUnsent() && (() => askToDrop(() => this.goToBack()));
  }
  onRightPress(): void {}

  // ---- what pages call

  /** What the page was opened with, as its route declares it; links from outside may leave anything out. */
  getNavigationParams<R extends keyof Pages | object = Params>(): Partial<R extends keyof Pages ? Pages[R] : R> {
    return (this.props.route?.params ?? {}) as Partial<R extends keyof Pages ? Pages[R] : R>;
  }

  /** Lets the page that opened this one reload. */
  refreshNavigation(): void {
    const { refresh } = this.getNavigationParams<{ refresh: unknown }>();
    if (typeof refresh === 'function') refresh(true);
  }

  /** Handed to the pages that open from here, as their parameter `refresh`: what they write shows here and beneath. */
  protected refreshAll = (): void => {
    this.refreshNavigation();
    this.refresh();
  };

  /** Hands a result to the page that opened this one. */
  onNavigationCallBack(result: unknown): void {
    const { callback } = this.getNavigationParams<{ callback: unknown }>();
    if (typeof callback === 'function') callback(result);
  }

  isOnTop(): boolean {
    return this.alive && !isLeaving() && this.props.navigation?.isFocused() !== false;
  }

  /**
   * Asks for what the page shows. Until the first reply it shows that it loads, after a refusal why it can't and the way
   * to `refresh`. Asked again, it keeps what stands there. `why` words a refusal in the page's own way.
   */
  protected load<T>(
    ask: (done: Done<T>) => void,
    take: (content: T) => void,
    why = (message: string) => message || '加载失败',
  ): void {
    const frame = (part: FrameState) => this.setState(part as Pick<FrameState & S, never>);
    if (!this.isFilled) frame({ isShowLoadAnim: true, isLoad: true, loadError: '' });
    this.isLoading = true;
    ask(
      this.latest('load', (ok, answer) => {
        this.isLoading = false;
        this.endRest(ok);
        if (ok) take(answer);
        else if (this.isFilled) return Toast.outdated(why(reasonOf(answer)));
        this.isFilled = ok;
        frame({ isLoad: false, loadError: ok ? '' : why(reasonOf(answer)) });
      }),
    );
  }

  /** As `withSettings`, for what the staff member may do (`wholesale.canOperate`). */
  protected withRights(step: (ok: boolean) => void = this.redraw, anew = false): void {
    const { fkFlag, fkId, token } = Authorize.getEntity();
    Setting.Wholesale.authorityConfig((_, ok) => this.alive && step(ok), anew, fkFlag, fkId, token);
  }

  /**
   * What a page writes goes through here, once however often it is pressed. How it went is said wherever the user is by
   * then. The pages beneath read themselves anew in any case. After a success this one leads back to them; else it reads
   * again what may be another by now.
   */
  protected commit<T>(
    action: WriteAction,
    send: (done: Done<T>) => void,
    { success = '提交成功！', failure = '保存失败！', stays, again, next, onward, isTold }: Ending<T> = {},
  ): void {
    // What has been written could not be read until now.
    if (this.resting.has(action)) {
      Toast.message(READING_TEXT);
      return this.refresh();
    }
    const over: Done<T> = (...answer) => {
      if (answer[0] && onward) return void (this.isOnTop() && onward(answer[1]));
      this.refreshNavigation();
      if (stays && this.alive) {
        if (!again && (answer[0] || isInDoubt(answer[1]))) this.resting.add(action);
        this.refresh();
        if (!this.isLoading) this.endRest(true);
      }
      if (!answer[0]) return void (this.alive && this.readAgain());
      if (next) this.onceOnTop(() => next(answer[1]));
      else if (!stays) this.onceOnTop(() => this.goToBack());
    };
    sendOnce(action, send, { success: onward ? '' : success, failure, isTold, again: again || !!onward, over });
  }

  private endRest(isRead: boolean): void {
    const rested = [...this.resting];
    if (isRead) this.resting.clear();
    // The next one may be under way.
    for (const action of rested) if (!action.running) action.reset();
    if (rested.length) this.redraw();
  }

  /** A delayed step, as the way back after a toast: where another page stands in front by then, it waits for the return. */
  later(step: () => void, ms: number): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      this.onceOnTop(step);
    }, ms);
    this.timers.add(timer);
  }

  /** So nobody comes back to a form that is done with and takes nothing more. */
  private onceOnTop(step: () => void): void {
    if (this.isOnTop()) step();
    else this.due = step;
  }

  /** Runs a step whenever the page comes back to the front, by itself `refresh`: what it shows may be another by now. */
  protected onReturn(step = () => this.refresh()): void {
    this.returnSteps.push(step);
  }

  /** Runs a step once another day has begun, by itself `refresh`: what stands there would pass for today's. */
  protected onNewDay(step = () => this.refresh()): void {
    this.ends.push(onNewDay(step));
  }

  private followFront(): void {
    const { navigation } = this.props;
    if (!navigation) return;
    // At the start, as from a notification, another page may have opened above this one before it was there.
    this.isAway = !navigation.isFocused();
    const leave = () => {
      this.isAway = true;
    };
    const comeBack = () => {
      if (!this.isAway || !this.alive) return;
      // The way may lead past this page.
      if (isLeaving()) return afterPress(comeBack);
      if (!navigation.isFocused()) return;
      this.isAway = false;
      const { due } = this;
      this.due = undefined;
      for (const step of this.returnSteps) step();
      // What a login that ended has cut off is read once its owner is back.
      const isMissing = !this.isLoading && (this.state.loadError || this.paged.some((list) => list.isMissing));
      if (this.isOutdated || isMissing) this.refresh();
      due?.();
    };
    this.ends.push(navigation.addListener('blur', leave), navigation.addListener('focus', comeBack));
  }

  pageVisit(route: string, detailText?: string): void {
    if (route) NavigateRouter.postVisit(route, detailText);
  }

  /** The user's wish to leave, by the arrow, the back key, the browser's button or a swipe. */
  goLeftBack(): void {
    const detour = this.detour();
    if (detour) detour();
    else this.goToBack();
  }

  goToBack(): void {
    const previous = NavigateHelper.forwardly();
    if (flags.isRunning && previous === 'StartUp') return;
    if (flags.isLogin && previous === 'Login') return;
    NavigateHelper.goBack();
    if (flags.isClickAdvert && previous === 'StartUp') pushCommander('app_close_advert');
  }

  loginOut(): void {
    GlobalContext.loginOut(true, () => NavigateHelper.navigate('Login', { canBack: false }));
  }

  showLoadingOverlay(): void {
    if (this.loadingKey !== null) return;
    this.loadingKey = Overlay.show(
      <Overlay.View modal overlayOpacity={0.6} style={styles.overlay}>
        <View style={styles.overlayBox} accessibilityRole="progressbar">
          <ActivityIndicator size="large" color={theme.primaryColor} />
          <Label type="gray" size="xs" text="努力加载中……" style={styles.overlayText} />
        </View>
      </Overlay.View>,
    );
  }

  hideLoadingOverlay(): void {
    if (this.loadingKey !== null) Overlay.hide(this.loadingKey);
    this.loadingKey = null;
  }

  // ---- the frame

  private innerCommander(command: Command): void {
    const [name, told] = command;
    if (name === 'page_asked') told.key === this.props.route?.key && this.refresh();
    else if (name === 'app_network_changed') this.app_network_changed();
    else if (name === 'account_login_refresh') this.account_login_refresh();
    else if (name === 'area_update_refresh') this.area_update_refresh();
    else this.parseCommander(command);
  }

  override componentDidMount(): void {
    this.alive = true;
    this.ends.push(onTurn(this.redraw));
    if (!this.state.worker) this.ends.push(onBackKey(() => this.handleBackPress()));
    this.followFront();
    this._componentDidMount();
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    for (const timer of this.timers) clearTimeout(timer);
    this.hideLoadingOverlay();
    leaveFields();
    try {
      this._componentWillUnmount();
    } catch (error) {
      // Nobody looks at this page any more, and the ones beneath it have done nothing wrong.
      reportFailure(error);
    }
    Keyboard.dismiss();
  }

  override componentDidCatch(error: Error, info: { componentStack?: string | null }): void {
    if (flags.isDebugger || flags.isDeveloper) Toast.error(`Error:${error}>>${info.componentStack ?? ''}`, 3);
    // The page can't go on; its route offers to load it anew.
    throw error;
  }

  /** The back key; true: it has been dealt with. */
  handleBackPress(): boolean {
    // A page beneath another one leaves the key to the page on top.
    if (!this.isOnTop()) return false;
    leaveFields();
    const { enableHardwareExit, allowHardwareBack, enableHardwareBack } = this.state;
    if (HOMES.includes(NavigateHelper.currently()) || enableHardwareExit) this.exitApp();
    else if (allowHardwareBack === false) return true;
    else if (enableHardwareBack) return false;
    else this.goLeftBack();
    return true;
  }

  exitApp(): void {
    const now = Date.now();
    // The login goes on: notices still come, and the next start enters by itself.
    if (this.lastBackPress && this.lastBackPress + 2000 >= now) return exitApp();
    this.lastBackPress = now;
    shortNotice('再按一次退出应用');
  }

  renderLoadingView(): ReactNode {
    return <Placeholder state="loading" shape={this.shape} />;
  }

  private renderBody(): ReactNode {
    const { isShowLoadAnim, isLoad, loadError }: FrameState = this.state;
    if (isShowLoadAnim && isLoad !== false) return this.renderLoadingView();
    if (loadError) return <Placeholder state="failed" text={loadError} again={() => this.refresh()} />;
    return this._render();
  }

  override render(): ReactNode {
    const s: FrameState = this.state;
    return (
      <View style={styles.page}>
        {this.props.route && this.detour() ? <SwipeGuard ask={() => this.goLeftBack()} /> : null}
        {s.showTitleBar === false ? (
          <PageStatusBar backgroundColor={s.statusBarColor || undefined} barStyle={s.statusBarStyle || 'default'} />
        ) : (
          <TitleBar
            title={s.pageTitle ?? ''}
            leftIcon={s.menuLeftIcon}
            leftTxt={s.menuLeftText}
            rightIcon={s.menuRightIcon}
            rightTxt={s.menuRightText}
            rightMenu={s.menuArray ?? []}
            pressLeft={() => this.goLeftBack()}
            pressRight={() => this.onRightPress()}
          />
        )}
        <View style={styles.body}>
          <PageRoom isTyping={() => this.isOnTop() && !topLayer()}>{this.renderBody()}</PageRoom>
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.primaryColor, ...(Platform.OS === 'web' && { overflow: 'hidden' as const }) },
  body: { flex: 1, backgroundColor: theme.groundColor },
  overlay: { alignItems: 'center', justifyContent: 'center' },
  overlayBox: {
    backgroundColor: theme.cardColor,
    borderRadius: 10,
    paddingHorizontal: 40,
    paddingVertical: 20,
    alignItems: 'center',
  },
  overlayText: { marginTop: 20 },
});
