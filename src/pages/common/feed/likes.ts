import { type CommandParams, pushCommander } from '@/core/events';
import type { PagedList } from '@/core/flow/pagedList';
import { Toast } from '@/kit/overlays/Toast';
import { InteractionService, type PostRow } from '@/services/feed/interaction';

/** The command that tells the figures of a post: it may stand in lists, on its author's page and on its own. */
export const POST_READ = 'feed_post_read';

export const tellPost = (figures: Pick<PostRow, 'Id' | 'IsSupport' | 'LikeCount' | 'CommentCount'>) =>
  pushCommander(POST_READ, figures);

/** Tells that the user likes a post, or no longer does. */
export const tellLike = (Id: number, isLiked: boolean, count = 0) =>
  tellPost({ Id, IsSupport: isLiked ? 1 : 0, LikeCount: count + (isLiked ? 1 : -1) });

/** Lets the posts of a list show what has been told of them. */
export function followPosts<Q>(list: PagedList<PostRow, Q>, command: string, told: CommandParams): void {
  if (command === POST_READ && list.state.rows.some(({ Id }) => Id === told.Id))
    list.edit((rows) => rows.map((row) => (row.Id === told.Id ? { ...row, ...told } : row)));
}

/** Likes a post of a list, or takes the like back. The list stays where it is. */
export function likePost<Q>(list: PagedList<PostRow, Q>, post: PostRow, end: () => void): void {
  const { Id, IsSupport, LikeCount } = post;
  InteractionService.addInteractionFavorite({ type: 0, id: Id, isSupport: IsSupport }, (ok, answer) => {
    end();
    if (ok) tellLike(Id, !IsSupport, LikeCount);
    else if (answer) Toast.error(answer);
    // Others like it too, and a like without a reply may have been counted.
    list.renew(post, 'Id');
  });
}
