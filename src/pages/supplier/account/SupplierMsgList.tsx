import { ScrollView, StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

const content = '您的积分账户发生变动，增加积分100，请登录管理中心查看积分明细。';
const notices = [
  { title: '积分账户变动通知', isRead: false, time: '2026-12-01 10:00:00', content },
  { title: '积分账户变动通知', isRead: true, time: '2026-12-01 10:00:00', content },
];

/** How notices of the supplier look. What staff really receive stands in `MessageList`. */
export default class SupplierMsgList extends BasePage {
  override state: FrameState = { pageTitle: '消息列表' };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.buttons}>
          <Button size="sm" title="标记全部已读" />
          <Button size="sm" title="全部删除" />
        </View>
        <ScrollView contentContainerStyle={pageStyles.cards}>
          {notices.map(({ title, isRead, time, content: text }, at) => (
            <Touch
              key={at}
              role="link"
              style={styles.card}
              onPress={() => NavigateHelper.navigate('SupplierMsgDetail')}
            >
              <View style={pageStyles.line}>
                {isRead ? null : <Badge type="dot" />}
                <Label bold={!isRead} style={pageStyles.flex1} text={title} />
                <Label type={isRead ? 'lightgray' : 'gray'} size="xs" text={isRead ? '已读' : '未读'} />
              </View>
              <Label type="lightgray" size="xs" number text={time} />
              <Label type="gray" size="sm" numberOfLines={2} text={text} />
            </Touch>
          ))}
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  buttons: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 10,
    padding: theme.cardGap,
    backgroundColor: theme.cardColor,
  },
  card: { gap: 6, padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
});
