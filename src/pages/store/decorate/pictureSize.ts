import type { PictureLoad } from '@/kit/pictures/Imager';
import { useRedraw } from '@/kit/useRedraw';
import type { Link } from './widget';

/** What the server does not tell, by address: a page that is read anew has the same pictures, which don't load again. */
const measured = new Map<string | undefined, Link>();

/** How a picture fits into a width: never larger than it is. Nothing as long as its size is unknown. */
export function fitted(picture: Link, width: number): { width: number; height: number } | undefined {
  const known = measured.get(picture.Src) ?? picture;
  const { Width = 0, Height = 0 } = known;
  // What was kept knows it, and is about to be read anew.
  if (Width) measured.set(picture.Src, known);
  const scale = Math.min(1, width / Width);
  return Width ? { width: Width * scale, height: Height * scale } : undefined;
}

/** What is kept for the next start knows the sizes of its pictures: nothing moves then. */
export function withSize(picture: Link): Link {
  const { Width, Height } = measured.get(picture.Src) ?? picture;
  return { ...picture, Width, Height };
}

/** For the pictures whose sizes the server does not tell: keeps them once loaded, and draws again. */
export function useMeasuring(): (picture: Link) => (event: PictureLoad) => void {
  const redraw = useRedraw();
  return (picture) => {
    const isKnown = picture.Width || measured.has(picture.Src);
    return ({ nativeEvent: { width: Width, height: Height } }) => {
      if (isKnown) return;
      measured.set(picture.Src, { Width, Height });
      redraw();
    };
  };
}
