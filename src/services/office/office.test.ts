import { expect, test } from 'vitest';
import { getCurrentDate } from '@/core/utils/dates';
import { ask, login, loginClerk, loginManager, withTenant } from '@/services/testTenant';
import type { PunchStatus } from './punching';
import { SupplierWorkService as work } from './work';

const { fault, control } = withTenant();
const today = getCurrentDate();
const loginOfficeClerk = () => login('13800001155', 'xinban888', 'supplier');

test('a report reaches its receivers as it was typed, and is one a day', async () => {
  await loginClerk();
  expect(await ask(work.getReportTodayRecord)).toBeUndefined();
  const texts = { SubmitContent: '拜访 <3 家 & 收款', PlanContent: '第一行\n第二行', OtherContent: '' };
  const report = { ...texts, Id: 0, WorkMoment: 1 as const, managerIds: [11, 14], imgs: ['/a.png', '/b.png'] };
  await ask(work.addTodayReport, report);
  const own = await ask(work.getReportTodayRecord);
  expect(own).toMatchObject({ ...texts, RecordUserId: '11,14', FileUrl: '/a.png,/b.png', WorkMoment: 1 });
  const Id = own?.Id ?? 0;
  await ask(work.updateTodayReport, { ...report, Id, managerIds: [11], OtherContent: '请假' });

  await loginManager();
  const { rows } = await ask(work.getReportList, { signDate: today });
  expect(rows[0]).toMatchObject({ Id, UserName: '刘洋', IsRead: 0, SubmitContent: texts.SubmitContent });
  await ask(work.updateReadStatus, Id);
  await ask(work.addReportComment, Id, '好');
  expect((await ask(work.getReportDetail, Id)).Receivers).toEqual([{ UserName: '陈经理', IsRead: 1 }]);
  expect((await ask(work.getReportComment, Id))[0]).toMatchObject({ UserName: '陈经理', Content: '好' });
});

test('who is mentioned finds the share, likes it and replies', async () => {
  await loginOfficeClerk();
  const image = { imageUri: { uri: '' }, imageUrl: 'file:///tmp/none.jpg', idKey: '1', exist: false };
  const share = { content: '新堆头', receivers: '11,14' };
  await fault({ operation: '/upload', kind: 'drop', times: 1 });
  await expect(ask(work.saveMoment, { ...share, images: [image] })).rejects.toThrow();
  await ask(work.saveMoment, { ...share, images: [{ ...image, imageUrl: '/images/depot.png', exist: true }] });

  await loginManager();
  const mentioned = async () => (await ask(work.getMomentPages, { mentionMeHistory: 0 })).rows;
  const [moment, ...others] = await mentioned();
  expect(moment).toMatchObject({ Text: '新堆头', UserName: '周晓婷', PhotoURL: '/images/depot.png' });
  expect(others.every((one) => one.Text !== '新堆头')).toBe(true);
  await ask(work.addMomentLike, moment);
  await ask(work.addMomentComment, moment, '不错', undefined);
  const to = (await mentioned())[0].Comments?.find((one) => one.Comment === '不错');
  await ask(work.addMomentComment, moment, '真的', to);
  const said = (await mentioned())[0].Comments?.map((one) => [one.CommentType, one.Comment, one.receiver]);
  expect(said).toEqual([
    [0, '', ''],
    [1, '不错', ''],
    [1, '真的', '陈经理'],
  ]);
  await ask(work.cancelMomentLike, moment);
  await ask(work.cancelMomentComment, { Id: to?.Id ?? 0, PKid: moment.PKid });
  expect((await mentioned())[0].Comments).toHaveLength(1);
  const { rows } = await ask(work.getMomentPages, { filter: 'checkin,checkinEarly,checkinLate,visit,daily' });
  expect(new Set(rows.map((one) => one.TextType))).toEqual(new Set(['moment']));
});

test('a rule applies to its staff from the moment it is saved, and their punches are counted by it', async () => {
  await loginManager();
  const days = [0, 1, 2, 3, 4, 5, 6].map((value) => ({ value }));
  const place = { id: 'p1', name: '试点 & 仓', address: '甲路1号', location: '120.5,30.5', scopeValue: 300 };
  const rule = {
    ruleId: 0,
    ruleName: '试点<一>',
    ruleStaff: [{ Id: 15, Name: '' }],
    ruleUser: [{ Id: 11, Name: '陈经理' }],
    ruleTime: [{ workDays: days, beginTime: '00:00', endTime: '23:59' }],
    rulePosition: [place],
  };
  await ask(work.addClockInRule, rule);
  const [first] = (await ask(work.getClockInRuleList, {})).rows;
  const { clocktime = [], punchstaff = [] } = await ask(work.getClockInRuleDetail, first.Id);
  expect(first).toMatchObject({ groupname: '试点<一>', Location: [{ LocationTitle: '试点 & 仓' }] });
  expect(punchstaff).toMatchObject([{ userid: 15 }]);
  await ask(work.addClockInRule, {
    ...rule,
    ruleId: first.Id,
    ruleTime: [{ ...rule.ruleTime[0], id: clocktime[0].Id }],
  });

  await loginOfficeClerk();
  expect(await ask(work.getClockInRule)).toMatchObject({ GroupName: '试点<一>', Lng: 120.5, Distance: 300 });
  const punch = { clockType: 0 as const, longitude: 120.5, latitude: 30.51 };
  await expect(ask(work.submitClockIn, punch)).rejects.toThrow('打卡失败');
  await ask(work.submitClockIn, { ...punch, latitude: 30.5001 });
  await ask(work.submitClockIn, { ...punch, clockType: 2, remark: '送样品' });
  const [on, off] = await ask(work.getCheckInTodayRecord, today);
  expect([on.OpenCheckinDataType, off.OpenCheckinDataType, off.Id]).toEqual([0, 1, 0]);
  expect(on.Id).toBeGreaterThan(0);
  const [out] = await ask(work.getClockInOutList, today);
  expect(await ask(work.getClockInDetail, out.Id)).toMatchObject({ Notes: '送样品', OpenCheckinDataType: 2 });
});

test('every figure of the attendance counts the rows behind it', async () => {
  await loginOfficeClerk();
  const month = today.slice(0, 7);
  const list = (exceptionType: PunchStatus, isPersonal: boolean, queryMonth: string) =>
    ask(work.getClockInList, { exceptionType, isPersonal, queryMonth, pageSize: 1000 });
  const { Commuting = {} } = await ask(work.getClockInPersonalStatistics, month);
  const team = await ask(work.getClockInTeamPunchStatistics, today);
  const all = (await ask(work.getClockInTeamStatistics, month)).Commuting ?? {};
  for (const fault of ['Late', 'LeaveEarly', 'CardMissing', 'Miner', 'Normal'] as const) {
    expect(Commuting[fault], fault).toBe((await list(fault, true, month)).total);
    expect(team[fault] ?? 0, fault).toBe((await list(fault, false, today)).total);
    if (fault === 'Normal') continue;
    const people = (await list(fault, false, month)).rows.map((one) => one.Name);
    expect(all[fault], fault).toBe(new Set(people).size);
  }
  // Nobody worked then.
  expect(await ask(work.getClockInTeamPunchStatistics, '2020-01-01')).toEqual({});
  const results = await ask(work.getClockInResult, today);
  expect(results.filter((one) => one.Arrival)).toHaveLength(Commuting.Late ?? -1);
  expect(await control('unknown')).toEqual([]);
});
