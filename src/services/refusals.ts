import { type Done, isLost, NO_REPLY, type Reply } from '@/core/answer';
import { feedback } from '@/core/feedback';

/** What to show for a refusal: its own text, or words made from the server's message. */
type Words = string | ((message: string) => string);

/** The user has been told, and is on the way to the login page. */
export const loginEnded = (reply: Reply): boolean => !reply.Message && ['4004', '4014'].includes(String(reply.Code));

/** Why a request was refused, as the user reads it. A lost reply speaks for itself; an ended login has: empty. */
export function refusalText(reply: Reply, words: Words): string {
  if (loginEnded(reply)) return '';
  const own = typeof words === 'string' ? words : words(reply.Message);
  return reply.Code === NO_REPLY ? reply.Message : own || reply.Message;
}

/** Shows why a request was refused and returns the text. */
export function tellRefusal(reply: Reply, words: Words): string {
  const text = refusalText(reply, words);
  if (text) feedback.message(text);
  return text;
}

/** Shows why an operation was refused before `done` hears of it: its caller reads only whether it went well. */
export const telling =
  <T>(done?: Done<T>, words: Words = ''): Done<T> =>
  (ok, answer) => {
    if (ok) return done?.(ok, answer);
    const own = typeof words === 'string' ? words : words(answer);
    const text = isLost(answer) ? answer : own || answer;
    if (text) feedback.message(text);
    done?.(false, text);
  };

/** The server's own message, or a text where it sent none. */
export const orElse =
  (text: string) =>
  (message: string): string =>
    message || text;

/** Tells how a write went, either way: `success` for `seconds`, or why it was refused. */
export const reporting = (success: string, words: Words, done?: Done<unknown>, seconds?: number): Done<unknown> =>
  telling((...answer) => {
    if (answer[0]) feedback.success(success, seconds);
    done?.(...answer);
  }, words);

/** Sends only what the user agrees to; who thinks better of it ends the step too. */
export function askFirst(title: string, text: string, send: () => void, left: () => void): void {
  feedback.ask({
    title,
    text,
    buttons: [
      { text: '确定', main: true, press: send },
      { text: '取消', press: left },
    ],
  });
}
