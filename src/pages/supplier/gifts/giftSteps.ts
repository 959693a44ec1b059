import { ask } from '@/kit/overlays/ask';

/** Asks before something is deleted. */
export const askToDelete = (what: string, press: () => void): void =>
  void ask({
    title: '提示',
    text: `您确定要删除此${what}吗？`,
    buttons: [{ text: '取消' }, { text: '确定', main: true, press }],
  });

/** How a page ends that shows what is left. */
export const DELETED = { success: '删除成功！', failure: '删除失败！', stays: true };
