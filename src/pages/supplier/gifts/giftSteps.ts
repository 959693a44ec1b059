import type { Done } from '@/core/answer';
import type { WriteAction } from '@/core/flow/write';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';

/** Deletes something that the user agrees to lose; `refresh` hears whether it is gone. */
export function deleteAfterAsking(
  what: string,
  removing: WriteAction,
  send: (done: Done<unknown>) => void,
  refresh: (isGone: boolean) => void,
): void {
  const press = () =>
    removing.run((end) =>
      send((ok, message) => {
        end(false);
        // After a lost reply the list tells what has become of it.
        refresh(ok);
        if (ok) Toast.success('删除成功！');
        else Toast.error(String(message || '删除失败！'));
      }),
    );
  ask({
    title: '提示',
    text: `您确定要删除此${what}吗？`,
    buttons: [{ text: '取消' }, { text: '确定', main: true, press }],
  });
}
