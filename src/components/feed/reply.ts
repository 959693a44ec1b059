import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { lookFirst } from '@/core/flow/lookFirst';
import { withLogin } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { timeToStamp } from '@/core/utils/dates';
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

interface Said {
  text: string;
  since: number;
}

/** Comments bear the server's time, which the app's clock follows. */
const LEEWAY = 10_000;

/** Looks for one's own words beneath a post. */
function findSaid({ interactionId, commentId = 0, parentId = 0 }: ReplyTo, said: Said, done: Done<number | null>) {
  const isSaid = (text = '', time = '') => text.trim() === said.text.trim() && timeToStamp(time) > said.since - LEEWAY;
  if (commentId > 0) {
    InteractionService.getInteractionCommentReplyList(interactionId, commentId, (ok, rows) => {
      if (!ok) return done(false, rows);
      const own = rows.find(
        (row) => row.IsAuthority && (row.ParentId || 0) === parentId && isSaid(row.Content, row.ReplyTime),
      );
      done(true, own?.Id ?? null);
    });
    return;
  }
  InteractionService.getInteractionComment(interactionId, (ok, rows) => {
    if (!ok) return done(false, rows);
    const own = rows.find(
      (row) => (row.ManagerId || 0) === (user.managerId || 0) && isSaid(row.Content, row.CommentTime),
    );
    done(true, own?.Id ?? null);
  });
}

/** What writes a comment, or an answer. One without a reply is looked for before the same is written again. */
export function sayer(to: ReplyTo): (content: string, done: Done<unknown>) => void {
  const { interactionId, commentId = 0, parentId = 0 } = to;
  let writing = '';
  const sent = lookFirst<Said, unknown>({
    name: `comment_${interactionId}_${commentId}_${parentId}`,
    find: (said, done) => (said.text === writing ? findSaid(to, said, done) : done(true, null)),
  });
  return (content, done) => {
    writing = content;
    const send = (answer: Done<unknown>) =>
      commentId > 0
        ? InteractionService.addInteractionCommentReply({ interactionId, commentId, parentId, content }, answer)
        : InteractionService.addInteractionComment(interactionId, content, answer);
    sent.write({ text: content, since: now() }, send, done);
  };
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
