import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { user } from '../context/account';
import { flags } from '../context/flags';
import { setFeedback } from '../feedback';
import { StorageUtils } from '../storage/storage';
import { FileUtils } from '../utils/fileUtils';
import { joinPictures, storePictures } from './upload';

const shown = vi.fn();
const server = vi.fn();
const upload = vi.spyOn(FileUtils, 'uploadFiles');
const reply = (body: unknown, statusCode = 200) =>
  upload.mockResolvedValueOnce({ statusCode, body: typeof body === 'string' ? body : JSON.stringify(body) });

const fresh = (imageUrl: string, idKey = '') => ({ imageUrl, idKey, exist: false });
const old = (imageUrl: string, idKey = '') => ({ imageUrl, idKey, exist: true });
const answer = (run: (done: (...result: unknown[]) => void) => void) =>
  new Promise((resolve) => run((...result) => resolve(result)));

beforeEach(async () => {
  await StorageUtils.init();
  setFeedback({ message: shown, error: shown });
  Object.assign(user, { proprietorId: 8, fkId: 5 });
  flags.isLogin = true;
  server.mockImplementation(async () => Response.json({ success: true, content: { token: 'T' } }));
  vi.stubGlobal('fetch', server);
});
afterEach(() => {
  vi.clearAllMocks();
  StorageUtils.remove('login_user_upload_token_key');
});

test('stored pictures keep their paths and need no request', async () => {
  const images = [old('/a.jpg', 'a'), old('/b.jpg')];
  expect(await answer((done) => storePictures(images, done))).toEqual([
    true,
    [
      { idKey: 'a', path: '/a.jpg' },
      { idKey: '0', path: '/b.jpg' },
    ],
  ]);
  expect([server.mock.calls.length, upload.mock.calls.length]).toEqual([0, 0]);
});

test('results find their pictures by the name that was sent', async () => {
  reply([
    { success: 1, name: 'b', path: '/2' },
    { success: 1, name: 'a.1', path: '/1' },
    { success: 1, name: 'b', path: '/3' },
    { success: 0, name: 'c', path: '' },
  ]);
  const images = [fresh('file:///x/a.1.jpg', 'a'), fresh('file:///x/b.png', 'b'), fresh('file:///y/b.png', 'b2')];
  const stored = await answer((done) => storePictures(images, done, { module: 'product' }));
  expect(stored).toEqual([
    true,
    [
      { idKey: 'a', path: '/1' },
      { idKey: 'b', path: '/2' },
      { idKey: 'b2', path: '/3' },
    ],
  ]);
  expect(upload.mock.calls[0][1]).toEqual({ module: 'product', album_id: '0', token: 'T' });
});

test('the token is fetched once, for one account only, and anew after a refused upload', async () => {
  const save = () => {
    reply({ success: 1, name: 'a', path: '/1' });
    return answer((done) => joinPictures([fresh('a.jpg')], ',', done));
  };
  expect(await save()).toEqual([true, '/1']);
  await save();
  expect(server).toHaveBeenCalledTimes(1);
  expect(JSON.stringify(StorageUtils.cache)).not.toContain('"T"');
  user.fkId = 6;
  await save();
  expect(server).toHaveBeenCalledTimes(2);
  reply('', 401);
  await answer((done) => storePictures([fresh('a.jpg')], done));
  await save();
  expect(server).toHaveBeenCalledTimes(3);
});

test('a save stops when a picture could not be stored', async () => {
  const save = () =>
    answer((done) => storePictures([old('default'), old('/old.jpg'), fresh('a.jpg', 'k'), fresh('')], done));
  reply([{ success: 1, name: 'a', path: '/a' }]);
  expect(await save()).toEqual([
    true,
    [
      { idKey: '0', path: '/old.jpg' },
      { idKey: 'k', path: '/a' },
    ],
  ]);
  reply([{ success: 1, name: 'other', path: '/b' }]);
  expect(await save()).toEqual([false, '图片上传失败，请稍后再试']);
  reply('<html>', 502);
  expect(await save()).toEqual([false, '图片上传失败']);
  upload.mockRejectedValueOnce(new Error('断开'));
  expect(await save()).toEqual([false, '图片上传失败：断开']);
  upload.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  expect(await save()).toEqual([false, '图片上传失败：网络异常，请稍后重试']);
  expect(await answer((done) => joinPictures([], '|', done))).toEqual([true, '']);
});

test('a save that is pressed again uploads only what has not arrived', async () => {
  const images = [fresh('a.jpg', 'a'), fresh('b.jpg', 'b')];
  const save = () => answer((done) => joinPictures(images, ',', done));
  reply([{ success: 1, name: 'a', path: '/a' }]);
  expect(await save()).toEqual([false, '图片上传失败，请稍后再试']);
  reply([{ success: 1, name: 'b', path: '/b' }]);
  for (const _ of images) expect(await save()).toEqual([true, '/a,/b']);
  expect(upload.mock.calls.map(([, , files]) => files)).toEqual([['a.jpg', 'b.jpg'], ['b.jpg']]);
});

test('what was uploaded for one account is not saved by the next, who reads whose it was', async () => {
  const ask = vi.fn();
  setFeedback({ ask });
  user.manager = { Token: '', ManagerName: '赵敏' };
  reply({ success: 1, name: 'a', path: '/1' });
  const done = answer((callback) => storePictures([fresh('a.jpg')], callback));
  user.userName = 'next';
  expect(await done).toEqual([false, '']);
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ title: '赵敏刚才的内容未提交' }));
});

test('without a login nothing is sent', async () => {
  flags.isLogin = false;
  const done = answer((callback) => storePictures([fresh('a.jpg')], callback));
  expect(await done).toEqual([false, '检测到您当前没有登录，请先登录！']);
  expect(upload).not.toHaveBeenCalled();
});

test('pictures as text go through the API and come back in order', async () => {
  server.mockImplementation(async () => Response.json({ Success: true, Content: '/1' }));
  const images = [{ ...fresh('', 'a'), base64: 'QQ==' }, old('/o', 'o'), { ...fresh('', 'b'), base64: 'Qg==' }];
  expect(await answer((done) => storePictures(images, done, { profileToken: 'P' }))).toEqual([
    false,
    '图片上传失败，请稍后再试',
  ]);
  const body = new URLSearchParams(server.mock.calls[0][1].body);
  expect([body.get('method'), body.get('Images')]).toEqual([
    'ketu.Material.upload.images',
    '<Image>QQ==</Image><Image>Qg==</Image>',
  ]);
});
