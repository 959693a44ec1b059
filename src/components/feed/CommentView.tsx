import { Component, type ReactElement, useEffect } from 'react';
import { Dimensions, StyleSheet, View, type ViewProps } from 'react-native';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Overlay } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Touch } from '@/kit/Touch';
import { sheetOnUse } from '@/kit/theme';
import { replyTree } from '@/models/feed/replyTree';
import { type InteractionComment, type InteractionReply, InteractionService } from '@/services/feed/interaction';
import { CommentItem, type Liking, type Reply } from './CommentItem';

export interface CommentViewProps extends ViewProps {
  interactionId?: number;
  interactionType?: 'normal' | 'notice';
  /** Hears how many comments there are, after every load. */
  updateCount?: (count: number) => void;
  /** Runs after something has been written or deleted in the list. */
  callback?: () => void;
  /** Runs after the list has opened the page of somebody who commented. */
  onClose?: () => void;
}

interface Thread {
  ReplyList: readonly InteractionReply[];
  child: readonly Reply[];
  /** The replies could not be read: those that were there before stay. */
  isLost?: boolean;
}
/** `load`: with which load of the list it came. */
type Comment = InteractionComment & Thread & { load: number };

const MANY = 2;
const ALL = '查看全部回复';
const noReplies: Thread = { ReplyList: [], child: [] };

interface RowProps {
  comment: Comment;
  list: CommentView;
  /** In the sheet with all replies. */
  showAll?: boolean;
}

/** Rows stand there once they come near: then their replies are asked for. */
function Row({ comment, list, showAll }: RowProps) {
  const { Id, Replys, child, load, isLost } = comment;
  const isLong = !showAll && Number(Replys) > MANY && child.length > 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each load of the list brings other replies
  useEffect(() => {
    if (Number(Replys) > 0 && !showAll && list.props.interactionType !== 'notice') list.wantReplies(Id);
  }, [Id, load]);
  return (
    <CommentItem
      {...comment}
      showAll={showAll}
      commentType={list.props.interactionType}
      callback={list.changed}
      toDiscover={() => list.toDiscover(comment)}
      onLiked={(liking) => list.edit(comment.Id, liking)}
    >
      {isLost ? (
        <Touch onPress={() => list.wantReplies(Id)} reach={10} style={styles.all}>
          <Label type="link" size="sm" text="回复加载失败，点击重新加载" />
        </Touch>
      ) : isLong ? (
        <Touch onPress={() => list.openAll(comment)} reach={10} style={styles.all}>
          <Label type="link" size="sm" text={ALL} />
        </Touch>
      ) : null}
    </CommentItem>
  );
}

/** What stands where there are no comments. */
const texts = { loading: '正在加载，请稍候', failed: '评论加载失败，点击重新加载', empty: '暂无评论' };
type Phase = keyof typeof texts;

/** What people say about a post, with the replies. */
export class CommentView extends Component<CommentViewProps, { commentList: readonly Comment[]; phase: Phase }> {
  override state = { commentList: [] as readonly Comment[], phase: 'loading' as Phase };
  private only = latest();
  private replies = latest();
  /** The comments whose replies are still to come; those of the first are on their way. */
  private wanted: number[] = [];
  private loads = 0;
  /** The sheet that shows all replies of one comment. */
  private sheet?: { key: number; id: number };

  override componentDidMount(): void {
    this.loadComment();
  }

  override componentDidUpdate(before: CommentViewProps): void {
    if (before.interactionId !== this.props.interactionId) {
      this.dropReplies();
      this.setState({ commentList: [], phase: 'loading' });
      this.loadComment();
      return;
    }
    const { sheet } = this;
    const comment = sheet && this.state.commentList.find(({ Id }) => Id === sheet.id);
    if (comment) Overlay.update(sheet.key, this.renderAll(comment));
    else if (sheet) Overlay.hide(sheet.key);
  }

  override componentWillUnmount(): void {
    this.only.cancel();
    this.dropReplies();
    Overlay.hide(this.sheet?.key);
  }

  loadComment(): void {
    InteractionService.getInteractionComment(
      this.props.interactionId ?? 0,
      this.only((ok, rows) => {
        if (!ok) return this.setState({ phase: 'failed' });
        this.dropReplies();
        this.loads += 1;
        // The replies that are shown stay until the new ones are there.
        const known = new Map(this.state.commentList.map((comment) => [comment.Id, comment]));
        this.setState({
          phase: 'empty',
          commentList: rows.map((row) => {
            const { ReplyList, child } = (row.Replys && known.get(row.Id)) || noReplies;
            return { ...row, ReplyList, child, load: this.loads };
          }),
        });
        this.props.updateCount?.(rows.length);
      }),
    );
  }

  private dropReplies(): void {
    this.replies.cancel();
    this.wanted = [];
  }

  wantReplies(id: number): void {
    if (this.wanted.push(id) === 1) this.loadReplies();
  }

  /** One after the other. */
  private loadReplies(): void {
    const [id] = this.wanted;
    if (id === undefined) return;
    InteractionService.getInteractionCommentReplyList(
      this.props.interactionId ?? 0,
      id,
      this.replies((ok, rows) => {
        this.edit(id, ok ? { ReplyList: rows, child: replyTree(id, rows), isLost: false } : { isLost: true });
        this.wanted.shift();
        this.loadReplies();
      }),
    );
  }

  edit(id: number, change: Partial<Thread> | Liking): void {
    this.setState(({ commentList }) => ({
      commentList: commentList.map((comment) => (comment.Id === id ? { ...comment, ...change } : comment)),
    }));
  }

  changed = (): void => {
    this.loadComment();
    this.props.callback?.();
  };

  toDiscover({ ManagerId }: Comment): void {
    Overlay.hide(this.sheet?.key);
    NavigateHelper.pushTo('InteractionDiscover', { userId: ManagerId });
    this.props.onClose?.();
  }

  openAll(comment: Comment): void {
    if (this.sheet) return;
    this.sheet = { key: Overlay.show(this.renderAll(comment)), id: comment.Id };
  }

  private renderAll(comment: Comment): ReactElement {
    return (
      <Overlay.PullView
        style={{ maxHeight: (Dimensions.get('window').height * 2) / 3 + 50 }}
        onDisappearCompleted={() => {
          this.sheet = undefined;
        }}
      >
        <SheetFrame title={ALL} close={() => Overlay.hide(this.sheet?.key)}>
          <View style={styles.sheet}>
            <Row comment={comment} list={this} showAll />
          </View>
        </SheetFrame>
      </Overlay.PullView>
    );
  }

  override render() {
    const { interactionId, interactionType, updateCount, callback, onClose, ...view } = this.props;
    const { commentList, phase } = this.state;
    return (
      <View {...view}>
        {commentList.length ? (
          <LongRows rows={commentList} draw={(comment) => <Row comment={comment} list={this} />} />
        ) : (
          <Touch style={styles.none} disabled={phase !== 'failed'} onPress={() => this.loadComment()}>
            <Label type="lightgray" size="sm" text={texts[phase]} />
          </Touch>
        )}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    none: { height: 80, alignItems: 'center', justifyContent: 'center' },
    all: { alignSelf: 'center', paddingVertical: 4 },
    sheet: { minHeight: 200 },
  }),
);
