import { Dimensions, StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { CommentView } from '@/components/feed/CommentView';
import { ProductSwiper } from '@/components/goods/ProductSwiper';
import { Html } from '@/components/site/Html';
import { stampDate } from '@/core/utils/dates';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { InteractionModel } from '@/models/feed/posts';
import { ScrollView } from '@/platform/scroll';
import { LikeButton } from './PostCard';
import { PostOffers } from './PostOffers';
import { PostPage, type PostState } from './PostPage';

/** One post with its pictures, what it offers, and what people say about it. */
export default class InteractionDetail extends PostPage {
  override state: PostState = { pageTitle: '帖子详情', menuRightIcon: 'share' };

  private renderPublisher({ managerId, pic, name, time }: InteractionModel) {
    return (
      <Touch disabled={!managerId} onPress={this.toDiscover} style={styles.publisher}>
        <Face path={pic} size={44} />
        <View style={pageStyles.flex1}>
          <Label bold text={name || '发布者'} />
          <Label type="lightgray" size="xs" number text={stampDate(time, 'yyyy年MM月dd日 HH:mm')} />
        </View>
      </Touch>
    );
  }

  private renderCounts({ isSupport, likeCount, commentCount }: InteractionModel) {
    return (
      <>
        <LikeButton isLiked={isSupport} count={likeCount} onPress={this.addOrCancelFavorite} />
        <Touch aria-label={`评论 ${commentCount}`} reach={12} onPress={this.replyModel} style={styles.count}>
          <Icon icon="icon_msg" size={18} />
          <Label type="gray" size="sm" bold number text={commentCount} />
        </Touch>
      </>
    );
  }

  override _render() {
    const { interaction } = this.state;
    if (!interaction) return null;
    const { id, title, images, type, content, isAuthority, commentCount } = interaction;
    const width = Dimensions.get('window').width - 2 * (theme.cardGap + theme.cardPadding);
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.page}>
          <Card inside>
            <View style={styles.post}>
              {title ? <Label size="xl" bold role="heading" text={title} /> : null}
              {this.renderPublisher(interaction)}
              {images.length ? (
                <ProductSwiper
                  images={images.map((uri) => ({ uri }))}
                  swiperWidth={width}
                  swiperHeight={width * 0.75}
                />
              ) : null}
              {type === 0 ? <Html source={content} /> : <Label selectable text={content} />}
              <PostOffers {...interaction} />
              <View style={styles.actions}>
                {isAuthority ? (
                  <Touch aria-label="删除帖子" reach={12} onPress={this.onDeleteInteraction}>
                    <Icon icon="trash" size={20} color={theme.textHint} />
                  </Touch>
                ) : null}
                {this.renderCounts(interaction)}
              </View>
            </View>
          </Card>
          <Card title={`评论 ${commentCount}`}>
            <CommentView ref={this.comments} interactionId={id} callback={this.renew} />
          </Card>
        </ScrollView>
        <View style={[pageStyles.footer, styles.foot]}>
          <Touch onPress={this.replyModel} style={styles.say}>
            <Label type="gray" size="sm" text="我来评论" />
          </Touch>
          {this.renderCounts(interaction)}
        </View>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { gap: theme.cardGap, padding: theme.cardGap },
    post: { gap: 12 },
    publisher: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    actions: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 22, minHeight: 28 },
    foot: { gap: 22, paddingHorizontal: 16 },
    say: {
      flex: 1,
      height: 36,
      justifyContent: 'center',
      paddingHorizontal: 16,
      borderRadius: 18,
      backgroundColor: theme.groundColor,
    },
  }),
);
