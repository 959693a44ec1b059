import type { LayoutRectangle } from 'react-native';
import { Overlay } from '@/kit/overlays/Overlay';
import { AlbumView } from '@/kit/pictures/AlbumView';
import { withWaterMark } from './htmlPage';

interface AlbumOptions {
  /** Where the album grows out of. */
  from?: LayoutRectangle;
  /** The template of one: the tenant's own is for pictures of goods. */
  waterMark?: string;
}

/** Shows pictures over the whole screen. */
export function showAlbum(pictures: readonly string[], index = 0, { from, waterMark = '' }: AlbumOptions = {}): void {
  const images = pictures.map((uri) => withWaterMark(uri, waterMark));
  const key = Overlay.show(
    <Overlay.PopView
      type={from && 'custom'}
      customBounds={from}
      overlayOpacity={1}
      containerStyle={{ alignItems: 'stretch' }}
    >
      <AlbumView images={images} defaultIndex={index} onClosed={() => Overlay.hide(key)} />
    </Overlay.PopView>,
  );
}
