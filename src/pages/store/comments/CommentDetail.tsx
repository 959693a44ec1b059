import { ScrollView, StyleSheet, View } from 'react-native';
import { CommentCont } from '@/components/feed/CommentCont';
import { found } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Star } from '@/kit/fields/Star';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { type CommentDetailModel, CommentService } from '@/services/feed/comment';
import { CommentedGoods } from './CommentedGoods';

/** One comment of the buyer. */
export default class CommentDetail extends BasePage<{ comment?: CommentDetailModel }> {
  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '查看评价' };
  }

  override refresh() {
    const { commentId = 0 } = this.getNavigationParams<'CommentDetail'>();
    this.load<CommentDetailModel>(
      (done) => CommentService.getCommentDetail({ id: commentId }, found('评论不存在', done)),
      (comment) => this.setState({ comment }),
    );
  }

  override _render() {
    const { comment } = this.state;
    if (!comment) return null;
    const { sellerId, productId } = comment;
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        <Card inside>
          <CommentedGoods
            {...comment}
            onPress={() => NavigateHelper.navigate('ProductDetail', { sellerId, productId })}
          />
        </Card>
        <Card inside>
          <View style={styles.line}>
            <Star score={comment.score} />
            <Label type="lightgray" size="xs" number text={formatDateTime(comment.addTime, 'yyyy-MM-dd HH:mm:ss')} />
          </View>
          <CommentCont
            content={comment.commentContent}
            commentImages={comment.commentImages}
            commentReplys={comment.commentReplys}
          />
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: 8 },
});
