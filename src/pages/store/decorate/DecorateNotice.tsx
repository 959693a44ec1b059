import { ScrollView, StyleSheet } from 'react-native';
import { Html } from '@/components/site/Html';
import { isLost } from '@/core/answer';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { DecorateService, type Notice } from '@/services/site/decorate';

interface State extends FrameState {
  notice: Notice;
}

/** A notice of the mall in full. */
export default class DecorateNotice extends BasePage<State> {
  override state: State = { pageTitle: '公告详情', isShowLoadAnim: true, isLoad: true, notice: {} };

  override refresh() {
    const messageId = Number(this.getNavigationParams<'DecorateNotice'>().messageId) || 0;
    this.load<Notice | null>(
      (done) => DecorateService.getNotice(messageId, done),
      (notice) => this.setState({ notice: notice ?? {} }),
      (message) =>
        isLost(message) ? '很抱歉，网络繁忙，获取数据失败！请稍后重试。' : '获取公告内容失败！请返回重试。',
    );
  }

  override _render() {
    const { notice } = this.state;
    return (
      <ScrollView style={pageStyles.container} contentContainerStyle={styles.page}>
        <Label role="heading" size="xl" bold text={notice.Title || '公告'} />
        <Html source={notice.Content || '未设置公告内容！'} />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({ page: { padding: 16, gap: 12 } });
