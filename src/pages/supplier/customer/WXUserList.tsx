import { StyleSheet, View } from 'react-native';
import { CallOnceInInterval } from '@/core/utils/press';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Search } from '@/kit/fields/Search';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { BasePage, type FrameState } from '@/pages/BasePage';
import type { WeChatContact } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { Face } from './CustomerHeader';

interface State extends FrameState {
  keyword: string;
  chosen: number;
}

/** Chooses a WeChat user who becomes a customer's contact. */
export default class WXUserList extends BasePage<State> {
  override state: State = { pageTitle: '选择微信联系人', keyword: '', chosen: 0 };

  private list = this.pagedList<WeChatContact, string>({
    query: '',
    load: (keyword, _pageIndex, _pageSize, done) =>
      SupplierStoreService.getWXUserList(keyword, (ok, answer) =>
        // The reply is the whole list.
        ok ? done(true, { rows: answer.rows, total: answer.rows.length }) : done(false, answer),
      ),
    pageSize: Number.MAX_SAFE_INTEGER,
  });

  override _componentDidMount() {
    this.list.refresh();
  }

  private save = () => {
    const { chosen } = this.state;
    if (!chosen) return void Toast.message('请选择联系人！', 1);
    this.onNavigationCallBack(chosen);
    if (this.isOnTop()) this.goToBack();
  };

  private renderRow = ({ item }: { item: WeChatContact }) => {
    const isChosen = item.Id === this.state.chosen;
    return (
      <Touch role="radio" aria-checked={isChosen} onPress={() => this.setState({ chosen: item.Id })}>
        <ChosenFrame chosen={isChosen} style={styles.card}>
          <Face picture={item.avatar} size={50} />
          <Label style={pageStyles.flex1} text={item.name} />
          <Label type="gray" size="sm" text={item.corpfullname} />
        </ChosenFrame>
      </Touch>
    );
  };

  override _render() {
    const { keyword, chosen } = this.state;
    const { rows, refreshStatus } = this.list.state;
    return (
      <View style={pageStyles.flex1}>
        <Search
          style={styles.search}
          value={keyword}
          placeholder="请输入昵称搜索"
          onChangeText={(text) => this.setState({ keyword: text })}
          onPress={(text) => this.list.refresh(text.trim())}
        />
        <RefreshListView
          data={rows}
          extraData={chosen}
          refreshStatus={refreshStatus}
          loadPage={this.list.loadPage}
          emptyText="没有符合条件的微信用户"
          renderItem={this.renderRow}
          style={pageStyles.flex1}
        />
        <FootBar>
          <Button type="primary" size="lg" title="保存" onPress={() => CallOnceInInterval.onPress(this.save)} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: { margin: theme.cardGap, backgroundColor: theme.cardColor },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: theme.cardGap,
    marginBottom: theme.cardGap,
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
});
