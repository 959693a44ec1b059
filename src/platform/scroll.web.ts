import type { View, ViewStyle } from 'react-native';

export { ScrollView } from 'react-native';

/** A row that has been scrolled away keeps its size and costs nothing. */
export const resting = {
  contentVisibility: 'auto',
  containIntrinsicSize: 'auto 100px',
  // What can be pressed may reach beyond the row.
  overflowClipMargin: '12px',
} as ViewStyle | undefined;

function whenSeen(view: View, step: () => void): () => void {
  const watch = new IntersectionObserver((seen) => {
    if (seen.some(({ isIntersecting }) => isIntersecting)) step();
  });
  watch.observe(view as unknown as Element);
  return () => watch.disconnect();
}

export const useWhenSeen = () => whenSeen;
