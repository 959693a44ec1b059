/** The envelope of every reply of the tenant's API server. */
export interface Reply {
  Success: boolean;
  Code: string | number;
  Message: string;
  Content: unknown;
}

/** What every request ends with, exactly once: the content, or the message to show. */
export type Answer<T> = [ok: true, content: T] | [ok: false, message: string];

export type Done<T> = (...answer: Answer<T>) => void;

/** Hands the content on in the form that the caller reads: `callRecord(api, fields, reading(toCustomer, done))`. */
export const reading =
  <A, B>(read: (content: A) => B, done: Done<B>): Done<A> =>
  (ok, content) =>
    ok ? done(true, read(content)) : done(false, content);

/** For what must be there: an answer without it is a refusal in these words. */
export const found =
  <T>(missing: string, done: Done<T>): Done<T | null | undefined> =>
  (ok, content) => {
    if (!ok) done(false, content);
    else if (content) done(true, content);
    else done(false, missing);
  };

/** Server records as they arrive: known to be a record, their fields not yet read. */
export type Data = Record<string, unknown>;

export const NO_REPLY_TEXT = '操作失败，网络繁忙！请稍后重试。';
/** Said in its place where something was written: nobody knows whether it failed. */
export const UNHEARD_TEXT = '暂未收到处理结果，请核对后再试';
/** Said where nothing was written, since the phone has no network. */
export const UNSENT_TEXT = '网络未连接，请连接网络后重试';
export const NO_REPLY = 'NoReply';
/** Whether no reply came. What was to be written may have been, all the same. */
export const isLost = (answer: unknown): boolean => answer === NO_REPLY_TEXT || answer === UNHEARD_TEXT;
/** Why something was refused, where the server gives no reason: an empty refusal has been told, or nothing was sent. */
export const REFUSED_TEXT = '操作失败，请稍后重试';
/** What the server says of it; empty where it says nothing, for those who have words of their own. */
export const reasonOf = (message: string): string => (message === REFUSED_TEXT ? '' : message);
/** Said as long as nobody knows whether something was written. */
export const IN_DOUBT_TEXT = '暂未收到处理结果，请稍后再试，不会重复提交';
/** The same of what the server may still do for about a minute. */
export const SLOW_TEXT = '暂未收到处理结果，约1分钟后可再试，不会重复提交';
/** Said once it has been looked for in vain: the next one goes out. */
export const MISSING_TEXT = '暂未收到处理结果，请核对后再提交';
/** Whether a write answers that nobody knows what has become of it. */
export const isInDoubt = (answer: string): boolean =>
  isLost(answer) || [IN_DOUBT_TEXT, SLOW_TEXT, MISSING_TEXT].includes(answer);

/** The refusal that stands for a request without a readable reply. */
export function noReply(message = NO_REPLY_TEXT): Reply {
  return { Success: false, Code: NO_REPLY, Message: message, Content: null };
}
