import { StyleSheet, View } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import { AuthorizeService } from '@/services/account/authorize';

interface State extends FrameState {
  isZeroDepot: boolean;
}

/** Whether stock queries also name the depots that have none. */
export default class SupplierStockSetting extends BasePage<State> {
  override state: State = {
    pageTitle: '查库配置',
    isZeroDepot: AuthorizeService.getManagerStockIsZeroDepot() === true,
  };

  private change = (isZeroDepot: boolean) => {
    this.setState({ isZeroDepot });
    AuthorizeService.setManagerStockIsZeroDepot(isZeroDepot);
    this.getNavigationParams<'SupplierStockSetting'>().callback?.(isZeroDepot);
  };

  override _render() {
    const title = '显示零库存仓库';
    return (
      <View style={styles.page}>
        <Card>
          <ListRow
            title={title}
            bottomSeparator="none"
            detail={<SwitchBar aria-label={title} value={this.state.isZeroDepot} onValueChange={this.change} />}
          />
        </Card>
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { padding: theme.cardGap } });
