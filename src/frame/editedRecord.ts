import { type Done, isLost, reading } from '@/core/answer';
import { type Joining, joinForms } from '@/core/flow/joinForms';
import type { Versions } from '@/core/flow/joinLines';
import { newDocument } from '@/core/flow/newDocument';
import type { ListPage } from '@/core/flow/pagedList';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { ask } from '@/kit/overlays/ask';

/** A form that adds a record, which is to come once. */
interface Added<R, F extends object, Row> {
  newest(done: Done<ListPage<Row>>): void;
  read(row: Row, done: Done<R>): void;
  /** The parts that tell it from others. */
  by: (keyof F)[];
  /** Whether whoever is logged in can have written it. */
  isOwn?(record: R): boolean;
}

interface Options<R, F extends object, Row> {
  /** As for `sharedRecord`. */
  name: string;
  read(done: Done<R>): void;
  isOnTop: () => boolean;
  renewBeneath: () => void;
  /** The record with which the form begins, where it is not read first. */
  opened?: R;
  /** The record as the form holds it. */
  toForm(record: R): F;
  /** What stands in the form. */
  form(): F;
  /** Puts it, or the parts that somebody else has changed, into the form. */
  fill(part: Partial<F>): void;
  /** What of each part is somebody's work, 0 where nothing is; by itself all of it. A name belongs to its id. */
  written?(form: F): { [part in keyof F]-?: unknown };
  /** Puts together what both have changed; of the parts that it leaves out one of the two is chosen. */
  join?(forms: Versions<F>): Joining<F>;
  added?: false | Added<R, F, Row>;
  /** The state in which it can't be changed any more, such as "已取消". */
  closed?(record: R): string;
}

const closing = (state: string) => state && `${state}，不能再修改`;
/** Nobody tells an empty text from a missing one. */
const plain = (_: string, value: unknown) =>
  value === null || value === '' ? undefined : typeof value === 'string' ? value.trim() : value;

/**
 * The record that a form changes, for `load` and `commit`. Where somebody else has changed it meanwhile, the form takes
 * that over beside what has been typed here; whoever has changed the same chooses which is to stand.
 */
export function editedRecord<R, F extends object, Row extends { Id: number } = { Id: number }>(
  options: Options<R, F, Row>,
) {
  const { name, read, isOnTop, renewBeneath, toForm, form, fill, added } = options;
  const { written = (it: F) => it, join = () => ({}), closed = () => '' } = options;
  type Part = keyof F;
  const documents = added && newDocument({ name, newest: added.newest });
  let shown = options.opened ?? ({} as R);
  let isShown = !!options.opened;
  /** What has come of the write under way. */
  let end = '';
  let clash: Partial<F> | undefined;

  const textsOf = (it: F) =>
    new Map(Object.entries(written(it)).map(([part, value]) => [part as Part, JSON.stringify(value, plain)]));
  let last: { of: R; texts: ReturnType<typeof textsOf> } | undefined;
  /** What a record says. A page asks at each redraw for the one that it shows, and long documents take their time. */
  const textsIn = (now: R) => {
    if (last?.of !== now) last = { of: now, texts: textsOf(toForm(now)) };
    return last.texts;
  };
  const bears = (wanted: ReturnType<typeof textsOf>) => (now: R) =>
    [...textsIn(now)].every(([part, text]) => wanted.get(part) === text);

  const record = sharedRecord<R>({
    name,
    read,
    isChanged: differsIn((it) => JSON.stringify([...textsOf(toForm(it)), closed(it)])),
    renew(now, isChanged) {
      end = closing(closed(now));
      if (!isChanged || end || !isOnTop()) return;
      const { taken, open } = joinForms({ was: toForm(shown), mine: form(), theirs: toForm(now) }, textsOf, join);
      shown = now;
      fill(taken);
      if (Object.keys(open).length) clash = open;
    },
  });

  return {
    /** Whether the form says something that its record does not, and still can. */
    isChanged: (): boolean => isShown && !end && !bears(textsOf(form()))(shown),
    read: (done: Done<F>): void =>
      record.read((ok, now) => {
        const why = ok ? closing(closed(now)) : now;
        // The page beneath offers what is gone, or can't be changed any more.
        if (why && !isLost(why)) renewBeneath();
        if (!ok || why) return done(false, why);
        shown = now;
        isShown = true;
        done(true, toForm(now));
      }),
    /** `also`: what the pressed button says beside the form. */
    write(send: (done: Done<unknown>) => void, done: Done<unknown>, also: Partial<F> = {}): void {
      const wanted = textsOf({ ...form(), ...also });
      const whole = JSON.stringify([...wanted]);
      if (added && documents) {
        const text = JSON.stringify(added.by.map((part) => wanted.get(part)));
        const isSame = (now: R) =>
          added.by.every((part) => textsIn(now).get(part) === wanted.get(part)) && added.isOwn?.(now) !== false;
        const isIt = (row: Row, told: Done<boolean>) => added.read(row, reading(isSame, told));
        return documents.write({ text, whole, send, isIt }, done);
      }
      [end, clash] = ['', undefined];
      record.write({ shown, send, isDone: bears(wanted), wanted: whole }, (...answer) => {
        const theirs = clash;
        if (answer[0]) return done(...answer);
        if (end) return done(false, end);
        if (!theirs) return done(...answer);
        const choose = (part: Partial<F>) => () => {
          fill(part);
          done(...answer);
        };
        ask({
          title: '内容已在别处修改',
          buttons: [
            { text: '查看修改后的', main: true, press: choose(theirs) },
            { text: '保留此处内容', press: choose({}) },
          ],
        });
      });
    },
  };
}
