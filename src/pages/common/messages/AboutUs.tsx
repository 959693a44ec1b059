import { ScrollView, StyleSheet, View } from 'react-native';
import { Html } from '@/components/site/Html';
import { configState } from '@/core/config/state';
import { flags } from '@/core/context/flags';
import { decodeHtml } from '@/core/utils/text';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label, Run } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

/** The app's name, version and maker; pressing the name six times opens the developers' pages for this run. */
export default class AboutUs extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '关于我们' };
  private taps = 0;

  private onClickVersion = () => {
    this.taps += 1;
    if (this.taps <= 5 || flags.isDeveloper) return;
    flags.isDeveloper = true;
    Toast.smile('恭喜您，启用开发者模式成功！', 1);
    this.refreshNavigation();
  };

  override _render() {
    const { appConfig, apiConfig } = configState;
    const text = decodeHtml(apiConfig.aboutUs, true).replaceAll('\x7f', '');
    return (
      <View style={styles.page}>
        <View style={styles.head}>
          <Logo size={72} />
          <Label size="xl" bold onPress={this.onClickVersion}>
            {apiConfig.appName || appConfig.app_name}{' '}
            <Run type="gray" size="md">
              V{appConfig.app_version}
            </Run>
          </Label>
        </View>
        <ScrollView style={pageStyles.flex1}>
          <Html source={text || '关于我们'} />
        </ScrollView>
        <View style={styles.foot}>
          {apiConfig.copyRights?.filter(Boolean).map((line, at) => (
            <Label type="lightgray" size="xs" key={at} text={line} />
          ))}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: 16, backgroundColor: theme.cardColor },
  head: { alignItems: 'center', gap: 12, paddingVertical: 28 },
  foot: { alignItems: 'center', paddingTop: 10, paddingBottom: 16 },
});
