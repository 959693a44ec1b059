import { memo } from 'react';
import { View } from 'react-native';
import { likeText } from '@/models/feed/counts';
import type { PostRow } from '@/services/feed/interaction';
import { AuthorLine, cardStyles, LikeButton, PostCard } from './PostCard';

interface NewsTileProps {
  post: PostRow;
  onOpen: (post: PostRow) => void;
  onAuthor: (post: PostRow) => void;
  onLike: (post: PostRow) => void;
}

/** A post among the news. */
export const NewsTile = memo(function NewsTile({ post, onOpen, onAuthor, onLike }: NewsTileProps) {
  return (
    <PostCard post={post} onOpen={() => onOpen(post)}>
      <View style={cardStyles.line}>
        <AuthorLine post={post} size={25} onPress={() => onAuthor(post)} />
        <LikeButton isLiked={!!post.IsSupport} count={likeText(post.LikeCount)} onPress={() => onLike(post)} />
      </View>
    </PostCard>
  );
});
