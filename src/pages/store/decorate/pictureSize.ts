import type { PictureLoad } from '@/kit/pictures/Imager';
import { useRedraw } from '@/kit/useRedraw';
import type { Link } from './widget';

/** How a picture fits into a width: never larger than it is. */
export function fitted({ Width = 0, Height = 0 }: Link, width: number): { width: number; height: number } {
  const scale = Math.min(1, width / (Width || 1));
  return { width: Width * scale, height: Height * scale };
}

/** For the pictures whose sizes the server does not tell: keeps them once loaded, and draws again. */
export function useMeasuring(): (picture: Link) => (event: PictureLoad) => void {
  const redraw = useRedraw();
  return (picture) =>
    ({ nativeEvent }) => {
      if (picture.Width) return;
      picture.Width = nativeEvent.width;
      picture.Height = nativeEvent.height;
      redraw();
    };
}
