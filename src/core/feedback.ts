/** Toasts for code below the controls: the UI kit puts its own in place when it loads. */
export interface Feedback {
  message(text: string, seconds?: number, closed?: () => void): void;
  error(text: string, seconds?: number, closed?: () => void): void;
}

let shown: Feedback = {
  message: (_text, _seconds, closed) => closed?.(),
  error: (_text, _seconds, closed) => closed?.(),
};

export const setFeedback = (feedback: Feedback): void => {
  shown = feedback;
};

export const feedback: Feedback = {
  message: (...args) => shown.message(...args),
  error: (...args) => shown.error(...args),
};
