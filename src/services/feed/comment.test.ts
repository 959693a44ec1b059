import { beforeEach, expect, test, vi } from 'vitest';
import type { StoredPicture } from '@/core/http/upload';
import { type CommentItem, CommentService } from './comment';

const store = vi.hoisted(() => vi.fn());
vi.mock('@/core/http/upload', () => ({ storePictures: store }));

const server = vi.fn(async () => Response.json({ Success: true, Content: null }));
const item = (goodsId: number, pictures: string[]) =>
  ({
    goodsId,
    commentContent: '好',
    score: 4,
    images: pictures.map((imageUrl) => ({ imageUrl, idKey: 'same', exist: false })),
  }) as unknown as CommentItem;
const order = { orderId: 1, sellerId: 8, sellerFlag: 2, attitudeScore: 5, logisticsScore: 4 };
const save = (items: CommentItem[], rest = {}) =>
  new Promise((resolve) => CommentService.saveComment({ ...order, items, ...rest }, (...answer) => resolve(answer)));

beforeEach(() => void vi.stubGlobal('fetch', server.mockClear()));

test('every goods keeps its own pictures, in their order', async () => {
  store.mockImplementation(
    (images: { imageUrl: string; idKey: string }[], done: (ok: true, all: StoredPicture[]) => void) =>
      done(
        true,
        images.map(({ idKey, imageUrl }) => ({ idKey, path: `/up/${imageUrl}` })),
      ),
  );
  await save([item(1, ['a']), item(2, ['b', 'c'])]);
  const fields = new URLSearchParams((server.mock.lastCall as unknown as [string, { body: string }])[1].body);
  const [first = '', second = ''] = fields.get('Comments')?.split('</Comment>') ?? [];
  expect(first).toContain('<VirtualPath><![CDATA[/up/a]]></VirtualPath><Reorder>0</Reorder>');
  expect(second).toMatch(/\/up\/b.*<Reorder>0<.*\/up\/c.*<Reorder>1</);
  expect(fields.get('IsAnonymous')).toBe('1');
  expect(fields.get('LogisticsScore')).toBe('4');
});

test('a picture that is not stored stops the save', async () => {
  store.mockImplementation((_images: unknown, done: (ok: false, message: string) => void) =>
    done(false, '图片上传失败'),
  );
  expect(await save([item(1, ['a'])])).toEqual([false, '图片上传失败']);
  expect(server).not.toHaveBeenCalled();
});
