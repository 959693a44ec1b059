import { Toast } from '@/kit/overlays/Toast';
import { InteractionService } from '@/services/feed/interaction';
import { openWriting } from './ReplyView';

/** What is being written: a comment on a post, or an answer. */
export interface ReplyTo {
  interactionId: number;
  /** Above 0: an answer to that comment. */
  commentId?: number;
  /** The reply that is answered; 0 where it is the comment itself. */
  parentId?: number;
  /** Who is answered. */
  publisher?: string;
}

/** Opens the sheet for a comment; `changed` runs when there may be a new one. */
export function openReply(to: ReplyTo, changed?: () => void): void {
  const { interactionId, commentId = 0, parentId, publisher } = to;
  openWriting({
    publisher: commentId > 0 ? publisher || '评论者' : '',
    button: '发布',
    send: (content, done) =>
      commentId > 0
        ? InteractionService.addInteractionCommentReply({ interactionId, commentId, parentId, content }, done)
        : InteractionService.addInteractionComment(interactionId, content, done),
    saved: () => {
      Toast.success('发布成功！');
      changed?.();
    },
    unsure: changed,
  });
}
