import { StyleSheet } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { fitted, useMeasuring } from './pictureSize';
import { Slides } from './Slides';
import { headOf, WidgetBox } from './WidgetBox';
import type { WidgetProps } from './widget';

/** Banners that move on by themselves, as high as the highest of them. */
export function CarouselTemp({ widget, width, onLinkTo }: WidgetProps) {
  const { Datas: slides = [], ExtParameter } = widget;
  const measure = useMeasuring();
  const measured = Math.max(...slides.map((slide) => fitted(slide, width)?.height ?? 0));
  const height = measured || widget.WidgetHeight || width;
  return (
    <WidgetBox {...headOf(widget, onLinkTo)} style={widget.IsShowTitle === 1 ? null : styles.bare}>
      <Slides
        slides={slides}
        width={width}
        height={height}
        hasDots={!ExtParameter || String(ExtParameter.ShowTarget) === 'true'}
        renderItem={({ item }) => (
          <Touch role="link" aria-label={item.Title || '广告'} style={styles.slide} onPress={() => onLinkTo(item.Link)}>
            <Imager
              source={getImageUrl(item.Src)}
              priority="high"
              style={fitted(item, width) ?? { width, height }}
              onLoad={measure(item)}
            />
          </Touch>
        )}
      />
    </WidgetBox>
  );
}

const styles = StyleSheet.create({ bare: { backgroundColor: 'transparent' }, slide: { alignItems: 'center' } });
