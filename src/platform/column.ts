import { Dimensions, Platform, type ScaledSize, UIManager } from 'react-native';

/** In a wide browser window the app stands in a column, `body` of `public/index.html`, and takes that for its window. */
if (Platform.OS === 'web') {
  const { body } = document;
  const widest = Number.parseInt(getComputedStyle(body).maxWidth, 10);
  const narrow = ({ window }: { window: ScaledSize }) => {
    window.width = Math.min(window.width, widest);
  };
  narrow({ window: Dimensions.get('window') });
  // The first to hear of a change: all others are handed the same record.
  Dimensions.addEventListener('change', narrow);

  const { measureInWindow } = UIManager;
  UIManager.measureInWindow = (view, done) =>
    measureInWindow(view, (x, ...others) => done(x - body.getBoundingClientRect().left, ...others));

  // The wheel moves the page from beside the column as well.
  const moves = (part: Element) =>
    part.scrollHeight > part.clientHeight && /auto|scroll/.test(getComputedStyle(part).overflowY);
  addEventListener('wheel', ({ target, clientY, deltaY, ctrlKey }) => {
    if (ctrlKey || body.contains(target as Node)) return;
    let part = document.elementFromPoint(innerWidth / 2, clientY);
    while (part && !moves(part)) part = part.parentElement;
    part?.scrollBy(0, deltaY);
  });
}
