import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { sendOnce, writeActions } from '@/core/flow/write';
import { withLogin } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { type Follower, InteractionService } from '@/services/feed/interaction';

const TABS = [
  { key: 0, name: '关注' },
  { key: 1, name: '粉丝' },
] as const;

const nameOf = ({ FollowFKFlag, FollowFKId, FollowManagerId }: Follower) =>
  [FollowFKFlag, FollowFKId, FollowManagerId].join(' ');

/** Whom a user follows, and who follows the user. */
export default class InteractionFans extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '关注粉丝' };
  private params = this.getNavigationParams<'InteractionFans'>();

  private lists = this.tabbedLists<Follower, { userId: number }, number>({
    tab: Number(this.params.type) === 2 ? 1 : 0,
    query: { userId: Number(this.params.userId) || 0 },
    load: (tab, query, pageIndex, pageSize, answer) => {
      const ask = tab === 1 ? InteractionService.getInteractionFansList : InteractionService.getInteractionFollowList;
      ask({ ...query, pageIndex, pageSize }, answer);
    },
  });

  private following = writeActions(this.redraw);

  private follow(row: Follower) {
    const { FollowFKFlag, FollowFKId, FollowManagerId, IsFollow } = row;
    const whom = { fkFlag: FollowFKFlag, fkId: FollowFKId, managerId: FollowManagerId, isFollow: IsFollow === 1 };
    withLogin(() =>
      sendOnce(this.following(nameOf(row)), (done) => InteractionService.addInteractionFollow(whom, done), {
        again: true,
        over: () => this.lists.refresh(),
      }),
    );
  }

  private renderItem = ({ item }: { item: Follower }) => {
    const isFollowed = item.IsFollow === 1;
    return (
      <View style={styles.row}>
        <Face path={item.Face} size={50} />
        <Label style={pageStyles.flex1} text={item.ManagerName || '发布者'} />
        <Button
          size="sm"
          type={isFollowed ? 'default' : 'secondary'}
          title={isFollowed ? '取消关注' : '关注'}
          disabled={this.following(nameOf(item)).busy}
          onPress={() => this.follow(item)}
        />
      </View>
    );
  };

  override _render() {
    return <TabbedListView lists={this.lists} tabs={TABS} keyExtractor={nameOf} renderItem={this.renderItem} />;
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      padding: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
  }),
);
