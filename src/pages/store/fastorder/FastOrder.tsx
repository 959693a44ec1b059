import { StyleSheet, View } from 'react-native';
import { BarCodeSearch } from '@/components/goods/BarCodeSearch';
import { CategoryView } from '@/components/goods/CategoryView';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { askLogin, NavigateHelper, NavigateRouter } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { statusBarHeight } from '@/core/utils/device';
import { isOn } from '@/core/utils/read';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Projector } from '@/kit/overlays/Projector';
import { pageStyles } from '@/kit/pageStyles';
import { lineBelow, theme } from '@/kit/theme';
import { BuyingList } from './BuyingList';
import { PhotoTab } from './PhotoTab';
import { RebuyList } from './RebuyList';

interface State {
  tabIndex: number;
  openTakePhoto: boolean;
}

const PHOTO = 5;
const tabs = ['目录', '收藏', '常购', '复购', '扫码', '拍照'];
const visits = ['', 'Collection', 'Commodity', 'LongOrder', 'Scanner', 'CameraOrder'];

const takesPhotos = ({ TakePhoto }: Record<string, number>) => Number(TakePhoto) === 1;

/** Orders again without browsing the mall. */
export default class FastOrder extends BasePage<State> {
  /** Login or area have changed since the page was last in front. */
  private isStale = false;
  /** A new one sets the strip back to the tab that is shown. */
  private refused = 0;
  private visit = 0;
  /** Who photographs and types codes here. With another store a new round begins; a guest who logs in goes on. */
  private owner = user.fkId;
  private round = 0;

  constructor(props: PageProps) {
    super(props);
    const { showTitleBar, tabIndex } = this.getNavigationParams<'FastOrder'>();
    this.state = {
      pageTitle: '快速下单',
      showTitleBar: isOn(showTitleBar),
      statusBarStyle: 'light-content',
      tabIndex: Number(tabIndex) || 0,
      openTakePhoto: takesPhotos(wholesale.functionConfig),
    };
  }

  override _componentDidMount() {
    this.loadSettings();
    this.pageVisit(visits[this.state.tabIndex]);
    // Whoever has logged in on the way comes back without a press on the tab.
    this.onReturn(() => NavigateRouter.routeNotice('FastOrder'));
    this.onShown('fastorder', () => {
      if (!this.isStale) return;
      this.isStale = false;
      this.loadSettings();
    });
  }

  override parseCommander([command, told]: Command) {
    if (command === 'change_fast_order') this.changeTab(Number(told.tabIndex) || 0);
  }

  override account_login_refresh() {
    if (this.owner && this.owner !== user.fkId) this.round += 1;
    this.owner = user.fkId;
    this.isStale = true;
    this.setState({ tabIndex: 0 });
  }

  override area_update_refresh() {
    this.isStale = true;
  }

  private loadSettings = () => {
    this.withSettings(undefined, true);
    Setting.Wholesale.functionConfig(
      (rights, ok) => {
        if (ok && this.alive) this.setState({ openTakePhoto: takesPhotos(rights) });
      },
      { anew: true },
    );
  };

  private changeTab = (tabIndex: number) => {
    if (flags.isAlone && !flags.isLogin) {
      this.refused += 1;
      this.redraw();
      return askLogin();
    }
    this.visit += 1;
    this.setState({ tabIndex });
    this.pageVisit(visits[tabIndex]);
  };

  /** The scanner is a page of its own. */
  private isWatched = () => this.props.navigation?.isFocused() !== false || NavigateHelper.currently() === 'Scanner';

  override _render() {
    const { showTitleBar, openTakePhoto, tabIndex } = this.state;
    const count = openTakePhoto ? tabs.length : PHOTO;
    const shown = tabIndex < count ? tabIndex : 0;
    const list = (at: number) => ({
      visit: this.visit,
      isShown: () => this.state.tabIndex === at,
      onPull: this.loadSettings,
    });
    return (
      <View style={pageStyles.flex1}>
        {showTitleBar ? null : <View style={[styles.strip, { height: statusBarHeight() }]} />}
        <SegmentedBar key={`${count} ${this.refused}`} activeIndex={shown} onChange={this.changeTab} style={styles.bar}>
          {tabs.slice(0, count).map((title) => (
            <SegmentedBar.Item key={title} title={title} />
          ))}
        </SegmentedBar>
        <Projector index={shown} style={pageStyles.flex1}>
          <CategoryView showCategory showLayout={false} enableReceive={false} />
          <BuyingList type="favorite" {...list(1)} />
          <BuyingList type="often" {...list(2)} />
          <RebuyList {...list(3)} isOnTop={() => this.isOnTop()} />
          <BarCodeSearch
            key={`codes ${this.round}`}
            buyerId={user.fkId}
            placeholder="请输入或扫描条码！"
            isWanted={() => this.state.tabIndex === 4 && this.isWatched()}
          />
          <PhotoTab key={`photos ${this.round}`} />
        </Projector>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  strip: { backgroundColor: theme.primaryColor },
  bar: { ...lineBelow, height: theme.tabsHeight },
});
