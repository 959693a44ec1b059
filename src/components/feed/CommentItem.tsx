import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { sendOnce, writeAction, writeActions } from '@/core/flow/write';
import { withLogin } from '@/core/navigation/navigate';
import { stampDate } from '@/core/utils/dates';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { ReplyNode } from '@/models/feed/replyTree';
import { type InteractionComment, type InteractionReply, InteractionService } from '@/services/feed/interaction';
import { openReply } from './reply';

export type Reply = ReplyNode<InteractionReply>;

/** What changes when the user likes a comment. */
export type Liking = Required<Pick<InteractionComment, 'IsSupport' | 'Hots'>>;

export interface CommentItemProps extends InteractionComment {
  ReplyList?: readonly InteractionReply[];
  /** The replies by what they answer. */
  child?: readonly Reply[];
  /** Every reply, in place of the first two of many. */
  showAll?: boolean;
  /** "notice": who, when and what, nothing to press. */
  commentType?: 'normal' | 'notice';
  /** Runs after something has been written or deleted. */
  callback?: () => void;
  /** The picture of who wrote it was pressed. */
  toDiscover?: () => void;
  onLiked?: (liking: Liking) => void;
  /** Stands under the replies. */
  children?: ReactNode;
}

const PREVIEW = 2;
/** From here on answers to answers are not moved in any further: the lines would get too short. */
const DEEPEST = 3;

interface ThreadProps {
  replies: readonly Reply[];
  /** Who is answered by these. */
  to?: string;
  depth?: number;
  onReply: (reply: Reply) => void;
  onDelete: (reply: Reply) => void;
}

function Thread({ replies, to, depth = 0, ...actions }: ThreadProps) {
  return replies.map((reply, at) => {
    const name = reply.Name || '回复者';
    return (
      <View key={at} style={depth > 0 && [styles.answer, depth < DEEPEST && styles.inset]}>
        <Label size="sm">
          <Run type="gray" bold>
            {name}
          </Run>
          {to ? ' 回复 ' : null}
          {to ? (
            <Run type="gray" bold>
              {to}
            </Run>
          ) : null}
          ：{reply.Content}
        </Label>
        <View style={styles.replyFoot}>
          <Label type="gray" size="xs" number style={styles.time} text={stampDate(reply.ReplyTime, 'MM月dd日 HH:mm')} />
          {reply.IsAuthority ? <Link text="删除" onPress={() => actions.onDelete(reply)} /> : null}
          <Link text="回复" onPress={() => actions.onReply(reply)} />
        </View>
        {reply.child.length ? <Thread {...actions} replies={reply.child} to={name} depth={depth + 1} /> : null}
      </View>
    );
  });
}

const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <Touch onPress={onPress} reach={{ top: 10, bottom: 10, left: 6, right: 6 }}>
    <Label type="link" size="xs" text={text} />
  </Touch>
);

/** One comment on a post, with its replies and what can be done with it. */
export function CommentItem(props: CommentItemProps) {
  const { Id, InteractionId = 0, Publisher, Content, CommentTime, IsAuthority, Hots = 0, Replys = 0 } = props;
  const { ReplyList = [], child = [], showAll, commentType, callback, toDiscover, onLiked, children } = props;
  const [liking] = useState(() => writeAction());
  const [deleting] = useState(() => writeActions());

  const isSupport = Number(props.IsSupport) === 1;

  const like = () =>
    sendOnce(liking, (done) => InteractionService.addInteractionFavorite({ type: 1, id: Id, isSupport }, done), {
      again: true,
      over(ok, _) {
        if (ok) onLiked?.({ IsSupport: isSupport ? 0 : 1, Hots: Hots + (isSupport ? -1 : 1) });
        // It may be liked already, or gone.
        else callback?.();
      },
    });
  const answer = (commentId: number, parentId: number, publisher?: string) =>
    openReply({ interactionId: InteractionId, commentId, parentId, publisher }, callback);

  /** Asks, then deletes once. */
  const remove = (text: string, send: typeof InteractionService.deleteInteractionComment, id: number) => {
    const press = () =>
      sendOnce(deleting(id), (done) => send(id, done), { success: '删除成功', again: true, over: () => callback?.() });
    ask({ title: '提示', text, buttons: [{ text: '确定', main: true, press }, { text: '取消' }] });
  };

  const name = Publisher || '评论者';
  const face = <Face path={props.Face} />;
  const time = (
    <Label
      type="lightgray"
      size="xs"
      number
      style={styles.time}
      text={stampDate(CommentTime, 'yyyy年MM月dd日 HH:mm')}
    />
  );
  if (commentType === 'notice') {
    return (
      <View style={styles.item}>
        <View style={styles.face}>{face}</View>
        <View style={styles.main}>
          <Label bold style={styles.name} text={name} />
          {time}
          <Label text={Content} />
        </View>
      </View>
    );
  }

  const shown = showAll || Replys <= PREVIEW || ReplyList.length <= PREVIEW ? child : child.slice(0, PREVIEW);
  return (
    <View style={styles.item}>
      <Touch
        disabled={!props.ManagerId}
        onPress={toDiscover}
        aria-label={`${name}的主页`}
        reach={2}
        style={styles.face}
      >
        {face}
      </Touch>
      <View style={styles.main}>
        <View style={styles.head}>
          <Label bold style={styles.name} text={name} />
          {IsAuthority ? (
            <Touch
              reach={13}
              aria-label="删除评论"
              onPress={() => remove('您确定要删除此条评论吗？', InteractionService.deleteInteractionComment, Id)}
            >
              <Icon icon="trash" size={18} color={theme.textHint} />
            </Touch>
          ) : null}
        </View>
        <Label text={Content} />
        <View style={styles.foot}>
          {time}
          <Touch
            reach={10}
            onPress={() => withLogin(like)}
            aria-label={`点赞 ${Hots}`}
            aria-pressed={isSupport}
            style={styles.count}
          >
            <Icon
              icon={isSupport ? 'focus_full' : 'focus'}
              size={18}
              color={isSupport ? theme.priceColor : undefined}
            />
            <Label type={isSupport ? 'danger' : 'gray'} size="sm" number text={Hots} />
          </Touch>
          <Touch
            reach={10}
            onPress={() => answer(Id, 0, Publisher)}
            aria-label={`回复评论 ${Replys}`}
            style={styles.count}
          >
            <Icon icon="icon_msg" size={18} />
            <Label type="gray" size="sm" number text={Replys} />
          </Touch>
        </View>
        {shown.length || children ? (
          <View style={styles.replies}>
            <Thread
              replies={shown}
              onReply={(reply) => answer(reply.CommentId, reply.Id, reply.Name)}
              onDelete={(reply) =>
                remove('您确定要删除此条回复吗？', InteractionService.deleteInteractionCommentReply, reply.Id)
              }
            />
            {children}
          </View>
        ) : null}
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    item: { flexDirection: 'row', gap: 10, padding: theme.cardPadding },
    face: { width: 40, height: 40, borderRadius: 20, overflow: 'hidden' },
    main: { flex: 1, gap: 4 },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
    name: { flexShrink: 1 },
    foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 16 },
    time: { flexGrow: 1 },
    count: { flexDirection: 'row', alignItems: 'center', gap: 4, minWidth: 34 },
    replies: { gap: 8, marginTop: 4, padding: 10, borderRadius: 8, backgroundColor: theme.groundColor },
    answer: { marginTop: 8 },
    inset: { marginLeft: 14 },
    replyFoot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 16, marginTop: 2 },
  }),
);
