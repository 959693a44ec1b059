import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag, type TagTone } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { Authorize } from '@/services/account/authorize';
import { type PromotionRow, PromotionService } from '@/services/marketing/promotion';

const RUNNING = 1;
const TABS = [
  { key: RUNNING, name: '进行中' },
  { key: 2, name: '未开始' },
  { key: 3, name: '已结束' },
];
const tones: Record<number, TagTone | undefined> = { [RUNNING]: 'success', 2: 'warning' };

interface Params {
  pageType: number;
  onCallBack: (item: PromotionRow) => void;
}

/** The promotions by state; as a chooser it hands a running one back. */
export default class PromotionList extends BasePage {
  private params = this.getNavigationParams<Params>();
  private isChooser = num(this.params.pageType) === 1;
  private lists = this.tabbedLists<PromotionRow, null, number>({
    tab: RUNNING,
    query: null,
    alwaysFresh: true,
    load: (dataType, _, pageIndex, pageSize, answer) => {
      const { fkId, fkFlag } = Authorize.getEntity();
      PromotionService.allPromotion({ pageIndex, pageSize, dataType, fkId, fkFlag }, answer);
    },
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '促销活动' };
  }

  override _componentDidMount() {
    this.lists.reload();
  }

  private press(item: PromotionRow) {
    if (!this.isChooser) return NavigateHelper.navigate('PromotionDetail', item);
    if (!this.isOnTop()) return;
    this.params.onCallBack?.(item);
    this.goToBack();
  }

  private renderItem = ({ item }: { item: PromotionRow }) => (
    <Touch role={this.isChooser ? 'button' : 'link'} onPress={() => this.press(item)} style={styles.card}>
      <View style={styles.head}>
        <Tag text={item.mark} />
        <Label bold wrap style={pageStyles.flex1} text={item.name} />
        {item.statusText ? <Tag text={item.statusText} tone={tones[item.dataType] ?? 'gray'} /> : null}
      </View>
      {item.ladders.map((line, at) => (
        <Label key={at} type="gray" size="sm" number wrap text={line} />
      ))}
      <Label type="lightgray" size="xs" number text={item.timeText} />
    </Touch>
  );

  override _render() {
    if (!this.isChooser) {
      return (
        <TabbedListView
          lists={this.lists}
          tabs={TABS}
          emptyText="暂无促销活动"
          keyExtractor={({ id }) => String(id)}
          renderItem={this.renderItem}
        />
      );
    }
    const { rows, refreshStatus } = this.lists.stateOf(RUNNING);
    return (
      <RefreshListView
        data={rows}
        contentContainerStyle={styles.list}
        refreshStatus={refreshStatus}
        loadPage={this.lists.loadPage}
        emptyText="暂无进行中的促销活动"
        renderItem={this.renderItem}
      />
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    list: { paddingTop: theme.cardGap },
    card: {
      gap: 6,
      marginHorizontal: theme.cardGap,
      marginBottom: theme.cardGap,
      padding: theme.cardPadding,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  }),
);
