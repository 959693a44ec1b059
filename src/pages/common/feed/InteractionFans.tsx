import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { rowActions } from '@/core/flow/rowActions';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { type Follower, InteractionService } from '@/services/feed/interaction';

const TABS = [
  { key: 0, name: '关注' },
  { key: 1, name: '粉丝' },
] as const;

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

  private actions = rowActions<'follow', Follower>({
    flows: {
      follow: ({ FollowFKFlag, FollowFKId, FollowManagerId, IsFollow }, end) => {
        const whom = { fkFlag: FollowFKFlag, fkId: FollowFKId, managerId: FollowManagerId, isFollow: IsFollow === 1 };
        InteractionService.addInteractionFollow(whom, (...answer) => {
          if (!answer[0] && answer[1]) Toast.error(answer[1]);
          end(...answer);
        });
      },
    },
    changed: this.redraw,
    refresh: () => this.lists.refresh(),
  });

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
          disabled={this.actions.isBusy(item)}
          onPress={() => this.actions.run('follow', item)}
        />
      </View>
    );
  };

  override _render() {
    return (
      <TabbedListView
        lists={this.lists}
        tabs={TABS}
        keyExtractor={({ FollowFKFlag, FollowFKId, FollowManagerId }) =>
          [FollowFKFlag, FollowFKId, FollowManagerId].join(' ')
        }
        renderItem={this.renderItem}
      />
    );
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
