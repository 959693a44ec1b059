import type { Done } from '@/core/answer';
import type { End } from '@/core/flow/rowActions';
import { Toast } from '@/kit/overlays/Toast';
import { askFirst, CANCELLING } from '@/services/refusals';

interface Options {
  what?: '取消' | '删除';
  /** The number of a document in a list: the question lies over its row, and many a row looks like the next. */
  number?: string | null;
  send: (done: Done<unknown>) => void;
  end: End;
}

/** Cancels or deletes a document if the user still wants to, and says how it went. */
export function cancelDocument({ what = '取消', number, send, end }: Options): void {
  const press = () =>
    send((...answer) => {
      end(...answer);
      if (answer[0]) Toast.success(`${what}成功！`, 2);
      else Toast.message(answer[1]);
    });
  const buttons = what === '取消' ? CANCELLING : undefined;
  askFirst(`确认${what}`, `${number ?? ''}\n是否确认${what}此单据？`.trim(), press, () => end(false, ''), buttons);
}
