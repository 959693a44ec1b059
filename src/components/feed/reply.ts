import { reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { withLogin } from '@/core/navigation/navigate';
import { Toast } from '@/kit/overlays/Toast';
import { type InteractionComment, type InteractionReply, InteractionService } from '@/services/feed/interaction';
import { openWriting } from './ReplyView';
import { saying } from './saying';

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

/** What writes a comment, or an answer. */
export function sayer({ interactionId, commentId = 0, parentId = 0 }: ReplyTo) {
  return saying<unknown>({
    name: `${interactionId}_${commentId}_${parentId}`,
    send: (content, done) =>
      commentId > 0
        ? InteractionService.addInteractionCommentReply({ interactionId, commentId, parentId, content }, done)
        : InteractionService.addInteractionComment(interactionId, content, done),
    find(isIt, done) {
      if (commentId > 0) {
        const own = (rows: InteractionReply[]) =>
          rows.some((row) => row.IsAuthority && (row.ParentId || 0) === parentId && isIt(row.Content, row.ReplyTime)) ||
          null;
        return InteractionService.getInteractionCommentReplyList(interactionId, commentId, reading(own, done));
      }
      const own = (rows: InteractionComment[]) =>
        rows.some((row) => (row.ManagerId || 0) === (user.managerId || 0) && isIt(row.Content, row.CommentTime)) ||
        null;
      InteractionService.getInteractionComment(interactionId, reading(own, done));
    },
  });
}

/** Opens the sheet for a comment; `changed` runs when there is a new one. */
export function openReply(to: ReplyTo, changed?: () => void): void {
  withLogin(() =>
    openWriting<unknown>({
      publisher: to.commentId ? to.publisher || '评论者' : '',
      button: '发布',
      send: sayer(to),
      saved: () => {
        Toast.success('发布成功！');
        changed?.();
      },
    }),
  );
}
