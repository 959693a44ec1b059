import { ScrollView, StyleSheet, View } from 'react-native';
import { StorageUtils } from '@/core/storage/storage';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

interface State extends FrameState {
  keywords: string;
  /** What was searched for on this device, newest first. */
  records: string[];
}

const KEY = 'searchCachKey';

/** Takes what posts are to be searched for, and hands it back. */
export default class InteractionSearch extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { keywords } = this.getNavigationParams<'InteractionSearch'>();
    const records = StorageUtils.getItem(KEY);
    this.state = {
      pageTitle: '帖子搜索',
      keywords: typeof keywords === 'string' ? keywords : '',
      records: Array.isArray(records) ? records.map(String) : [],
    };
  }

  private keep(records: string[]) {
    this.setState({ records });
    StorageUtils.setItem(KEY, records, 0);
  }

  private use = (keyword: string) => {
    if (!this.isOnTop()) return;
    if (keyword) this.keep([keyword, ...this.state.records.filter((one) => one !== keyword)]);
    this.goToBack();
    this.onNavigationCallBack(keyword);
  };

  override _render() {
    const { keywords, records } = this.state;
    return (
      <View style={pageStyles.container}>
        <Search
          autoFocus
          value={keywords}
          placeholder="请输入帖子标题/内容"
          onChangeText={(text) => this.setState({ keywords: text })}
          onPress={this.use}
          style={styles.search}
        />
        <View style={styles.head}>
          <Label bold text="最近搜索" />
          {records.length ? (
            <Touch aria-label="清空最近搜索" reach={12} onPress={() => this.keep([])}>
              <Icon icon="trash" size={20} color={theme.textHint} />
            </Touch>
          ) : null}
        </View>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.records}>
          {records.length ? (
            records.map((keyword) => (
              <Touch
                key={keyword}
                reach={{ top: 6, bottom: 6 }}
                onPress={() => this.use(keyword)}
                style={styles.record}
              >
                <Label size="sm" text={keyword} />
              </Touch>
            ))
          ) : (
            <Label type="lightgray" size="sm" text="搜索过的内容会出现在这里" />
          )}
        </ScrollView>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    search: { margin: theme.cardPadding },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
    },
    records: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingHorizontal: theme.cardPadding },
    record: {
      maxWidth: '100%',
      height: 32,
      justifyContent: 'center',
      paddingHorizontal: 14,
      borderRadius: 16,
      backgroundColor: theme.groundColor,
    },
  }),
);
