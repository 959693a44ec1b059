import type { Done } from '../answer';
import { lookFirst, mayBeDone } from './lookFirst';

interface Options<R> {
  /** What is written, such as "stockin". */
  name: string;
  isHeard(): boolean;
  unheard?(): void;
  /** The newest documents of the kind. */
  newest(done: Done<R[]>): void;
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

/** Writes documents once: a new one without an answer is looked for among those that have come since the page opened. */
export function newDocument<R extends { Id: number }>({ name, newest, ...page }: Options<R>): NewDocument<R> {
  let last: number | undefined;
  let now: Writing<R> | undefined;

  const learn = (done: Done<unknown>) =>
    newest((ok, rows) => {
      if (!ok) return done(false, rows);
      last ??= Math.max(0, ...rows.map(({ Id }) => Id));
      done(true, last);
    });

  const sent = lookFirst<{ text: string }, unknown>({
    name,
    ...page,
    find({ text }, done) {
      const wanted = now;
      if (!wanted || wanted.text !== text) return done(true, null);
      newest((ok, rows) => {
        if (!ok) return done(false, rows);
        const since = rows.filter(({ Id }) => Id > (last ?? 0));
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
      const send = () => sent.write({ text: writing.text }, writing.send, done);
      if (last !== undefined) return send();
      learn((ok, answer) => (ok ? send() : done(false, String(answer))));
    },
  };
}
