import { ask } from '@/kit/overlays/ask';

/** Asks before a goods is taken out of a document. It is named: the question lies over its row, and the next one moves up. */
export const askToRemove = (name: string, spec: string, press?: () => void): void =>
  ask({
    title: '提示',
    text: `${[name, spec.trim()].filter(Boolean).join(' ')}\n您确定要删除此商品信息吗？`.trim(),
    buttons: [{ text: '取消' }, { text: '确定', main: true, press }],
  });
