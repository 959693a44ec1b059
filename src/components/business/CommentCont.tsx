import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Imager, type PictureSource } from '../Imager';
import { Touch } from '../kit/Touch';
import { sheetOnUse, theme } from '../theme';
import { showAlbum } from './album';
import { HtmlTextView } from './HtmlTextView';

export interface CommentContProps {
  /** May carry markup. */
  content?: string;
  commentImages?: readonly { imageUrl: PictureSource }[];
  /** What the seller answers. */
  commentReplys?: readonly { time: string; content: string }[];
}

const stylesheet = { p: { fontSize: 14, lineHeight: 20 } };

/** What one comment on a product says: text, pictures, and the seller's replies. */
export function CommentCont({ content = '', commentImages = [], commentReplys = [] }: CommentContProps) {
  const pictures = useRef<Record<number, View | null>>({});
  const open = (index: number) => {
    const addresses = commentImages.map(({ imageUrl }) => imageUrl.uri ?? '');
    pictures.current[index]?.measureInWindow((x, y, width, height) =>
      showAlbum(addresses, index, { waterMark: '', from: { x, y, width, height } }),
    );
  };

  return (
    <View style={styles.body}>
      <HtmlTextView value={`<p>${content.replaceAll('\x7f', '')}</p>`} stylesheet={stylesheet} />
      {commentImages.length ? (
        <View style={styles.pictures}>
          {commentImages.map(({ imageUrl }, index) => (
            <Touch
              key={index}
              ref={(view) => {
                pictures.current[index] = view;
              }}
              onPress={() => open(index)}
              aria-label={`查看第${index + 1}张图片`}
            >
              <Imager source={imageUrl} style={styles.picture} />
            </Touch>
          ))}
        </View>
      ) : null}
      {commentReplys.map(({ time, content: reply }, index) => (
        <View key={index} style={styles.reply}>
          <View style={styles.arrow} />
          <Text style={styles.time}>{time}回复：</Text>
          <Text style={styles.text}>{reply}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { gap: 8 },
    pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
    picture: { width: 80, height: 80, borderRadius: 6, backgroundColor: theme.fieldColor },
    reply: { marginTop: 4, gap: 2, padding: 10, borderRadius: 6, backgroundColor: theme.groundColor },
    arrow: {
      position: 'absolute',
      top: -5,
      left: 14,
      width: 10,
      height: 10,
      backgroundColor: theme.groundColor,
      transform: [{ rotate: '45deg' }],
    },
    time: { color: theme.textHint, fontSize: theme.labelFontSizeXS },
    text: { color: theme.textSecond, fontSize: theme.labelFontSizeSM, lineHeight: 19 },
  }),
);
