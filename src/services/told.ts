import { type Done, NO_REPLY, type Reply } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { type CallOptions, callReply } from '@/core/http/http';

/** What to show for a refusal: its own text, or words made from the server's message. */
type Words = string | ((message: string) => string);

const loginEnded = (reply: Reply) => !reply.Message && ['4004', '4014'].includes(String(reply.Code));

/** Shows why a request was refused and returns the text. A lost reply speaks for itself; an ended login has. */
export function tellRefusal(reply: Reply, words: Words): string {
  if (loginEnded(reply)) return '';
  const own = typeof words === 'string' ? words : words(reply.Message);
  const text = reply.Code === NO_REPLY ? reply.Message : own || reply.Message;
  if (text) feedback.message(text);
  return text;
}

/** As `call`, for operations that show their refusals themselves: their callers read only whether it went well. */
export function callTelling<T>(
  apiName: string,
  data: object,
  words: Words,
  done?: Done<T>,
  options?: CallOptions,
): void {
  callReply(
    apiName,
    data,
    (reply) => {
      if (reply.Success) done?.(true, reply.Content as T);
      else done?.(false, tellRefusal(reply, words));
    },
    options,
  );
}

/** The server's own message, or a text where it sent none. */
export const orElse =
  (text: string) =>
  (message: string): string =>
    message || text;
