import { StyleSheet, View } from 'react-native';
import { BuildSettings } from '@/core/config/build';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Input } from '@/kit/fields/Input';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

interface State extends FrameState {
  isWrong: boolean;
}

/** Asks for the key that opens the developers' pages. */
export default class Psd extends BasePage<State> {
  override state: State = { pageTitle: '身份验证', isWrong: false };
  private typed = '';

  private onSubmit = () => {
    if (this.typed === BuildSettings.developerKey) NavigateHelper.navigate('TestPage');
    else this.setState({ isWrong: true });
  };

  override _render() {
    return (
      <View style={styles.card}>
        <Label text="请输入开发者密钥" />
        <Input
          size="lg"
          aria-label="开发者密钥"
          secureTextEntry
          autoCapitalize="none"
          autoCorrect={false}
          onChangeText={(text) => {
            this.typed = text;
          }}
          onSubmitEditing={this.onSubmit}
        />
        {this.state.isWrong ? (
          <View role="alert" style={styles.error}>
            <Icon icon="icon_delete" size={18} color={theme.priceColor} />
            <Label type="danger" size="sm" text="输入的密码不正确！" />
          </View>
        ) : null}
        <View style={styles.buttons}>
          <Button type="gray" title="取消" onPress={NavigateHelper.goBack} />
          <Button type="primary" title="确定" onPress={this.onSubmit} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  card: {
    gap: 14,
    margin: theme.cardGap,
    padding: 16,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  error: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 10,
    borderWidth: theme.hairline,
    borderColor: theme.priceColor,
    borderRadius: 6,
    backgroundColor: theme.primaryTint,
  },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 10 },
});
