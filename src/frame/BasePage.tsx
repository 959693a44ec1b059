import { type NavigationProp, type ParamListBase, useNavigation, usePreventRemove } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { Keyboard, Platform, StyleSheet, View } from 'react-native';
import { type AskedBlock, askedBlock } from '@/components/figures/Block';
import { type Done, isInDoubt, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { type Command, onCommander, pushCommander } from '@/core/events';
import { afterPress, isLeaving } from '@/core/flow/afterPress';
import { READING_TEXT } from '@/core/flow/rowActions';
import { thisLogin } from '@/core/flow/thisLogin';
import { sendOnce, type Telling, type WriteAction } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { onNewDay } from '@/core/life/newDay';
import { onWake } from '@/core/life/wake';
import { NavigateHelper, NavigateRouter, type Params } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { PageStatusBar } from '@/kit/bars/PageStatusBar';
import { TitleBar, type TitleBarMenuItem } from '@/kit/bars/TitleBar';
import { leaveFields } from '@/kit/fields/leave';
import type { TableIcon } from '@/kit/iconTable';
import { Placeholder } from '@/kit/lists/Placeholder';
import type { ShapeName } from '@/kit/lists/Shape';
import { askToDrop, tellLost } from '@/kit/overlays/ask';
import { topLayer } from '@/kit/overlays/layers';
import { Toast } from '@/kit/overlays/Toast';
import { showWaiting } from '@/kit/overlays/waiting';
import { PageRoom } from '@/kit/PageRoom';
import { Part } from '@/kit/Part';
import { onTurn, theme } from '@/kit/theme';
import { exitApp, onBackKey, shortNotice } from '@/platform/back';
import { reportFailure } from '@/platform/errors';
import { AuthorizeService } from '@/services/account/authorize';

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
  /** True for a page inside another page: that one handles the back key. */
  worker?: boolean;
  enableHardwareBack?: boolean;
  enableHardwareExit?: boolean;
  allowHardwareBack?: boolean;
}

/** What follows a write. */
interface Ending<T> extends Telling<T> {
  /** The page shows the written record: it stays open and loads again, whether the write succeeded or not. */
  stays?: boolean;
  /** The page already shows the result: the next write needn't wait until it has loaded again. */
  again?: boolean;
  /** Called after a success instead of going back. */
  next?: (content: T) => void;
  /** Opens a further page after a success, such as the cashier. This page stays open below and can write again. */
  onward?: (content: T) => void;
}

const HOMES = ['Home', 'SupplierMain', 'SupplierHome'];

/** Browsers have none of their own; there long forms needn't be compared at each redraw. */
const HAS_SWIPES = Platform.OS !== 'web';

/** On an iPhone the swipe back closes a page at once. While this is rendered, `ask` is called instead. */
function SwipeGuard({ ask }: { ask: () => void }) {
  const navigation = useNavigation();
  usePreventRemove(true, ({ data: { action } }) => {
    // Only a swipe sends POP with the name of a screen. Steps of the app itself are not stopped.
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
  private uncover?: () => void;
  private timers = new Set<ReturnType<typeof setTimeout>>();
  private isFilled = false;
  private isLoading = false;
  /** Writes that have been sent: their buttons are disabled until the page has loaded again. */
  private resting = new Set<WriteAction>();
  /** The write that was sent last. */
  private lastWrite?: WriteAction;
  /** Nobody was logged in when the page opened. */
  private isGuests = !flags.isLogin;
  /** The page shows what the staff member may do. */
  private needsRights = false;
  /** Another page is open above this one. */
  private isAway = false;
  /** `refresh` was called meanwhile: it runs when the user comes back. */
  private isOutdated = false;
  private returnSteps: (() => void)[] = [];
  private woken = () => {
    for (const list of this.paged) list.wake();
  };
  /** A delayed step that waits until the user comes back. */
  private due?: () => void;
  /** For the actions of rows and orders: how they redraw and reload the page. */
  protected pageHooks = {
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
    // Pages must override `refresh` as a method. As a field it would replace this wrapper, so that throws.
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
  /** By default the page loads again if the user opened it as a guest and has logged in since. */
  account_login_refresh(): void {
    if (this.isGuests && this.isAway && user.isStore()) this.refresh();
    // A tab stays open for the next store, who comes to it later.
    else if (user.isStore() && this.props.navigation?.getState()?.type === 'tab') this.isOutdated = true;
    this.isGuests = false;
  }
  area_update_refresh(): void {}
  /**
   * Loads what the page shows; by default its lists and figures. If another page is open above, it loads at once all
   * the same, so that the user never comes back to old content. Only a page with `onReturn()` waits until he is back.
   */
  refresh(): void {
    for (const list of this.paged) list.refresh();
  }
  /** Called after a write was refused or got no reply: loads what may have changed. What the user has typed stays. */
  readAgain(): void {}
  /** Whether the user has typed something that is not saved yet. Then he is asked before the page closes. */
  protected isUnsent(): boolean {
    return false;
  }
  /** Whether leaving now would lose that. While it is being saved, and once it has been, it is not lost. */
  protected wouldLose(): boolean {
    return !this.lastWrite?.busy && this.isUnsent();
  }
  /** Returns a step to run instead of going back, such as a question or another page. */
  protected detour(): (() => void) | false {
    return this.wouldLose() && (() => askToDrop(() => this.goToBack()));
  }
  onRightPress(): void {}

  // ---- what pages call

  /** The page's parameters, as declared in its route. A link from outside the app may omit any of them. */
  getNavigationParams<R extends keyof Pages | object = Params>(): Partial<R extends keyof Pages ? Pages[R] : R> {
    return (this.props.route?.params ?? {}) as Partial<R extends keyof Pages ? Pages[R] : R>;
  }

  /** Lets the page that opened this one reload. */
  refreshNavigation(): void {
    const { refresh } = this.getNavigationParams<{ refresh: unknown }>();
    if (typeof refresh === 'function') refresh(true);
  }

  /** Pass it as the parameter `refresh` to a page that changes something: then this page and those below load again. */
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
   * Loads the page's record. The first time, the page shows a loading state, and after a refusal the reason with a
   * button that calls `refresh`. Later, the old content stays until the reply. `why` can replace the server's message.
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

  /** What a form offers to choose from. It is read once: nothing that has been chosen changes by itself. */
  protected askedChoices<T>(ask: (done: Done<T>) => void, changed: () => void = this.redraw): AskedBlock<T> {
    const block = askedBlock(ask, changed);
    this.ends.push(block.close);
    return block;
  }

  /** Figures that load by themselves. They are read again whenever lists are, and stay until the answer. */
  protected askedFigures<T>(ask: (done: Done<T>) => void, changed?: () => void): AskedBlock<T> {
    const block = this.askedChoices(ask, changed);
    const { renew } = block;
    this.paged.push({
      refresh: renew,
      wake: renew,
      get isMissing() {
        return block.fault !== undefined;
      },
    });
    return block;
  }

  /** As `withSettings`, for what the staff member may do (`wholesale.canOperate`). */
  protected withRights(step: (ok: boolean) => void = this.redraw, anew = false): void {
    // A colleague may have taken them away while the phone slept.
    if (!this.needsRights) this.ends.push(onWake(() => user.isStaff() && this.renewRights()));
    this.needsRights = true;
    const { fkFlag, fkId, token } = AuthorizeService.getEntity();
    Setting.Wholesale.authorityConfig((_, ok) => this.alive && step(ok), { anew, party: { fkFlag, fkId }, token });
  }

  /** The same, but loads the rights again: they may have been changed. */
  protected renewRights(step?: (ok: boolean) => void): void {
    this.withRights(step, true);
  }

  /**
   * Every write of a page goes through here. It is sent once, however often the button is pressed. The user sees the
   * result on whichever page he is then. The pages below load again in any case. After a success this page closes;
   * otherwise it loads what may have changed (`readAgain`).
   */
  protected commit<T>(
    action: WriteAction,
    send: (done: Done<T>) => void,
    { success = '提交成功！', failure = '保存失败！', stays, again, next, onward, isTold }: Ending<T> = {},
  ): void {
    // The last write has been sent, but the page has not been loaded again since.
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
    const isSameLogin = thisLogin();
    const lost = (why: string) => {
      if (this.alive || !this.isUnsent() || !isSameLogin()) return false;
      tellLost(`“${this.state.pageTitle}”`, why);
      return true;
    };
    this.lastWrite = action;
    sendOnce(action, send, { success: onward ? '' : success, failure, isTold, again: again || !!onward, over, lost });
  }

  private endRest(isRead: boolean): void {
    const rested = [...this.resting];
    if (isRead) this.resting.clear();
    // The next write may be running already.
    for (const action of rested) if (!action.running) action.reset();
    if (rested.length) this.redraw();
  }

  /**
   * Runs a step later, such as going back after a toast. If another page is open above then, it waits for the return.
   */
  later(step: () => void, ms: number): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      this.onceOnTop(step);
    }, ms);
    this.timers.add(timer);
  }

  /** Runs a step now, or if another page is open above this one, when the user is back. */
  private onceOnTop(step: () => void): void {
    if (this.isOnTop()) step();
    else this.due = step;
  }

  /** Runs a step, by default `refresh`, each time the user comes back to this page from another one. */
  protected onReturn(step = () => this.refresh()): void {
    this.returnSteps.push(step);
  }

  /** For a page that is a tab: runs a step each time that the tab is shown. `tab` is its route in small letters. */
  protected onShown(tab: string, step: () => void): void {
    const listen = ([name, told]: Command) => name === 'navigate_refresh' && told.identity === tab && step();
    this.ends.push(onCommander(listen));
  }

  /** Runs a step, by default `refresh`, when a new day has begun: the page would show yesterday's data as today's. */
  protected onNewDay(step = () => this.refresh()): void {
    this.ends.push(onNewDay(step));
  }

  /**
   * Runs a step, by default `refresh`, when the app is looked at again after a while: others have gone on meanwhile. A
   * page that doesn't call this reads its lists and figures again.
   */
  protected onWake(step = () => this.refresh()): void {
    this.woken = step;
  }

  /** For a record that others change: runs a step, by default `refresh`, whenever the user comes back to it. */
  protected keepFresh(step = () => this.refresh()): void {
    this.onReturn(step);
    this.onWake(step);
  }

  private followFront(): void {
    const { navigation } = this.props;
    if (!navigation) return;
    // When the app starts from a notification, another page may be open above this one from the beginning.
    this.isAway = !navigation.isFocused();
    const leave = () => {
      this.isAway = true;
    };
    const comeBack = () => {
      if (!this.isAway || !this.alive) return;
      // The user may only pass this page on his way further back.
      if (isLeaving()) return afterPress(comeBack);
      if (!navigation.isFocused()) return;
      this.isAway = false;
      const { due } = this;
      this.due = undefined;
      for (const step of this.returnSteps) step();
      // The login had ended and stopped a load: load again now that the same user is back.
      const isMissing = !this.isLoading && (this.state.loadError || this.paged.some((list) => list.isMissing));
      if (this.isOutdated || isMissing) this.refresh();
      due?.();
    };
    this.ends.push(navigation.addListener('blur', leave), navigation.addListener('focus', comeBack));
  }

  pageVisit(route: string, detailText?: string): void {
    if (route) NavigateRouter.postVisit(route, detailText);
  }

  /** The user wants to leave: by the arrow, the back key, the browser's back button or a swipe. */
  goLeftBack(): void {
    const detour = this.detour();
    if (detour) detour();
    else this.goToBack();
  }

  goToBack(): void {
    const previous = NavigateHelper.beneath();
    if (flags.isRunning && previous === 'StartUp') return;
    if (flags.isLogin && previous === 'Login') return;
    NavigateHelper.goBack();
    if (flags.isClickAdvert && previous === 'StartUp') pushCommander('app_close_advert');
  }

  loginOut(): void {
    GlobalContext.loginOut(true, () => NavigateHelper.navigate('Login', { canBack: false }));
  }

  showLoadingOverlay(): void {
    this.uncover ??= showWaiting();
  }

  hideLoadingOverlay(): void {
    this.uncover?.();
    this.uncover = undefined;
  }

  // ---- the frame

  private innerCommander(command: Command): void {
    const [name, told] = command;
    if (name === 'page_asked') told.key === this.props.route?.key && this.refresh();
    else if (name === 'app_network_changed') this.app_network_changed();
    else if (name === 'account_login_refresh') {
      this.account_login_refresh();
      // The end of the last login took them along.
      if (this.needsRights && user.isStaff()) this.withRights();
    } else if (name === 'area_update_refresh') this.area_update_refresh();
    else this.parseCommander(command);
  }

  override componentDidMount(): void {
    this.alive = true;
    this.ends.push(
      onTurn(this.redraw),
      onWake(() => this.woken()),
    );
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
      // The user has left this page, and the pages below work: don't show them an error.
      reportFailure(error);
    }
    Keyboard.dismiss();
  }

  override componentDidCatch(error: Error, info: { componentStack?: string | null }): void {
    if (flags.isDebugger || flags.isDeveloper) Toast.error(`Error:${error}>>${info.componentStack ?? ''}`, 3);
    // The page has crashed. Its route shows a button to load it again.
    throw error;
  }

  /** The back key; true: it has been dealt with. */
  handleBackPress(): boolean {
    // Only the page on top handles the back key.
    if (!this.isOnTop()) return false;
    leaveFields();
    const { enableHardwareExit, allowHardwareBack, enableHardwareBack } = this.state;
    if (HOMES.includes(NavigateHelper.currently()) || enableHardwareExit) this.exitApp();
    else if (allowHardwareBack === false) return true;
    else if (enableHardwareBack) return false;
    // Only once the page has taken over what stood in its fields does it know whether leaving loses anything.
    else this.setState(null, () => this.goLeftBack());
    return true;
  }

  exitApp(): void {
    const now = Date.now();
    // The user stays logged in: he still gets notifications, and the next start needs no login.
    if (this.lastBackPress && this.lastBackPress + 2000 >= now) return exitApp();
    this.lastBackPress = now;
    shortNotice('再按一次退出应用');
  }

  renderLoadingView(): ReactNode {
    return <Placeholder state="loading" shape={this.shape} />;
  }

  // The same each time: a bar that stays as it is needn't be drawn again.
  private pressLeft = () => this.goLeftBack();
  private pressRight = () => this.onRightPress();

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
        {HAS_SWIPES && this.props.route && this.detour() ? <SwipeGuard ask={() => this.goLeftBack()} /> : null}
        {s.showTitleBar === false ? (
          <PageStatusBar backgroundColor={s.statusBarColor || undefined} barStyle={s.statusBarStyle || 'default'} />
        ) : (
          <TitleBar
            title={s.pageTitle ?? ''}
            leftIcon={s.menuLeftIcon}
            leftTxt={s.menuLeftText}
            rightIcon={s.menuRightIcon}
            rightTxt={s.menuRightText}
            rightMenu={s.menuArray}
            pressLeft={this.pressLeft}
            pressRight={this.pressRight}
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
});
