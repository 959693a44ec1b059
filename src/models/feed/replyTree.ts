/** A reply with the replies that answer it. */
export type ReplyNode<T> = T & { child: ReplyNode<T>[] };

interface ReplyIds {
  Id?: number;
  ParentId?: number;
}

/**
 * Arranges the replies of a comment by what they answer, each of them exactly once: one whose question is gone, or that
 * would answer itself, stands at the top.
 */
export function replyTree<T extends ReplyIds>(commentId: number, replies: readonly T[]): ReplyNode<T>[] {
  const nodes = replies.map((reply): ReplyNode<T> => ({ ...reply, child: [] }));
  const byId = new Map([...nodes].reverse().map((node) => [node.Id, node]));
  const answered = new Map<ReplyNode<T>, ReplyNode<T> | undefined>();
  const top: ReplyNode<T>[] = [];
  for (const node of nodes) {
    const parent = node.ParentId && node.ParentId !== commentId ? byId.get(node.ParentId) : undefined;
    let above = parent;
    while (above && above !== node) above = answered.get(above);
    const isOwn = above === node;
    if (!isOwn) answered.set(node, parent);
    (parent && !isOwn ? parent.child : top).push(node);
  }
  return top;
}
