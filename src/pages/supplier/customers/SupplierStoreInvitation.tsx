import { ScrollView, StyleSheet, View } from 'react-native';
import { openShare } from '@/components/sharing/openShare';
import { QrCode } from '@/components/sharing/QrCode';
import { ApiConfig } from '@/core/config/apiConfig';
import { BuildSettings } from '@/core/config/build';
import { dns } from '@/core/context/site';
import { getImageUrl } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Pager } from '@/kit/bars/Pager';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';

interface State extends FrameState {
  siteName: string;
  siteLogo: string;
  shown: number;
}

const names = ['公众号注册', '下载APP注册'];
const captions = ['扫码关注公众号注册', '扫码下载APP注册'];

/** Invites new customers to register with the site. */
export default class SupplierStoreInvitation extends BasePage<State> {
  override state: State = { pageTitle: '邀请注册', siteName: '', siteLogo: '', shown: 0 };
  private code = dns.invitationCode || '';
  private link = `${dns.h5Domain || ApiConfig.h5Domain}/#/register/store?p=${encodeURIComponent(this.code)}`;

  override _componentDidMount() {
    this.withSettings(({ SiteName, SiteLogo }) => this.setState({ siteName: SiteName, siteLogo: SiteLogo }));
  }

  private invite = () => {
    const { siteName, siteLogo } = this.state;
    openShare({
      title: '邀请注册',
      description: `${siteName || ApiConfig.appName}邀请您开启全新采购进货模式`,
      imageUrl: siteLogo && getImageUrl(siteLogo).uri,
      linkUrl: this.link,
    });
  };

  private renderCode = (value: string, at: number) => (
    <View key={names[at]} style={styles.code}>
      <View style={styles.frame}>
        <QrCode value={value} size={160} />
      </View>
      <Label type="lightgray" size="sm" text={captions[at]} />
    </View>
  );

  override _render() {
    const { shown } = this.state;
    return (
      <>
        <ScrollView style={styles.ground} contentContainerStyle={styles.body}>
          <Label type="white" size="xl" bold align="center" text="扫描二维码" />
          <Label type="white" size="xl" bold align="center" text="开启全新采购进货模式" />
          <View style={styles.card}>
            <Label type="gray" align="center" text="客户注册邀请码" />
            <View style={styles.badge}>
              <Label type="accent" size="xxl" bold align="center" number selectable text={this.code} />
            </View>
            <View style={styles.cut}>
              <View style={[styles.notch, styles.left]} />
              <View style={styles.dashes} />
              <View style={[styles.notch, styles.right]} />
            </View>
            <View style={styles.codes}>
              <Pager
                index={shown}
                pages={[this.link, BuildSettings.appDownload].map(this.renderCode)}
                onChange={(at) => this.setState({ shown: at })}
              />
            </View>
            <View style={styles.switch}>
              <SwitchBtn array={names} activeIndex={shown} onSwitch={(at) => this.setState({ shown: at })} />
            </View>
          </View>
        </ScrollView>
        <FootBar>
          <Button type="primary" size="lg" title="立即邀请客户" onPress={this.invite} />
        </FootBar>
      </>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    ground: { ...pageStyles.flex1, backgroundColor: theme.inviteColor },
    body: { alignItems: 'center', gap: 4, paddingTop: 24, paddingBottom: 32 },
    card: {
      width: '80%',
      marginTop: 20,
      paddingVertical: 20,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
      overflow: 'hidden',
    },
    badge: {
      alignSelf: 'center',
      marginTop: 8,
      paddingHorizontal: 24,
      paddingVertical: 6,
      borderRadius: 99,
      backgroundColor: theme.groundColor,
    },
    cut: { height: 20, marginVertical: 14, justifyContent: 'center' },
    dashes: { marginHorizontal: 16, borderTopWidth: 1, borderStyle: 'dashed', borderColor: theme.textDisabled },
    notch: { position: 'absolute', width: 20, height: 20, borderRadius: 10, backgroundColor: theme.inviteColor },
    left: { left: -10 },
    right: { right: -10 },
    codes: { height: 210 },
    code: { alignItems: 'center', gap: 8 },
    frame: { padding: 6, borderWidth: 1, borderColor: theme.hairlineColor, borderRadius: 6 },
    switch: { alignSelf: 'center' },
  }),
);
