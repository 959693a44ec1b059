import type { Done } from '@/core/answer';
import type { End } from '@/core/flow/rowActions';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';

interface Options {
  what?: '取消' | '删除';
  send: (done: Done<unknown>) => void;
  end: End;
}

/** Cancels or deletes a document if the user still wants to, and says how it went. */
export function cancelDocument({ what = '取消', send, end }: Options): void {
  const press = () =>
    send((...answer) => {
      end(...answer);
      if (answer[0]) Toast.success(`${what}成功！`, 2);
      else Toast.message(answer[1]);
    });
  ask({
    title: `确认${what}`,
    text: `是否确认${what}此单据？`,
    buttons: [
      { text: '确定', main: true, press },
      { text: '取消', press: () => end(false, '') },
    ],
  });
}
