import { ActivityIndicator, Dimensions, StyleSheet, View } from 'react-native';
import { type Data, isLost, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { configState, type StartPicture } from '@/core/config/state';
import { ekeys } from '@/core/context/ekeys';
import { flags } from '@/core/context/flags';
import type { Command } from '@/core/events';
import { writeAction } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { readLink } from '@/core/navigation/pages';
import { SqliteDatabase } from '@/core/storage/database';
import { StorageUtils } from '@/core/storage/storage';
import { statusBarHeight } from '@/core/utils/device';
import { getImageUrl } from '@/core/utils/images';
import { LoggerUtils } from '@/core/utils/logger';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { wantedPage } from '@/frame/startAnew';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { leaveLayers } from '@/kit/overlays/layers';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { CustomCarousel } from '@/kit/pictures/CustomCarousel';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { exitApp } from '@/platform/back';
import { rescuePhoto } from '@/platform/camera';
import { initDevice } from '@/platform/device';
import { hostReady } from '@/platform/host';
import { startMap } from '@/platform/mapSdk';
import { onNoticeOpened } from '@/platform/notices';
import { hideSplash } from '@/platform/splash';
import { LoginService, roleOf } from '@/services/account/account';
import type { LoginContent } from '@/services/account/authorize';
import { StoreProfileService } from '@/services/account/profile';
import { UserService } from '@/services/account/savedAccounts';
import { DecorateService } from '@/services/site/decorate';
import { askConsent, offerUpgrade } from './dialogs';
import { pageOfNotice } from './notices';
import { Splash } from './Splash';

const SECONDS = 3;
const LOGIN_LOST = '自动登录失败，请检查手机网络!';
const { user } = GlobalContext;

interface State extends FrameState {
  startPictures: StartPicture[];
  downTime: number;
  nextText: string;
  /** The server is being asked, and there is nothing to skip. */
  loading: boolean;
  /** Why the start can't go on; empty while it does. */
  trouble: string;
  /** What can be done about it. */
  way: string;
  /** The way on without what has failed, if there is one. */
  without?: () => void;
}

/** From the cold start to the first page: consent, configuration, site, start pictures, the remembered login. */
export default class StartUp extends BasePage<State> {
  override state: State = {
    showTitleBar: false,
    statusBarStyle: 'dark-content',
    worker: true,
    startPictures: [],
    downTime: SECONDS,
    nextText: '跳过 ',
    loading: false,
    trouble: '',
    way: '重试',
  };

  // Each step runs once at a time, and not again after it has succeeded.
  private beginning = writeAction();
  private configuring = writeAction();
  private resolving = writeAction();
  private loggingIn = writeAction();
  /** The step that failed; it is repeated when the network returns or the user asks for it. */
  private failed: (() => void) | null = null;
  private resolved = false;
  private skipped = false;
  private settled = false;
  private taskTimer: ReturnType<typeof setTimeout> | undefined;
  /** The profile token of a store that must complete its profile first. */
  private profileToken: string | null = null;
  /** Where the picture leads that was pressed. It waits for the login: what is shown there depends on who has pressed. */
  private link = '';
  /** The notification that was opened last. */
  private notice?: Data;

  override _componentDidMount() {
    // However a page that covered the start is left, the way goes on.
    this.onReturn(this.closeAdvert);
    if (configState.appConfig.isRead) this.begin();
  }

  override parseCommander([command]: Command) {
    if (command === 'app_config_completed') this.begin();
    if (command === 'app_close_advert') this.closeAdvert();
  }

  override app_network_changed() {
    if (flags.appNetWorkConnected) this.repeat();
  }

  private begin = () =>
    this.beginning.run(async (end) => {
      end(true);
      flags.isRunning = false;
      flags.isClickAdvert = false;
      hideSplash();
      await Promise.allSettled([StorageUtils.init(), SqliteDatabase.initialize()]);
      if (StorageUtils.getItem(ekeys.show_privacy_key) === true) this.connect();
      else this.ask();
    });

  private ask = () =>
    askConsent(
      () => {
        StorageUtils.setItem(ekeys.show_privacy_key, true, 0);
        this.connect();
      },
      () => {
        StorageUtils.setItem(ekeys.show_privacy_key, false, 0);
        // iPhones and some browsers don't let the app close itself: the user can read the terms again.
        this.failed = this.ask;
        this.setState({ trouble: '同意服务协议和隐私政策后才能使用', way: '重新阅读' });
        exitApp();
      },
    );

  private connect() {
    this.setState({ loading: true });
    // Android may build the screen anew without ending the app: then the next start page hears them.
    const endNotices = onNoticeOpened((payload) => {
      this.notice = payload;
      if (flags.isRunning) this.openNotice();
    });
    this.ends.push(endNotices);
    GlobalContext.monitorNetWorkStatus();
    const goOn = () => GlobalContext.getNetWorkConnected(this.loadConfig);
    initDevice().then(goOn, goOn);
  }

  private loadConfig = () =>
    this.configuring.run((end) =>
      GlobalContext.loadConfig((ok, config) => {
        end(ok);
        if (!ok) return this.stop(this.loadConfig, config?.Message);
        ApiConfig.setConfig();
        const startPictures = config.startPictures ?? [];
        this.setState({ startPictures, loading: !startPictures.length });
        if (config.upgradeStatus) offerUpgrade(config, this.afterConfig);
        else this.afterConfig();
      }),
    );

  private afterConfig = () => {
    GlobalContext.codePushCheckUpdate();
    // Nothing waits for the map, and the way here led through the user's consent.
    startMap({ ios: ApiConfig.amap_ios_key, android: ApiConfig.amap_android_key }).catch((error) =>
      LoggerUtils.write(String(error), 'map'),
    );
    this.resolveSite();
  };

  private resolveSite = () =>
    this.resolving.run((end) =>
      GlobalContext.loginOut(false, () =>
        GlobalContext.appInitialize((found, why) => {
          end(found);
          if (!found) return this.stop(this.resolveSite, why);
          this.resolved = true;
          const pictures = this.state.startPictures.length;
          if (!pictures || this.skipped) this.logIn();
          else if (pictures === 1) this.countDown();
        }),
      ),
    );

  /** `why` is what the server says, as of a site that is closed or under maintenance. */
  private stop(step: () => void, why = '') {
    this.failed = step;
    Toast.error('请退出应用稍后再试!', 2);
    const reason = reasonOf(why);
    if (reason && !isLost(reason)) return this.setState({ trouble: reason });
    GlobalContext.getNetWorkConnected((connected) =>
      this.setState({ trouble: connected ? '暂时连接不上服务器' : '没有网络，连接后将自动继续' }),
    );
  }

  private repeat = () => {
    const step = this.failed;
    if (!step) return;
    this.failed = null;
    this.setState({ trouble: '', way: '重试', without: undefined });
    step();
  };

  private showPicture = (index: number) => {
    if (index === this.state.startPictures.length - 1) this.countDown();
  };

  private countDown() {
    if (!this.resolved || this.taskTimer || this.loggingIn.busy) return;
    const step = (downTime: number) => {
      this.setState({ downTime, nextText: `跳过 ${downTime}s` });
      this.taskTimer = setTimeout(() => (downTime > 1 ? step(downTime - 1) : this.logIn()), 1000);
    };
    step(SECONDS);
  }

  private skip = () => {
    this.skipped = true;
    if (this.resolved) this.logIn();
    else this.repeat();
  };

  private logIn = () =>
    this.loggingIn.run((end) => {
      clearTimeout(this.taskTimer);
      this.setState({ loading: true });
      const settle = () => {
        end(true);
        this.settle();
      };
      UserService.autoLogin((restored) => {
        if (!restored || !user.token) return settle();
        LoginService.updateToken(user, (ok, answer) => {
          if (!ok && isLost(answer)) {
            // The login is still valid, so the user need not type his password.
            end(false);
            this.failed = this.logIn;
            return this.setState({ trouble: LOGIN_LOST, without: this.goWithout });
          }
          if (ok) this.readProfile(answer);
          // An empty answer: somebody else has logged in meanwhile, or nobody is to.
          else if (answer && !this.needsProfile(answer)) return this.tellRefused(answer, settle);
          settle();
        });
      });
    });

  private settle = () => {
    this.settled = true;
    // A store that must complete its profile sees nothing else before.
    if (this.link && this.profileToken === null) this.openAdvert();
    else this.enter();
  };

  /** Goes on without logging in. The account stays remembered. */
  private goWithout = () =>
    this.loggingIn.run((end) => {
      end(true);
      this.failed = null;
      this.setState({ trouble: '', loading: true });
      GlobalContext.loginOut(true, this.settle);
    });

  private readProfile({ manager }: LoginContent) {
    if (!user.isStore() || !StoreProfileService.checkProfileStatus(manager?.ProfileStatus)) return;
    this.profileToken = String(manager?.ProfileToken ?? '');
  }

  private needsProfile(refusal: string): boolean {
    const { incomplete, profileToken } = StoreProfileService.readProfileMessage(refusal);
    if (!user.isStore() || !incomplete) return false;
    this.profileToken = profileToken;
    return true;
  }

  private tellRefused(refusal: string, then: () => void) {
    Toast.message(StoreProfileService.readProfileMessage(refusal).message, 2, () => GlobalContext.loginOut(true, then));
  }

  private openPicture = ({ LinkUrl: link }: StartPicture) => {
    if (!link || link === 'undefined') return;
    this.link = link.includes('http') ? link : ApiConfig.h5Domain + link;
    this.skip();
  };

  private openAdvert() {
    flags.isClickAdvert = true;
    DecorateService.linkTo(this.link);
    // A link that opened no page holds nothing up.
    this.later(this.closeAdvert, 1000);
  }

  private closeAdvert = () => {
    flags.isClickAdvert = false;
    this.enter();
  };

  /** The first navigation: once, after the login has been settled, and never while an advert is open. */
  private enter() {
    if (!this.settled || flags.isRunning || flags.isClickAdvert) return;
    flags.isRunning = true;
    const { profileToken } = this;
    const wanted = wantedPage();
    if (profileToken !== null && (flags.isLogin || !flags.mustLogin)) {
      NavigateHelper.navigate('PerfectProfile', { profileToken });
    } else {
      const route = user.initRoute();
      NavigateHelper.follow(route === 'Login' ? [route, { canBack: false }] : [route]);
      if (wanted && route !== 'Login') NavigateHelper.follow(wanted);
    }
    this.openNotice();
    hostReady((name, params) => {
      const link = readLink(name, params);
      if (link) NavigateHelper.follow(link);
    });
    const tell = (isSaved: boolean) => isSaved && Toast.message('刚才拍摄的内容已存入相册，可从相册选取', 3);
    rescuePhoto().then(tell, () => {});
  }

  /** A notification that started the app waits for the login. */
  private openNotice() {
    const page = this.notice && flags.isLogin && pageOfNotice(this.notice, roleOf(user.fkFlag));
    this.notice = undefined;
    if (!page) return;
    leaveLayers();
    NavigateHelper.follow(page);
  }

  override _render() {
    const { startPictures, nextText, loading, trouble, way, without } = this.state;
    const { width, height } = Dimensions.get('window');
    if (!startPictures.length || trouble)
      return <Splash loading={loading} trouble={trouble} way={way} without={without} again={this.repeat} />;
    return (
      <View style={pageStyles.container}>
        <CustomCarousel
          datas={startPictures}
          sliderWidth={width}
          sliderHeight={height}
          loop
          autoplay
          control={startPictures.length > 1}
          onChange={this.showPicture}
          renderItem={({ item }) => (
            <Touch role="link" disabled={loading || !item.LinkUrl} onPress={() => this.openPicture(item)}>
              <Imager source={getImageUrl(item.ImageUrl)} resizeMode="cover" style={{ width, height }} />
            </Touch>
          )}
        />
        {loading ? (
          <ActivityIndicator style={styles.foot} color={theme.textSecond} />
        ) : (
          <Button
            size="sm"
            title={<Label type="white" size="sm" number text={nextText} />}
            style={[styles.skip, { top: statusBarHeight() + 12 }]}
            onPress={this.skip}
          />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  skip: { position: 'absolute', right: 16, borderWidth: 0, backgroundColor: 'rgba(31, 35, 41, 0.65)' },
  foot: { position: 'absolute', left: 24, right: 24, bottom: 64 },
});
