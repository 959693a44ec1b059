import type { Done } from '../answer';
import { lookFirst, mayBeDone } from './lookFirst';
import type { ListPage } from './pagedList';

interface Options<R> {
  /** What is written, such as "stockin". */
  name: string;
  isHeard(): boolean;
  unheard?(): void;
  /** The newest documents of the kind. */
  newest(done: Done<ListPage<R>>): void;
}

export interface Writing<R> {
  /** Of a document that is changed: written twice it is the same one, so it is not looked for. */
  id?: number;
  /** Tells this document from others. */
  text: string;
  send(done: Done<unknown>): void;
  /** Whether a document that has come since the page opened is this one. */
  isIt(row: R, done: Done<boolean>): void;
}

export interface NewDocument<R> {
  write(writing: Writing<R>, done: Done<unknown>): void;
}

/**
 * Writes documents once: a new one without an answer is looked for among those that have come since its page opened, also
 * when the same is written on the next page.
 */
export function newDocument<R extends { Id: number }>({ name, newest, ...page }: Options<R>): NewDocument<R> {
  let last: number | undefined;
  let now: Writing<R> | undefined;

  const learn = (done: Done<number>) =>
    newest((ok, page) => {
      if (!ok) return done(false, page);
      last ??= Math.max(0, ...page.rows.map(({ Id }) => Id));
      done(true, last);
    });

  const sent = lookFirst<{ text: string; last: number }, unknown>({
    name,
    ...page,
    find({ text, last: before }, done) {
      const wanted = now;
      if (!wanted || wanted.text !== text) return done(true, null);
      newest((ok, page) => {
        if (!ok) return done(false, page);
        const since = page.rows.filter(({ Id }) => Id > before);
        const look = (at: number): void => {
          if (at === since.length) return done(true, null);
          wanted.isIt(since[at], (heard, same) => {
            if (!heard) done(false, same);
            else if (same) done(true, true);
            else look(at + 1);
          });
        };
        look(0);
      });
    },
  });

  learn(() => {});
  return {
    write(writing, done) {
      if (writing.id) return writing.send(mayBeDone(done));
      now = writing;
      const send = (before: number) => sent.write({ text: writing.text, last: before }, writing.send, done);
      if (last !== undefined) return send(last);
      learn((ok, answer) => (ok ? send(answer) : done(false, answer)));
    },
  };
}
