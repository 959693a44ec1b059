import type { ReactNode } from 'react';
import { Linking, ScrollView, StyleSheet, Text, View } from 'react-native';
import { PrivacyService } from '@/components/account/privacy';
import { ApiConfig } from '@/core/config/apiConfig';
import type { ServerConfig } from '@/core/config/state';
import { isIos } from '@/core/utils/device';
import { Button } from '@/kit/Button';
import { Logo } from '@/kit/Logo';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';

const PARAGRAPHS = [
  '1、您在使用我们的产品或服务时，将会提供与具体功能相关的个人信息（可能涉及到账号、位置、交易等信息）。',
  '2、您可以对上述信息进行访问、更正、删除以及撤回同意等。',
  '3、未经您的再次同意，我们将不会将上述信息用于您未授权的其他用途或目的。',
];

interface Answer {
  text: string;
  main?: boolean;
  press: () => void;
}

function Dialog({ title, buttons, children }: { title: string; buttons: Answer[]; children: ReactNode }) {
  return (
    // It stays until it is answered.
    <Overlay.View modal overlayOpacity={0.5} onCloseRequest={() => {}}>
      <View role="dialog" aria-modal aria-label={title} style={styles.box}>
        {children}
        <View style={styles.buttons}>
          {buttons.map(({ text, main, press }) => (
            <Button
              key={text}
              size="lg"
              type={main ? 'primary' : 'gray'}
              title={text}
              style={styles.button}
              onPress={press}
            />
          ))}
        </View>
      </View>
    </Overlay.View>
  );
}

/** Asks for the consent without which nothing of the user may leave the phone. */
export function askConsent(agree: () => void, refuse: () => void): void {
  const key = Overlay.show(
    <Dialog
      title="温馨提示"
      buttons={[
        { text: '暂不使用', press: refuse },
        {
          text: '我同意',
          main: true,
          press: () => {
            Overlay.hide(key);
            agree();
          },
        },
      ]}
    >
      <Text style={styles.title}>温馨提示</Text>
      <ScrollView style={styles.scroll}>
        <Text style={styles.text}>{`欢迎使用${ApiConfig.appName}!`}</Text>
        {PARAGRAPHS.map((text) => (
          <Text key={text} style={styles.text}>
            {text}
          </Text>
        ))}
        <Text style={[styles.text, styles.strong]}>
          您点击我同意即表示您已阅读并同意我们的
          <Text role="link" style={styles.link} onPress={PrivacyService.showServiceBrowser}>
            《服务协议》
          </Text>
          和
          <Text role="link" style={styles.link} onPress={PrivacyService.showPrivacyBrowser}>
            《隐私政策》
          </Text>
          。我们将尽全力保护您的个人信息及合法权益，再次感谢您的信任！
        </Text>
      </ScrollView>
    </Dialog>,
  );
}

async function openStore(url: string): Promise<void> {
  try {
    if (await Linking.canOpenURL(url)) await Linking.openURL(url);
    else Toast.message('程序无法唤醒浏览器！');
  } catch {
    Toast.message('本机不支持此操作！');
  }
}

/** Offers the newer version; a required one leaves no other way. */
export function offerUpgrade(config: Partial<ServerConfig>, later: () => void): void {
  const { upgradeStatus, nowVersion, iosUrl = '', androidUrl = '' } = config;
  const update = { text: '立即更新', main: true, press: () => openStore(isIos ? iosUrl : androidUrl) };
  const wait = {
    text: '稍后再说',
    press: () => {
      Overlay.hide(key);
      later();
    },
  };
  const required = upgradeStatus === 2;
  const key = Overlay.show(
    <Dialog title="版本更新" buttons={required ? [update] : [wait, update]}>
      <View style={styles.logo}>
        <Logo />
      </View>
      <Text style={styles.title}>版本更新</Text>
      <Text style={styles.text}>
        {required
          ? `当前版本过低，需升级到最新版本(${nowVersion})；请立即更新`
          : `程序检测到有新版本(${nowVersion})，是否更新？`}
      </Text>
    </Dialog>,
  );
}

const styles = StyleSheet.create({
  box: { width: '80%', maxWidth: 360, padding: 20, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  logo: { alignItems: 'center', marginBottom: 12 },
  title: { marginBottom: 12, color: theme.textColor, fontSize: 18, fontWeight: '600', textAlign: 'center' },
  scroll: { height: 300 },
  text: { marginBottom: 10, color: theme.textColor, fontSize: 14, lineHeight: 22 },
  strong: { fontWeight: '600' },
  link: { color: theme.linkColor },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 16 },
  button: { flex: 1 },
});
