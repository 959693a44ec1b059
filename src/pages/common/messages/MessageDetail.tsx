import { ScrollView, StyleSheet, View } from 'react-native';
import { user } from '@/core/context/account';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { type Message, MessageService } from '@/services/account/messages';

interface State extends FrameState {
  message?: Message | null;
}

/** One message in full. */
export default class MessageDetail extends BasePage<State> {
  override state: State = { pageTitle: '消息详情', isShowLoadAnim: true, isLoad: true };
  private id = Number(this.getNavigationParams<'MessageDetail'>().messageId) || 0;

  override _componentDidMount() {
    if (this.id > 0) return this.refresh();
    this.setState({ isLoad: false });
    Toast.message('数据信息解析错误！请返回重试');
  }

  override refresh() {
    this.load<Message | null>(
      (done) => MessageService.getMessageDetail(this.id, { receiverId: user.fkId, receiverFlag: user.fkFlag }, done),
      (message) => this.setState({ message }),
      () => '获取信息失败！请稍后重试',
    );
  }

  override _render() {
    const { Title, AddTime, Content } = this.state.message ?? {};
    return (
      <View style={styles.page}>
        <Label size="xl" bold role="heading" text={Title || '通知'} />
        {AddTime ? (
          <Label
            type="lightgray"
            size="xs"
            number
            style={styles.time}
            text={formatDateTime(AddTime, 'yyyy-MM-dd HH:mm:ss')}
          />
        ) : null}
        {this.state.message ? (
          <ScrollView style={styles.body}>
            <Label selectable text={Content} />
          </ScrollView>
        ) : (
          <Placeholder />
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, padding: 16, backgroundColor: theme.cardColor },
  time: { marginTop: 6 },
  body: { flex: 1, marginTop: 14 },
});
