import { type Call, type Operations, refuse } from '../call.ts';
import { visits } from '../customers/visits.ts';
import { stamp } from '../dates.ts';
import { salesOf, soldOf, sumOf } from '../ledger.ts';
import { isIn, spanAround } from '../periods.ts';
import { colleague, nameOf } from './people.ts';
import { type Report, reportComments, reports } from './reports.ts';

const today = () => stamp(new Date()).slice(0, 10);
const find = (call: Call) => reports(call).find((one) => one.Id === call.number('Id')) ?? refuse('日报不存在');

const mine = (call: Call) => {
  const { Id } = colleague(call);
  return reports(call).find((one) => one.StaffId === Id && one.SubmitTime.startsWith(today()));
};

function own(call: Call) {
  const report = mine(call);
  if (!report) return [{ Id: 0 }];
  const { receivers, files, readBy: _, ...texts } = report;
  const names = receivers.map((id) => nameOf(call.state, id));
  return [{ ...texts, RecordUserId: receivers.join(','), Name: names.join(','), FileUrl: files.join(',') }];
}

type Written = Pick<Report, 'SubmitContent' | 'PlanContent' | 'OtherContent' | 'WorkMoment' | 'receivers' | 'files'>;

function written(get: (name: string) => string, receivers: string[], files: string[]): Written {
  const SubmitContent = get('SubmitContent') || refuse('请输入今日工作');
  if (!receivers.length) refuse('请选择汇报对象');
  const WorkMoment = get('WorkMoment') === '1' ? 1 : 0;
  const texts = { SubmitContent, PlanContent: get('PlanContent'), OtherContent: get('OtherContent') };
  return { ...texts, WorkMoment, receivers: receivers.map(Number), files };
}

function submit(call: Call): number {
  if (mine(call)) refuse('今日日报已提交');
  const [root] = call.xml('Content').all('Record');
  const list = (name: string) => (root?.get(name) ?? '').split('|').filter(Boolean);
  const fields = written((name) => root?.get(name) ?? '', list('Receivers'), list('Files'));
  const rows = reports(call);
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  rows.unshift({ Id, StaffId: colleague(call).Id, SubmitTime: stamp(new Date()), ...fields, readBy: [] });
  return Id;
}

function update(call: Call): void {
  const report = find(call);
  if (report.StaffId !== colleague(call).Id) refuse('只能修改自己的日报');
  Object.assign(
    report,
    written((name) => call.text(name), call.list('SelIds'), call.list('imgs')),
    { readBy: [] },
  );
}

/** The day in words, from what the caller has done in the app. */
function wordsOf(call: Call): string {
  const { Id } = colleague(call);
  const span = spanAround('day');
  const orders = salesOf(call.state, Id, span);
  const seen = visits(call).filter((one) => one.ClerkId === Id && isIn(span, one.AddTime));
  const won = call.state.stores.filter((one) => one.ClerkId === Id && isIn(span, one.AddTime));
  return [
    `拜访客户${new Set(seen.map((one) => one.StoreId)).size}家`,
    `新增客户${won.length}家`,
    `客户下单${orders.length}笔，金额${sumOf(orders, soldOf).toFixed(2)}元`,
  ].join('<br />');
}

function received(call: Call) {
  const { Id: me } = colleague(call);
  const rows = reports(call).filter(
    (one) => one.receivers.includes(me) && one.SubmitTime.startsWith(call.text('SignDate')),
  );
  return call.counted(
    rows.map(({ Id, StaffId, SubmitTime, SubmitContent, PlanContent, readBy }) => {
      const { Name: UserName, Face } = call.state.staff.find((one) => one.Id === StaffId) ?? {};
      return { Id, UserName, Face, SubmitTime, SubmitContent, PlanContent, IsRead: readBy.includes(me) ? 1 : 0 };
    }),
  );
}

function detail(call: Call) {
  colleague(call);
  const { receivers, readBy, files, StaffId, ...texts } = find(call);
  const { Name: UserName, Face } = call.state.staff.find((one) => one.Id === StaffId) ?? {};
  const Receivers = receivers.map((id) => ({
    UserName: nameOf(call.state, id),
    IsRead: readBy.includes(id) ? 1 : 0,
  }));
  return { Record: { ...texts, UserName, Face }, Receivers, Files: files.map((FileUrl) => ({ FileUrl })) };
}

export const operations: Operations = {
  'oa.record.todaydaily': own,
  'oa.record.submit': submit,
  'oa.record.update': update,
  'oa.record.automaticallyrecord': wordsOf,
  'oa.record.myreceive.get': received,
  'oa.record.detail': detail,
  'oa.record.update.readstatus': (call) => {
    const [{ readBy }, { Id }] = [find(call), colleague(call)];
    if (!readBy.includes(Id)) readBy.push(Id);
  },
  'oa.record.comment.list': (call) =>
    reportComments(call)
      .filter((one) => one.ReportId === call.number('Id'))
      .map(({ StaffId, ...one }) => {
        const { Name: UserName, Face: Icon } = call.state.staff.find((staff) => staff.Id === StaffId) ?? {};
        return { ...one, UserName, Icon };
      }),
  'oa.record.comment.submit': (call) => {
    const Content = call.text('Content').trim() || refuse('请输入评论内容');
    const [rows, { Id: StaffId }] = [reportComments(call), colleague(call)];
    const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
    rows.push({ Id, ReportId: find(call).Id, StaffId, Content, CommentsTime: stamp(new Date()) });
    return Id;
  },
};
