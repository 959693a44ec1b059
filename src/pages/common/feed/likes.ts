import type { PagedList } from '@/core/flow/pagedList';
import { Toast } from '@/kit/overlays/Toast';
import { InteractionService, type PostRow } from '@/services/feed/interaction';

/** Likes a post of a list, or takes the like back. The list stays where it is. */
export function likePost<Q>(list: PagedList<PostRow, Q>, post: PostRow, end: () => void): void {
  const { Id, IsSupport, LikeCount = 0 } = post;
  InteractionService.addInteractionFavorite({ type: 0, id: Id, isSupport: IsSupport }, (ok, answer) => {
    end();
    if (ok) {
      const now = IsSupport ? { IsSupport: 0, LikeCount: LikeCount - 1 } : { IsSupport: 1, LikeCount: LikeCount + 1 };
      list.edit((rows) => rows.map((row) => (row.Id === Id ? { ...row, ...now } : row)));
    } else if (answer) Toast.error(answer);
    // Others like it too, and a like without a reply may have been counted.
    list.renew(post, 'Id');
  });
}
