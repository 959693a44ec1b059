import { createRef } from 'react';
import type { View } from 'react-native';
import { openWriting } from '@/components/feed/ReplyView';
import { saying } from '@/components/feed/saying';
import { type Done, found, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListDone } from '@/core/flow/pagedList';
import { sendOnce, writeActions } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getNowTime } from '@/core/utils/dates';
import { type RefreshListHandle, RefreshListView } from '@/kit/lists/RefreshListView';
import { ask } from '@/kit/overlays/ask';
import { openMenu } from '@/kit/overlays/menu';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { plainLines } from '@/models/office/texts';
import { copyText } from '@/platform/clipboard';
import { operatorName } from '@/services/identity';
import type { Moment, MomentComment, MomentQuery } from '@/services/office/moments';
import { SupplierWorkService } from '@/services/office/work';
import { type MomentActions, MomentRow } from './MomentRow';

interface WorkMomentFeedProps {
  /** Hidden kinds, joined by ",". */
  filter?: string;
  /** Whose moments; 0 everybody's. */
  managerId?: number;
  /** 0: only what mentions the user. */
  mentionMeHistory?: number;
}

const PAGE = 20;

const isLike = ({ CommentType }: MomentComment) => Number(CommentType) !== 1;
const keyOf = ({ TextType, Id }: Moment) => `${TextType}-${Id}`;
const same = (a: Moment, b: Moment) => keyOf(a) === keyOf(b);

/** The work circle: what colleagues did and share, newest first. */
export class WorkMomentFeed extends Part<WorkMomentFeedProps> {
  private rows = createRef<RefreshListHandle>();

  private list = this.pagedList<Moment, MomentQuery>({
    query: { ...this.props },
    pageSize: PAGE,
    load: (query, pageIndex, pageSize, answer) =>
      SupplierWorkService.getMomentPages({ ...query, pageIndex, pageSize }, (...reply) => {
        answer(...reply);
        const isOfAll = !query.managerId && query.mentionMeHistory === undefined;
        if (reply[0] && pageIndex === 1 && isOfAll) GlobalContext.getMentionNewMessage(true);
      }),
  });

  override componentDidMount() {
    this.list.refresh();
  }

  override componentDidUpdate(before: WorkMomentFeedProps) {
    const names = ['filter', 'managerId', 'mentionMeHistory'] as const;
    if (names.some((name) => before[name] !== this.props[name])) this.list.refresh({ ...this.props });
  }

  /** Loads the newest moments. */
  initialize = (done?: (result: ListDone) => void): void =>
    this.list.loadPage(true, true, (result) => {
      if (result.success) this.rows.current?.scrollToOffset({ offset: 0, animated: false });
      done?.(result);
    });

  wake = (): void => this.list.wake();

  private say(moment: Moment, change: (said: MomentComment[]) => MomentComment[]) {
    this.list.edit((rows) =>
      rows.map((row) => (same(row, moment) ? { ...row, Comments: change(row.Comments ?? []) } : row)),
    );
  }

  /** What the user has just said, until the list is loaded anew. */
  private own = (moment: Moment, Id: number, CommentType: 0 | 1, Comment = '', to?: MomentComment): MomentComment => ({
    Id,
    CommentType,
    Comment,
    PKid: moment.PKid,
    AddTime: getNowTime(),
    Userid: user.managerId,
    Name: operatorName(),
    receiver: to?.Name ?? '',
    receiverId: to?.Userid ?? 0,
  });

  /** It may be another one by now, or gone. */
  private renew = (moment: Moment) =>
    moment.PKid ? this.list.renew(moment, 'PKid', this.list.refresh) : this.list.refresh();

  private writing = writeActions();

  private like = (moment: Moment) => {
    const isMine = (one: MomentComment) => isLike(one) && one.Userid === user.managerId;
    const isLiked = moment.Comments?.some(isMine);
    const send = (done: Done<unknown>) =>
      isLiked ? SupplierWorkService.cancelMomentLike(moment, done) : SupplierWorkService.addMomentLike(moment, done);
    sendOnce(this.writing(keyOf(moment)), send, {
      again: true,
      over: (ok, answer) => {
        if (!ok) return this.renew(moment);
        this.say(moment, (said) => {
          const others = said.filter((one) => !isMine(one));
          return isLiked ? others : [...others, this.own(moment, Number(answer) || 0, 0)];
        });
      },
    });
  };

  private remove = (moment: Moment) => {
    const press = () =>
      sendOnce(this.writing(keyOf(moment)), (done) => SupplierWorkService.deleteMoment(moment.Id, done), {
        success: '删除成功！',
        again: true,
        over: (ok, _) => (ok ? this.list.edit((rows) => rows.filter((row) => !same(row, moment))) : this.renew(moment)),
      });
    ask({ title: '确定要删除该工作圈？', buttons: [{ text: '取消' }, { text: '删除', main: true, press }] });
  };

  private comment = (moment: Moment, to?: MomentComment) =>
    openWriting<number>({
      publisher: to?.Name,
      button: '发送',
      send: this.sayer(moment, to),
      // After a try without an answer it may stand there already. Those without an id are several.
      saved: (text, id) =>
        this.say(moment, (said) => [...said.filter((one) => !id || one.Id !== id), this.own(moment, id, 1, text, to)]),
      renew: () => this.renew(moment),
    });

  private sayer = (moment: Moment, to?: MomentComment) =>
    saying<number>({
      name: `moment_${keyOf(moment)}_${to?.Id ?? 0}`,
      send: (text, done) => SupplierWorkService.addMomentComment(moment, text, to, done),
      find: (isSaid, done) =>
        this.findOwn(moment, ({ Comment, AddTime }) => isSaid(plainLines(Comment), AddTime), done),
    });

  /** Looks on the server for the id of what the user has said last. */
  private findOwn(moment: Moment, isIt: (comment: MomentComment) => boolean, done: Done<number | null>) {
    const isOwn = (one: MomentComment) => one.Userid === user.managerId && isIt(one);
    const commentsOf = (rows: Moment[]) => rows.find((row) => same(row, moment))?.Comments ?? [];
    const at = this.list.state.rows.findIndex((row) => same(row, moment));
    SupplierWorkService.getMomentPages(
      { ...this.list.query, pageIndex: Math.floor(Math.max(0, at) / PAGE) + 1, pageSize: PAGE },
      reading(({ rows }) => commentsOf(rows).filter(isOwn).pop()?.Id ?? null, done),
    );
  }

  private openOwn = (moment: Moment, comment: MomentComment, line: View | null) => {
    const { Id, Comment = '' } = comment;
    const copy = async () => {
      if (Comment) Toast.message((await copyText(Comment)) ? '复制成功' : '复制失败', 2);
    };
    const send = (done: Done<unknown>) => {
      const cancel = (id: number) => SupplierWorkService.cancelMomentComment({ ...comment, Id: id }, done);
      if (Id) return cancel(Id);
      // Of what has just been written only the list may tell the id.
      const known = found<number>('请稍后再试', (...answer) => (answer[0] ? cancel(answer[1]) : done(...answer)));
      this.findOwn(moment, (one) => plainLines(one.Comment).trim() === Comment.trim(), known);
    };
    const isOther = (one: MomentComment) => one !== comment && (!Id || one.Id !== Id);
    const remove = () =>
      sendOnce(this.writing(Id || comment), send, {
        success: '删除成功！',
        again: true,
        over: (ok, _) => (ok ? this.say(moment, (said) => said.filter(isOther)) : this.renew(moment)),
      });
    openMenu(line, [
      { text: '复制', press: copy },
      { text: '删除', press: remove },
    ]);
  };

  private actions: MomentActions = {
    openAuthor: ({ ManagerId }) =>
      NavigateHelper.pushTo('WorkMomentList', { managerId: ManagerId, refresh: this.initialize }),
    openReport: ({ Id }) => NavigateHelper.navigate('ReportDetail', { id: Id }),
    like: this.like,
    comment: this.comment,
    openOwn: this.openOwn,
    remove: this.remove,
  };

  override render() {
    return (
      <RefreshListView
        emptyText="暂无动态"
        ref={this.rows}
        list={this.list}
        ahead={1}
        keyExtractor={keyOf}
        renderItem={({ item }) => <MomentRow moment={item} actions={this.actions} />}
        style={pageStyles.flex1}
      />
    );
  }
}
