import { StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { ask } from '@/kit/overlays/ask';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type Message, MessageService, type Receiver } from '@/services/account/messages';
import { worded } from '@/services/refusals';
import { targetOf } from './target';

const receiver = (): Receiver => ({ receiverId: user.fkId, receiverFlag: user.fkFlag });

/** What the wholesaler and the app have told the logged-in party. */
export default class MessageList extends BasePage<FrameState> {
  private list = this.pagedList<Message, Receiver>({
    query: receiver(),
    load: (query, pageIndex, pageSize, done) => MessageService.getMessageList(pageIndex, pageSize, query, done),
  });
  /** Read during this visit; a list that was asked for before does not know it yet. */
  private read = new Set<number>();
  private changing = this.writeAction();

  override state: FrameState = {
    pageTitle: '消息列表',
    menuLeftIcon: isOff(this.getNavigationParams<'MessageList'>().showBack) ? '' : undefined,
  };

  override account_login_refresh() {
    this.read.clear();
    this.list.refresh(receiver());
  }

  private isRead = ({ Id, IsRead }: Message) => Number(IsRead) === 1 || this.read.has(Id);

  private onItemNavigate = (message: Message) => {
    const { Id } = message;
    if (Id > 0 && !this.isRead(message)) {
      MessageService.markRead(Id, (ok, _) => {
        if (!ok || !this.alive) return;
        GlobalContext.getHasNewMessage();
        this.read.add(Id);
        this.list.edit((rows) => rows.map((row) => (row.Id === Id ? { ...row, IsRead: 1 } : row)));
      });
    }
    NavigateHelper.follow(targetOf(message));
  };

  private change(title: string, write: (of: Receiver, done: Done<unknown>) => void, success: string, failure: string) {
    const send = (done: Done<unknown>) => write(receiver(), worded(done, failure));
    const next = () => GlobalContext.getHasNewMessage();
    const confirm = () => this.commit(this.changing, send, { success, stays: true, next });
    ask({ title, buttons: [{ text: '取消' }, { text: '确认', main: true, press: confirm }] });
  }

  private readAll = () =>
    this.change(
      '您确定要将所有未读信息标记为已读吗？',
      MessageService.markReadAll,
      '标记全部已读成功！',
      '标记全部已读失败！请稍后重试',
    );

  private removeAll = () =>
    this.change(
      '您确定要删除所有消息吗？',
      MessageService.removeAll,
      '全部信息删除成功！',
      '全部信息删除失败！请稍后重试',
    );

  private renderRow = ({ item }: { item: Message }) => {
    const isRead = this.isRead(item);
    return (
      <Touch style={[pageStyles.listCard, styles.row]} onPress={() => this.onItemNavigate(item)}>
        <View style={pageStyles.pair}>
          {isRead ? null : <Badge type="dot" />}
          <Label bold={!isRead} style={pageStyles.flex1} text={item.Title} />
          <Label type={isRead ? 'lightgray' : 'gray'} size="xs" text={isRead ? '已读' : '未读'} />
        </View>
        <Label type="gray" size="sm" numberOfLines={2} text={item.Content} />
        <Label type="lightgray" size="xs" number text={formatDateTime(item.AddTime, 'yyyy-MM-dd HH:mm:ss')} />
      </Touch>
    );
  };

  override _render() {
    const { rows } = this.list.state;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.tools}>
          <Button size="sm" title="标记全部已读" disabled={!rows.length} onPress={this.readAll} />
          <Button size="sm" title="全部删除" disabled={!rows.length} onPress={this.removeAll} />
        </View>
        <RefreshListView emptyText="暂无消息" list={this.list} renderItem={this.renderRow} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  tools: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 10,
    marginBottom: theme.cardGap,
    padding: theme.cardGap,
    backgroundColor: theme.cardColor,
  },
  row: { gap: 6, padding: theme.cardPadding },
});
