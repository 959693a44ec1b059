import { expect, test, vi } from 'vitest';
import * as album from '@/platform/album';
import * as files from '@/platform/files';
import { downloadName, FileUtils } from './fileUtils';

vi.mock('@/platform/album', () => ({ saveToAlbum: vi.fn(async () => {}) }));
vi.mock('@/platform/files', () => ({ download: vi.fn(), upload: vi.fn(), fileStatus: vi.fn() }));

const result = { statusCode: 200, bytesWritten: 100, uri: 'file:///x' };

test.each([
  ['http://a.cn/a/b/report.pdf', 'report.pdf'],
  ['http://a.cn/f.ashx?name=/x/../y.pdf', 'f.ashx'],
  ['http://a.cn/%E6%8A%A5%E4%BB%B7.xls#p2', '报价.xls'],
  ['http://a.cn/%2e%2e%2Fkeys', '.._keys'],
])('%s is stored as %s', (url, name) => expect(downloadName(url)).toBe(name));

test.each(['http://a.cn/a/..', 'http://a.cn/%2E', 'http://a.cn/a/'])('%s gets a name of its own', (url) =>
  expect(downloadName(url)).toMatch(/^\d+$/),
);

test('progress is told in steps, and as 0 while the length is unknown', async () => {
  const told = async (total: number) => {
    vi.mocked(files.download).mockImplementationOnce(async (_url, _name, progress) => {
      for (let written = 1; written <= 100; written++) progress?.(written, total);
      return result;
    });
    const values: number[] = [];
    await FileUtils.downloadFile('http://a.cn/a.pdf', (step, value) => step === 'progress' && values.push(value));
    return values;
  };
  const known = await told(100);
  expect(known.length).toBeLessThanOrEqual(21);
  expect(known.at(-1)).toBe(1);
  expect(await told(-1)).toEqual([0]);
});

test('a picture counts as saved only once the album has it', async () => {
  vi.mocked(files.download).mockResolvedValueOnce(result);
  vi.mocked(album.saveToAlbum).mockRejectedValueOnce(new Error('no room'));
  await expect(FileUtils.downloadImage('http://a.cn/a.jpg')).rejects.toThrow('no room');
});

test('files travel as file1, file2 ... in their order; none sends nothing', () => {
  vi.mocked(files.upload).mockResolvedValue({ statusCode: 200, body: '' });
  void FileUtils.uploadFiles('http://a.cn/upload', {}, ['file:///a/x.jpg', 'file:///b/y.png']);
  expect(vi.mocked(files.upload).mock.calls[0][2]).toEqual([
    { field: 'file1', uri: 'file:///a/x.jpg', name: 'x.jpg', type: 'image/jpg' },
    { field: 'file2', uri: 'file:///b/y.png', name: 'y.png', type: 'image/png' },
  ]);
  expect(FileUtils.uploadFiles('http://a.cn/upload', {}, [])).toBeUndefined();
});
