import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

/** A post has been handed in; nobody else sees it before its review. */
export default class InteractionSuccess extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '发布成功' };

  private back = () => {
    if (this.isOnTop()) this.goToBack();
  };

  private toInteractionDetail = () => {
    if (!this.isOnTop()) return;
    const { id: interactionId = 0, type } = this.getNavigationParams<'InteractionSuccess'>();
    NavigateHelper.goBack();
    NavigateHelper.navigate(type === 2 ? 'InteractionVideo' : 'InteractionDetail', { interactionId });
  };

  override _render() {
    return (
      <View style={styles.page}>
        <View style={styles.badge}>
          <Icon icon="check" size={48} color={theme.textInverse} />
        </View>
        <Label type="gray" text="发布成功，请等待审核" />
        <View style={styles.buttons}>
          <Button size="lg" title="返回发现" onPress={this.back} style={styles.button} />
          <Button size="lg" type="primary" title="立即分享" onPress={this.toInteractionDetail} style={styles.button} />
        </View>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { flex: 1, alignItems: 'center', gap: 16, paddingTop: 56, backgroundColor: theme.cardColor },
    badge: {
      width: 84,
      height: 84,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 42,
      backgroundColor: theme.successColor,
    },
    buttons: { flexDirection: 'row', gap: 12, marginTop: 20, paddingHorizontal: 24 },
    button: { flex: 1 },
  }),
);
