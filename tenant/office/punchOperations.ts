import { type Call, type Operations, refuse } from '../call.ts';
import { distance } from '../customers/visits.ts';
import { stamp } from '../dates.ts';
import { isIn, spanOf } from '../periods.ts';
import { daysOf, dutyOn, leaveOn, type Punch, punches, punchesOn, ruleOf, shiftDay, slotOn } from './attendance.ts';
import { colleague } from './people.ts';

const today = () => stamp(new Date()).slice(0, 10);

/** The rule that applies to the caller, with its first place and the hours of the shift under way. */
function group(call: Call) {
  const { Id } = colleague(call);
  const rule = ruleOf(call, Id);
  const [place, slot] = [rule?.places[0], slotOn(rule, shiftDay(call, Id)) ?? rule?.slots[0]];
  if (!rule) return { Id: 0 };
  const { MapId: _, ...where } = place ?? { MapId: '' };
  const { Day: Week = '', WorkTime = '', OffWorkTime = '' } = slot ?? {};
  return { Id: rule.Id, GroupId: rule.Id, GroupName: rule.groupname, ...where, Week, WorkTime, OffWorkTime };
}

function submit(call: Call): number {
  const { Id: StaffId } = colleague(call);
  const type = call.number('IsOut') as Punch['type'];
  const here = { Longitude: call.number('Lng'), Latitude: call.number('Lat') };
  if (!here.Longitude || !here.Latitude) refuse('请打开定位后再打卡');
  const day = type === 2 ? today() : shiftDay(call, StaffId);
  if (type !== 2) {
    const rule = ruleOf(call, StaffId) ?? refuse('还未设置打卡规则');
    const isNear = rule.places.some((one) => distance({ Longitude: one.Lng, Latitude: one.Lat }, here) <= one.Distance);
    if (!isNear) refuse('不在打卡范围内');
    if (punchesOn(call, StaffId, day).some((one) => one.type === type)) refuse('今天已打过卡');
  }
  const rows = punches(call);
  const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
  rows.unshift({
    Id,
    StaffId,
    type,
    day,
    time: stamp(new Date()),
    PhotoURL: call.text('PhotoURL'),
    Lng: here.Longitude,
    Lat: here.Latitude,
    Notes: call.text('Notes'),
    LocationTitle: call.text('LocationTitle'),
    LocationDetail: call.text('LocationDetail'),
  });
  return Id;
}

function detail(call: Call) {
  colleague(call);
  const punch = punches(call).find((one) => one.Id === call.number('Id'));
  if (!punch) return [];
  const { StaffId, type: OpenCheckinDataType, day, time: CheckinTime, ...rest } = punch;
  const due = dutyOn(call, StaffId, day).due.find((one) => one.Id === punch.Id);
  const { ExceptionType = 1, ExceptionMsg = '' } = due ?? {};
  return [{ ...rest, OpenCheckinDataType, CheckinTime, ExceptionType, ExceptionMsg }];
}

/** "2026-05", or from a year and a month. */
const monthOf = (call: Call) => `${call.text('Year')}-${call.text('Month').padStart(2, '0')}`;

function results(call: Call) {
  const { Id } = colleague(call);
  return daysOf(spanOf(monthOf(call))).map((day) => {
    const { faults } = dutyOn(call, Id, day);
    const count = (fault: (typeof faults)[number]) => Number(faults.includes(fault));
    const [Year, Month, Day] = day.split('-').map(Number);
    const counts = { Absences: count('Miner'), Arrival: count('Late'), Departures: count('LeaveEarly') };
    return { Year, Month, Day, ...counts, Miss: count('CardMissing') };
  });
}

/** Everybody's days in a period with what was wrong, or one person's. */
function dutiesIn(call: Call, period: string, staffId: number) {
  const days = daysOf(spanOf(period));
  const people = call.state.staff.filter((one) => !staffId || one.Id === staffId);
  return people.flatMap((person) => days.map((day) => ({ person, day, ...dutyOn(call, person.Id, day) })));
}

const FAULTS = ['Late', 'LeaveEarly', 'CardMissing', 'Miner'] as const;

/** The days on which one person kept the hours, or not; of everybody, the people. */
function counters(call: Call, staffId = 0) {
  const rows = dutiesIn(call, call.text('Date'), staffId);
  const wrong = new Set(rows.filter((one) => one.faults.length).map((one) => one.person.Id));
  const count = (picks: (row: (typeof rows)[number]) => boolean) =>
    new Set(rows.filter(picks).map((one) => (staffId ? one.day : one.person.Id))).size;
  return {
    ...Object.fromEntries(FAULTS.map((fault) => [fault, count((one) => one.faults.includes(fault))])),
    Normal: count((one) => one.isNormal && (staffId > 0 || !wrong.has(one.person.Id))),
    NotNormal: count((one) => one.faults.length > 0),
  };
}

function leave(call: Call, staffId = 0) {
  const taken = new Map<string, Set<string | number>>();
  for (const day of daysOf(spanOf(call.text('Date')))) {
    for (const { Id } of call.state.staff.filter((one) => !staffId || one.Id === staffId)) {
      const kind = leaveOn(call, Id, day);
      if (kind) taken.set(kind, (taken.get(kind) ?? new Set()).add(staffId ? day : Id));
    }
  }
  return [...taken].map(([key, { size: value }]) => ({ key, value }));
}

const outIn = (call: Call, period: string, staffId = 0) =>
  punches(call).filter(
    (one) => one.type === 2 && (!staffId || one.StaffId === staffId) && isIn(spanOf(period), one.time),
  );

/** Who was out on a day, each once. */
function outside(call: Call) {
  const ids = new Set(outIn(call, call.text('Date')).map((one) => one.StaffId));
  const data = call.state.staff.filter((one) => ids.has(one.Id)).map(({ Face, Name }) => ({ Face, UserName: Name }));
  return { data };
}

function list(call: Call) {
  const me = colleague(call);
  const staffId = call.number('IsPersonal') === 1 ? me.Id : 0;
  const day = call.text('Day');
  const period = day ? `${monthOf(call)}-${day.padStart(2, '0')}` : monthOf(call);
  const Status = call.text('Exceptiontype');
  if (Status === 'Out') {
    const rows = outIn(call, period, staffId).map(({ StaffId, time: CheckinDate }) => {
      const { Face, Name } = call.state.staff.find((one) => one.Id === StaffId) ?? me;
      return { Face, Name, CheckinDate, Status };
    });
    return call.counted(rows);
  }
  const rows = dutiesIn(call, period, staffId)
    .flatMap(({ person: { Face, Name }, day: CheckinDate, faults, isNormal }) => {
      const all = isNormal ? ['Normal'] : faults;
      return all.filter((one) => !Status || one === Status).map((one) => ({ Face, Name, CheckinDate, Status: one }));
    })
    .sort((a, b) => b.CheckinDate.localeCompare(a.CheckinDate));
  return call.counted(rows);
}

/** Of a day on which nobody has to punch there is nothing to say. */
function dayCounters(call: Call) {
  const counts = counters(call);
  return Object.values(counts).some(Boolean) ? counts : null;
}

const team = (answer: (call: Call) => unknown) => (call: Call) => {
  colleague(call);
  return answer(call);
};

export const operations: Operations = {
  'oa.check.group.get': group,
  'oa.check.detail.get': (call) => dutyOn(call, colleague(call).Id, call.text('Date', today())).due,
  'oa.check.submit': submit,
  'oa.check.commutingdetail.get': detail,
  'oa.check.getusercheckinresult': results,
  'oa.check.out.list': (call) =>
    outIn(call, call.text('Date', today()), colleague(call).Id).map(({ day: _, time, ...one }) => {
      return { ...one, CheckinTime: time.slice(11) };
    }),
  'oa.check.abnormalstatistics': list,
  'oa.check.punchstatistics': team(dayCounters),
  'oa.check.outstatistics': team(outside),
  'oa.check.teamtodaytatistics': team((call) => ({ Leave: leave(call) })),
  'oa.check.teammstatistics': team((call) => ({ Commuting: counters(call), Leave: leave(call) })),
  'oa.check.personalmstatistics': (call) => {
    const { Id } = colleague(call);
    return { Commuting: counters(call, Id), Leave: leave(call, Id) };
  },
};
