import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { showAlbum } from '@/components/site/album';
import { PictureRow } from '@/components/site/PictureRow';
import { user } from '@/core/context/account';
import { stampDate } from '@/core/utils/dates';
import { getImageUrl, parseImageDomain } from '@/core/utils/images';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { openMenu } from '@/kit/overlays/menu';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { plainLines, readMoment } from '@/models/office/texts';
import type { Moment, MomentComment } from '@/services/office/moments';
import { kindName } from './kinds';

export interface MomentActions {
  openAuthor: (moment: Moment) => void;
  /** The text of a daily report leads to it. */
  openReport: (moment: Moment) => void;
  like: (moment: Moment) => void;
  /** With a comment: answers it. */
  comment: (moment: Moment, to?: MomentComment) => void;
  /** The user's own comment: it can be copied and deleted. */
  openOwn: (moment: Moment, comment: MomentComment, line: View | null) => void;
  remove: (moment: Moment) => void;
}

const isComment = ({ CommentType }: MomentComment) => Number(CommentType) === 1;
const isMine = ({ Userid }: MomentComment) => Userid === user.managerId;

function Text({ moment, onPress }: { moment: Moment; onPress?: () => void }) {
  const { text, names } = readMoment(moment.Text);
  if (!text && !names.length) return null;
  return (
    <Label onPress={onPress}>
      {text}
      {names.length ? <Run type="link"> {names.join(',')}</Run> : null}
    </Label>
  );
}

/** The day's first and latest punch stand in a frame of their own. */
function FramedPhoto({ path = '', isEarly }: { path?: string; isEarly: boolean }) {
  const colour = isEarly ? theme.warningColor : theme.linkColor;
  return (
    <Touch
      aria-label="查看照片"
      disabled={!path}
      onPress={() => showAlbum([parseImageDomain(path)])}
      style={[styles.frame, { borderColor: colour }]}
    >
      {path ? (
        <Imager source={getImageUrl(path, 300, 300)} resizeMode="cover" style={StyleSheet.absoluteFill} />
      ) : (
        <Icon icon="user" size={56} color={theme.textDisabled} />
      )}
      <View style={[styles.badge, { backgroundColor: colour }]}>
        <Icon icon={isEarly ? 'sun-fill' : 'moon-fill'} size={18} color={theme.textInverse} />
      </View>
    </Touch>
  );
}

/** Two pictures, or four, stand two to a row, more of them three. */
function Pictures({ paths }: { paths: string[] }) {
  const pictures = paths.filter(Boolean).map(parseImageDomain);
  if (!pictures.length) return null;
  const isPair = paths.length === 2 || paths.length === 4;
  const size = paths.length === 1 ? 150 : isPair ? 116 : 86;
  return (
    <View style={isPair && { width: 2 * size + 8 }}>
      <PictureRow pictures={pictures} size={size} />
    </View>
  );
}

interface LineProps {
  moment: Moment;
  comment: MomentComment;
  actions: MomentActions;
}

function CommentLine({ moment, comment, actions }: LineProps) {
  const line = useRef<View>(null);
  const { Name, receiver, receiverId = 0, Comment } = comment;
  const press = () =>
    isMine(comment) ? actions.openOwn(moment, comment, line.current) : actions.comment(moment, comment);
  return (
    <Touch ref={line} reach={{ top: 3, bottom: 3 }} onPress={press}>
      <Label size="sm">
        <Run type="link">{Name}</Run>
        {receiverId > 0 ? ' 回复 ' : ''}
        {receiver ? <Run type="link">{receiver}</Run> : null}：{plainLines(Comment)}
      </Label>
    </Touch>
  );
}

/** What a colleague did or shares, with what others say about it. */
export const MomentRow = memo(function MomentRow({ moment, actions }: { moment: Moment; actions: MomentActions }) {
  const more = useRef<View>(null);
  const { TextType, UserName, PhotoURL = '', LocationDetail, AddTime, ManagerId, Comments = [] } = moment;
  const kind = kindName(TextType);
  const likes = Comments.filter((one) => !isComment(one));
  const comments = Comments.filter(isComment);
  const isLiked = likes.some(isMine);
  const openMore = () =>
    openMenu(more.current, [
      { icon: 'focus', text: isLiked ? '取消' : '点赞', press: () => actions.like(moment) },
      { icon: 'icon_msg', text: '评论', press: () => actions.comment(moment) },
    ]);
  return (
    <View style={styles.row}>
      <Touch aria-label={`${UserName}的工作圈`} onPress={() => actions.openAuthor(moment)} style={styles.face}>
        <Face path={moment.Face} size={50} />
      </Touch>
      <View style={styles.main}>
        <View style={pageStyles.line}>
          <Label bold style={pageStyles.shrink} text={UserName} />
          {kind ? <Tag text={kind} tone="link" /> : null}
        </View>
        <Text moment={moment} onPress={TextType === 'daily' ? () => actions.openReport(moment) : undefined} />
        {['checkin', 'visit', 'moment'].includes(TextType) ? (
          <Pictures paths={PhotoURL ? PhotoURL.split('|') : []} />
        ) : null}
        {TextType === 'checkinEarly' || TextType === 'checkinLate' ? (
          <FramedPhoto path={PhotoURL} isEarly={TextType === 'checkinEarly'} />
        ) : null}
        {LocationDetail ? <Label type="gray" size="xs" text={LocationDetail} /> : null}
        <View style={styles.foot}>
          <Label type="lightgray" size="xs" number text={`发布时间：${stampDate(AddTime, 'MM-dd HH:mm')}`} />
          {TextType === 'moment' && ManagerId === user.managerId ? (
            <Label type="link" size="xs" onPress={() => actions.remove(moment)} text="删除" />
          ) : null}
          <View style={pageStyles.flex1} />
          <Touch ref={more} aria-label="点赞或评论" reach={10} onPress={openMore} style={styles.more}>
            <Icon icon="more-1-fill" size={18} color={theme.textSecond} />
          </Touch>
        </View>
        {Comments.length ? (
          <View style={styles.said}>
            {likes.length ? (
              <View style={[styles.likes, comments.length > 0 && styles.rule]}>
                <Icon icon="focus" size={16} color={theme.linkColor} />
                <Label
                  type="link"
                  size="sm"
                  style={pageStyles.shrink}
                  text={likes.map(({ Name }) => Name).join('，')}
                />
              </View>
            ) : null}
            {comments.map((comment, at) => (
              <CommentLine key={`${comment.Id} ${at}`} moment={moment} comment={comment} actions={actions} />
            ))}
          </View>
        ) : null}
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { ...lineBelow, flexDirection: 'row', gap: 12, padding: theme.cardPadding, backgroundColor: theme.cardColor },
  face: { width: 50, height: 50 },
  main: { flex: 1, gap: 8, minWidth: 0 },
  frame: {
    width: 150,
    height: 150,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 7,
    borderRadius: 75,
    overflow: 'hidden',
    backgroundColor: theme.fieldColor,
  },
  badge: {
    position: 'absolute',
    bottom: 0,
    width: 60,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderTopLeftRadius: 13,
    borderTopRightRadius: 13,
  },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 24 },
  more: { paddingHorizontal: 8, paddingVertical: 2, borderRadius: 4, backgroundColor: theme.groundColor },
  said: { gap: 6, padding: 10, borderRadius: 8, backgroundColor: theme.groundColor },
  likes: { flexDirection: 'row', gap: 6 },
  rule: { ...lineBelow, paddingBottom: 6 },
});
