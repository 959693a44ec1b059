import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { fitted, useMeasuring } from './pictureSize';
import { headOf, WidgetHead } from './WidgetBox';
import { classNumber, type Link, type WidgetProps } from './widget';

/** The width for which the tenant designs pages. */
const DESIGN = 375;

/** Pictures beside one another, in rows. */
export function PictureTemp({ widget, width, onLinkTo }: WidgetProps) {
  const { Datas: pictures = [], CssName, Height, WidgetHeight = 0 } = widget;
  const [broken, setBroken] = useState<readonly Link[]>([]);
  const measure = useMeasuring();
  const columns = classNumber(CssName, 'show-') || 1;
  const cell = width / columns;
  const designed = Math.floor(((Number(Height) || 0) * width) / DESIGN);
  const expected = WidgetHeight / Math.ceil(pictures.length / columns);

  return (
    <View>
      <WidgetHead {...headOf(widget, onLinkTo)} />
      <View style={styles.rows}>
        {pictures.map((picture, at) => {
          const own = fitted(picture, cell) ?? { width: cell, height: expected };
          const size = designed ? { width: own.width, height: designed } : own;
          return (
            <Touch
              key={at}
              role="link"
              aria-label={picture.Title || '图片'}
              style={[styles.cell, { width: cell }]}
              onPress={() => onLinkTo(picture.Link)}
            >
              {broken.includes(picture) ? null : (
                <Imager
                  source={getImageUrl(picture.Src)}
                  style={size}
                  onError={() => setBroken((others) => [...others, picture])}
                  onLoad={measure(picture)}
                />
              )}
            </Touch>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
