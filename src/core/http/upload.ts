import { Platform } from 'react-native';
import type { Data, Done } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { user } from '../context/account';
import { ekeys } from '../context/ekeys';
import { flags } from '../context/flags';
import { feedback, toldBy } from '../feedback';
import { openText, sealText } from '../storage/sealed';
import { StorageUtils } from '../storage/storage';
import { FileUtils, type SelectImage } from '../utils/fileUtils';
import { getFileNameByPath } from '../utils/text';
import { toXml } from '../utils/xml';
import { callText, HttpUtils } from './http';

/** The older form of an answer, which uploads keep: the result, or the message, comes first. */
export type Uploaded<T> = (...answer: [result: T, ok: true] | [message: string, ok: false]) => void;

/** The stored path of each picture under its `idKey`. */
export type PathMap = Record<string, string>;

type Picture = Pick<SelectImage, 'imageUrl' | 'exist'> & Partial<SelectImage>;

interface UploadResult {
  success: unknown;
  name: string;
  path: string;
}

const FAILED = '图片上传失败';
const NOTHING = '没有可上传的图片!';
/** Nine pictures over a bad network take minutes, but no save waits for ever. */
const TIME_OUT = 300_000;

const textOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));

/** Browsers and phones say in English that the network has gone. */
const reasonOf = (error: unknown): string => toldBy(error) || '网络异常，请稍后重试';

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

// A token holds for one account, so it is kept with its owner.
const owner = (proprietorId = user.proprietorId, userId = user.fkId) => `${proprietorId || 0}_${userId || 0}`;

function keptToken(): string {
  const kept = parse(openText(StorageUtils.getItem(ekeys.upload_token_key)) ?? '') as string[] | null;
  return kept?.[0] === owner() ? kept[1] : '';
}

/** Fetches the upload server's token for an account and keeps it until the logout. */
export function getUploadToken(proprietorId: number, userId: number, done?: Done<string>): void {
  HttpUtils.post({
    url: `${ApiConfig.uploadDomain}/api`,
    isApi: false,
    type: 'json',
    data: { method: 'auth.token.generate', proprietor_id: proprietorId || 0, user_id: userId || 0 },
    success: (text) => {
      const reply = parse(text) as { success?: unknown; content?: { token?: string }; Message?: string } | null;
      const token = reply?.success === true ? reply.content?.token : '';
      if (!token) return done?.(false, reply?.Message ?? '');
      const asked = owner(proprietorId, userId);
      if (asked === owner()) StorageUtils.setItem(ekeys.upload_token_key, sealText(JSON.stringify([asked, token])), 0);
      done?.(true, token);
    },
    error: (_ok, error) => done?.(false, error.message),
  });
}

function needToken(): Promise<string> {
  const kept = keptToken();
  if (kept) return Promise.resolve(kept);
  if (!flags.isLogin) return Promise.reject(new Error('检测到您当前没有登录，请先登录！'));
  return new Promise((resolve, reject) => {
    getUploadToken(user.proprietorId, user.fkId, (ok, token) =>
      ok ? resolve(token) : reject(new Error('获取上传授权信息失败，请稍后再试！')),
    );
  });
}

async function sendFiles(module: string, files: string[]): Promise<UploadResult[]> {
  const token = await needToken();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('网络超时')), TIME_OUT);
  });
  const sent = FileUtils.uploadFiles(`${ApiConfig.uploadDomain}/upload`, { module, album_id: '0', token }, files);
  const reply = await Promise.race([sent, late])
    .catch((error) => {
      throw new Error(`${FAILED}：${reasonOf(error)}`);
    })
    .finally(() => clearTimeout(timer));
  const read = reply?.statusCode === 200 ? parse(reply.body) : null;
  const results = (Array.isArray(read) ? read : read ? [read] : []) as UploadResult[];
  const stored = results.filter((result) => Number(result.success) === 1);
  // The server may have forgotten the token: the next attempt asks for a new one.
  if (!stored.length) StorageUtils.remove(ekeys.upload_token_key);
  if (!results.length) throw new Error(FAILED);
  return stored;
}

/** The file that an upload can read; nothing when the address leads nowhere. */
async function resolveFile(address: string): Promise<string> {
  if (Platform.OS !== 'android') return address;
  return FileUtils.statFilePath(address).then(
    (file) => file.originalFilepath,
    () => '',
  );
}

type Paths = (string | undefined)[];

/** Where chosen pictures lie already: on a bad network the save that they belong to may take several presses. */
const uploaded = new WeakMap<Picture, string>();
const pathOf = (image: Picture) => (image.exist ? image.imageUrl : uploaded.get(image));

/** Uploads the new ones of the pictures and tells the stored path of each one, in their order. */
async function storePaths(module: string, images: readonly Picture[]): Promise<Paths> {
  const fresh = [...new Set(images.filter((image) => image.imageUrl && !pathOf(image)).map((image) => image.imageUrl))];
  if (fresh.length) {
    const files = await Promise.all(fresh.map(resolveFile));
    if (!files.some(Boolean)) throw new Error(NOTHING);
    const results = await sendFiles(module, files.filter(Boolean));
    files.forEach((file, i) => {
      // Two files of one name take one result each.
      const name = getFileNameByPath(file).replace(/\.[^.]*$/, '');
      const at = file ? results.findIndex((result) => result.name === name) : -1;
      if (at < 0) return;
      const [{ path }] = results.splice(at, 1);
      for (const image of images) if (!image.exist && image.imageUrl === fresh[i]) uploaded.set(image, path);
    });
  }
  return images.map((image) => pathOf(image) || undefined);
}

/** The same through the API, for pictures that are at hand as base64 text. */
async function storeBase64(profileToken: string, images: readonly Picture[]): Promise<Paths> {
  if (!images.length) throw new Error(NOTHING);
  const fresh = images.filter((image) => !image.exist && image.base64);
  const stored = await new Promise<string[]>((resolve, reject) => {
    if (!fresh.length) return resolve([]);
    const fields: Data = { profileToken, Images: fresh.map(({ base64 }) => toXml({ Image: base64 })).join('') };
    callText('Material.upload.images', fields, (ok, content) =>
      ok ? resolve((content ?? '').split(',')) : reject(new Error(content)),
    );
  });
  return images.map((image) => {
    if (image.exist) return image.imageUrl;
    return image.base64 ? (stored[fresh.indexOf(image)] ?? '') : undefined;
  });
}

export interface StoredPicture {
  idKey: string;
  path: string;
}

export interface StoreOptions {
  /** The upload's folder on the server: "product" for product pictures. */
  module?: string;
  /** Sends the pictures' base64 text in the name of an unfinished registration. */
  profileToken?: string;
}

/**
 * The step before every save with pictures. `done` gets the stored path of every chosen picture, in their order. When
 * the upload fails or one picture comes back without a path, it gets the message instead, and the save must stop.
 */
export function storePictures(
  images: readonly Picture[] | null | undefined,
  done: Done<StoredPicture[]>,
  { module = '', profileToken = '' }: StoreOptions = {},
): void {
  // Grids may hold empty places and the placeholder "default" beside the chosen pictures.
  const chosen = (images ?? []).filter(
    (image) => (image.imageUrl && image.imageUrl !== 'default') || (!image.exist && image.base64),
  );
  if (!chosen.length) return done(true, []);
  const author = user.get();
  /** Uploads take a while: what follows would be saved in the name of whoever has logged in since. He lets the author know. */
  const end: typeof done = (...answer) => {
    if (user.isSame(author)) return done(...answer);
    const name = author.manager.ManagerName || author.name;
    feedback.ask({ title: `${name}刚才的内容未提交`, text: '照片还没有传完，账号已退出。请重新登录后再提交。' });
    done(false, '');
  };
  (profileToken ? storeBase64(profileToken, chosen) : storePaths(module, chosen)).then(
    (paths) => {
      const stored = chosen.map((image, i) => ({ idKey: image.idKey || '0', path: paths[i] || '' }));
      if (stored.some(({ path }) => !path)) return end(false, `${FAILED}，请稍后再试`);
      const usable = stored.filter(({ path }) => path !== 'default');
      end(true, usable);
    },
    (error) => end(false, textOf(error) || FAILED),
  );
}

/**
 * The pictures of a form once they are stored: a second save does not upload them again. Those that were chosen meanwhile
 * stay as they are.
 */
export const asStored = (images: readonly SelectImage[], stored: readonly StoredPicture[]): SelectImage[] =>
  images.map((image, at) => (stored[at] ? { ...image, imageUrl: stored[at].path, exist: true } : image));

/** The same for saves that send the paths as one text. */
export function joinPictures(
  images: readonly Picture[] | null | undefined,
  separator: ',' | '|',
  done: Done<string>,
): void {
  storePictures(images, (ok, answer) =>
    ok ? done(true, answer.map(({ path }) => path).join(separator)) : done(false, answer),
  );
}
