import { type Done, NO_REPLY_TEXT } from '@/core/answer';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';

/**
 * Cancels a document if the user still wants to. `end` hears once whether it may look another way now: without an answer
 * too, since it may have been cancelled all the same. `left` runs once a cancelled one has been announced.
 */
export function cancelDocument(
  cancel: (done: Done<unknown>) => void,
  end: (isChanged: boolean) => void,
  left = () => {},
) {
  const send = () =>
    cancel((ok, answer) => {
      end(ok || answer === NO_REPLY_TEXT);
      if (ok) Toast.success('取消成功！', 2, left);
      else Toast.message(answer);
    });
  ask({
    title: '确认取消',
    text: '是否确认取消此单据？',
    buttons: [
      { text: '确定', main: true, press: send },
      { text: '取消', press: () => end(false) },
    ],
  });
}
