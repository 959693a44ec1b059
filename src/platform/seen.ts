import { Dimensions, type View } from 'react-native';

const EVERY = 150;

/** Calls, maybe more than once, when a view has come into sight; the result ends the watch. */
export function whenSeen(view: View, step: () => void): () => void {
  const look = () => {
    const { width: right, height: bottom } = Dimensions.get('window');
    view.measureInWindow((x, y, width, height) => {
      if (x < right && x + width > 0 && y < bottom && y + height > 0) step();
    });
  };
  // Where much is missing, the next comes with the next frame.
  const first = requestAnimationFrame(look);
  const timer = setInterval(look, EVERY);
  return () => {
    cancelAnimationFrame(first);
    clearInterval(timer);
  };
}
