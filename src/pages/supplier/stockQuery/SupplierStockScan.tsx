import { ScrollView, StyleSheet } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { PLACEHOLDER, scanGoods } from './scanGoods';

interface State extends FrameState {
  text: string;
}

/** Asks whose stock is wanted: a scanned code or typed words. */
export default class SupplierStockScan extends BasePage<State> {
  override state: State = { pageTitle: '查库', text: '' };

  private search = (text: string) => {
    if (!this.alive) return;
    this.setState({ text });
    NavigateHelper.navigate('SupplierStockList', { barCode: text.trim() });
  };

  override _render() {
    return (
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <Touch aria-label="扫码查库" onPress={() => scanGoods(this.search)} style={styles.scan}>
          <Icon icon="scan" size={64} color={theme.textInverse} />
          <Label type="white" text="扫码查库" />
        </Touch>
        <Search
          value={this.state.text}
          placeholder={PLACEHOLDER}
          onChangeText={(text) => this.setState({ text })}
          onPress={this.search}
          onBrand
          style={styles.search}
        />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 40, paddingTop: 60, paddingHorizontal: 20 },
  scan: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    width: 160,
    height: 160,
    borderRadius: 80,
    backgroundColor: theme.primaryColor,
  },
  search: { alignSelf: 'stretch' },
});
