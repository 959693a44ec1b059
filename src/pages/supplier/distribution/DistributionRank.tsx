import { StyleSheet, View } from 'react-native';
import { RankRow } from '@/components/figures/RankRow';
import { Price } from '@/components/goods/Price';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Figure } from '@/kit/Figure';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { DistributionService } from '@/services/distribution/distribution';

interface Ranked {
  Name?: string;
  count?: number;
  AmountCount?: number;
  IntegralCount?: number;
}

const BOARDS = ['邀请榜', '佣金榜'];
const PERIODS = ['总排行', '本周', '本月', '上月'];

/** Who has won the most customers, and who has earned the most. */
export default class DistributionRank extends BasePage {
  private board = 0;
  /** The period that each board shows. */
  private periods = [0, 0];
  private lists = this.tabbedLists<Ranked, null, string>({
    tab: '0_0',
    query: null,
    load: (tab, _, pageIndex, pageSize, answer) => {
      const [board, timeType] = tab.split('_').map(Number) as [number, 0 | 1 | 2 | 3];
      const query = { timeType, pageIndex, pageSize };
      if (board === 0) DistributionService.getDistributionInviteRankPage(query, answer);
      else DistributionService.getDistributionCommissionRankPage(query, answer);
    },
  });

  override state = { pageTitle: '我的排名' };

  override _componentDidMount() {
    this.onNewDay();
    this.refresh();
  }

  private show(board: number, period = this.periods[board]) {
    this.board = board;
    this.periods[board] = period;
    this.lists.show(`${board}_${period}`);
  }

  private renderItem = ({ item, index }: { item: Ranked; index: number }) => (
    <RankRow at={index} of={this.lists.state.rows.length} name={item.Name}>
      {this.board === 0 ? (
        <Figure size="lg" text={num(item.count)} unit="人" />
      ) : (
        <Price price={num(item.AmountCount)} grade={Math.trunc(num(item.IntegralCount))} tone="default" />
      )}
    </RankRow>
  );

  override _render() {
    const { tab } = this.lists;
    return (
      <View style={pageStyles.flex1}>
        <SegmentedBar activeIndex={this.board} onChange={(board) => this.show(board)}>
          {BOARDS.map((name) => (
            <SegmentedBar.Item key={name} title={name} />
          ))}
        </SegmentedBar>
        <View style={styles.periods}>
          <SwitchBtn
            wide
            array={PERIODS}
            activeIndex={this.periods[this.board]}
            onSwitch={(period) => this.show(this.board, period)}
          />
        </View>
        <RefreshListView
          key={tab}
          list={this.lists}
          shape="rows"
          emptyText="暂无排名"
          contentContainerStyle={pageStyles.cardList}
          renderItem={this.renderItem}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  periods: { flexDirection: 'row', padding: theme.cardPadding, backgroundColor: theme.cardColor },
});
