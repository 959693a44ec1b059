import { StyleSheet, View } from 'react-native';
import { telling } from '@/core/feedback';
import { rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type StoreManager, StoreProfileService } from '@/services/account/profile';

const isOn = ({ Status }: StoreManager) => Number(Status) === 1;

/** The logins of a store's staff, each of which can be switched off. */
export default class StoreManagerList extends BasePage {
  override state: FrameState = { pageTitle: '订货子账号' };

  private list = this.pagedList<StoreManager, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, done) =>
      StoreProfileService.getStoreManagerList({ keyword, pageIndex, pageSize }, done),
  });
  private actions = rowActions<'toggle', StoreManager>({
    ...this.pageHooks,
    renew: (row) => this.list.renew(row, 'Id', () => this.list.refresh()),
    flows: {
      toggle: (row, end) =>
        StoreProfileService.updateStoreManager(
          row,
          { status: isOn(row) ? 0 : 1 },
          telling((...answer) => {
            if (answer[0]) this.switched.add(row);
            end(...answer);
          }),
        ),
    },
  });
  /** Rows whose switch has been turned, until they have come anew. */
  private switched = new WeakSet<StoreManager>();

  private open = (row?: StoreManager) => NavigateHelper.navigate('StoreManagerAdd', { ...row, refresh: this.refresh });

  private renderRow = ({ item: row }: { item: StoreManager }) => (
    <View style={[pageStyles.listCard, styles.card]}>
      <Touch style={styles.facts} onPress={() => this.open(row)}>
        <Label text={`姓名：${row.Name ?? ''}`} />
        <View style={pageStyles.line}>
          <Label type="gray" size="sm" number style={pageStyles.flex1} text={`登录账号：${row.UserName ?? ''}`} />
          <Label type="link" size="sm" text="修改" />
        </View>
      </Touch>
      <SwitchBar
        aria-label={`启用 ${row.Name ?? ''}`}
        // It stands as pressed until the row has been read again.
        value={isOn(row) !== (this.switched.has(row) || this.actions.isBusy(row))}
        onValueChange={() => this.actions.run('toggle', row)}
      />
    </View>
  );

  override _render() {
    return (
      <>
        <SearchedList list={this.list} placeholder="姓名/账号" emptyText="还没有子账号" renderItem={this.renderRow} />
        <FootBar>
          <Button type="primary" size="lg" title="添加子账号" onPress={() => this.open()} />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingRight: theme.cardPadding },
  facts: { flex: 1, gap: 4, padding: theme.cardPadding, paddingRight: 0 },
});
