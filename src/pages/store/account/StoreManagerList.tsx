import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { Profile, type StoreManager } from '@/services/account/profile';

/** The logins of a store's staff, each of which can be switched off. */
export default class StoreManagerList extends BasePage {
  override state: FrameState = { pageTitle: '订货子账号' };

  private list = this.pagedList<StoreManager, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, done) => Profile.getStoreManagerList({ keyword, pageIndex, pageSize }, done),
  });
  /** Accounts whose switch is on its way. */
  private switching = new Set<number>();

  private open = (row?: StoreManager) => NavigateHelper.navigate('StoreManagerAdd', { ...row, refresh: this.refresh });

  private show = (id: number, Status: number) =>
    this.list.edit((rows) => rows.map((row) => (row.Id === id ? { ...row, Status } : row)));

  private toggle = (row: StoreManager, isOn: boolean) => {
    if (this.switching.has(row.Id)) return;
    this.switching.add(row.Id);
    const status = isOn ? 1 : 0;
    this.show(row.Id, status);
    Profile.updateStoreManager(row, { status }, (ok, answer) => {
      this.switching.delete(row.Id);
      if (!this.alive) return;
      if (!ok) {
        this.show(row.Id, 1 - status);
        Toast.error(String(answer), 1);
      }
      // Without a reply nobody knows which way the switch stands: the server's list tells.
      this.refresh();
    });
  };

  private renderRow = ({ item: row }: { item: StoreManager }) => (
    <View style={styles.card}>
      <Touch style={styles.facts} onPress={() => this.open(row)}>
        <Label wrap text={`姓名：${row.Name ?? ''}`} />
        <View style={styles.line}>
          <Label type="gray" size="sm" number style={pageStyles.flex1} text={`登录账号：${row.UserName ?? ''}`} />
          <Label type="link" size="sm" text="修改" />
        </View>
      </Touch>
      <SwitchBar
        aria-label={`启用 ${row.Name ?? ''}`}
        value={Number(row.Status) === 1}
        onValueChange={(isOn) => this.toggle(row, isOn)}
      />
    </View>
  );

  override _render() {
    return (
      <>
        <SearchedList
          list={this.list}
          placeholder="姓名/账号"
          emptyText="还没有子账号"
          keyExtractor={({ Id }) => String(Id)}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button type="primary" size="lg" title="添加子账号" onPress={() => this.open()} />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    marginHorizontal: theme.cardGap,
    marginBottom: theme.cardGap,
    paddingRight: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  facts: { flex: 1, gap: 4, padding: theme.cardPadding, paddingRight: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
