import { type Done, isLost, UNHEARD_TEXT } from '@/core/answer';
import { type Command, pushCommander } from '@/core/events';
import type { PagedList } from '@/core/flow/pagedList';
import { sendOnce, writeActions } from '@/core/flow/write';
import { NavigateHelper, withLogin } from '@/core/navigation/navigate';
import type { BasePage } from '@/frame/BasePage';
import { ask } from '@/kit/overlays/ask';
import { InteractionService, type PostRow } from '@/services/feed/interaction';

type Figures = Pick<PostRow, 'Id' | 'IsSupport' | 'LikeCount' | 'CommentCount'>;

declare module '@/core/events' {
  /** What the feed's pages tell one another: a post may stand in lists, on its author's page and on its own. */
  interface Commands {
    feed_post_read: Figures;
    feed_post_gone: { Id: number };
    feed_post_new: undefined;
  }
}

export const tellPost = (figures: Figures) => pushCommander('feed_post_read', figures);

/** Lets a list show what has been told of its posts. It stays where it is, until there is a new one. */
export function followPosts<Q>(list: PagedList<PostRow, Q>, [command, told]: Command, reload: () => void) {
  if (command === 'feed_post_new') return reload();
  if (command !== 'feed_post_gone' && command !== 'feed_post_read') return;
  if (!list.state.rows.some(({ Id }) => Id === told.Id)) return;
  if (command === 'feed_post_gone') list.edit((rows) => rows.filter(({ Id }) => Id !== told.Id));
  else list.edit((rows) => rows.map((row) => (row.Id === told.Id ? { ...row, ...told } : row)));
}

/** Likes a post, or takes the like back. */
export function likePost({ Id, IsSupport, LikeCount = 0 }: Figures, done: Done<unknown>): void {
  InteractionService.addInteractionFavorite({ type: 0, id: Id, isSupport: IsSupport }, (...answer) => {
    if (answer[0]) tellPost({ Id, IsSupport: IsSupport ? 0 : 1, LikeCount: LikeCount + (IsSupport ? -1 : 1) });
    done(...answer);
  });
}

/** The likes of a list's posts. Others like them too, and a like without a reply may have been counted. */
export function postLikes<Q>(list: PagedList<PostRow, Q>): (post: PostRow) => void {
  const liking = writeActions();
  return (post) =>
    withLogin(() =>
      sendOnce(liking(post.Id), (done) => likePost(post, done), { again: true, over: () => list.renew(post, 'Id') }),
    );
}

/** Without a reply the post may be gone all the same: then it stands among the deleted ones. */
const remove = (Id: number, done: Done<unknown>) =>
  InteractionService.deleteInteraction(Id, (...answer) => {
    if (!isLost(answer[1])) return done(...answer);
    InteractionService.getDeleteInteraction(Id, (ok, post) =>
      ok && post ? done(true, post) : done(false, UNHEARD_TEXT),
    );
  });

type Page = Pick<BasePage, 'isOnTop' | 'goToBack'>;

/** Published posts can't be changed: one that has been deleted may be written anew. */
export function offerRewriting(page: Page, interactionId: number): void {
  const press = () => {
    page.goToBack();
    NavigateHelper.navigate('InteractionAdd', { interactionId, refresh: () => pushCommander('feed_post_new') });
  };
  const buttons = [{ text: '需要', main: true, press }, { text: '不需要' }];
  ask({ title: '提示', text: '删除成功，是否需要重新编辑？', buttons });
}

const deleting = writeActions();

/** Asks, then deletes a post. One that can't be deleted may be another by now: `renew` reads it again. */
export function deletePost(page: Page, Id: number, renew: () => void): void {
  if (deleting(Id).busy) return;
  const over: Done<unknown> = (ok, _) => {
    if (!ok) return renew();
    pushCommander('feed_post_gone', { Id });
    if (page.isOnTop()) offerRewriting(page, Id);
  };
  // In front of its page the question says so.
  const success = () => (page.isOnTop() ? '' : '删除成功！');
  const press = () => sendOnce(deleting(Id), (done) => remove(Id, done), { success, again: true, over });
  const buttons = [{ text: '确定', main: true, press }, { text: '取消' }];
  ask({ title: '提示', text: '您确定要删除此条帖子吗？', buttons });
}
