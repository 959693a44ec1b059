import { StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { Overlay } from '@/kit/overlays/Overlay';
import { PosterView, type PosterViewProps } from './PosterView';
import { ShareView, type ShareViewProps } from './ShareView';

/** Shows a poster over the whole screen. */
export function openPoster(poster: Omit<PosterViewProps, 'close'>): void {
  const close = () => Overlay.hide(key);
  const key = Overlay.show(
    <Overlay.View overlayOpacity={0.85} style={styles.screen}>
      <PosterView {...poster} close={close} />
    </Overlay.View>,
  );
}

/** The sheet in which a page is shared. With a poster it offers that too. */
export function openShare(shared: ShareViewProps, poster?: Omit<PosterViewProps, 'close'>): void {
  const close = () => Overlay.hide(key);
  const sharePoster = () => {
    close();
    if (poster) openPoster(poster);
  };
  const key = Overlay.show(
    <Overlay.PullView name="分享">
      <View style={styles.cells}>
        <ShareView {...(poster && { hasPoster: 1, sharePoster })} {...shared} />
      </View>
      <Button size="lg" type="defgray" title="取消" onPress={close} style={styles.cancel} />
    </Overlay.PullView>,
  );
}

const styles = StyleSheet.create({
  screen: { alignItems: 'stretch' },
  cells: { flexDirection: 'row', flexWrap: 'wrap', padding: 10 },
  cancel: { marginHorizontal: 15, marginBottom: 10 },
});
