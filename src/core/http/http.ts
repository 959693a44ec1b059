import { deviceId } from '@/platform/device';
import { reportFailure } from '@/platform/errors';
import {
  type Data,
  type Done,
  isInDoubt,
  NO_REPLY,
  noReply,
  REFUSED_TEXT,
  type Reply,
  UNHEARD_TEXT,
  UNSENT_TEXT,
} from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { flags } from '../context/flags';
import { dns } from '../context/site';
import { feedback } from '../feedback';
import type { ListPage } from '../flow/pagedList';
import { thisLogin } from '../flow/thisLogin';
import { now, setClock } from '../utils/clock';
import { debugRequest } from './debug';
import { encodeValue, Md5Utils } from './md5';
import { readShape, type Shape } from './shapes';
import { parseReply } from './writings';

export interface HttpRequestOptions {
  url?: string;
  method?: string;
  data?: Data;
  /** How a POST carries its fields. */
  type?: 'form' | 'form-data' | 'json';
  /** The operation's name without its prefix. */
  apiName?: string;
  version?: string;
  /** False marks an unsigned call to something other than the tenant's API. */
  isApi?: boolean;
  success?: (text: string, ok: boolean, headers: Headers, options: HttpRequestOptions) => void;
  error?: (ok: false, error: Error, options: HttpRequestOptions) => void;
}

type Outcome =
  | { kind: 'reply'; text: string; ok: boolean; headers: Headers }
  | { kind: 'failed'; error: Error; isUnsent: boolean }
  | { kind: 'loggedOut'; reply: Reply };

/** The codes with which the server refuses a login itself. */
export const ENDS_LOGIN = ['4004', '4014'];

let endLogin: () => void = () => {};
/** Logging out and opening the login page stand above this layer and are put in place at start. */
export const onLoginEnded = (handler: () => void): void => {
  endLogin = handler;
};

/** How the app names its kind of client. */
export const PLATFORM = 'ReactNative';
const AGENT =
  'Mozilla/5.0 (Windows NT 6.1; WOW64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/44.0.2403.89 Safari/537.36';

/** Reads a reply text as the API's envelope; anything else is nothing. */
export function readReply(text: string): Reply | null {
  try {
    const read = parseReply(text);
    if (!read || typeof read !== 'object' || !('Success' in read)) return null;
    const { Success, Code, Message, Content } = read as Partial<Reply>;
    return { Success: Success === true, Code: Code ?? '', Message: String(Message ?? ''), Content: Content ?? null };
  } catch {
    return null;
  }
}

const pairs = (data: Data) =>
  Object.keys(data)
    .map((name) => `${name}=${encodeValue(data[name])}`)
    .join('&');

/**
 * The last signatures. A browser sends a request again when its connection breaks, and the server knows the second one by
 * its signature: two requests that were both meant must not share one.
 */
let issued: string[] = [];

/** The caller's fields with the standard fields of an API call, signed; the caller's record stays as it is. */
function signed(data: Data, apiName: string, version: string): Data {
  const has = (name: string) => Object.keys(data).some((key) => key.toLowerCase() === name && !!Number(data[key]));
  const record: Data = { ...data };
  const add = (name: string, value: unknown) => {
    delete record[name];
    record[name] = value;
  };
  add('v', version);
  add('method', `${ApiConfig.serviceKey}.${apiName}`);
  add('appid', ApiConfig.appId);
  const seconds = Math.round(now() / 1000);
  add('timestamp', seconds);
  if (!has('proprietor')) add('proprietor', dns.proprietor);
  if (!has('proprietorid')) add('proprietorId', dns.proprietorId);
  let sign = Md5Utils.getSign(record);
  for (let later = seconds + 1; issued.includes(sign); later += 1) {
    record.timestamp = later;
    sign = Md5Utils.getSign(record);
  }
  issued = [...issued.slice(-50), sign];
  add('sign', sign);
  return record;
}

function body(data: Data, type: HttpRequestOptions['type']): BodyInit {
  if (type === 'json') return JSON.stringify(data);
  if (type === 'form') return pairs(data);
  const form = new FormData();
  for (const name of Object.keys(data)) {
    const value = data[name];
    form.append(name, value && typeof value === 'object' ? (value as Blob) : String(value));
  }
  return form;
}

const FORM_TYPE = 'application/x-www-form-urlencoded;charset=utf-8';

const isOffline = () => flags.appNetWorkStatus === 'none';

async function send(options: HttpRequestOptions): Promise<Outcome> {
  const { apiName = '', version = ApiConfig.version, type = 'form' } = options;
  const isApi = options.isApi !== false;
  const method = (options.method || 'POST').toUpperCase();
  const headers: Record<string, string> = {};
  if (flags.isDeveloper) headers.gsp = 'developer';
  if (isApi) {
    headers.version = ApiConfig.appVersion;
    headers.TerminalId = '2';
    headers.Platform = PLATFORM;
    headers.DeviceNo = deviceId();
  }
  const data = isApi ? signed(options.data ?? {}, apiName, version) : (options.data ?? {});
  let url = options.url || ApiConfig.apiDomain + ApiConfig.path;
  const request: RequestInit = { method, headers };
  if (method === 'GET') {
    const query = pairs(data);
    if (query) url += (url.includes('?') ? '&' : '?') + query;
  } else if (method === 'POST') {
    headers.Accept = 'application/json';
    if (type === 'json') headers['User-Agent'] = AGENT;
    else headers.Connection = 'close';
    // The HTTP client names the type of a multipart body itself, with its boundary.
    if (type !== 'form-data') headers['Content-Type'] = type === 'json' ? 'application/json' : FORM_TYPE;
    request.body = body(data, type);
  }
  const debug = flags.isDebugger ? debugRequest(method, apiName, url, data) : null;
  const isSameLogin = thisLogin();
  const sent = Date.now();
  const wasOffline = isOffline();

  const cut = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new Error('fetch timeout'));
      cut.abort();
    }, HttpUtils.timeOut);
  });
  const exchange = fetch(url, { ...request, signal: cut.signal }).then(async (response) => ({
    ok: response.ok,
    headers: response.headers,
    text: await response.text(),
  }));
  exchange.catch(() => {});
  try {
    const got = await Promise.race([exchange, late]);
    debug?.reply(got.text);
    if (isApi) setClock(got.headers.get('date'), sent);
    const reply = isApi && got.ok && got.text ? readReply(got.text) : null;
    const endsLogin = reply && !reply.Success && ENDS_LOGIN.includes(String(reply.Code));
    const keep = data.forceLogin === false || data.forceLogin === 0;
    if (reply && endsLogin && !keep && isSameLogin()) return { kind: 'loggedOut', reply };
    return { kind: 'reply', ...got };
  } catch (error) {
    debug?.failed(error);
    // If it took longer, there may have been a network in between: then it may have been sent.
    const isUnsent = wasOffline && isOffline() && Date.now() - sent < 1000;
    return { kind: 'failed', error: error instanceof Error ? error : new Error(String(error)), isUnsent };
  } finally {
    clearTimeout(timer);
  }
}

/** Runs a caller's handler: what it throws is reported, and neither fails the request nor ends the app. */
function hand(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportFailure(error);
  }
}

let ending = false;
function logOut(reply: Reply): void {
  // Several calls of the same login may be refused at once; it ends once.
  if (ending) return;
  ending = true;
  const isSameLogin = thisLogin();
  feedback.hold(reply.Message || '登录信息已过期，请重新登录！', 2, () => {
    ending = false;
    // Another account may have logged in meanwhile: it stays logged in.
    if (isSameLogin()) endLogin();
  });
}

export const HttpUtils = {
  timeOut: 30000,

  request(options: HttpRequestOptions): void {
    void send(options).then((outcome) => {
      if (outcome.kind === 'loggedOut') logOut(outcome.reply);
      else if (outcome.kind === 'failed') hand(() => options.error?.(false, outcome.error, options));
      else hand(() => options.success?.(outcome.text, outcome.ok, outcome.headers, options));
    });
  },
  get: (options: HttpRequestOptions): void => HttpUtils.request({ method: 'GET', ...options }),
  post: (options: HttpRequestOptions): void => HttpUtils.request({ method: 'POST', ...options }),
};

export interface CallOptions {
  version?: string;
  method?: 'GET' | 'POST';
  type?: HttpRequestOptions['type'];
  /** Another address than the API's own. */
  url?: string;
  /** The shape of the content. A success of another shape is answered like a lost reply. */
  gives?: Shape;
  /** The operation changes something: without a reply it may have been done all the same. */
  writes?: boolean;
}

/** For operations that write and whose content is read. */
export const WRITES = { writes: true };

function shaped(reply: Reply, gives: CallOptions['gives']): Reply {
  if (!reply.Success || !gives) return reply;
  const Content = readShape(gives, reply.Content);
  return Content === undefined ? noReply() : { ...reply, Content };
}

/** Gives every refusal a message. A write without a reply gets one of its own, since its result is unknown. */
function heardOf(reply: Reply, isUnsent: boolean, writes?: boolean): Reply {
  if (writes && reply.Code === NO_REPLY) return noReply(isUnsent ? UNSENT_TEXT : UNHEARD_TEXT);
  // The words of a lost reply are the app's own: a server that uses them has refused all the same.
  const hasReason = reply.Message && (reply.Code === NO_REPLY || !isInDoubt(reply.Message));
  return reply.Success || hasReason ? reply : { ...reply, Message: REFUSED_TEXT };
}

/**
 * Sends one operation of the tenant's API and hands on its whole envelope, exactly once. A lost, late or unreadable
 * reply is a refusal with the code "NoReply". Only when the reply ended the login is the message empty: the user has been
 * told already.
 */
export function callReply(
  apiName: string,
  data: object,
  done?: (reply: Reply) => void,
  options: CallOptions = {},
): void {
  void send({ ...options, apiName, data: data as Data }).then((outcome) => {
    if (outcome.kind === 'loggedOut') {
      logOut(outcome.reply);
      return hand(() => done?.({ ...outcome.reply, Message: '' }));
    }
    const reply = (outcome.kind === 'reply' && readReply(outcome.text)) || noReply();
    const isUnsent = outcome.kind === 'failed' && outcome.isUnsent;
    const heard = heardOf(shaped(reply, options.gives), isUnsent, options.writes);
    hand(() => done?.(heard));
  });
}

/** Sends one operation; `done` gets its content in the declared shape, or the message to show. */
function callAs<T>(gives: Shape, api: string, data: object, done?: Done<T>, options?: CallOptions): void {
  callReply(api, data, (reply) => (reply.Success ? done?.(true, reply.Content as T) : done?.(false, reply.Message)), {
    ...options,
    gives,
  });
}

/**
 * Sends one operation that writes; `done` hears whether it went well, or the message to show. Those from `callCheck` on
 * ask for something: they also hand on the content, and each sees to its shape.
 */
export function call(api: string, data: object, done?: Done<unknown>, options?: CallOptions): void {
  callAs('anything', api, data, done, { ...WRITES, ...options });
}

/** The same if a success has a message, such as the points earned; `done` gets an empty text if there is none. */
export function callTold(api: string, data: object, done?: Done<string>, options?: CallOptions): void {
  const told = ({ Success, Message }: Reply) => (Success ? done?.(true, Message) : done?.(false, Message));
  callReply(api, data, told, { ...WRITES, ...options });
}

/** Asks whether something is so. */
export function callCheck(api: string, data: object, done?: Done<unknown>, options?: CallOptions): void {
  callAs('anything', api, data, done, options);
}

/** For operations that answer with a record. */
export function callRecord<T extends object>(api: string, data: object, done?: Done<T>, options?: CallOptions): void {
  callAs('record', api, data, done, options);
}

/** For those that may have none: an account not yet opened, an activity that has ended. */
export function callOptional<T extends object>(
  api: string,
  data: object,
  done?: Done<T | null>,
  options?: CallOptions,
): void {
  callAs('optional', api, data, done, options);
}

/** For operations that answer with a list; nothing counts as an empty one. */
export function callList<T>(api: string, data: object, done?: Done<T[]>, options?: CallOptions): void {
  callAs('list', api, data, done, options);
}

/** For one page of a list, in the form that `pagedList` takes. */
export function callPage<T>(api: string, data: object, done?: Done<ListPage<T>>, options?: CallOptions): void {
  callAs('page', api, data, done, options);
}

/** For operations that answer with a text or a number; nothing is an empty text. */
export function callText(api: string, data: object, done?: Done<string>, options?: CallOptions): void {
  callAs('text', api, data, done, options);
}

/** For operations that answer with a number, also one written as a text; nothing is 0. */
export function callNumber(api: string, data: object, done?: Done<number>, options?: CallOptions): void {
  callAs('number', api, data, done, options);
}
