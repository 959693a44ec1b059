import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Imager } from '@/components/Imager';
import { Touch } from '@/components/kit/Touch';
import { ModelService } from '@/models/ModelService';
import { Slides } from './Slides';
import { WidgetBox } from './WidgetBox';
import type { Link, WidgetProps } from './widget';

/** How a picture fits into a width: never larger than it is. */
export function fitted({ Width = 0, Height = 0 }: Link, width: number): { width: number; height: number } {
  const scale = Math.min(1, width / (Width || 1));
  return { width: Width * scale, height: Height * scale };
}

/** Banners that move on by themselves, as high as the highest of them. */
export function CarouselTemp({ widget, width, onLinkTo }: WidgetProps) {
  const { Datas: slides = [], ExtParameter } = widget;
  const [, redraw] = useState(0);
  const measured = Math.max(...slides.map((slide) => fitted(slide, width).height));
  const height = measured || widget.WidgetHeight || width;
  return (
    <WidgetBox
      hasHead={widget.IsShowTitle === 1}
      title={widget.Title}
      onMore={widget.IsShowMore === 1 ? () => onLinkTo(widget.MoreUrl) : undefined}
      style={widget.IsShowTitle === 1 ? null : styles.bare}
    >
      <Slides
        slides={slides}
        width={width}
        height={height}
        hasDots={!ExtParameter || String(ExtParameter.ShowTarget) === 'true'}
        renderItem={({ item }) => (
          <Touch role="link" aria-label={item.Title || '广告'} style={styles.slide} onPress={() => onLinkTo(item.Link)}>
            <Imager
              source={ModelService.getImageUrl(item.Src)}
              priority="high"
              style={item.Width ? fitted(item, width) : { width, height }}
              onLoad={({ nativeEvent }) => {
                if (item.Width) return;
                item.Width = nativeEvent.width;
                item.Height = nativeEvent.height;
                redraw((count) => count + 1);
              }}
            />
          </Touch>
        )}
      />
    </WidgetBox>
  );
}

const styles = StyleSheet.create({ bare: { backgroundColor: 'transparent' }, slide: { alignItems: 'center' } });
