import {
  Dimensions,
  Keyboard,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  RefreshControl,
  ScrollView,
  StyleSheet,
  View,
} from 'react-native';
import { FollowCart } from '@/components/goods/FollowCart';
import { callService } from '@/components/site/openLink';
import { ServiceButton, stepAside } from '@/components/site/ServiceButton';
import { type Done, isLost, NO_REPLY_TEXT } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { loadPageWidgets, loadWidgets } from '@/core/site/loaders';
import { footerInset, statusBarHeight } from '@/core/utils/device';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { PullPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { PullFrame } from '@/kit/lists/PullFrame';
import { Foot } from '@/kit/lists/parts';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';
import { AreaService } from '@/services/places/area';
import { DecorateService } from '@/services/site/decorate';
import { OnlineService } from '@/services/site/serviceChat';
import { InSight, Scrolled } from './InSight';
import { keepLastPage, type LastPage, readLastPage, type WidgetData } from './lastPage';
import { withSize } from './pictureSize';
import { SearchTemp } from './SearchTemp';
import { Updating } from './Updating';
import { WidgetView } from './WidgetView';
import { dataKeys, drawable, isReady, type Link, type Widget, windowEnd, withData } from './widget';

export interface DecorateProps {
  /** 0: the site's home page. */
  pageId?: number;
  /** Staff look at the page; nothing on it can be pressed. */
  isPreview?: boolean;
  /** The page stands directly under the status bar. */
  hasAdjust?: boolean;
}

interface State extends FrameState {
  pageWidgets: Widget[];
  /** The last part whose data are there. */
  loadIndex: number;
  isLoading: boolean;
  refreshStatus: number;
  /** Why the last load failed. */
  failure: string;
  /** The page is that of an earlier visit. */
  isLast: boolean;
  site: typeof wholesale.coreConfig;
}

const TITLE_BAR = 48;
const SEARCH_BAR = 52;
const KEEP_DELAY = 2000;

const isUntitledPicture = (widget?: Widget) =>
  (widget?.WidgetName === 'Picture' || widget?.WidgetName === 'PictureSet') && widget.IsShowTitle !== 1;

/** A page that the tenant has laid out: the shop's home page, or another one. */
export default class Decorate extends BasePage<State, DecorateProps> {
  /** Login or area have changed since the page was loaded. */
  private isStale = false;
  private buyerId = user.fkId;
  private dnsTimer?: ReturnType<typeof setInterval>;
  private keeping?: ReturnType<typeof setTimeout>;
  private watchers = new Set<() => void>();
  private hasChat = OnlineService.isInitOnlineService();
  private floating = stepAside();

  constructor(props: PageProps & DecorateProps) {
    super(props);
    this.state = {
      showTitleBar: false,
      statusBarStyle: 'light-content',
      enableHardwareExit: true,
      allowHardwareBack: false,
      worker: props.isPreview || props.hasAdjust === false,
      isLoading: true,
      refreshStatus: ListStatus.none,
      failure: '',
      site: wholesale.coreConfig,
      ...this.lastPage(),
    };
  }

  override _componentDidMount() {
    this.onReturn(this.comeToFront);
    this.onShown('home', this.comeToFront);
    // Each day has offers of its own.
    this.onNewDay(() => this.initData(true));
    this.initialize();
    if (this.hasChat) OnlineService.registerOnlineService();
  }

  override componentDidUpdate(before: PageProps & DecorateProps) {
    if (before.pageId === this.props.pageId) return;
    this.setState(this.lastPage());
    this.reloadDate(true);
  }

  override _componentWillUnmount() {
    clearInterval(this.dnsTimer);
    clearTimeout(this.keeping);
    Keyboard.dismiss();
    if (this.hasChat) OnlineService.logoutOnlineService();
  }

  override account_login_refresh() {
    this.isStale = true;
  }

  override area_update_refresh() {
    this.isStale = true;
  }

  private comeToFront = () => {
    if (this.isStale || this.buyerId !== user.fkId) this.initData(true);
  };

  // ---- loading

  private pageId = () => this.props.pageId || 0;
  private userId = () => (this.props.isPreview ? 0 : user.fkId);

  /** What was shown at the last visit, so that nobody waits before an empty page. */
  private lastPage(): Pick<State, 'pageWidgets' | 'loadIndex' | 'isLast'> {
    const decorate = ({ widgets, datas }: LastPage) => this.decorateWidgets(widgets, datas);
    const pageWidgets = this.props.isPreview ? [] : readLastPage(this.pageId(), decorate);
    return { pageWidgets, loadIndex: -1, isLast: pageWidgets.length > 0 };
  }

  /** Somebody else's site shows its goods to customers only. */
  private asksLogin = () => dns.fkFlag !== dns.proprietor && dns.fkId > 0 && !dns.proprietorId && user.fkId < 1;
  private openLogin = () => NavigateHelper.navigate('Login', { canBack: false, role: 'store' });

  private initialize() {
    if (this.asksLogin()) this.openLogin();
    else if (!dns.fkId || !dns.proprietorId) this.checkSite();
    else this.initData(dns.fkFlag !== dns.proprietor);
  }

  /** Waits for the site to be found. */
  private checkSite() {
    this.dnsTimer = setInterval(() => {
      if (!this.asksLogin() && !dns.fkId) return;
      clearInterval(this.dnsTimer);
      if (this.asksLogin()) this.openLogin();
      else this.initData(true);
    }, 10);
  }

  private initData(force: boolean) {
    const { areaId } = user.area;
    this.withSettings((site) => {
      this.setState({ site });
      if (!site.AddressAssignDepot || areaId) return;
      AreaService.getDefaultAreaIdByBuyerId(user.fkId, true, () => this.alive && this.reloadDate(true));
    }, force);
    this.reloadDate(force);
  }

  private reloadDate(force: boolean) {
    this.isStale = false;
    // Prices and offers of another account are not for these eyes.
    if (this.buyerId !== user.fkId) this.setState(this.lastPage());
    this.buyerId = user.fkId;
    this.setState({ isLoading: true, refreshStatus: ListStatus.none, failure: '' });
    const loaded = this.latest('page', (list: Widget[], message?: string) => {
      if (message !== undefined) return this.fail(message);
      const widgets = drawable(list);
      this.loadWidgetDatas(widgets, 0, (ok, answer) => {
        if (!ok) return this.fail(answer, widgets);
        this.show(this.decorateWidgets(widgets, answer), 0);
        this.keep(widgets, answer);
      });
    });
    loadWidgets(force, { pageId: this.pageId(), userId: this.userId() }, loaded);
  }

  /** What is shown already stays. */
  private fail(message: string, widgets: Widget[] = []) {
    this.setState(({ pageWidgets }) => ({
      pageWidgets: pageWidgets.length ? pageWidgets : widgets,
      isLoading: false,
      refreshStatus: ListStatus.failed,
      failure: message || NO_REPLY_TEXT,
    }));
  }

  /** What has been read is read again as a whole: the page would become shorter under whoever has scrolled there. */
  private endOf = (widgets: readonly Widget[], start: number) =>
    Math.max(windowEnd(widgets, start, this.contentHeight()), this.state.loadIndex);

  /** The page with the data of its next parts, beginning at `start`. */
  private show(pageWidgets: Widget[], start: number) {
    const loadIndex = this.endOf(pageWidgets, start);
    const { more, end, empty } = ListStatus;
    const rest = loadIndex < pageWidgets.length - 1 ? more : end;
    const refreshStatus = pageWidgets.length ? rest : empty;
    this.setState({ pageWidgets, loadIndex, refreshStatus, isLoading: false, isLast: false });
    for (const { items } of pageWidgets.slice(start, loadIndex + 1)) if (items) this.loadMarketExtends(items);
  }

  /** Phones with little time for the start write the page down later; by then its pictures know their sizes. */
  private keep(widgets: Widget[], datas: WidgetData) {
    if (this.props.isPreview) return;
    clearTimeout(this.keeping);
    const [pageId, buyerId] = [this.pageId(), user.fkId];
    this.keeping = setTimeout(() => {
      const sized = Object.entries(datas).map(([key, rows]) => [key, rows.map(withSize)]);
      if (buyerId === user.fkId) keepLastPage(pageId, { widgets, datas: Object.fromEntries(sized) });
    }, KEEP_DELAY);
  }

  private contentHeight(): number {
    const { hasAdjust = true, isPreview } = this.props;
    const tabBar = isPreview ? 0 : theme.tabBarHeight + footerInset();
    return Dimensions.get('window').height - statusBarHeight() - (hasAdjust ? 0 : TITLE_BAR) - tabBar;
  }

  private loadWidgetDatas(widgets: Widget[], start: number, done: Done<WidgetData>) {
    const keys = dataKeys(widgets.slice(start, this.endOf(widgets, start) + 1));
    if (!keys.length) return done(true, {});
    const loaded: Done<Record<string, Link[]> | null> = (ok, answer) =>
      ok ? done(true, answer ?? {}) : done(false, answer);
    loadPageWidgets(keys, { userId: this.userId() }, this.latest('page', loaded));
  }

  private decorateWidgets(widgets: Widget[], datas: WidgetData): Widget[] {
    const toItems = (rows: Link[]) =>
      toItemModels('widget', rows, { priceDigits: wholesale.coreConfig.PriceDigits, isDesc: true });
    const tools = { webDomain: ApiConfig.h5Domain, toItems };
    return widgets.map((widget) => {
      const rows = datas[widget.Keyword ?? ''];
      return rows?.length ? withData(widget, rows, tools) : widget;
    });
  }

  private loadMarketExtends(items: ItemModel[]) {
    const { QuantityDigits: quantityDigits } = wholesale.coreConfig;
    loadItemMarkets(items, { userId: user.fkId, quantityDigits, seller: 'productFKId' }, () => {
      if (this.alive) this.redrawWidgets((widget) => widget.items === items);
    });
  }

  /** The goods that can be counted from here. */
  private cartItems = () =>
    this.state.pageWidgets.flatMap(({ WidgetName, items = [] }) => (WidgetName === 'ProductsCart' ? items : []));
  private redrawCart = () => this.redrawWidgets(({ WidgetName }) => WidgetName === 'ProductsCart');

  /** Parts whose products have been changed in place. */
  private redrawWidgets(isChanged: (widget: Widget) => boolean) {
    this.setState(({ pageWidgets }) => ({
      pageWidgets: pageWidgets.map((widget) => (isChanged(widget) ? { ...widget } : widget)),
    }));
  }

  private onHeaderRefresh = () => {
    const { isLoading, refreshStatus } = this.state;
    if (!isLoading && refreshStatus !== ListStatus.loading) this.initData(true);
  };

  private onFooterRefresh = () => {
    const { isLoading, refreshStatus, pageWidgets, loadIndex } = this.state;
    if (isLoading || (refreshStatus !== ListStatus.more && refreshStatus !== ListStatus.failed)) return;
    this.setState({ refreshStatus: ListStatus.loading });
    this.loadWidgetDatas(pageWidgets, loadIndex + 1, (ok, answer) => {
      if (ok) this.show(this.decorateWidgets(this.state.pageWidgets, answer), loadIndex + 1);
      else this.setState({ refreshStatus: ListStatus.failed });
    });
  };

  // ---- the user

  private onScrolled = (watcher: () => void) => {
    this.watchers.add(watcher);
    return () => void this.watchers.delete(watcher);
  };

  private onScrollEvent = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    for (const look of [...this.watchers]) look();
    this.floating.onScroll(nativeEvent);
    // The next parts are on their way a screen ahead.
    const isNear = contentOffset.y + 2 * layoutMeasurement.height >= contentSize.height;
    if (isNear && this.state.refreshStatus === ListStatus.more) this.onFooterRefresh();
  };

  /** Parts without data may leave a page too short to be scrolled. */
  private onContentSizeChange = (_width: number, height: number) => {
    if (height < this.contentHeight() && this.state.refreshStatus === ListStatus.more) this.onFooterRefresh();
  };

  private onLinkToEvent = (link?: string) => DecorateService.linkTo(link);
  private onClickNotice = (messageId: number) => NavigateHelper.navigate('DecorateNotice', { messageId });
  private onSearchEvent = (keyword: string) =>
    NavigateHelper.pushTo('ProductList', { keyword, worker: this.props.isPreview === true });

  private onClickService = () => {
    if (!this.hasChat) {
      Toast.error('很抱歉，当前应用尚未配置在线客服，请联系客服处理！', 2);
      return;
    }
    if (flags.isLogin) OnlineService.setUserInfo();
    OnlineService.openOnlineService();
  };

  // ---- the screen

  private service() {
    const { isPreview } = this.props;
    const isShown = !isPreview && this.pageId() === 0;
    return { isShowServer: isShown && this.hasChat, isShowPhone: isShown && ApiConfig.showServiceTel };
  }

  /** Beside the search box it covers no goods. */
  private renderService() {
    const { isShowServer, isShowPhone } = this.service();
    if (!isShowServer && !isShowPhone) return null;
    const ways = [
      ...(isShowServer ? [{ text: '在线客服', open: this.onClickService }] : []),
      ...(isShowPhone ? [{ text: '电话客服', open: callService }] : []),
    ];
    const press = () => {
      if (ways.length === 1) return ways[0].open();
      PullPicker.show(
        '联系客服',
        ways.map(({ text }) => text),
        -1,
        (_, at) => ways[at].open(),
      );
    };
    return (
      <Touch aria-label="客服" reach={4} style={styles.service} onPress={press}>
        <Icon icon="service" size={24} color={theme.textInverse} />
      </Touch>
    );
  }

  private _renderWidget = (widget: Widget, at: number, widgets: Widget[]) => {
    const { site, isLast } = this.state;
    const key = widget.Keyword || at;
    if (widget.WidgetName === 'Search') {
      return (
        <SearchTemp key={key} widget={widget} onSearchEvent={this.onSearchEvent}>
          {this.renderService()}
        </SearchTemp>
      );
    }
    if (!isReady(widget)) return <View key={key} />;
    // Pictures that follow one another may be one picture in parts.
    const goesOn = (from: Widget, to?: Widget) => isUntitledPicture(from) && isUntitledPicture(to);
    const above = widgets.slice(0, at).reduce((sum, { WidgetHeight = 0 }) => sum + WidgetHeight, 0);
    return (
      <View
        key={key}
        style={[
          styles.part,
          goesOn(widget, widgets[at - 1]) && styles.openAbove,
          goesOn(widget, widgets[at + 1]) && styles.openBelow,
        ]}
      >
        <InSight first={above < this.contentHeight()} height={widget.WidgetHeight ?? 0}>
          <WidgetView
            widget={widget}
            width={Dimensions.get('window').width - 2 * theme.cardGap}
            site={site}
            isFresh={!isLast}
            onLinkTo={this.onLinkToEvent}
            onClickNotice={this.onClickNotice}
          />
        </InSight>
      </View>
    );
  };

  private _renderFooter() {
    const { isLoading, refreshStatus, failure, pageWidgets } = this.state;
    const isBlank = !pageWidgets.some(({ Datas }) => Datas?.length);
    if (isLoading) return isBlank ? <Placeholder state="loading" /> : null;
    if (!isBlank && failure) return null;
    const emptyText = '页面还没有装修，请到分类中选购';
    if (!failure) return <Foot status={refreshStatus} emptyText={emptyText} more={this.onFooterRefresh} />;
    return <Placeholder state="failed" text={failure} again={this.onHeaderRefresh} />;
  }

  /** The page could not be renewed, but there is one. */
  private renderOld() {
    const { failure, pageWidgets } = this.state;
    if (!failure || !pageWidgets.some(({ Datas }) => Datas?.length)) return null;
    const why = isLost(failure) ? '网络繁忙' : '页面未能更新';
    return (
      <View role="alert" style={styles.old}>
        <Label type="warning" size="sm" style={pageStyles.flex1} text={`${why}，显示的是上次的页面`} />
        <Button size="sm" title="重新加载" onPress={this.onHeaderRefresh} />
      </View>
    );
  }

  override _render() {
    const { hasAdjust = true, isPreview } = this.props;
    const { pageWidgets, isLoading } = this.state;
    const isEmpty = !pageWidgets.length;
    const searchIndex = pageWidgets.findLastIndex(({ WidgetName }) => WidgetName === 'Search');
    return (
      <View style={pageStyles.flex1}>
        {hasAdjust ? (
          <View style={[styles.status, { height: statusBarHeight() + (isEmpty ? SEARCH_BAR : 0) }]} />
        ) : null}
        <PullFrame onPull={this.onHeaderRefresh}>
          <Scrolled.Provider value={this.onScrolled}>
            <ScrollView
              style={pageStyles.flex1}
              keyboardShouldPersistTaps="handled"
              showsVerticalScrollIndicator={false}
              scrollEventThrottle={16}
              stickyHeaderIndices={searchIndex < 0 ? undefined : [searchIndex]}
              refreshControl={<RefreshControl refreshing={false} onRefresh={this.onHeaderRefresh} />}
              onScroll={this.onScrollEvent}
              onContentSizeChange={this.onContentSizeChange}
            >
              {pageWidgets.map(this._renderWidget)}
              {this._renderFooter()}
              {isPreview ? <View style={StyleSheet.absoluteFill} /> : null}
            </ScrollView>
          </Scrolled.Provider>
          {isLoading && !isEmpty ? <Updating /> : null}
        </PullFrame>
        <FollowCart rows={this.cartItems} changed={this.redrawCart} />
        {this.renderOld()}
        {searchIndex < 0 && !(isEmpty && isLoading) ? (
          <ServiceButton
            {...this.service()}
            onClickServer={this.onClickService}
            onClickPhone={callService}
            aside={this.floating.aside}
          />
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  status: { backgroundColor: theme.primaryColor },
  part: {
    marginTop: theme.cardGap,
    marginHorizontal: theme.cardGap,
    borderRadius: theme.cardRadius,
    overflow: 'hidden',
  },
  openAbove: { marginTop: 0, borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  openBelow: { borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
  service: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', marginRight: -6 },
  old: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.warningTint,
  },
});
