import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callPage, callRecord, callText } from '@/core/http/http';
import { toXml } from '@/core/utils/xml';
import { userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';

interface ReportTexts {
  SubmitContent?: string;
  PlanContent?: string;
  OtherContent?: string;
}

/** The user's own report of today. */
export interface TodayReport extends ReportTexts {
  Id: number;
  /** 0: it is not in the work circle. */
  WorkMoment?: number;
  /** The receivers' ids and names, and the stored pictures, each joined by ",". */
  RecordUserId?: string;
  Name?: string;
  FileUrl?: string;
}

export interface ReportInput extends ReportTexts {
  /** 0: today has none yet. */
  Id: number;
  WorkMoment: 0 | 1;
  managerIds: readonly (number | string)[];
  /** Paths of stored pictures. */
  imgs: readonly string[];
}

/** A report that a colleague has written to the user. */
export interface ReceivedReport extends ReportTexts {
  Id: number;
  Face?: string;
  UserName?: string;
  IsRead?: number;
  SubmitTime?: string;
}

export interface ReportDetail {
  Record?: ReportTexts & { Face?: string; UserName?: string; SubmitTime?: string };
  Receivers?: { UserName?: string; IsRead?: number }[];
  Files?: unknown[];
}

export interface ReportComment {
  Icon?: string;
  UserName?: string;
  CommentsTime?: string;
  Content?: string;
}

const me = () => ({ UserId: user.managerId, Token: userToken() });

const textsOf = ({ SubmitContent = '', PlanContent = '', OtherContent = '' }: ReportTexts) => ({
  SubmitContent,
  PlanContent,
  OtherContent,
});

/** What people have done on a day, as they write it to colleagues. */
export const reports = {
  /** Nothing: today has none yet. Some servers have an empty record then. */
  getReportTodayRecord: (done: Done<TodayReport | undefined>): void =>
    callList<TodayReport>(
      'oa.record.todaydaily',
      me(),
      reading((rows) => rows.find(({ Id }) => Id > 0), done),
    ),

  addTodayReport(report: ReportInput, done: Done<unknown>): void {
    const { managerIds, imgs, WorkMoment } = report;
    const Record = { ...textsOf(report), Receivers: managerIds.join('|'), Files: imgs.join('|'), WorkMoment };
    call('oa.record.submit', { Content: toXml({ Record }), ...me() }, done);
  },

  updateTodayReport(report: ReportInput, done: Done<unknown>): void {
    const { Id, managerIds, imgs, WorkMoment } = report;
    const fields = { Id, WorkMoment, ...textsOf(report), SelIds: managerIds.join(','), imgs: imgs.join(',') };
    call('oa.record.update', { ...fields, ...me() }, done);
  },

  /** The day's work in words, put together by the server; "<br />" breaks a line. */
  autoTodayReport: (done: Done<string>): void =>
    callText('oa.record.automaticallyrecord', { Detail: 1, ...me() }, done),

  /** The reports of a day ("yyyy-MM-dd") that were written to the user. */
  getReportList: (query: Paging & { signDate: string }, done: Done<ListPage<ReceivedReport>>): void =>
    callPage('oa.record.myreceive.get', { SignDate: query.signDate, ...whichPage(query), ...me() }, done),

  getReportDetail: (id: number, done: Done<ReportDetail>): void =>
    callRecord('oa.record.detail', { Id: id, Token: userToken() }, done),

  updateReadStatus: (id: number, done?: Done<unknown>): void =>
    call('oa.record.update.readstatus', { Id: id, ...me() }, done),

  getReportComment: (id: number, done: Done<ReportComment[]>): void =>
    callList('oa.record.comment.list', { Id: id, Token: userToken() }, done),

  addReportComment: (id: number, content: string, done: Done<unknown>): void =>
    call('oa.record.comment.submit', { Id: id, Content: content, ...me() }, done),
};
