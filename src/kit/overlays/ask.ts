import { type Question, setFeedback } from '@/core/feedback';
import { Confirm, stayingOf } from './Confirm';

/**
 * The system's alert on every target: a question with buttons, each of which closes it. One that goes without an answer, as
 * when a login ends, is answered with "取消".
 */
export function ask({ title, text, buttons = [{ text: '确定', main: true }] }: Question): void {
  let isAnswered = false;
  const key = Confirm.show({
    title,
    discrib: text,
    onDisappearCompleted: () => !isAnswered && stayingOf(buttons)?.press?.(),
    button: buttons.map((button) => ({
      text: button.text,
      type: button.main ? 'sure' : undefined,
      onPress: () => {
        isAnswered = true;
        Confirm.hide(key);
        button.press?.();
      },
    })),
  });
}

setFeedback({ ask });
