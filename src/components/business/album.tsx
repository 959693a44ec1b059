import { wholesale } from '@/core/context/wholesale';
import { AlbumView } from '../AlbumView';
import { Overlay } from '../kit/Overlay';
import { withWaterMark } from './htmlPage';

/** Shows pictures over the whole screen, with the tenant's watermark where it has one. */
export function showAlbum(pictures: readonly string[], index = 0): void {
  const images = pictures.map((uri) => withWaterMark(uri, wholesale.coreConfig.ProprietorWaterMark));
  const key = Overlay.show(
    <Overlay.PopView overlayOpacity={1} containerStyle={{ alignItems: 'stretch' }}>
      <AlbumView images={images} defaultIndex={index} onClosed={() => Overlay.hide(key)} />
    </Overlay.PopView>,
  );
}
