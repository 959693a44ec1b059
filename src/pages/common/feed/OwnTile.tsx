import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { PostRow } from '@/services/feed/interaction';
import { AuthorLine, cardStyles, LikeButton, PostCard } from './PostCard';

interface VeilProps {
  text: string;
  hint?: string;
}

const Veil = ({ text, hint }: VeilProps) => (
  <View style={styles.veil}>
    <View style={styles.ring}>
      <Label type="white" bold align="center" text={text} />
    </View>
    {hint ? <Label type="white" size="xs" align="center" text={hint} /> : null}
  </View>
);

/** How the review of a post stands; nothing once it has passed. */
function review({ Status = 1 }: PostRow): VeilProps | undefined {
  if (Status >= 1) return undefined;
  return Status === -1 ? { text: '审核\n未通过', hint: '不符合图文规范\n可删除后重新编辑发布' } : { text: '待审核' };
}

interface OwnTileProps {
  post: PostRow;
  isDeleted: boolean;
  onOpen: (post: PostRow) => void;
  onAuthor: (post: PostRow) => void;
  onLike: (post: PostRow) => void;
  onComment: (post: PostRow) => void;
  /** Only on one's own page. */
  onDelete?: (post: PostRow) => void;
}

/** A post on somebody's page. */
export const OwnTile = memo(function OwnTile(props: OwnTileProps) {
  const { post, isDeleted, onOpen, onAuthor, onLike, onComment, onDelete } = props;
  const veil = isDeleted ? { text: '已删除' } : review(post);
  return (
    <PostCard post={post} onOpen={() => onOpen(post)} veil={veil ? <Veil {...veil} /> : null}>
      <View style={cardStyles.line}>
        <AuthorLine post={post} size={30} onPress={() => onAuthor(post)} />
      </View>
      <View style={[cardStyles.line, styles.actions]}>
        {onDelete ? (
          <Touch aria-label="删除帖子" disabled={isDeleted} reach={12} onPress={() => onDelete(post)}>
            <Icon icon="trash" size={18} color={isDeleted ? theme.textDisabled : theme.textHint} />
          </Touch>
        ) : null}
        <LikeButton isLiked={!!post.IsSupport} count={post.LikeCount || 0} onPress={() => onLike(post)} />
        <Touch
          aria-label="评论"
          reach={{ top: 12, bottom: 12, left: 8, right: 6 }}
          onPress={() => onComment(post)}
          style={styles.count}
        >
          <Icon icon="icon_msg" size={18} />
          <Label type="gray" size="sm" bold number text={post.CommentCount || 0} />
        </Touch>
      </View>
    </PostCard>
  );
});

const styles = sheetOnUse(() =>
  StyleSheet.create({
    veil: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      backgroundColor: 'rgba(0, 0, 0, 0.7)',
    },
    ring: {
      width: 80,
      height: 80,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderColor: theme.textInverse,
      borderRadius: 40,
    },
    actions: { justifyContent: 'flex-end', gap: 16 },
    count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  }),
);
