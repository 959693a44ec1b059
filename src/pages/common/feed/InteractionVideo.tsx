import { type LayoutRectangle, StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { Button } from '@/kit/Button';
import { TitleBar } from '@/kit/bars/TitleBar';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { CustomVideo } from '@/kit/pictures/CustomVideo';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { InteractionService } from '@/services/feed/interaction';
import { PostPage, type PostState } from './PostPage';
import { openComments, openVideoGoods } from './VideoSheets';

interface State extends PostState {
  /** Why the post could not be read. */
  failure?: string;
  room?: LayoutRectangle;
}

/** A video post over the whole screen, with what can be done about it at its right edge. */
export default class InteractionVideo extends PostPage<State> {
  override state: State = { showTitleBar: false, statusBarStyle: 'light-content' };
  protected override webPage = 'video';

  /** The way back and the black ground stay while it loads. */
  override refresh() {
    InteractionService.getInteractionInfo(
      this.id,
      this.latest('post', (ok, answer) => {
        if (ok) this.take(answer);
        else if (this.state.interaction) Toast.outdated(answer);
        this.setState({ failure: ok ? '' : reasonOf(answer) || '加载失败' });
      }),
    );
  }

  private mayDelete() {
    const { managerId, isAuthority } = this.state.interaction ?? {};
    return user.managerId ? user.managerId === managerId : isAuthority;
  }

  private openComments = () =>
    openComments(this.id, (isChanged) => {
      if (isChanged) this.renew();
    });

  private renderAction(icon: IconName, name: string, press: () => void, count = 0, isOn?: boolean) {
    return (
      <Touch
        aria-label={count ? `${name} ${count}` : name}
        aria-pressed={isOn}
        reach={6}
        onPress={press}
        style={styles.action}
      >
        <View style={styles.ground}>
          <Icon icon={icon} size={26} color={isOn ? theme.progressColor : theme.textInverse} />
        </View>
        {count > 0 ? <Label type="white" size="sm" bold number style={styles.shadow} text={count} /> : null}
      </Touch>
    );
  }

  override _render() {
    const { interaction, failure, room } = this.state;
    const { pic, name, content, video, headerSrc, managerId, goodsCont = [] } = interaction ?? {};
    const problem = interaction ? (video ? '' : '视频暂时无法播放') : failure;
    return (
      <View style={styles.page} onLayout={({ nativeEvent }) => this.setState({ room: nativeEvent.layout })}>
        {room && video ? (
          <CustomVideo
            videoUrl={video}
            defaultPic={headerSrc}
            videoWidth={room.width}
            videoHeight={room.height}
            isRepeat
          />
        ) : null}
        {interaction ? (
          <>
            <View style={styles.actions} pointerEvents="box-none">
              <Touch disabled={!managerId} aria-label="发布者的主页" onPress={this.toDiscover} style={styles.face}>
                <Face path={pic} size={56} />
              </Touch>
              {this.renderAction(
                'love',
                '点赞',
                this.addOrCancelFavorite,
                interaction.likeCount,
                interaction.isSupport,
              )}
              {this.renderAction('comment', '评论', this.openComments, interaction.commentCount)}
              {this.renderAction('share_full', '分享', () => this.onRightPress())}
              {goodsCont.length ? this.renderAction('icon_buy', '推荐商品', () => openVideoGoods(goodsCont)) : null}
            </View>
            <View style={styles.caption} pointerEvents="none">
              <Label type="white" size="lg" bold style={styles.shadow} text={`@${name || '发布者'}`} />
              <Label type="white" style={styles.shadow} text={content} />
            </View>
          </>
        ) : null}
        {problem ? (
          <View style={styles.failure} pointerEvents="box-none">
            <Label type="white" align="center" text={problem} />
            <Button type="primary" title="点击重新加载" onPress={() => this.refresh()} />
          </View>
        ) : null}
        <TitleBar
          style={styles.head}
          pressLeft={() => this.goLeftBack()}
          rightIcon={this.mayDelete() ? 'trash' : undefined}
          pressRight={this.onDeleteInteraction}
        />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: '#000' },
    head: { position: 'absolute', top: 0, left: 0, right: 0, backgroundColor: 'transparent' },
    actions: { position: 'absolute', right: 10, bottom: 60, alignItems: 'center', gap: 14 },
    face: { marginBottom: 6, borderRadius: 30, borderWidth: 2, borderColor: theme.textInverse },
    action: { minWidth: theme.touchSize, alignItems: 'center', gap: 2 },
    // Videos are as light as they like.
    ground: {
      width: theme.touchSize,
      height: theme.touchSize,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: theme.touchSize / 2,
      backgroundColor: 'rgba(0, 0, 0, 0.4)',
    },
    shadow: { textShadowColor: 'rgba(0, 0, 0, 0.8)', textShadowOffset: { width: 0, height: 1 }, textShadowRadius: 4 },
    caption: { position: 'absolute', left: 14, right: 90, bottom: 60, gap: 4 },
    failure: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  }),
);
