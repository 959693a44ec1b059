import { type Done, isLost, reading } from '@/core/answer';
import { type Joining, joinForms } from '@/core/flow/joinForms';
import type { Versions } from '@/core/flow/joinLines';
import { newDocument } from '@/core/flow/newDocument';
import type { ListPage } from '@/core/flow/pagedList';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { ask } from '@/kit/overlays/ask';

/** For a form that adds a record, so that it is not added twice. */
interface Added<R, F extends object, Row> {
  newest(done: Done<ListPage<Row>>): void;
  read(row: Row, done: Done<R>): void;
  /** The fields by which the new record is recognised. */
  by: (keyof F)[];
  /** What it is about: another record about the same may be it, changed by a colleague since. */
  subject?(form: F): unknown;
  /** Whether the user himself can have written this record. */
  isOwn?(record: R): boolean;
  isCancelled?(record: R): boolean;
}

interface Options<R, F extends object, Row> {
  /** As for `sharedRecord`. */
  name: string;
  read(done: Done<R>): void;
  isOnTop: () => boolean;
  renewBeneath: () => void;
  /** The record to start with, if none has to be loaded. */
  opened?: R;
  /** Turns a record into the form's values. */
  toForm(record: R): F;
  /** The form's current values. */
  form(): F;
  /** Sets values of the form: all when it is loaded, later those that a colleague has changed. */
  fill(part: Partial<F>): void;
  /**
   * What to compare of each value, 0 to ignore it; by default the whole value. For a chosen record, return only its id.
   */
  written?(form: F): { [part in keyof F]-?: unknown };
  /** Combines values that both have changed. For the others the user chooses one of the two. */
  join?(forms: Versions<F>): Joining<F>;
  added?: false | Added<R, F, Row>;
  /** Returns the state, such as "已取消", if the record can't be changed any more. */
  closed?(record: R): string;
}

const closing = (state: string) => state && `${state}，不能再修改`;
/** Treats an empty text like a missing one. */
const plain = (_: string, value: unknown) =>
  value === null || value === '' ? undefined : typeof value === 'string' ? value.trim() : value;

/**
 * The record that a form changes, for `load` and `commit`. If a colleague has changed it meanwhile, the form takes over
 * his changes and keeps what the user has typed. If both have changed the same value, the user chooses.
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
  /** Why the record can't be changed any more, found out during the current write. */
  let end = '';
  let clash: Partial<F> | undefined;

  const textsOf = (it: F) =>
    new Map(Object.entries(written(it)).map(([part, value]) => [part as Part, JSON.stringify(value, plain)]));
  let last: { of: R; texts: ReturnType<typeof textsOf> } | undefined;
  /**
   * The values of a record as texts. The last result is kept: the page asks at each redraw, and documents may be long.
   */
  const textsIn = (now: R) => {
    if (last?.of !== now) last = { of: now, texts: textsOf(toForm(now)) };
    return last.texts;
  };
  const hasValues = (wanted: ReturnType<typeof textsOf>) => (now: R) =>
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
    /** Whether the form has changes that are not saved yet. */
    isChanged: (): boolean => isShown && !end && !hasValues(textsOf(form()))(shown),
    read: (done: Done<F>): void =>
      record.read((ok, now) => {
        const why = ok ? closing(closed(now)) : now;
        // The page below still shows a record that is gone or can't be changed any more.
        if (why && !isLost(why)) renewBeneath();
        if (!ok || why) return done(false, why);
        shown = now;
        isShown = true;
        done(true, toForm(now));
      }),
    /** `also`: values that come from the pressed button, not from the form. */
    write(send: (done: Done<unknown>) => void, done: Done<unknown>, also: Partial<F> = {}): void {
      const wanted = textsOf({ ...form(), ...also });
      const whole = JSON.stringify([...wanted]);
      if (added && documents) {
        const text = JSON.stringify(added.by.map((part) => wanted.get(part)));
        const { subject } = added;
        const about = JSON.stringify(subject?.(form()));
        const isSame = (now: R) => {
          if (added.isCancelled?.(now)) return false;
          const isAlike = added.by.every((part) => textsIn(now).get(part) === wanted.get(part));
          if (isAlike && added.isOwn?.(now) !== false) return true;
          // Whoever changes a document becomes its writer.
          return subject && JSON.stringify(subject(toForm(now))) === about ? null : false;
        };
        const isIt = (row: Row, told: Done<boolean | null>) => added.read(row, reading(isSame, told));
        return documents.write({ text, whole, send, isIt }, done);
      }
      [end, clash] = ['', undefined];
      record.write({ shown, send, isDone: hasValues(wanted), wanted: whole }, (...answer) => {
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
            { text: '保留此处内容', stays: true, press: choose({}) },
          ],
        });
      });
    },
  };
}
