import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Data } from '@/core/answer';
import { dblogger } from '@/core/storage/logTable';
import { formatDateTime } from '@/core/utils/dates';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Search } from '@/kit/fields/Search';
import { Label } from '@/kit/Label';
import { NoData } from '@/kit/lists/NoData';
import { ask } from '@/kit/overlays/ask';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface State extends FrameState {
  /** None until the log has been read. */
  rows: Data[] | null;
}

const PAGE_SIZE = 20;

/** The rows that hold the keyword; its own wildcards stand for themselves. */
function holding(keyword: string) {
  if (!keyword) return null;
  const pattern = `%${keyword.replace(/[\\%_]/g, '\\$&')}%`;
  return { sql: "message LIKE ? ESCAPE '\\' OR module LIKE ? ESCAPE '\\'", params: [pattern, pattern] };
}

function Message({ message }: { message: string }) {
  const { height } = useWindowDimensions();
  return (
    <ScrollView style={{ maxHeight: height / 2 }} contentContainerStyle={styles.message}>
      <Label selectable text={message} />
    </ScrollView>
  );
}

/** What the app has noted for developers on this phone. */
export default class TestLog extends BasePage<State> {
  override state: State = { pageTitle: '日志', rows: null };
  private keyword = '';

  override _componentDidMount() {
    this.loadPage();
  }

  private loadPage() {
    dblogger.getPageTable(1, PAGE_SIZE, {}, { id: 'desc' }, holding(this.keyword), (result) => {
      if (result.success && this.alive) this.setState({ rows: result.message });
    });
  }

  private onSearch = (keyword = '') => {
    this.keyword = keyword;
    this.loadPage();
  };

  private clear = () =>
    dblogger.delete({ id: '[#]>[#]0' }, (ok) => {
      Toast.message(ok ? '清除日志成功！' : '清除日志失败！请稍后重试');
      if (ok && this.alive) this.setState({ rows: [] });
    });

  private onClear = () => {
    const buttons = [{ text: '确定', main: true, press: this.clear }, { text: '取消' }];
    ask({ title: '提示', text: '您确定要清空所有日志信息吗？', buttons });
  };

  private showOverlay = ({ message }: Data) =>
    openSheet({ title: '日志详情', render: () => <Message message={text(message)} /> });

  override _render() {
    const { rows } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.tools}>
          <Search placeholder="请输入关键词" onPress={this.onSearch} style={pageStyles.flex1} />
          <Button size="sm" type="primary" title="清除日志" onPress={this.onClear} />
        </View>
        <ScrollView contentContainerStyle={pageStyles.cards}>
          {rows?.map((row) => (
            <Touch key={text(row.Id ?? row.id)} style={styles.row} onPress={() => this.showOverlay(row)}>
              <Label text={text(row.module)} />
              <Label type="gray" size="sm" numberOfLines={2} text={text(row.message)} />
              <Label
                type="lightgray"
                size="xs"
                number
                text={formatDateTime(Number(row.addTime), 'yyyy-MM-dd HH:mm:ss')}
              />
            </Touch>
          ))}
          {rows?.length === 0 ? <NoData text="暂无日志" /> : null}
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  tools: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: theme.cardGap,
    backgroundColor: theme.cardColor,
  },
  row: { gap: 6, padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  message: { padding: 16 },
});
