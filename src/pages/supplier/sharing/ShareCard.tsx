import { createRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { inOwnWords, pictureOf, referralCode, type ShareWords } from '@/components/sharing/links';
import { openShare } from '@/components/sharing/openShare';
import { QrCode } from '@/components/sharing/QrCode';
import { savePicture, takePhoto } from '@/components/sharing/savePicture';
import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import { toBase64 } from '@/core/utils/text';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { AuthorizeService } from '@/services/account/authorize';
import { DistributionService } from '@/services/distribution/distribution';

interface State extends FrameState {
  siteName: string;
  /** The code stands on the card. */
  isDrawn: boolean;
}

/** Where a new customer registers as the sharer's. */
function enrolLink(): string {
  const [origin] = /^(.*?\/\/)?[^/]*/.exec(ApiConfig.h5Domain) ?? [''];
  const page = toBase64(`/common/enrol?ikcqr=${referralCode()}`);
  return `${origin}/share.html?shareHash=${page}&code=${dns.invitationCode || ''}`;
}

/** The user's business card, with a code through which new customers come. */
export default class ShareCard extends BasePage<State> {
  private card = createRef<View>();
  private qrValue = enrolLink();
  private saving = this.writeAction();
  private words: ShareWords = { title: '我的名片', description: '', imagePath: '' };
  private name = (() => {
    const { fkFlag, manager, role } = AuthorizeService.getEntity();
    return (fkFlag === 2 ? manager.ManagerName : role.Name) || '';
  })();

  override state: State = { pageTitle: '我的名片', siteName: wholesale.coreConfig.SiteName || '', isDrawn: false };

  override _componentDidMount() {
    this.withSettings(({ SiteName, SiteLogo }) => {
      this.setState({ siteName: SiteName || '' });
      this.words = { ...this.words, imagePath: SiteLogo || '' };
      DistributionService.getShareInfoByType(
        { type: 'card' },
        this.latest('words', (ok, templates) => {
          if (ok) this.words = inOwnWords(this.words, templates);
        }),
      );
    });
  }

  private save = () =>
    this.saving.run(async (end) => {
      const uri = await takePhoto(this.card);
      end(false);
      if (uri) savePicture(uri);
    });

  private share = () => {
    const { title, description } = this.words;
    const invitation = `${this.name}向您推荐${this.state.siteName || ApiConfig.appName}，快来看看吧！`;
    openShare({
      type: 'news',
      title,
      description: description || invitation,
      imageUrl: pictureOf(this.words),
      linkUrl: this.qrValue,
    });
  };

  private renderCard() {
    return (
      <View ref={this.card} collapsable={false} style={styles.area}>
        <View style={[styles.circle, styles.large]} />
        <View style={[styles.circle, styles.small]} />
        <View style={styles.card}>
          <View style={styles.face}>
            <Icon icon="default_ico" size={40} color={theme.primaryColor} />
          </View>
          <Label size="xl" bold align="center" text={this.name} />
          <Label type="gray" align="center">
            向您推荐{' '}
            <Run type="default" bold>
              {this.state.siteName}
            </Run>
          </Label>
          <View style={styles.seam}>
            <View style={[styles.notch, styles.left]} />
            <View style={[styles.notch, styles.right]} />
          </View>
          <QrCode value={this.qrValue} size={200} onDrawn={() => this.setState({ isDrawn: true })} />
          <Label type="lightgray" size="sm" align="center" text="扫一扫/长按识别，即享订购专属服务" />
        </View>
      </View>
    );
  }

  override _render() {
    const isBusy = !this.state.isDrawn || this.saving.busy;
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        {this.renderCard()}
        <View style={styles.buttons}>
          {(
            [
              ['保存图片', 'download', this.save, isBusy],
              ['立即分享', 'share', this.share, false],
            ] as const
          ).map(([text, icon, press, isOff]) => (
            <Touch key={text} disabled={isOff} onPress={press} style={styles.button}>
              <View style={styles.round}>
                <Icon icon={icon} size={24} color={theme.primaryColor} />
              </View>
              <Label type="white" size="sm" text={text} />
            </Touch>
          ))}
        </View>
      </ScrollView>
    );
  }
}

const NOTCH = 18;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.inviteColor },
  content: { paddingBottom: 24 },
  area: {
    alignItems: 'center',
    paddingTop: 56,
    paddingBottom: 24,
    overflow: 'hidden',
    backgroundColor: theme.inviteColor,
  },
  circle: { position: 'absolute', borderRadius: 999, opacity: 0.1, backgroundColor: theme.textInverse },
  large: { top: -250, left: -90, width: 360, height: 360 },
  small: { top: 30, right: -50, width: 160, height: 160 },
  card: {
    width: '80%',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 20,
    paddingBottom: 24,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  face: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: -36,
    borderWidth: 4,
    borderColor: theme.cardColor,
    borderRadius: 36,
    backgroundColor: theme.primaryTint,
  },
  seam: {
    alignSelf: 'stretch',
    marginVertical: 12,
    borderTopWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.hairlineColor,
  },
  notch: {
    position: 'absolute',
    top: -NOTCH / 2,
    width: NOTCH,
    height: NOTCH,
    borderRadius: NOTCH / 2,
    backgroundColor: theme.inviteColor,
  },
  left: { left: -20 - NOTCH / 2 },
  right: { right: -20 - NOTCH / 2 },
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: 48 },
  button: { alignItems: 'center', gap: 6 },
  round: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: theme.cardColor,
  },
});
