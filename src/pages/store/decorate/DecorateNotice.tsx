import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { Html } from '@/components/site/Html';
import { NO_REPLY_TEXT } from '@/core/answer';
import { Button } from '@/kit/Button';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { BasePage, type FrameState } from '@/pages/BasePage';
import { DecorateService, type Notice } from '@/services/site/decorate';

interface State extends FrameState {
  notice?: Notice;
  /** Why there is none. */
  failure: string;
}

/** A notice of the mall in full. */
export default class DecorateNotice extends BasePage<State> {
  override state: State = { pageTitle: '公告详情', failure: '' };

  override _componentDidMount() {
    this.initialize();
  }

  private initialize = () => {
    this.setState({ failure: '' });
    const messageId = Number(this.getNavigationParams<{ messageId: unknown }>().messageId) || 0;
    DecorateService.getNotice(messageId, (ok, answer) => {
      if (!this.alive) return;
      if (ok) return this.setState({ notice: answer ?? {} });
      const isLost = answer === NO_REPLY_TEXT;
      this.setState({
        failure: isLost ? '很抱歉，网络繁忙，获取数据失败！请稍后重试。' : '获取公告内容失败！请返回重试。',
      });
    });
  };

  override _render() {
    const { notice, failure } = this.state;
    if (failure) {
      return (
        <View role="alert" style={styles.middle}>
          <Text style={styles.failure}>{failure}</Text>
          <Button type="primary" title="重新加载" onPress={this.initialize} />
        </View>
      );
    }
    if (!notice) {
      return (
        <View style={styles.middle}>
          <ActivityIndicator color={theme.primaryColor} />
        </View>
      );
    }
    return (
      <ScrollView style={pageStyles.container} contentContainerStyle={styles.page}>
        <Text role="heading" style={styles.title}>
          {notice.Title || '公告'}
        </Text>
        <Html source={notice.Content || '未设置公告内容！'} />
      </ScrollView>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 40 },
    failure: { color: theme.textSecond, fontSize: theme.labelFontSizeMD, textAlign: 'center' },
    page: { padding: 16, gap: 12 },
    title: { color: theme.textColor, fontSize: 18, fontWeight: '600', lineHeight: 26 },
  }),
);
