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

/** Converts the content of a successful answer: `callRecord(api, fields, reading(toCustomer, done))`. */
export const reading =
  <A, B>(read: (content: A) => B, done: Done<B>): Done<A> =>
  (ok, content) =>
    ok ? done(true, read(content)) : done(false, content);

/** Turns a success without content into a refusal with the message `missing`. */
export const found =
  <T>(missing: string, done: Done<T>): Done<T | null | undefined> =>
  (ok, content) => {
    if (!ok) done(false, content);
    else if (content) done(true, content);
    else done(false, missing);
  };

/** Server records as they arrive: known to be a record, their fields not yet read. */
export type Data = Record<string, unknown>;

/*
 * A refusal is known by its message. These say that there was no real answer.
 */

/** A question got no reply. */
export const NO_REPLY_TEXT = '操作失败，网络繁忙！请稍后重试。';
/** A write got no reply: nobody knows whether the server has done it. */
export const UNHEARD_TEXT = '暂未收到处理结果，请核对后再试';
/** The phone has no network: nothing was sent. */
export const UNSENT_TEXT = '网络未连接，请连接网络后重试';
export const NO_REPLY = 'NoReply';
/** Whether there was no reply. A write may have succeeded all the same. */
export const isLost = (answer: unknown): boolean => answer === NO_REPLY_TEXT || answer === UNHEARD_TEXT;
/** Shown if the server refuses without a reason. An empty message means: the user has been told, or nothing was sent. */
export const REFUSED_TEXT = '操作失败，请稍后重试';
/** The server's reason, or nothing if it gave none: for callers that have a message of their own. */
export const reasonOf = (message: string): string => (message === REFUSED_TEXT ? '' : message);
/** The result of a write is unknown. The next try looks for it first, so that nothing is done twice. */
export const IN_DOUBT_TEXT = '暂未收到处理结果，请稍后再试，不会重复提交';
/** The same if the server may need about a minute for it. */
export const SLOW_TEXT = '暂未收到处理结果，约1分钟后可再试，不会重复提交';
/** A write without a reply was looked for and not found: the next try sends it again. */
export const MISSING_TEXT = '暂未收到处理结果，请核对后再提交';
/** Whether the result of a write is unknown. */
export const isInDoubt = (answer: string): boolean =>
  isLost(answer) || [IN_DOUBT_TEXT, SLOW_TEXT, MISSING_TEXT].includes(answer);

/** The refusal that stands for a request without a readable reply. */
export function noReply(message = NO_REPLY_TEXT): Reply {
  return { Success: false, Code: NO_REPLY, Message: message, Content: null };
}
