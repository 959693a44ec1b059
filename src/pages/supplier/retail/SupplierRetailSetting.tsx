import { StyleSheet, View } from 'react-native';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import { AuthorizeService } from '@/services/account/authorize';

interface State extends FrameState {
  isShowImage: boolean;
}

/** How the pages look on which staff order for a customer. */
export default class SupplierRetailSetting extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const isShowImage = !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);
    this.state = { pageTitle: '代下单配置', isShowImage };
  }

  private showImages = (isShowImage: boolean) => {
    this.setState({ isShowImage });
    AuthorizeService.setManagerRetailIsShowImage(isShowImage);
    this.getNavigationParams<'SupplierRetailSetting'>().callback?.(isShowImage);
  };

  override _render() {
    return (
      <View style={styles.page}>
        <Card>
          <ListRow
            title="开单显示图片"
            bottomSeparator="none"
            detail={
              <SwitchBar aria-label="开单显示图片" value={this.state.isShowImage} onValueChange={this.showImages} />
            }
          />
        </Card>
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { padding: theme.cardGap } });
