import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PrivacyService } from '@/components/account/privacy';
import { openWebsite } from '@/components/site/openLink';
import { ApiConfig } from '@/core/config/apiConfig';
import type { ServerConfig } from '@/core/config/state';
import { isIos } from '@/core/utils/device';
import { Button } from '@/kit/Button';
import { Label, Run } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { Overlay } from '@/kit/overlays/Overlay';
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
    // It stays until it is answered, and leaves the logo above it free.
    <Overlay.View modal overlayOpacity={0.5} onCloseRequest={() => {}} style={styles.place}>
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
  const closing = (then: () => void) => () => {
    Overlay.hide(key);
    then();
  };
  const key = Overlay.show(
    <Dialog
      title="温馨提示"
      buttons={[
        { text: '暂不使用', press: closing(refuse) },
        { text: '我同意', main: true, press: closing(agree) },
      ]}
    >
      <Label size="xl" bold align="center" style={styles.title} text="温馨提示" />
      <ScrollView style={styles.scroll}>
        <Label style={styles.text} text={`欢迎使用${ApiConfig.appName}!`} />
        {PARAGRAPHS.map((text) => (
          <Label key={text} style={styles.text} text={text} />
        ))}
        <Label bold style={styles.text}>
          您点击我同意即表示您已阅读并同意我们的
          <Run type="link" role="link" onPress={PrivacyService.showServiceBrowser}>
            《服务协议》
          </Run>
          和
          <Run type="link" role="link" onPress={PrivacyService.showPrivacyBrowser}>
            《隐私政策》
          </Run>
          。我们将尽全力保护您的个人信息及合法权益，再次感谢您的信任！
        </Label>
      </ScrollView>
    </Dialog>,
  );
}

/** Offers the newer version; a required one leaves no other way. */
export function offerUpgrade(config: Partial<ServerConfig>, later: () => void): void {
  const { upgradeStatus, nowVersion, iosUrl = '', androidUrl = '' } = config;
  const update = { text: '立即更新', main: true, press: () => openWebsite(isIos ? iosUrl : androidUrl) };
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
      <Label size="xl" bold align="center" style={styles.title} text="版本更新" />
      <Label
        style={styles.text}
        text={
          required
            ? `当前版本过低，需升级到最新版本(${nowVersion})；请立即更新`
            : `程序检测到有新版本(${nowVersion})，是否更新？`
        }
      />
    </Dialog>,
  );
}

const styles = StyleSheet.create({
  place: { justifyContent: 'flex-end', paddingBottom: 32 },
  box: {
    width: '80%',
    maxWidth: 360,
    maxHeight: '64%',
    minHeight: 280,
    padding: 20,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  logo: { alignItems: 'center', marginBottom: 12 },
  title: { flexShrink: 0, marginBottom: 12 },
  scroll: { maxHeight: 300, flexShrink: 1 },
  text: { marginBottom: 10 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 16 },
  button: { flex: 1 },
});
