import { type Done, isInDoubt } from '../answer';
import { beforehand, HIDDEN, lookFirst, mayBeDone, SAVED_TEXT } from './lookFirst';
import type { ListPage } from './pagedList';

interface Options<R> {
  /** What is written, such as "stockin". */
  name: string;
  /** The newest documents of the kind. */
  newest(done: Done<ListPage<R>>): void;
}

export interface Writing<R> {
  /** The id when an existing document is changed: saved twice it is still one, so nothing is looked for. */
  id?: number;
  /** What makes this document different from others, as a text. */
  text: string;
  /** The whole content, if that is more than `text`. */
  whole?: string;
  send(done: Done<unknown>): void;
  /** Whether a document that is newer than the page is this one. `null`: it may be, with changes made since. */
  isIt(row: R, done: Done<boolean | null>): void;
}

export interface NewDocument<R> {
  write(writing: Writing<R>, done: Done<unknown>): void;
}

/**
 * For a form that adds a document. The newest documents are read when the form opens. If the reply to 保存 gets lost, the
 * document is looked for among those that are newer, before the same can be sent again, also from another page.
 */
export function newDocument<R extends { Id: number }>({ name, newest }: Options<R>): NewDocument<R> {
  let last: number | null = null;
  let now: Writing<R>;

  const learn = (next: () => void, done: Done<never>) =>
    beforehand(
      newest,
      (page) => {
        last ??= page && Math.max(0, ...page.rows.map(({ Id }) => Id));
        next();
      },
      done,
    );

  const sent = lookFirst<{ last: number }, unknown>({
    name,
    what: () => [now.text],
    find({ last: before }, done) {
      const wanted = now;
      newest((ok, page) => {
        if (!ok) return done(false, page);
        const since = page.rows.filter(({ Id }) => Id > before);
        let mayBeIt = false;
        const look = (at: number): void => {
          if (at === since.length) return mayBeIt ? done(false, HIDDEN) : done(true, null);
          wanted.isIt(since[at], (heard, same) => {
            if (!heard) done(false, same);
            else if (same) done(true, true);
            else {
              mayBeIt ||= same === null;
              look(at + 1);
            }
          });
        };
        look(0);
      });
    },
  });

  /** Sent by this page, and not answered yet. */
  let doubted: string | undefined;
  let isSaved = false;

  const ignore = () => {};
  learn(ignore, ignore);
  return {
    write(writing, done) {
      if (writing.id) return writing.send(mayBeDone(done));
      if (isSaved) return done(false, SAVED_TEXT);
      const { whole = writing.text } = writing;
      const send = () => {
        now = writing;
        sent.write(last === null ? null : { last }, writing.send, (...answer) => {
          if (answer[0]) doubted = undefined;
          else if (answer[1]) doubted = isInDoubt(answer[1]) ? whole : undefined;
          done(...answer);
        });
      };
      const begin = () => {
        if (doubted === undefined || doubted === whole) return send();
        // The form was changed after the first save, which may have succeeded.
        sent.checkBeforeSending((ok, found) => {
          if (!ok) return done(false, found);
          if (found === null) return send();
          isSaved = true;
          done(false, SAVED_TEXT);
        });
      };
      if (last === null) learn(begin, done);
      else begin();
    },
  };
}
