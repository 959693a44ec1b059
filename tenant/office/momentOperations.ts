import { type Call, type Operations, refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { isIn, spanAround } from '../periods.ts';
import { remove } from '../records.ts';
import { type Moment, mentions, moments, said, shares } from './moments.ts';
import { colleague } from './people.ts';

const keyOf = (one: Moment) => `${one.TextType}-${one.Id}`;

function list(call: Call) {
  const me = colleague(call);
  const hidden = call.list('Filter');
  const author = call.number('ManagerId');
  const mentioned =
    call.fields.mentionmehistory === undefined ? null : shares(call).filter((one) => mentions(one, me.Id));
  const rows = moments(call.state).filter(
    (one) =>
      !hidden.includes(one.TextType) &&
      (!author || one.StaffId === author) &&
      (!mentioned || (one.TextType === 'moment' && mentioned.some((share) => share.Id === one.Id))),
  );
  return {
    count: rows.length,
    data: call.page(rows).map(({ StaffId, ...row }) => {
      const { Name: UserName, Face } = call.state.staff.find((one) => one.Id === StaffId) ?? {};
      const PKid = keyOf({ StaffId, ...row });
      const Comments = said(call).filter((one) => one.PKid === PKid);
      return { ...row, ManagerId: StaffId, UserName, Face, PKid, Comments };
    }),
  };
}

/** Who has mentioned the caller, each once. */
function mentioners(call: Call) {
  const { Id: me } = colleague(call);
  const ids = new Set(shares(call).flatMap((one) => (mentions(one, me) ? [one.StaffId] : [])));
  const people = call.state.staff.filter((one) => ids.has(one.Id));
  return { count: ids.size, data: people.map(({ Id, Name, Mobile, Face }) => ({ Id, Name, UserName: Mobile, Face })) };
}

function add(call: Call): number {
  const { Id: StaffId } = colleague(call);
  const [Text, PhotoURL] = [call.text('Content').replace(/\r?\n/g, '<br />'), call.text('PhotoURL')];
  if (!Text && !PhotoURL) refuse('请输入分享内容');
  const rows = shares(call);
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  rows.unshift({
    Id,
    StaffId,
    Text,
    PhotoURL,
    AddTime: stamp(new Date()),
    LocationDetail: call.text('LocationDetail') || call.text('LocationTitle'),
    receivers: call.list('Receivers').map(Number).filter(Boolean),
  });
  return Id;
}

/** Adds a comment or a like, and doesn't tell its id: only the list does. */
function say(call: Call): void {
  const { Id: Userid, Name } = colleague(call);
  const rows = said(call);
  const PKid = call.text('PkId');
  if (!moments(call.state).some((one) => keyOf(one) === PKid)) refuse('该动态已被删除');
  const CommentType = call.number('CommentType');
  const Comment = call.text('Comment');
  if (CommentType === 1 && !Comment.trim()) refuse('请输入评论内容');
  const liked = rows.find((one) => one.PKid === PKid && one.Userid === Userid && one.CommentType !== 1);
  if (CommentType !== 1 && liked) return;
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  const to = { receiver: call.text('receiver'), receiverId: call.number('receiverId') };
  rows.push({ Id, CommentType, Userid, Name, Comment, ...to, PKid, AddTime: stamp(new Date()) });
}

/** What is new today by kind; the app tells it from what it has seen. */
function news(call: Call) {
  const { Id: me } = colleague(call);
  const fresh = moments(call.state).filter((one) => one.StaffId !== me && isIn(spanAround('day'), one.AddTime));
  const count = (kind: Moment['TextType']) => fresh.filter((one) => one.TextType === kind).length;
  const [checkin, checkinEarly, checkinLate] = [count('checkin'), count('checkinEarly'), count('checkinLate')];
  const mention = shares(call).filter((one) => mentions(one, me)).length;
  const others = { daily: count('daily'), mention, moment: count('moment'), visit: count('visit') };
  return { data: { checkin, checkinEarly, checkinLate, ...others } };
}

export const operations: Operations = {
  'oa.moment.getnewmessage': news,
  'oa.moment.getlist': list,
  'oa.moment.mentionmeuser': mentioners,
  'oa.moment.add': add,
  'oa.moment.cancel': (call) => {
    const { Id } = colleague(call);
    const share = shares(call).find((one) => one.Id === call.number('Id')) ?? refuse('该动态已被删除');
    if (share.StaffId !== Id) refuse('只能删除自己的动态');
    remove(shares(call), (one) => one === share);
  },
  'oa.moment.comment.add': say,
  'oa.moment.like.cancel': (call) => {
    const { Id } = colleague(call);
    const key = call.text('PkId');
    remove(said(call), (one) => one.PKid === key && one.Userid === Id && one.CommentType !== 1);
  },
  'oa.moment.comment.cancel': (call) => {
    const { Id } = colleague(call);
    const comment = said(call).find((one) => one.Id === call.number('Id')) ?? refuse('评论已被删除');
    if (comment.Userid !== Id) refuse('只能删除自己的评论');
    remove(said(call), (one) => one === comment);
  },
};
