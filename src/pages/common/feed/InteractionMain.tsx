import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { plainText } from '@/components/site/htmlText';
import type { Command } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { statusBarHeight } from '@/core/utils/device';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { HeadIcon } from '@/kit/bars/HeadIcon';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { type RefreshListHandle, RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import { InteractionService, type PostRow, type Section } from '@/services/feed/interaction';
import { NewsTile } from './NewsTile';
import { NoticeRow } from './NoticeRow';
import { gridStyle } from './PostCard';
import { followPosts, postLikes } from './posts';

interface State extends FrameState {
  /** The newest posts, the notices where the site has them, the news. */
  tabs: Section[];
  tabIndex: number;
  /** What the news are divided into. */
  sections: Section[];
  sectionIndex: number;
  /** How the sections' load stands; without them only the newest posts are shown. */
  sectionsAre: 'loading' | 'ready' | 'failed';
  /** The tabs are shown once it is known which there are: none moves away from under a finger. */
  hasTabs: boolean;
}

interface Search {
  keywords: string;
  sectionId?: number;
}

const NEWS = '资讯';
const start = () => ({
  tabs: [
    { Id: 0, Name: '最新' },
    { Id: 0, Name: NEWS },
  ],
  tabIndex: 0,
  sections: [],
  sectionIndex: 0,
  sectionsAre: 'loading' as const,
  hasTabs: false,
});

/** What the wholesaler and the stores show one another: a tab of both homes, and a page of its own. */
export default class InteractionMain extends BasePage<State> {
  /** Somebody else has logged in since it was loaded. A list that is emptied out of sight stays blank: there is none. */
  private isStale = false;
  private view = createRef<RefreshListHandle>();

  private list = this.pagedList<PostRow, Search>({
    query: { keywords: '' },
    load: (query, pageIndex, pageSize, answer) =>
      InteractionService.getInteractionList({ ...query, pageIndex, pageSize }, answer),
  });

  private like = postLikes(this.list);

  constructor(props: PageProps) {
    super(props);
    const { showTitleBar } = this.getNavigationParams<'InteractionMain'>();
    this.state = {
      pageTitle: '发现',
      showTitleBar: isOn(showTitleBar),
      statusBarStyle: 'light-content',
      ...start(),
    };
  }

  override _componentDidMount() {
    this.onReturn(this.comeToFront);
    this.onShown('discover', this.comeToFront);
    this.begin();
  }

  private begin() {
    this.loadSections();
    this.list.refresh({ keywords: '' });
  }

  override account_login_refresh() {
    this.setState(start());
    this.list.close();
    this.list.edit(() => []);
    this.isStale = true;
    // Nobody comes back to a route as to a tab.
    if (this.props.route?.name === 'InteractionMain') this.comeToFront();
  }

  override parseCommander(command: Command) {
    followPosts(this.list, command, this.reload);
  }

  private comeToFront = () => {
    if (!this.isStale) return;
    this.isStale = false;
    this.begin();
  };

  // ---- loading

  private loadSections = () => {
    this.setState({ sectionsAre: 'loading' });
    InteractionService.getInteractionSection(
      this.latest('sections', (ok, rows) => {
        if (!ok) return this.setState({ sectionsAre: 'failed', hasTabs: true });
        const { tabs } = start();
        const sections: Section[] = [];
        for (const section of rows) {
          if (section.Name === '公告') tabs.splice(1, 0, section);
          else sections.push(section);
        }
        // Asked for again, they may come while the user waits for the news.
        const isNews = this.tab().Name === NEWS;
        this.setState(
          { tabs, tabIndex: isNews ? tabs.length - 1 : 0, sections, sectionsAre: 'ready', hasTabs: true },
          () => {
            if (isNews) this.search();
          },
        );
      }),
    );
  };

  private tab = () => this.state.tabs[this.state.tabIndex];

  /** Loads what the chosen tab and section hold. */
  private search(keywords = this.list.query.keywords) {
    const { sections, sectionIndex } = this.state;
    const { Id, Name } = this.tab();
    const sectionId = Name === NEWS ? sections[sectionIndex]?.Id : Id || undefined;
    this.list.refresh({ keywords, ...(sectionId && { sectionId }) });
  }

  private initialize = (isReload: boolean, isHeader?: boolean, done?: Parameters<typeof this.list.loadPage>[2]) => {
    if (isReload && this.state.sectionsAre === 'failed') this.loadSections();
    this.list.loadPage(isReload, isHeader, done);
  };

  private onChangeTabIndex = (tabIndex: number) => {
    if (tabIndex !== this.state.tabIndex) this.setState({ tabIndex }, () => this.search());
  };

  private onChangeSectionIndex = (sectionIndex: number) => {
    if (sectionIndex !== this.state.sectionIndex) this.setState({ sectionIndex }, () => this.search());
  };

  private onSearchCallBack = (keyword: string) => this.alive && this.search(keyword || '');

  // ---- what a post can do

  private reload = () => {
    if (!this.alive) return;
    // What is new stands at the top.
    this.view.current?.scrollToOffset({ offset: 0 });
    this.list.refresh();
  };

  private open = (post: PostRow) =>
    NavigateHelper.navigate(post.Type === 2 ? 'InteractionVideo' : 'InteractionDetail', {
      interactionId: post.Id,
    });

  private openNotice = ({ Id }: PostRow) => NavigateHelper.navigate('NoticeDetail', { interactionId: Id });
  private openAuthor = ({ ManagerId }: PostRow) =>
    NavigateHelper.navigate('InteractionDiscover', { userId: ManagerId });

  // ---- drawing

  private renderHeader() {
    const { tabs, tabIndex, hasTabs } = this.state;
    const { keywords } = this.list.query;
    const search = () => NavigateHelper.navigate('InteractionSearch', { keywords, callback: this.onSearchCallBack });
    return (
      <View style={styles.header}>
        <HeadIcon onWhite icon="icon_interaction_add" name="发布" link={['InteractionAdd', { refresh: this.reload }]} />
        <View role="tablist" style={styles.tabs}>
          {(hasTabs ? tabs : []).map(({ Name }, at) => {
            const isChosen = at === tabIndex;
            return (
              <Touch
                key={at}
                role="tab"
                aria-selected={isChosen}
                onPress={() => this.onChangeTabIndex(at)}
                style={styles.tab}
              >
                <Label type={isChosen ? 'default' : 'gray'} size={isChosen ? 'xl' : 'md'} bold={isChosen} text={Name} />
                {isChosen ? <View style={styles.line} /> : null}
              </Touch>
            );
          })}
        </View>
        <Touch aria-label="搜索" aria-pressed={!!keywords} reach={10} onPress={search}>
          <Icon icon="icon_interaction_search" size={24} color={keywords ? theme.primaryColor : theme.textColor} />
        </Touch>
        <HeadIcon onWhite icon="icon_interaction_user" name="我的主页" link={['InteractionDiscover', {}]} />
      </View>
    );
  }

  private renderNotice = ({ item }: { item: PostRow }) => (
    <NoticeRow
      post={item}
      text={item.Type ? (item.Content ?? '') : plainText(item.Content ?? '')}
      onOpen={this.openNotice}
    />
  );

  private renderItem = ({ item }: { item: PostRow }) => (
    <NewsTile post={item} onOpen={this.open} onAuthor={this.openAuthor} onLike={this.like} />
  );

  private renderNews() {
    const { sections, sectionIndex, sectionsAre } = this.state;
    if (!sections.length) {
      if (sectionsAre === 'ready') return <Placeholder text="暂时没有资讯" />;
      return <Placeholder state={sectionsAre} again={this.loadSections} />;
    }
    return (
      <>
        <SegmentedBar
          justifyItem="scrollable"
          indicatorType="none"
          activeIndex={sectionIndex}
          onChange={this.onChangeSectionIndex}
          style={styles.sections}
        >
          {sections.map(({ Id, Name }) => (
            <SegmentedBar.Item key={Id} title={Name} />
          ))}
        </SegmentedBar>
        {this.renderList(true)}
      </>
    );
  }

  private renderList(isNews: boolean) {
    const { tabIndex, sections, sectionIndex } = this.state;
    return (
      <RefreshListView
        key={`${tabIndex} ${sectionIndex}`}
        ref={this.view}
        list={this.list}
        numColumns={isNews ? 2 : 1}
        keyExtractor={({ Id }) => String(Id)}
        loadPage={this.initialize}
        ahead={2}
        emptyText={
          this.list.query.keywords
            ? '没有符合条件的帖子'
            : isNews
              ? `暂时没有${sections[sectionIndex].Name}`
              : undefined
        }
        renderItem={isNews ? this.renderItem : this.renderNotice}
        contentContainerStyle={isNews ? gridStyle : styles.list}
      />
    );
  }

  override _render() {
    const isNews = this.tab().Name === NEWS;
    return (
      <View style={pageStyles.flex1}>
        {this.state.showTitleBar ? null : <View style={styles.strip} />}
        {this.renderHeader()}
        {this.isStale ? null : isNews ? this.renderNews() : this.renderList(false)}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    strip: { height: statusBarHeight(), backgroundColor: theme.primaryColor },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 20,
      height: theme.titleBarHeight,
      paddingHorizontal: 16,
      backgroundColor: theme.cardColor,
    },
    // The icons on the right are two: the titles stand in the middle of the page.
    tabs: {
      flex: 1,
      flexDirection: 'row',
      justifyContent: 'center',
      gap: 24 / enlarged(),
      paddingLeft: enlarged() > 1 ? 0 : 44,
    },
    tab: { height: theme.titleBarHeight, justifyContent: 'center', alignItems: 'center' },
    line: {
      position: 'absolute',
      bottom: 4,
      width: 30,
      height: 2,
      borderRadius: 1,
      backgroundColor: theme.primaryColor,
    },
    sections: { borderTopWidth: theme.hairline, borderTopColor: theme.hairlineColor },
    list: { paddingBottom: theme.cardGap },
  }),
);
