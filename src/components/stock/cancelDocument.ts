import type { Done } from '@/core/answer';
import { mayBeDone } from '@/core/flow/lookFirst';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';

interface Options {
  what?: '取消' | '删除';
  send: (done: Done<unknown>) => void;
  /**
   * Hears once whether the document may look another way: refused, it has been posted meanwhile, and without an answer it
   * may be gone all the same. `isDone`: it is surely gone.
   */
  end: (isChanged: boolean, isDone?: boolean) => void;
  /** Runs once the success has been announced. */
  left?: () => void;
}

/** Cancels or deletes a document if the user still wants to, and says how it went. */
export function cancelDocument({ what = '取消', send, end, left }: Options): void {
  const press = () =>
    send(
      mayBeDone((ok, answer) => {
        end(true, ok);
        if (ok) Toast.success(`${what}成功！`, 2, left);
        else Toast.message(answer);
      }),
    );
  ask({
    title: `确认${what}`,
    text: `是否确认${what}此单据？`,
    buttons: [
      { text: '确定', main: true, press },
      { text: '取消', press: () => end(false) },
    ],
  });
}
