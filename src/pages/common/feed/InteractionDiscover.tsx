import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { openReply } from '@/components/feed/reply';
import { user } from '@/core/context/account';
import type { Command } from '@/core/events';
import { sendOnce } from '@/core/flow/write';
import { NavigateHelper, withLogin } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Label } from '@/kit/Label';
import { type RefreshListHandle, RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { InteractionService, type PostRow, type UserStatistics } from '@/services/feed/interaction';
import { OwnTile } from './OwnTile';
import { gridStyle } from './PostCard';
import { deletePost, followPosts, postLikes } from './posts';

interface State extends FrameState {
  /** Nothing until it is known. */
  statistic?: UserStatistics;
  tabIndex: number;
  /** Posts deleted during this visit; they stay until the list is loaded anew. */
  deleted: ReadonlySet<number>;
}

/** The tabs in the order of the server's flags, each with its count. */
const TABS = [
  ['最新', 'Count'],
  ['视频', 'VideoCount'],
  ['喜欢', 'FavoriteCount'],
  ['动态', 'CommentCount'],
] as const;

const FIGURES = [
  ['关注', 'FollowCount'],
  ['粉丝', 'FansCount'],
  ['获赞', 'Hots'],
] as const;

/** One user of the feed with what he posted, liked and commented. */
export default class InteractionDiscover extends BasePage<State> {
  override state: State = { pageTitle: '发现', tabIndex: 0, deleted: new Set() };
  private userId = Number(this.getNavigationParams<'InteractionDiscover'>().userId) || 0;
  private view = createRef<RefreshListHandle>();
  private following = this.writeAction();

  /** A guest may turn out to be the one whom he looks at. */
  private get isMyself(): boolean {
    return !this.userId || this.userId === user.manager.ManagerId;
  }

  private list = this.pagedList<PostRow, number>({
    query: 0,
    load: (flag, pageIndex, pageSize, answer) =>
      InteractionService.getDiscoverList({ flag, userId: this.userId, pageIndex, pageSize }, answer),
  });

  override _componentDidMount() {
    // On the pages in between users are followed and posts liked.
    this.onReturn(() => this.loadStatistics());
    this.loadStatistics();
    this.list.refresh();
  }

  private like = postLikes(this.list);

  override parseCommander(command: Command) {
    const [name, told] = command;
    if (name === 'feed_post_gone' && this.isOnTop()) {
      this.setState(({ deleted }) => ({ deleted: new Set([...deleted, told.Id]) }));
    } else followPosts(this.list, command, this.reload);
  }

  private loadStatistics() {
    InteractionService.getDiscoverStatistics(
      this.userId,
      this.latest('statistics', (ok, statistic) => {
        if (ok) this.setState({ statistic: statistic ?? {} });
        else Toast.outdated(statistic);
      }),
    );
  }

  /** After something new was posted. */
  private reload = () => {
    if (!this.alive) return;
    // On the way back they are asked for anyway.
    if (this.isOnTop()) this.loadStatistics();
    // What is new stands at the top.
    this.view.current?.scrollToOffset({ offset: 0 });
    this.list.refresh();
  };

  private initialize: typeof this.list.loadPage = (isReload, isHeader, done) => {
    if (isReload) {
      this.loadStatistics();
      this.setState({ deleted: new Set() });
    }
    this.list.loadPage(isReload, isHeader, done);
  };

  private onChangeTabIndex = (tabIndex: number) => {
    if (tabIndex === this.state.tabIndex) return;
    this.setState({ tabIndex, deleted: new Set() });
    this.list.refresh(tabIndex);
  };

  private follow = () => {
    const { IsFollow, SourceFKFlag = 1, SourceFKId = 0, SourceManagerId = 0 } = this.state.statistic ?? {};
    const whom = { fkFlag: SourceFKFlag, fkId: SourceFKId, managerId: SourceManagerId, isFollow: IsFollow === 1 };
    withLogin(() =>
      sendOnce(this.following, (done) => InteractionService.addInteractionFollow(whom, done), {
        again: true,
        over: () => this.loadStatistics(),
      }),
    );
  };

  // ---- what a post can do

  private open = (post: PostRow) =>
    NavigateHelper.navigate(post.Type === 2 ? 'InteractionVideo' : 'InteractionDetail', {
      interactionId: post.Id,
    });

  private openAuthor = ({ ManagerId }: PostRow) => NavigateHelper.pushTo('InteractionDiscover', { userId: ManagerId });
  private renew = (post: PostRow) => this.alive && this.list.renew(post, 'Id');
  private comment = (post: PostRow) => openReply({ interactionId: post.Id }, () => this.renew(post));
  private remove = (post: PostRow) => deletePost(this, post.Id, () => this.renew(post));

  // ---- drawing

  private renderButton() {
    const { IsFollow, SourceManagerId, SourceFKId } = this.state.statistic ?? {};
    if (this.isMyself) {
      // Stores post from the feed.
      if (!user.isStaff()) return null;
      const add = () => NavigateHelper.navigate('InteractionAdd', { refresh: this.reload });
      return <Button type="secondary" title="发布" onPress={add} />;
    }
    if (!SourceManagerId && !SourceFKId) return null;
    return (
      <Button
        type={IsFollow === 1 ? 'default' : 'secondary'}
        title={IsFollow === 1 ? '取消关注' : '关注'}
        disabled={this.following.busy}
        onPress={this.follow}
      />
    );
  }

  private renderItem = ({ item }: { item: PostRow }) => (
    <OwnTile
      post={item}
      isDeleted={this.state.deleted.has(item.Id)}
      onOpen={this.open}
      onAuthor={this.openAuthor}
      onLike={this.like}
      onComment={this.comment}
      onDelete={this.isMyself ? this.remove : undefined}
    />
  );

  override _render() {
    const { statistic, tabIndex } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          <View style={styles.line}>
            <Face path={statistic?.Face} size={60} />
            <Label size="xl" bold role="heading" style={pageStyles.flex1} text={statistic?.Name || '发布人'} />
          </View>
          <View style={styles.line}>
            {FIGURES.map(([name, field]) => (
              <View key={field} style={styles.figure}>
                <Label size="xl" bold number text={statistic ? (statistic[field] ?? 0) : '-'} />
                <Label type="gray" size="sm" text={name} />
              </View>
            ))}
            <View style={styles.button}>{this.renderButton()}</View>
          </View>
        </View>
        <SegmentedBar activeIndex={tabIndex} onChange={this.onChangeTabIndex}>
          {TABS.map(([name, field]) => (
            <SegmentedBar.Item key={field} title={statistic ? `${name} ${statistic[field] ?? 0}` : name} />
          ))}
        </SegmentedBar>
        <RefreshListView
          key={tabIndex}
          ref={this.view}
          list={this.list}
          numColumns={2}
          ahead={2}
          keyExtractor={({ Id }) => String(Id)}
          loadPage={this.initialize}
          renderItem={this.renderItem}
          contentContainerStyle={gridStyle}
        />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: { gap: 14, padding: 16, backgroundColor: theme.cardColor },
    line: { flexDirection: 'row', alignItems: 'center', gap: 14 },
    figure: { minWidth: 56, alignItems: 'center' },
    button: { flex: 1, alignItems: 'flex-end' },
  }),
);
