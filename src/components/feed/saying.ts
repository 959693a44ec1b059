import type { Done } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { now } from '@/core/utils/clock';
import { isSince } from '@/core/utils/dates';

interface Saying<T> {
  /** What is written on, such as "report 5". */
  name: string;
  send: (text: string, done: Done<T>) => void;
  /** Looks among one's own comments for the one that `isIt` knows by its text and time. */
  find: (isIt: (text?: string, time?: string) => boolean, done: Done<T | null>) => void;
}

/** What writes comments. One without a reply is looked for before the same is written again. */
export function saying<T>({ name, send, find }: Saying<T>): (text: string, done: Done<T>) => void {
  let writing = '';
  const sent = lookFirst<{ text: string; since: number }, T>({
    name: `comment_${name}`,
    what: () => [writing],
    find({ text, since }, done) {
      find((said = '', time = '') => said.trim() === text.trim() && isSince(time, since), done);
    },
  });
  return (text, done) => {
    writing = text;
    sent.write({ text, since: now() }, (answer) => send(text, answer), done);
  };
}
