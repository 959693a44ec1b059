import { expect, test } from 'vitest';
import { type ReplyNode, replyTree } from './replyTree';

type Ids = [id: number, parent?: number];

const show = (nodes: ReplyNode<{ Id: number }>[]): string =>
  nodes.map(({ Id, child }) => Id + (child.length ? `(${show(child)})` : '')).join(' ');

test.each<[what: string, replies: Ids[], tree: string]>([
  ['answers stand under what they answer', [[1, 0], [2], [3, 1], [4, 9], [5, 3]], '1(3(5)) 2 4'],
  [
    'a reply with the id of its comment',
    [
      [9, 0],
      [2, 9],
    ],
    '9 2',
  ],
  [
    'the answered reply has been deleted',
    [
      [2, 1],
      [3, 2],
    ],
    '2(3)',
  ],
  [
    'replies in a circle',
    [
      [1, 1],
      [2, 3],
      [3, 4],
      [4, 2],
    ],
    '1 4(3(2))',
  ],
  ['one id twice', [[1], [1], [2, 1]], '1(2) 1'],
])('%s', (_, replies, tree) => {
  expect(
    show(
      replyTree(
        9,
        replies.map(([Id, ParentId]) => ({ Id, ParentId })),
      ),
    ),
  ).toBe(tree);
});
