import { readSource } from '@/components/orders/orderSteps';
import { type Done, isLost, reading, reasonOf } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { lookFirst } from '@/core/flow/lookFirst';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { Star } from '@/kit/fields/Star';
import { TextArea } from '@/kit/fields/TextArea';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { type CommentItem, CommentService, type OrderComments } from '@/services/feed/comment';
import { CommentedGoods } from './CommentedGoods';

interface State extends FrameState {
  order?: OrderComments;
  openComment: boolean;
}

const MOST_PICTURES = 6;
const FAILED = '发表评价失败！请稍后重试';

/** Stars, words and pictures for each goods of an order, sent together. */
export default class CommentPost extends BasePage<State> {
  private orderNumber = this.getNavigationParams<'CommentPost'>().orderNumber ?? '';
  private saving = this.writeAction();
  private sent = lookFirst<object, string>({
    name: `comments ${this.orderNumber}`,
    find: (_, told) =>
      readSource(
        this.orderNumber,
        reading(({ IsComment }) => (num(IsComment) ? '' : null), told),
      ),
  });

  override state: State = { pageTitle: '发表评价', isShowLoadAnim: true, openComment: false };

  override _componentDidMount() {
    // Only then is it known whether comments are taken.
    this.withSettings(({ OpenComment }) => {
      this.setState({ openComment: OpenComment }, () => this.refresh());
    }, true);
  }

  override refresh() {
    this.load<OrderComments>(
      (done) =>
        CommentService.getOrderComments(this.orderNumber, (ok, order) => {
          if (ok && order.items.length) return done(true, order);
          // A refusal without words doesn't say that there is nothing.
          const why = ok ? '没有可评价商品' : reasonOf(order) || '加载失败';
          done(false, why);
          // What can't be read now may be read again; what is not there leads back.
          if (!isLost(why)) this.later(() => this.state.loadError && this.goLeftBack(), 2000);
        }),
      (order) => this.setState({ order }),
    );
  }

  protected override isUnsent() {
    const { items = [] } = this.state.order ?? {};
    // All stars stand there by themselves.
    const isWritten = ({ commentContent, images, score }: CommentItem) =>
      commentContent !== '' || images.length > 0 || score < 5;
    return items.some(isWritten);
  }

  private changeItem(at: number, part: Partial<CommentItem>) {
    this.setState(({ order }) =>
      order
        ? { order: { ...order, items: order.items.map((item, i) => (i === at ? { ...item, ...part } : item)) } }
        : null,
    );
  }

  private onSave = () => {
    const { order, openComment } = this.state;
    if (!openComment) return void Toast.message('系统没有开启评论功能');
    if (!order) return;
    const items = order.items.map((item) => ({ ...item, commentContent: item.commentContent.trim() }));
    const comments = { ...order, orderId: order.id, isAnonymous: true, items };
    const send = (done: Done<string>) => CommentService.saveComment(comments, done);
    const save = (done: Done<string>) =>
      this.sent.write({}, send, (...answer) => {
        if (answer[0]) pushCommander('refresh_order_count');
        done(...answer);
      });
    this.commit(this.saving, save, { success: (said) => said || '发表评价成功！', failure: FAILED });
  };

  private renderItem = (item: CommentItem, at: number) => (
    <Card inside>
      <CommentedGoods {...item} />
      <Star hasScore clickable score={item.score} onChangeScore={(score) => this.changeItem(at, { score })} />
      <TextArea
        showCount
        maxLength={500}
        placeholder="请填写评价内容"
        value={item.commentContent}
        onChangeText={(commentContent) => this.changeItem(at, { commentContent })}
      />
      <UploadImager
        maxCount={MOST_PICTURES}
        idKey={`${at}_post`}
        buttonText="添加图片"
        selectImages={item.images}
        onChooseImageCompleted={(images) => this.changeItem(at, { images })}
      />
    </Card>
  );

  override _render() {
    return (
      <EditorFrame title="立即评价" running="评论提交中..." saving={this.saving} save={this.onSave}>
        <LongRows rows={this.state.order?.items ?? []} draw={this.renderItem} />
      </EditorFrame>
    );
  }
}
