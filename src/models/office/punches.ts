import { text } from '@/core/utils/read';

export type PunchKind = '上班' | '下班' | '外出';

/** 1 off duty, 2 out of the office, anything else on duty. */
export const punchKind = (type: unknown): PunchKind => (type === 1 ? '下班' : type === 2 ? '外出' : '上班');

/** The hour of a time that may carry seconds. */
export const hourOf = (time: unknown): string => text(time).slice(0, 5) || '未设置';

interface Made {
  Id: number;
  CheckinTime?: string;
  ExceptionType?: number;
  ExceptionMsg?: string;
}

interface Planned {
  OpenCheckinDataType: number;
  SchCheckinTime?: string;
}

/** The hours of a rule. */
interface Hours {
  WorkTime?: string;
  OffWorkTime?: string;
}

const minutesOf = (time: unknown): number => {
  const [hours, minutes] = text(time).split(':').map(Number);
  return hours * 60 + minutes;
};

/** Punches carry their hours, or leave it to the rule to tell them. */
export const isPlanned = (slots: readonly Planned[]): boolean =>
  slots.every((one) => one.SchCheckinTime || one.OpenCheckinDataType === 2);

/** Punches with their hours: where they carry none, those of the rule. */
export const planned = <T extends Planned>(slots: readonly T[], rule?: Hours | null): T[] =>
  slots.map((one) => {
    const hour = [rule?.WorkTime, rule?.OffWorkTime][one.OpenCheckinDataType];
    return { ...one, SchCheckinTime: one.SchCheckinTime || hour };
  });

/** When a day's shift begins and ends, in minutes; what is not planned is no number. */
const hoursIn = (slots: readonly Planned[]): number[] =>
  [0, 1].map((type) => minutesOf(slots.find((one) => one.OpenCheckinDataType === type)?.SchCheckinTime));

/** Whether the shift of the day before still counts: over midnight, until the next one is nearer than its end. */
export function isUnderWay(before: readonly Planned[], today: readonly Planned[], time: string): boolean {
  const [begin, end] = hoursIn(before);
  const [next] = hoursIn(today);
  return end <= begin && minutesOf(time) < (end + (next >= 0 ? next : 1440)) / 2;
}

/** Whether whoever leaves now leaves before the shift under way has ended. */
export function isEarly(slots: readonly Planned[], time: string): boolean {
  const [begin, end] = hoursIn(slots);
  const now = minutesOf(time);
  // One over midnight ends tomorrow.
  return now < end || (end <= begin && now > (begin + end) / 2);
}

/** How a punch went; nothing as long as it is not made. */
export function punchResult({ Id, CheckinTime, ExceptionType, ExceptionMsg = '' }: Made) {
  if (!Id || !CheckinTime) return null;
  const isNormal = Number(ExceptionType) === 1;
  return { isNormal, time: CheckinTime, text: (!isNormal && ExceptionMsg) || '已打卡' };
}

/** What a day shows before its punches are known, and where it has none. */
export const UNSET_SLOTS = [0, 1].map((type) => ({ Id: 0, OpenCheckinDataType: type as 0 | 1 }));
