import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { showAlbum } from './album';

interface PictureRowProps {
  /** Full addresses. */
  pictures: readonly string[];
  size?: number;
}

/** Small pictures in rows; each opens the album of them all, which grows out of it. */
export function PictureRow({ pictures, size = 80 }: PictureRowProps) {
  const views = useRef<Record<number, View | null>>({});
  const open = (index: number) =>
    views.current[index]?.measureInWindow((x, y, width, height) =>
      showAlbum(pictures, index, { from: { x, y, width, height } }),
    );
  if (!pictures.length) return null;
  return (
    <View style={styles.row}>
      {pictures.map((uri, index) => (
        <Touch
          key={index}
          ref={(view) => {
            views.current[index] = view;
          }}
          onPress={() => open(index)}
          aria-label={`查看第${index + 1}张图片`}
        >
          <Imager source={{ uri }} style={[styles.picture, { width: size, height: size }]} />
        </Touch>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    picture: { borderRadius: 6, backgroundColor: theme.fieldColor },
  }),
);
