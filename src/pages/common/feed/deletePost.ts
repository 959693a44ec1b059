import { type Done, isLost, UNHEARD_TEXT } from '@/core/answer';
import type { PagedList } from '@/core/flow/pagedList';
import type { WriteAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { BasePage } from '@/frame/BasePage';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { InteractionService, type PostRow } from '@/services/feed/interaction';

type Page = Pick<BasePage, 'isOnTop' | 'goToBack' | 'refreshNavigation' | 'getNavigationParams'>;

/** Deletes a post. Without a reply it may be gone all the same: then it stands among the deleted ones. */
const remove = (id: number, done: Done<unknown>) =>
  InteractionService.deleteInteraction(id, (ok, answer) => {
    if (ok || !isLost(answer)) return ok ? done(true, answer) : done(false, String(answer));
    InteractionService.getDeleteInteraction(id, (isKnown, post) =>
      isKnown && post ? done(true, post) : done(false, UNHEARD_TEXT),
    );
  });

/** Takes a deleted post out of its list, which stays where it is. Heard once more, the post has been written anew. */
export function leaveOut<Q>(list: PagedList<PostRow, Q>, { Id }: PostRow, reload: () => void): void {
  if (!list.state.rows.some((row) => row.Id === Id)) return reload();
  list.edit((rows) => rows.filter((row) => row.Id !== Id));
}

/** Asks, deletes a post, and offers to write it anew: published posts can't be changed. */
export function deletePost(page: Page, id: number, deleting: WriteAction, deleted?: () => void): void {
  const rewrite = () => {
    const { refresh } = page.getNavigationParams<{ refresh: (reload: boolean) => void }>();
    page.goToBack();
    NavigateHelper.navigate('InteractionAdd', { interactionId: id, refresh });
  };
  const offer = () => {
    const buttons = [{ text: '需要', main: true, press: rewrite }, { text: '不需要' }];
    ask({ title: '提示', text: '删除成功，是否需要重新编辑？', buttons });
  };
  // A post that is gone stays on its page: who presses again may have changed his mind.
  if (deleting.busy) return deleting.running ? undefined : offer();
  const send = () =>
    deleting.run((end) =>
      remove(id, (ok, answer) => {
        end(ok);
        if (!ok) return void (answer && Toast.error(String(answer)));
        page.refreshNavigation();
        deleted?.();
        if (page.isOnTop()) offer();
      }),
    );
  const buttons = [{ text: '确定', main: true, press: send }, { text: '取消' }];
  ask({ title: '提示', text: '您确定要删除此条帖子吗？', buttons });
}
