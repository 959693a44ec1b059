import { StyleSheet, View } from 'react-native';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { lineBelow, theme } from '@/kit/theme';
import { PrizeGameService, type PrizeRow } from '@/services/marketing/prizeGame';
import { openClaim, recordClaimForm } from './claim';

const TO_BE_SENT = 10;
const RECEIVED = 20;

/** What the user has won, and still has to claim. */
export default class GameRecord extends BasePage {
  private contact = recordClaimForm();
  private list = this.pagedList<PrizeRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => PrizeGameService.loadList(pageIndex, pageSize, answer),
  });

  override state = { pageTitle: '中奖记录' };

  private claim = (row: PrizeRow) =>
    openClaim(this.contact, row.Id, (isClaimed) => {
      const claimed = { ...row, AwardStatus: TO_BE_SENT };
      if (isClaimed) this.list.edit((rows) => rows.map((one) => (one.Id === row.Id ? claimed : one)));
      this.list.renew(row, 'Id');
    });

  private renderRow = ({ item }: { item: PrizeRow }) => (
    <View style={styles.row}>
      <View style={styles.texts}>
        <View style={pageStyles.line}>
          {item.GameTypeText ? <Tag tone="gray" text={item.GameTypeText} /> : null}
          <Label bold numberOfLines={2} style={pageStyles.shrink} text={item.PrizeName} />
        </View>
        <Label type="lightgray" size="xs" number text={item.GameTime} />
      </View>
      {item.AwardStatus === RECEIVED ? (
        <Tag tone="success" text="已领" />
      ) : item.AwardStatus === TO_BE_SENT ? (
        <Tag tone="warning" text="待发" />
      ) : (
        <Button size="sm" type="secondary" title="立即领奖" onPress={() => this.claim(item)} />
      )}
    </View>
  );

  override _render() {
    return (
      <RefreshListView
        list={this.list}
        emptyText="还没有中奖记录"
        renderItem={this.renderRow}
        contentContainerStyle={pageStyles.cardList}
      />
    );
  }
}

const styles = StyleSheet.create({
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 70,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 10,
    backgroundColor: theme.cardColor,
  },
  texts: { flex: 1, minWidth: 0, gap: 6 },
});
