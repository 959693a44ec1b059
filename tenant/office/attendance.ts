import { stamp } from '../dates.ts';
import { type Span, spanAround, steps } from '../periods.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';

/** So many days ago people began to punch with the app. */
const DAYS = 62;

/** When and where some of the staff punch. */
export interface Rule {
  Id: number;
  groupname: string;
  staff: number[];
  reporters: number[];
  /** `Day`: weekdays joined by ",", 0 for Sunday. */
  slots: { Id: number; Day: string; WorkTime: string; OffWorkTime: string }[];
  places: Place[];
}

export interface Place {
  MapId: string;
  LocationTitle: string;
  Address: string;
  Lng: number;
  Lat: number;
  /** In metres. */
  Distance: number;
}

/** 0 on duty, 1 off duty, 2 out of the office. */
type PunchType = 0 | 1 | 2;

export interface Punch {
  Id: number;
  StaffId: number;
  type: PunchType;
  /** The day of the shift to which it belongs: over midnight the one before. */
  day: string;
  /** "yyyy-MM-dd HH:mm:ss". */
  time: string;
  PhotoURL: string;
  Lng: number;
  Lat: number;
  LocationTitle: string;
  LocationDetail: string;
  Notes: string;
}

const HOUSE: Place = {
  MapId: 'house',
  LocationTitle: '百川食品批发总部',
  Address: '余杭区良渚街道物流园6号库',
  Lng: 120.0418,
  Lat: 30.3791,
  Distance: 400,
};
const OFFICE: Place = {
  MapId: 'office',
  LocationTitle: '文三路服务站',
  Address: '西湖区文三路478号',
  Lng: 120.1207,
  Lat: 30.2779,
  Distance: 500,
};

const slot = (Id: number, Day: string, WorkTime: string, OffWorkTime: string) => ({ Id, Day, WorkTime, OffWorkTime });

export const rules = records(({ staff }): Rule[] => {
  const idsOf = (sells: boolean) => staff.filter((one) => (one.Department === '销售部') === sells).map((one) => one.Id);
  return [
    {
      Id: 2,
      groupname: '销售外勤',
      staff: idsOf(true),
      reporters: [14],
      places: [OFFICE, HOUSE],
      slots: [slot(3, '1,2,3,4,5,6', '09:00', '18:00'), slot(4, '0', '10:00', '16:00')],
    },
    {
      Id: 1,
      groupname: '总部考勤',
      staff: idsOf(false),
      reporters: [11],
      places: [HOUSE],
      slots: [slot(1, '1,2,3,4,5', '08:30', '17:30'), slot(2, '6,0', '09:00', '16:00')],
    },
  ];
});

/** The rule that applies to somebody: of several the newest. */
export const ruleOf = (of: { state: State }, staffId: number): Rule | undefined =>
  rules(of).find((one) => one.staff.includes(staffId));

const weekday = (day: string) => String(new Date(`${day}T12:00:00`).getDay());
export const slotOn = (rule: Rule | undefined, day: string) =>
  rule?.slots.find((one) => one.Day.split(',').includes(weekday(day)));

const LEAVE = ['年假', '事假', '病假', '调休'];

/** Days off by "staff:day", with their kind. */
const leaves = records(({ staff }) => {
  const days = new Map<string, string>();
  for (const { Id } of staff) {
    const first = Id % 5 ? 3 + ((Id * 11) % 40) : 0;
    for (let at = 0; at < 1 + (Id % 2); at += 1) {
      days.set(`${Id}:${spanAround('day', first + at).from}`, LEAVE[Id % LEAVE.length] ?? '事假');
    }
  }
  return days;
});

export const leaveOn = (of: { state: State }, staffId: number, day: string) => leaves(of).get(`${staffId}:${day}`);

const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));
/** So many minutes after a day began, also on the next morning. */
const moment = (day: string, after: number, seconds = 0) =>
  stamp(new Date(Date.parse(`${day}T00:00:00`) + (after * 60 + seconds) * 1000));

/** When the shift of a day begins and ends, in minutes since the day began. */
function hoursOf({ WorkTime, OffWorkTime }: Rule['slots'][number]): [begin: number, end: number] {
  const [begin, end] = [minutes(WorkTime), minutes(OffWorkTime)];
  return [begin, end > begin ? end : end + 1440];
}

/** The day whose shift is under way: one over midnight goes on until the next one is nearer than its end. */
export function shiftDay(of: { state: State }, staffId: number): string {
  const now = new Date();
  const rule = ruleOf(of, staffId);
  const [today, before] = [0, 1].map((back) => spanAround('day', back, now).from) as [string, string];
  const [last, next] = [slotOn(rule, before), slotOn(rule, today)];
  const end = last ? hoursOf(last)[1] - 1440 : -1;
  const begin = next ? hoursOf(next)[0] : 1440;
  return end >= 0 && stamp(now) < moment(today, (end + begin) / 2) ? before : today;
}

/** Newest first. Most people come in time; now and then someone is late, leaves early or forgets to punch. */
export const punches = records((state): Punch[] => {
  const now = stamp(new Date());
  const loggedIn = new Set(state.accounts.map((one) => one.managerId));
  const rows: Omit<Punch, 'Id'>[] = [];
  for (let age = DAYS; age >= 0; age -= 1) {
    const day = spanAround('day', age).from;
    for (const { Id: StaffId, Face: PhotoURL, DutyType } of state.staff) {
      const rule = ruleOf({ state }, StaffId);
      const slot = slotOn(rule, day);
      const place = rule?.places[0];
      // Two of three people never give reason to complain.
      const mood = StaffId % 3 ? 10 + ((StaffId * 31 + age * 17) % 80) : (StaffId * 31 + age * 17) % 97;
      // Those who can log in punch today's hours in the app.
      const isOpen = !age && loggedIn.has(StaffId);
      if (!slot || !place || isOpen || mood < 2 || leaveOn({ state }, StaffId, day)) continue;
      const where = {
        Lng: place.Lng,
        Lat: place.Lat,
        LocationTitle: place.LocationTitle,
        LocationDetail: place.Address,
      };
      const seconds = (StaffId * 7 + age) % 60;
      const add = (type: PunchType, at: number, more: Partial<Punch> = {}) => {
        const time = moment(day, at, seconds);
        if (time < now) rows.push({ StaffId, type, day, time, PhotoURL, ...where, Notes: '', ...more });
      };
      const [begin, end] = hoursOf(slot);
      add(0, begin + (mood < 6 ? 4 + mood * 3 : -2 - (mood % 23)));
      const store = state.stores[(StaffId * 5 + age) % state.stores.length];
      if (DutyType === 1 && mood % 3 === 0 && store) {
        const { Longitude: Lng, Latitude: Lat, Address: LocationTitle, City, Area } = store;
        add(2, 840 + mood, { Lng, Lat, LocationTitle, LocationDetail: City + Area, Notes: `拜访${store.Name}` });
      }
      if (mood < 6 || mood > 9) add(1, end + (mood > 92 ? -35 : mood % 41));
    }
  }
  return rows.sort((a, b) => b.time.localeCompare(a.time)).map((one, at) => ({ Id: rows.length - at, ...one }));
});

export const punchesOn = (of: { state: State }, staffId: number, day: string): Punch[] =>
  punches(of).filter((one) => one.StaffId === staffId && one.day === day);

export type Fault = 'Late' | 'LeaveEarly' | 'CardMissing' | 'Miner';

/** What stands for a punch of a day that was to be made, made or not. */
export interface Due {
  Id: number;
  OpenCheckinDataType: 0 | 1;
  SchCheckinTime: string;
  CheckinTime: string;
  /** 1: as it should be. */
  ExceptionType: number;
  ExceptionMsg: string;
  PhotoURL: string;
}

export interface Duty {
  due: Due[];
  faults: Fault[];
  isNormal: boolean;
}

/** How somebody kept the hours of a day. Before its end nothing counts as missing. */
export function dutyOn(of: { state: State }, staffId: number, day: string): Duty {
  const slot = slotOn(ruleOf(of, staffId), day);
  if (!slot || day < spanAround('day', DAYS).from) return { due: [], faults: [], isNormal: false };
  const own = punchesOn(of, staffId, day);
  const hours = hoursOf(slot);
  const isOver = moment(day, hours[1]) < stamp(new Date()) && !leaveOn(of, staffId, day);
  const faults: Fault[] = [];
  const due = ([0, 1] as const).map((type): Due => {
    const planned = type ? slot.OffWorkTime : slot.WorkTime;
    const punch = own.find((one) => one.type === type);
    const row = { OpenCheckinDataType: type, SchCheckinTime: `${planned}:00` };
    if (!punch) return { ...row, Id: 0, CheckinTime: '', ExceptionType: 0, ExceptionMsg: '', PhotoURL: '' };
    const time = punch.time.slice(11);
    const late = minutes(time) + (punch.time.startsWith(day) ? 0 : 1440) - hours[type];
    const off = type ? -late : late;
    if (off > 0) faults.push(type ? 'LeaveEarly' : 'Late');
    const ExceptionMsg = off > 0 ? `${type ? '早退' : '迟到'}${off}分钟` : '';
    return {
      ...row,
      Id: punch.Id,
      CheckinTime: time,
      ExceptionType: off > 0 ? 2 : 1,
      ExceptionMsg,
      PhotoURL: punch.PhotoURL,
    };
  });
  const missing = due.filter((one) => !one.Id).length;
  if (isOver && missing) faults.push(missing > 1 ? 'Miner' : 'CardMissing');
  return { due, faults, isNormal: !faults.length && missing < 2 };
}

/** The days of a span that have begun. */
export const daysOf = (span: Span): string[] =>
  steps(span).flatMap(({ span: step }) =>
    step.from === step.to ? [step.from] : steps(step).map((one) => one.span.from),
  );
