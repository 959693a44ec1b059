import { type Question, setFeedback } from '@/core/feedback';
import { Confirm } from './Confirm';

/** The system's alert on every target: a question with buttons, each of which closes it. */
export function ask({ title, text, buttons = [{ text: '确定', main: true }] }: Question): void {
  const key = Confirm.show({
    title,
    discrib: text,
    button: buttons.map((button) => ({
      text: button.text,
      type: button.main ? 'sure' : undefined,
      onPress: () => {
        Confirm.hide(key);
        button.press?.();
      },
    })),
  });
}

setFeedback({ ask });
