import { type Done, isLost, NO_REPLY, REFUSED_TEXT, type Reply, reading, reasonOf } from '@/core/answer';
import { feedback } from '@/core/feedback';

/** How a refusal reads: its own text, or words made from the server's message. */
type Words = string | ((message: string) => string);

function wordsFor(words: Words, message: string): string {
  if (typeof words === 'string') return words || message;
  const reason = reasonOf(message);
  const said = words(reason);
  // Without a reason nothing follows the colon.
  return (reason ? said : said.replace(/[:：,，]$/, '')) || message;
}

/** The user has been told, and is on the way to the login page. */
export const loginEnded = ({ Success, Message }: Reply): boolean => !Success && !Message;

/** Why a request was refused, as the user reads it. A lost reply speaks for itself; an ended login has: empty. */
export function refusalText(reply: Reply, words: Words): string {
  if (loginEnded(reply)) return '';
  return reply.Code === NO_REPLY ? reply.Message : wordsFor(words, reply.Message) || REFUSED_TEXT;
}

/** The same for an operation that answers with its content. What has been told already stays empty. */
export const worded =
  <T>(done: Done<T> | undefined, words: Words): Done<T> =>
  (ok, answer) =>
    ok ? done?.(ok, answer) : done?.(false, !answer || isLost(answer) ? answer : wordsFor(words, answer));

/** Answers with what to say of a write, either way. */
export const ending = (success: string, words: Words, done?: Done<string>): Done<unknown> =>
  worded(done && reading(() => success, done), words);

/** The server's own message, or a text where it sent none. */
export const orElse =
  (text: string) =>
  (message: string): string =>
    message || text;

/** Buttons for questions about cancelling something: there a plain "取消" could mean both. */
export const CANCELLING: [yes: string, no: string] = ['确认取消', '暂不取消'];

/** Asks the user first. `send` runs if he agrees, otherwise `left`. */
export function askFirst(
  title: string,
  text: string,
  send: () => void,
  left: () => void,
  [yes, no] = ['确定', '取消'],
): void {
  feedback.ask({
    title,
    text,
    buttons: [
      { text: yes, main: true, press: send },
      { text: no, stays: true, press: left },
    ],
  });
}
