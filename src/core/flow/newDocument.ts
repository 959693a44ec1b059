import { type Done, isInDoubt } from '../answer';
import { beforehand, lookFirst, mayBeDone } from './lookFirst';
import type { ListPage } from './pagedList';

/** Said when a changed form would write a second document beside the one that nobody had heard of. */
const SAVED_TEXT = '上次提交的内容已保存，请返回核对';

interface Options<R> {
  /** What is written, such as "stockin". */
  name: string;
  /** The newest documents of the kind. */
  newest(done: Done<ListPage<R>>): void;
}

export interface Writing<R> {
  /** Of a document that is changed: written twice it is the same one, so it is not looked for. */
  id?: number;
  /** Tells this document from others. */
  text: string;
  /** All that it says, where that is more. */
  whole?: string;
  send(done: Done<unknown>): void;
  /** Whether a document that has come since the page opened is this one. */
  isIt(row: R, done: Done<boolean>): void;
}

export interface NewDocument<R> {
  write(writing: Writing<R>, done: Done<unknown>): void;
}

/**
 * For a form that adds a document. The newest documents are read when the form opens. If the reply to 保存 gets lost, the
 * document is looked for among those that have come since, before it can be sent again; also from the next page that writes
 * the same.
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

  /** Written by this page, and still without an answer. */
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
        // The form has been changed since: what it said before may have come through.
        sent.agree((ok, found) => {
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
