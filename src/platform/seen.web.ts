import type { View } from 'react-native';

export function whenSeen(view: View, step: () => void): () => void {
  const watch = new IntersectionObserver((seen) => {
    if (seen.some(({ isIntersecting }) => isIntersecting)) step();
  });
  watch.observe(view as unknown as Element);
  return () => watch.disconnect();
}
