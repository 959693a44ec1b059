import { Dimensions, StyleSheet, View } from 'react-native';
import { CommentView } from '@/components/feed/CommentView';
import { sayer } from '@/components/feed/reply';
import { ProductSwiper } from '@/components/goods/ProductSwiper';
import { Html } from '@/components/site/Html';
import { withLogin } from '@/core/navigation/navigate';
import { formatDateTime, stampDate } from '@/core/utils/dates';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import type { InteractionModel } from '@/models/feed/posts';
import { ScrollView } from '@/platform/scroll';
import { PostOffers } from './PostOffers';
import { PostPage, type PostState } from './PostPage';

interface State extends PostState {
  showReceiver?: boolean;
}

/** A notice as its readers get it; they say that they have read it. */
export default class NoticeDetail extends PostPage<State> {
  override state: State = { pageTitle: '公告详情', menuRightIcon: 'share' };
  protected override shareTitle = '分享公告';
  private signing = this.writeAction();
  private say = sayer({ interactionId: this.id });

  override readAgain = () => this.comments.current?.loadComment();

  private sign = () => {
    if (this.state.interaction?.isSign !== false) return;
    const ending = { success: '收到成功！', failure: '', stays: true, next: this.readAgain };
    this.commit(this.signing, (done) => this.say('收到', done), ending);
  };

  private renderHead({ isOfficial, companyName, name, title, time }: InteractionModel) {
    if (!isOfficial) {
      return (
        <>
          {title ? <Label size="xl" bold role="heading" text={title} /> : null}
          <View style={styles.from}>
            <Label type="gray" size="sm" text={name || '发布者'} />
            <Label type="gray" size="sm" number text={stampDate(time, 'yyyy年MM月dd日 HH:mm')} />
          </View>
        </>
      );
    }
    return (
      <>
        <Label type="danger" size="xxl" bold align="center" text={companyName || name} />
        <View style={styles.divider}>
          <View style={styles.line} />
          <Icon icon="pentagram" size={18} color={theme.priceColor} />
          <View style={styles.line} />
        </View>
        {title ? <Label size="lg" bold align="center" role="heading" text={title} /> : null}
      </>
    );
  }

  private renderSeal({ companyName, name, time }: InteractionModel) {
    return (
      <View style={styles.seal}>
        <Label
          type="danger"
          size="sm"
          bold
          align="center"
          numberOfLines={2}
          style={styles.sealText}
          text={companyName}
        />
        <Icon icon="pentagram" size={44} color={theme.priceColor} />
        <Label type="danger" size="xs" align="center" style={styles.sealText} text={name} />
        <Label type="danger" size="xs" number align="center" text={formatDateTime(time, 'yyyy-MM-dd')} />
      </View>
    );
  }

  private renderFoot(icon: IconName, text: string, press: () => void, disabled?: boolean) {
    return (
      <Touch disabled={disabled} onPress={press} style={styles.half}>
        <Icon icon={icon} size={20} color={disabled ? theme.textDisabled : theme.textColor} />
        <Label type={disabled ? 'off' : 'default'} text={text} />
      </Touch>
    );
  }

  override _render() {
    const { interaction, showReceiver } = this.state;
    if (!interaction) return null;
    const { id, type, content, images, isOfficial, receiverCount, receiver, commentCount, isSign } = interaction;
    const width = Dimensions.get('window').width - 2 * 16;
    return (
      <View style={pageStyles.container}>
        <ScrollView style={pageStyles.flex1}>
          <View style={styles.notice}>
            {this.renderHead(interaction)}
            {type === 0 ? <Html source={content} /> : <Label selectable text={content} />}
            {images.length ? <ProductSwiper images={images.map((uri) => ({ uri }))} swiperWidth={width} /> : null}
            <PostOffers {...interaction} />
            {isOfficial ? this.renderSeal(interaction) : null}
          </View>
          <View style={styles.receipt}>
            <Touch
              aria-expanded={!!showReceiver}
              reach={10}
              // Strangers may read a notice, not who the customers are.
              onPress={() => withLogin(() => this.setState({ showReceiver: !showReceiver }))}
              style={styles.from}
            >
              <Label type="gray" size="sm" number text={`送达 ${receiverCount}`} />
              <Icon icon={showReceiver ? 'arrow_up' : 'arrow_down'} size={16} />
            </Touch>
            <Label type="gray" size="sm" number text={`留言 ${commentCount}`} />
          </View>
          {showReceiver ? <Label type="gray" size="xs" style={styles.receivers} text={receiver} /> : null}
          <CommentView ref={this.comments} interactionId={id} interactionType="notice" />
        </ScrollView>
        <View style={pageStyles.footer}>
          {this.renderFoot('notice_comment', '留言', this.replyModel)}
          {this.renderFoot(
            'notice_receive',
            isSign ? '已收' : '收到',
            () => withLogin(this.sign),
            isSign || this.signing.busy,
          )}
        </View>
      </View>
    );
  }
}

const SEAL = 170;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    notice: { gap: 14, padding: 16 },
    from: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    divider: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    line: { flex: 1, height: 2, backgroundColor: theme.priceColor },
    seal: {
      alignSelf: 'flex-end',
      width: SEAL * enlarged(),
      height: SEAL * enlarged(),
      alignItems: 'center',
      justifyContent: 'center',
      gap: 2,
      borderWidth: 4,
      borderColor: theme.priceColor,
      borderRadius: (SEAL * enlarged()) / 2,
      opacity: 0.85,
    },
    sealText: { maxWidth: 128 * enlarged() },
    receipt: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: theme.rowHeight,
      marginHorizontal: 16,
      borderTopWidth: theme.hairline,
      borderTopColor: theme.hairlineColor,
    },
    receivers: { marginHorizontal: 16, padding: 10, borderRadius: 8, backgroundColor: theme.groundColor },
    half: { flex: 1, height: '100%', flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  }),
);
