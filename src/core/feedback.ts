import { type Done, reasonOf } from './answer';

export interface Answer {
  text: string;
  main?: boolean;
  /** Leaves everything as it is: so does the back key. One without a `press` does so anyway. */
  stays?: boolean;
  press?: () => void;
}

export interface Question {
  title?: string;
  text?: string;
  buttons?: Answer[];
}

/** The button that counts as pressed if a question closes without an answer. */
export const stayingOf = (buttons: readonly Answer[] = []): Answer | undefined =>
  buttons.find(({ stays }) => stays) ?? buttons.find(({ press }) => !press);

type Show = (text: string, seconds?: number, closed?: () => void) => void;

export interface Feedback {
  message: Show;
  success: Show;
  error: Show;
  /** For developers: shown beside the messages, never in the place of one. */
  note: Show;
  /** Stays until its time is over: what others say meanwhile is not shown. */
  hold: Show;
  /** What stands there could not be read again. */
  outdated(why: string): void;
  ask(question: Question): void;
}

const silent: Show = (_text, _seconds, closed) => closed?.();

const shown: Feedback = {
  message: silent,
  success: silent,
  error: silent,
  note: silent,
  hold: silent,
  outdated: () => {},
  ask: () => {},
};

/** The controls put their own toasts and dialogs in place when they load. */
export const setFeedback = (feedback: Partial<Feedback>): void => void Object.assign(shown, feedback);

/** Toasts and questions for code below the controls. */
export const feedback: Feedback = {
  message: (...args) => shown.message(...args),
  success: (...args) => shown.success(...args),
  error: (...args) => shown.error(...args),
  note: (...args) => shown.note(...args),
  hold: (...args) => shown.hold(...args),
  outdated: (why) => shown.outdated(why),
  ask: (question) => shown.ask(question),
};

/** The text of an error if it is meant for users. The system's own errors are in English, and not shown. */
export const toldBy = (error: unknown): string => {
  const text = error instanceof Error ? error.message : String(error);
  return /[\u4e00-\u9fa5]/.test(text) ? text : '';
};

/** Shows why something was refused before `done` hears of it. An empty refusal has nothing to say. */
export const telling =
  <T>(done?: Done<T>): Done<T> =>
  (...answer) => {
    if (!answer[0] && answer[1]) feedback.message(answer[1]);
    done?.(...answer);
  };

/** The same for a list, which says by itself that it could not be read: without a reason there is nothing to add. */
export const tellingWhy =
  <T>(done: Done<T>): Done<T> =>
  (...answer) => {
    const why = answer[0] ? '' : reasonOf(answer[1]);
    if (why) feedback.outdated(why);
    done(...answer);
  };

/** Shows what a write answers with, either way; empty has nothing to say. */
export const reporting = (done?: Done<string>): Done<string> =>
  telling((...answer) => {
    if (answer[0] && answer[1]) feedback.success(answer[1]);
    done?.(...answer);
  });
