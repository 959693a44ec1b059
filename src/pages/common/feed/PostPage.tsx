import { createRef } from 'react';
import type { CommentView } from '@/components/feed/CommentView';
import { openReply } from '@/components/feed/reply';
import { openShare } from '@/components/sharing/openShare';
import { plainText } from '@/components/site/htmlText';
import type { Data, Done } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { NavigateHelper, withLogin } from '@/core/navigation/navigate';
import { parseImageDomain } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { type InteractionModel, toInteractionModel } from '@/models/feed/posts';
import { InteractionService } from '@/services/feed/interaction';
import { deletePost, likePost, offerRewriting, tellPost } from './posts';

export interface PostState extends FrameState {
  interaction?: InteractionModel;
}

/** What the pages of one post have in common: it is read, liked, commented, shared and deleted alike. */
export class PostPage<S extends PostState = PostState> extends BasePage<S> {
  protected id = Number(this.getNavigationParams<{ interactionId: unknown }>().interactionId) || 0;
  protected comments = createRef<CommentView>();
  private liking = this.writeAction();
  private isGone = false;
  /** Where the post stands on the web. */
  protected webPage = 'postDetail';
  /** What is shared before the post has come. */
  protected shareTitle = '分享帖子';

  override _componentDidMount() {
    InteractionService.addInteractionBrowse(this.id);
    this.refresh();
  }

  override refresh() {
    this.load<Data>(
      (done) => InteractionService.getInteractionInfo(this.id, done),
      (post) => this.take(post),
    );
  }

  protected take(post: Data) {
    const interaction = toInteractionModel(post);
    const { id: Id, isSupport, likeCount: LikeCount, commentCount: CommentCount } = interaction;
    this.setState({ interaction } as Pick<S, never>);
    tellPost({ Id, IsSupport: isSupport ? 1 : 0, LikeCount, CommentCount });
    // What is shared names the site.
    this.withSettings();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'feed_post_gone' && told.Id === this.id) this.isGone = true;
    if (command !== 'feed_post_read' || told.Id !== this.id) return;
    const figures = { isSupport: told.IsSupport === 1, likeCount: Number(told.LikeCount) };
    this.setState(
      ({ interaction }) => ({ interaction: interaction && { ...interaction, ...figures } }) as Pick<S, never>,
    );
  }

  /** Something has been said or liked. */
  protected renew = () => this.refresh();

  override onRightPress() {
    const { interaction } = this.state;
    if (!interaction) return openShare({ type: 'news', title: this.shareTitle });
    const { id, type, content, headerSrc } = interaction;
    const { SiteName, SiteLogo } = wholesale.coreConfig;
    openShare({
      type: 'news',
      title: `我在${SiteName || ApiConfig.appName}上发现了一个不错的帖子，赶快来看看吧。`,
      description: type === 0 ? plainText(content) : content,
      imageUrl: headerSrc || parseImageDomain(SiteLogo),
      linkUrl: `${dns.h5Domain || ApiConfig.h5Domain}/#/common/${this.webPage}/${id}`,
    });
  }

  protected addOrCancelFavorite = () => {
    const { interaction } = this.state;
    if (!interaction) return;
    const { id: Id, isSupport, likeCount: LikeCount } = interaction;
    const send = (done: Done<unknown>) => likePost({ Id, IsSupport: isSupport ? 1 : 0, LikeCount }, done);
    withLogin(() => this.commit(this.liking, send, { success: '', failure: '', stays: true, again: true }));
  };

  protected replyModel = () => openReply({ interactionId: this.id }, this.afterSaying);

  protected afterSaying = () => {
    this.renew();
    this.comments.current?.loadComment();
  };

  protected onDeleteInteraction = () => {
    // It stays on its page: who presses again may have changed his mind.
    if (this.isGone) offerRewriting(this, this.id);
    else deletePost(this, this.id, this.renew);
  };

  protected toDiscover = () =>
    NavigateHelper.pushTo('InteractionDiscover', { userId: this.state.interaction?.managerId });
}
