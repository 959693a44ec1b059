import { StyleSheet } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { Label } from '@/kit/Label';
import { CustomVideo } from '@/kit/pictures/CustomVideo';
import { theme } from '@/kit/theme';
import { headOf, WidgetBox } from './WidgetBox';
import type { WidgetProps } from './widget';

const addressOf = (domain: string, path: unknown) => (path ? domain + path : '');

/** One film. */
export function VideoTemp({ widget, width, onLinkTo }: WidgetProps) {
  const [film] = widget.Datas ?? [];
  if (!film) return null;
  return (
    <WidgetBox {...headOf(widget, onLinkTo)} title={widget.WidgetTitle}>
      <CustomVideo
        videoUrl={addressOf(ApiConfig.videoDomain, film.VideoLink)}
        defaultPic={addressOf(ApiConfig.imgDomain, film.PicLink)}
        resizeMode="contain"
        videoWidth={width}
        videoHeight={width * 0.56}
      />
      {film.Title ? <Label numberOfLines={2} style={styles.text} text={film.Title} /> : null}
    </WidgetBox>
  );
}

const styles = StyleSheet.create({ text: { padding: theme.cardPadding } });
