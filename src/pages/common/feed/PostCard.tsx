import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { getImageUrl } from '@/core/utils/images';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { PostRow } from '@/services/feed/interaction';

/** Says that a picture stands for a video. */
export const VideoMark = ({ size = 30 }: { size?: number }) => (
  <View style={[styles.video, { width: size, height: size, borderRadius: size / 2 }]}>
    <Icon icon="play-fill" size={size * 0.5} color={theme.textInverse} />
  </View>
);

interface AuthorLineProps {
  post: PostRow;
  size: number;
  onPress: () => void;
}

/** Who wrote a post. Clerk accounts have no page of their own. */
export const AuthorLine = ({ post, size, onPress }: AuthorLineProps) => (
  <Touch disabled={!post.ManagerId} reach={{ top: 8, bottom: 8 }} onPress={onPress} style={styles.author}>
    <Face path={post.Face} size={size} />
    <Label type="gray" size="xs" numberOfLines={1} style={styles.name} text={post.Publisher || '发布者'} />
  </Touch>
);

interface LikeButtonProps {
  isLiked: boolean;
  /** As it is to be read. */
  count: string | number;
  disabled?: boolean;
  onPress: () => void;
}

export const LikeButton = ({ isLiked, count, disabled, onPress }: LikeButtonProps) => (
  <Touch
    aria-label={`点赞 ${count}`}
    aria-pressed={isLiked}
    disabled={disabled}
    reach={{ top: 12, bottom: 12, left: 6, right: 8 }}
    onPress={onPress}
    style={styles.count}
  >
    <Icon icon={isLiked ? 'focus_full' : 'focus'} size={18} color={isLiked ? theme.priceColor : theme.textSecond} />
    <Label type="gray" size="sm" bold number text={count} />
  </Touch>
);

interface PostCardProps {
  post: PostRow;
  onOpen: () => void;
  /** Lies over the picture. */
  veil?: ReactNode;
  children?: ReactNode;
}

/** A post in a list of two columns. All are of one height, so that nothing moves while the list scrolls. */
export const PostCard = ({ post, onOpen, veil, children }: PostCardProps) => (
  <View style={styles.card}>
    <Touch onPress={onOpen} aria-label={post.Title || post.Content}>
      <View style={styles.cover}>
        <Imager
          source={post.HeaderSrc ? getImageUrl(post.HeaderSrc, 400, 400) : undefined}
          resizeMode="cover"
          style={StyleSheet.absoluteFill}
        />
        {veil}
        {post.Type === 2 ? (
          <View style={styles.corner}>
            <VideoMark />
          </View>
        ) : null}
      </View>
      <Label numberOfLines={2} style={styles.title} text={post.Title || post.Content} />
    </Touch>
    {children}
  </View>
);

/** The gap between cards: the list has it at its right and lower end. */
export const gridStyle = { paddingRight: theme.cardGap, paddingBottom: theme.cardGap };

export const cardStyles = sheetOnUse(() =>
  StyleSheet.create({
    line: { flexDirection: 'row', alignItems: 'center', gap: 8, height: 40, paddingHorizontal: 10 },
  }),
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: {
      marginLeft: theme.cardGap,
      marginTop: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    cover: { width: '100%', aspectRatio: 1, backgroundColor: theme.fieldColor },
    corner: { position: 'absolute', top: 8, left: 8 },
    video: { alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(31, 35, 41, 0.6)' },
    title: { height: 44, marginHorizontal: 10, marginTop: 8 },
    author: { ...pageStyles.flex1, flexDirection: 'row', alignItems: 'center', gap: 6, minWidth: 0 },
    name: { flexShrink: 1 },
    count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  }),
);
