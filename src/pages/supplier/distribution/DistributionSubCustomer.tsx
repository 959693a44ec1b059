import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { Onward } from '@/kit/Onward';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { DistributionService, type SubDistributor } from '@/services/distribution/distribution';

interface State extends FrameState {
  /** Of the first and the second layer. */
  counts: [number, number] | ['-', '-'];
}

/** The customers that the user has won, and those whom they have won in turn. */
export default class DistributionSubCustomer extends BasePage<State> {
  private lists = this.tabbedLists<SubDistributor, null, 1 | 2>({
    tab: 1,
    query: null,
    alwaysFresh: true,
    load: (layer, _, pageIndex, pageSize, answer) =>
      DistributionService.getSubDistributorPage({ layer, pageIndex, pageSize }, (...page) => {
        if (page[0] && this.alive) this.setState({ counts: page[1].counts });
        answer(...page);
      }),
  });

  override state: State = { pageTitle: '下级客户', counts: ['-', '-'] };

  private renderItem = ({ item }: { item: SubDistributor }) => {
    const [money, points] = [num(item.Cash), num(item.POINT)];
    return (
      <Touch
        role="link"
        style={styles.row}
        onPress={() => NavigateHelper.navigate('DistributionCommission', { distributorId: item.DistributorId })}
      >
        <View style={styles.about}>
          <Label text={item.Name} />
          <Label type="lightgray" size="sm" number text={`加入时间：${formatDateTime(item.addTime, 'yyyy-MM-dd')}`} />
        </View>
        {money > 0 || points > 0 ? <Price price={money} grade={points} size="md" tone="default" /> : null}
        <Onward />
      </Touch>
    );
  };

  override _render() {
    const [first, second] = this.state.counts;
    return (
      <TabbedListView
        lists={this.lists}
        tabs={[
          { key: 1, name: '一级客户', count: first },
          { key: 2, name: '二级客户', count: second },
        ]}
        emptyText="还没有下级客户"
        keyExtractor={({ DistributorId }) => String(DistributorId)}
        renderItem={this.renderItem}
      />
    );
  }
}

const styles = StyleSheet.create({
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  about: { flex: 1, gap: 4 },
});
