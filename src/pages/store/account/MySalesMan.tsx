import { createRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { QrCode } from '@/components/sharing/QrCode';
import { savePicture, takePhoto } from '@/components/sharing/savePicture';
import { callPhone } from '@/components/site/openLink';
import { ApiConfig } from '@/core/config/apiConfig';
import { BuildSettings } from '@/core/config/build';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { StoreProfileService } from '@/services/account/profile';

interface State extends FrameState {
  name: string;
  mobile: string;
  /** What the code on the card says. */
  link: string;
  tip: string;
}

/** The card of the salesman who looks after the store. */
export default class MySalesMan extends BasePage<State> {
  private card = createRef<View>();
  private taking = this.writeAction();

  override state: State = {
    pageTitle: '业务员',
    name: '',
    mobile: '',
    link: '',
    tip: '',
  };

  override _componentDidMount() {
    this.refresh();
    StoreProfileService.getContactTips(
      this.latest('tips', (ok, tips) => ok && this.setState({ tip: tips?.ContactBottomTip ?? '' })),
    );
  }

  override refresh() {
    this.load(StoreProfileService.getStoreFollow, ({ UserName: name = '', mobile = '', WXQRcode: link = '' }) =>
      this.setState({ name, mobile, link }),
    );
  }

  private call = () => callPhone(this.state.mobile || ApiConfig.serviceTel || BuildSettings.serviceTel);

  private save = () =>
    this.taking.run(async (end) => {
      const uri = await takePhoto(this.card);
      end(false);
      if (uri) savePicture(uri);
    });

  override _render() {
    const { name, mobile, link, tip } = this.state;
    return (
      <ScrollView>
        <View ref={this.card} collapsable={false} style={styles.ground}>
          <View style={styles.band} />
          <View style={styles.card}>
            <View style={styles.face}>
              <Icon icon="user-4-fill" size={44} color={theme.primaryColor} />
            </View>
            <Label size="xl" bold align="center" text={name} />
            <Touch reach={10} style={styles.phone} onPress={this.call}>
              <Label type="gray" text="联系电话：" />
              <Label type="link" number text={mobile} />
              <Icon icon="phone-fill" size={20} color={theme.linkColor} />
            </Touch>
            <Label type="lightgray" size="sm" text="我的二维码名片，扫一扫或点击保存" />
            <Touch style={styles.code} accessibilityLabel="保存名片" onPress={this.save}>
              {link ? <QrCode value={link} size={200} /> : null}
            </Touch>
            {tip ? (
              <View style={styles.tip}>
                <Label type="gray" size="sm" align="center" text={tip} />
              </View>
            ) : null}
          </View>
        </View>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  ground: { padding: 20, paddingTop: 70, backgroundColor: theme.groundColor },
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: 150,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
    backgroundColor: theme.inviteColor,
  },
  card: {
    alignItems: 'center',
    gap: 12,
    padding: 20,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  face: {
    width: 76,
    height: 76,
    marginTop: -58,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 38,
    borderWidth: 4,
    borderColor: theme.cardColor,
    backgroundColor: theme.primaryTint,
  },
  phone: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', alignItems: 'center', gap: 6 },
  code: { width: 200, height: 200 },
  tip: { ...lineAbove, alignSelf: 'stretch', paddingTop: 12 },
});
