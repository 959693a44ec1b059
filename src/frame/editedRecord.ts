import type { Done } from '@/core/answer';
import { sharedRecord } from '@/core/flow/sharedRecord';
import { ask } from '@/kit/overlays/ask';

interface Options<R> {
  /** As for `sharedRecord`. */
  name: string;
  read(done: Done<R>): void;
  isOnTop: () => boolean;
  /** What of the record is somebody's work; by itself all of it. */
  print?(record: R): string;
  /** Puts the record into the form. */
  take(record: R): void;
}

/**
 * The record that a form changes, for `load` and `commit`. Where somebody else has changed it meanwhile, whoever saves
 * chooses which is to stand: nobody's work is undone unseen, and nothing typed is lost.
 */
export function editedRecord<R extends object>({ name, read, isOnTop, print = JSON.stringify, take }: Options<R>) {
  let shown = {} as R;
  const record = sharedRecord<R>({
    ...{ name, read, print },
    renew(now, isChanged) {
      if (!isChanged || !isOnTop()) return;
      shown = now;
      ask({
        title: '内容已在别处修改',
        buttons: [{ text: '查看修改后的', main: true, press: () => take(now) }, { text: '保留此处内容' }],
      });
    },
  });
  return {
    read: (done: Done<R>): void =>
      record.read((...answer) => {
        if (answer[0]) shown = answer[1];
        done(...answer);
      }),
    /** `isDone`: the record bears what is written. */
    write: (send: (done: Done<unknown>) => void, isDone: (now: R) => boolean, done: Done<unknown>): void =>
      record.write({ shown, send, isDone }, done),
  };
}
