import { isInDoubt, UNHEARD_TEXT } from '@/core/answer';
import { type Answer, type Question, setFeedback, stayingOf } from '@/core/feedback';
import { Confirm } from './Confirm';

/**
 * The system's alert on every target: a question with buttons, each of which closes it. One that goes without an answer, as
 * when a login ends, is answered with the one that stays.
 */
export function ask({ title, text, buttons = [{ text: '确定', main: true }] }: Question): void {
  let isAnswered = false;
  const answer = (button: Answer) => {
    isAnswered = true;
    Confirm.hide(key);
    button.press?.();
  };
  const staying = stayingOf(buttons);
  const key = Confirm.show({
    title,
    description: text,
    ...(staying && { onCloseRequest: () => answer(staying) }),
    onDisappearCompleted: () => !isAnswered && staying?.press?.(),
    button: buttons.map((button) => ({
      text: button.text,
      type: button.main ? 'sure' : undefined,
      onPress: () => answer(button),
    })),
  });
}

/** Asks before something is lost: the first button goes on, the other one keeps it. */
const askToLose = (text: string, lose: () => void, [yes, no]: [string, string]): void =>
  ask({
    title: '提示',
    text,
    buttons: [
      { text: yes, press: lose },
      { text: no, main: true },
    ],
  });

/** Asks the user before he leaves something that he has typed and not saved. */
export const askToDrop = (leave: () => void): void =>
  askToLose('离开后填写的内容不会保留，确定放弃吗？', leave, ['放弃', '继续填写']);

/**
 * For somebody who has left what was still being saved: he must know what to do again, and confirms the message. It may be
 * there: typed anew in other words, it is not known again, so he has to look first.
 */
export const tellLost = (what: string, why: string): void =>
  ask(isInDoubt(why) ? { title: `刚才的${what}`, text: UNHEARD_TEXT } : { title: `刚才的${what}未保存`, text: why });

/** Asks the user before another choice takes the goods away that were listed for the former one. */
export function askToEmpty(lines: readonly unknown[], change: () => void): void {
  if (!lines.length) return change();
  askToLose('更换后需要重新选择商品，确定更换吗？', change, ['更换', '取消']);
}

setFeedback({ ask });
