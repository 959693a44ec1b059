import { StyleSheet, View } from 'react-native';
import { HtmlTextView } from '@/components/site/HtmlTextView';
import { plainText } from '@/components/site/htmlText';
import { PictureRow } from '@/components/site/PictureRow';
import { Label } from '@/kit/Label';
import type { PictureSource } from '@/kit/pictures/Imager';
import { sheetOnUse, theme } from '@/kit/theme';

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
  return (
    <View style={styles.body}>
      <HtmlTextView value={`<p>${content.replaceAll('\x7f', '')}</p>`} stylesheet={stylesheet} />
      <PictureRow pictures={commentImages.map(({ imageUrl }) => imageUrl.uri ?? '')} />
      {commentReplys.map(({ time, content: reply }, index) => (
        <View key={index} style={styles.reply}>
          <View style={styles.arrow} />
          <Label type="gray" size="xs">
            {time}回复：
          </Label>
          <Label type="gray" size="sm" text={plainText(reply)} />
        </View>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { gap: 8 },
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
  }),
);
