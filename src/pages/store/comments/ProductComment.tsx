import { StyleSheet, View } from 'react-native';
import { CommentCont } from '@/components/feed/CommentCont';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Star } from '@/kit/fields/Star';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { type CommentCounts, type CommentDetailModel, CommentService } from '@/services/feed/comment';

type Kind = 'all' | 'Praise' | 'Neutral' | 'Poor';

const tabs: { key: Kind; name: string; of: keyof CommentCounts }[] = [
  { key: 'all', name: '全部评论', of: 'Count' },
  { key: 'Praise', name: '好评', of: 'Praise' },
  { key: 'Neutral', name: '中评', of: 'Neutral' },
  { key: 'Poor', name: '差评', of: 'Poor' },
];

const renderComment = ({ item }: { item: CommentDetailModel }) => (
  <View style={styles.comment}>
    <Label size="lg" text={item.author} />
    <View style={styles.line}>
      <Star score={item.score} />
      <Label type="lightgray" size="xs" number text={item.addTime} />
    </View>
    {specText(item.specValue) ? <Label type="gray" size="xs" text={item.specValue} /> : null}
    <CommentCont content={item.commentContent} commentImages={item.commentImages} commentReplys={item.commentReplys} />
  </View>
);

/** What buyers say about a product, by how they rate it. */
export default class ProductComment extends BasePage<{ counts?: CommentCounts }> {
  private product = this.getNavigationParams<'ProductComment'>();
  private lists = this.tabbedLists<CommentDetailModel, null, Kind>({
    tab: 'all',
    query: null,
    load: (listType, _, pageIndex, pageSize, answer) => {
      const { productId = 0, sellerId = 0 } = this.product;
      CommentService.getCommentsFrontPage(pageIndex, pageSize, { productId, sellerId, listType }, (ok, page) =>
        ok ? answer(true, { rows: page.data, total: page.count }) : answer(false, page),
      );
    },
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '商品评价' };
  }

  override _componentDidMount() {
    const { productId = 0, sellerId: fkId = 0 } = this.product;
    CommentService.getComment({ productId, fkId }, (ok, counts) => {
      if (ok && counts && this.alive) this.setState({ counts });
    });
    this.lists.show('all');
  }

  override _render() {
    const { counts } = this.state;
    return (
      <TabbedListView
        emptyText="暂无评价"
        lists={this.lists}
        tabs={tabs.map(({ of, ...tab }) => ({ ...tab, count: counts ? (counts[of] ?? 0) : '-' }))}
        keyExtractor={({ id }) => `comment_product_${id}`}
        renderItem={renderComment}
      />
    );
  }
}

const styles = StyleSheet.create({
  comment: { gap: 6, marginBottom: theme.cardGap, padding: theme.cardPadding, backgroundColor: theme.cardColor },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
