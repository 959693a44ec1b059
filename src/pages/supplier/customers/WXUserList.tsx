import { StyleSheet } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { WeChatContact } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { CustomerPicture } from './CustomerHeader';

interface State extends FrameState {
  chosen: number;
}

/** Chooses a WeChat user who becomes a customer's contact. */
export default class WXUserList extends BasePage<State> {
  override state: State = { pageTitle: '选择微信联系人', chosen: 0 };

  private list = this.pagedList<WeChatContact, string>({
    query: '',
    load: (keyword, _pageIndex, _pageSize, done) =>
      SupplierStoreService.getWXUserList(keyword, (ok, answer) =>
        // The reply is the whole list.
        ok ? done(true, { rows: answer.rows, total: answer.rows.length }) : done(false, answer),
      ),
    pageSize: Number.MAX_SAFE_INTEGER,
  });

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
        <ChosenFrame chosen={isChosen} style={[pageStyles.listCard, styles.card]}>
          <CustomerPicture picture={item.avatar} size={50} />
          <Label style={pageStyles.flex1} text={item.name} />
          <Label type="gray" size="sm" text={item.corpfullname} />
        </ChosenFrame>
      </Touch>
    );
  };

  override _render() {
    return (
      <>
        <SearchedList
          list={this.list}
          placeholder="请输入昵称搜索"
          emptyText="没有微信用户"
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button type="primary" size="lg" title="保存" onPress={this.save} />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: theme.cardPadding },
});
