import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { stampDate } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { Label } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { PostRow } from '@/services/feed/interaction';
import { VideoMark } from './PostCard';

interface NoticeRowProps {
  post: PostRow;
  /** The text without markup. */
  text: string;
  onOpen: (post: PostRow) => void;
}

/** A post as a notice: what it says, who sent it and how many got it. */
export const NoticeRow = memo(function NoticeRow({ post, text, onOpen }: NoticeRowProps) {
  const { Title, HeaderSrc, Offcial, OnTop, Publisher, PublishTime, ReceiverCount } = post;
  const picture = HeaderSrc ? (
    <View style={text ? styles.small : styles.wide}>
      <Imager
        source={getImageUrl(HeaderSrc, text ? 200 : 800, text ? 200 : 800)}
        resizeMode="cover"
        style={StyleSheet.absoluteFill}
      />
      {post.Type === 2 ? <VideoMark size={text ? 24 : 36} /> : null}
    </View>
  ) : null;
  return (
    <Touch onPress={() => onOpen(post)} style={styles.row}>
      {Title ? (
        <View style={styles.head}>
          {Offcial === 1 ? <Tag text="红" /> : null}
          {OnTop === 1 ? <Tag text="顶" tone="warning" /> : null}
          <Label bold style={styles.shrink} text={Title} />
        </View>
      ) : null}
      {text || picture ? (
        <View style={styles.content}>
          {text ? <Label type="gray" size="sm" numberOfLines={3} style={styles.text} text={text} /> : null}
          {picture}
        </View>
      ) : null}
      <View style={styles.foot}>
        <Label type="lightgray" size="xs" numberOfLines={1} style={styles.shrink} text={Publisher} />
        <Label
          type="lightgray"
          size="xs"
          number
          style={styles.whole}
          text={stampDate(PublishTime, 'yyyy年MM月dd日 HH:mm')}
        />
        <Label
          type="lightgray"
          size="xs"
          number
          style={[styles.whole, styles.last]}
          text={`送达 ${ReceiverCount || 0}`}
        />
      </View>
    </Touch>
  );
});

const styles = sheetOnUse(() => {
  const picture = { alignItems: 'center', justifyContent: 'center', borderRadius: 6, overflow: 'hidden' } as const;
  return StyleSheet.create({
    row: {
      gap: 8,
      marginHorizontal: theme.cardGap,
      marginTop: theme.cardGap,
      padding: theme.cardPadding,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    shrink: { flexShrink: 1 },
    whole: { flexShrink: 0 },
    last: { marginLeft: 'auto' },
    content: { flexDirection: 'row', gap: 10 },
    text: { flex: 1 },
    small: { ...picture, width: 60, height: 60 },
    wide: { ...picture, width: '100%', aspectRatio: 2 },
    foot: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  });
});
