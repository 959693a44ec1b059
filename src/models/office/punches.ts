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

/** How a punch went; nothing as long as it is not made. */
export function punchResult({ Id, CheckinTime, ExceptionType, ExceptionMsg = '' }: Made) {
  if (!Id || !CheckinTime) return null;
  const isNormal = Number(ExceptionType) === 1;
  return { isNormal, time: CheckinTime, text: isNormal ? '已打卡' : ExceptionMsg };
}

/** What a day shows before its punches are known, and where it has none. */
export const UNSET_SLOTS = [0, 1].map((type) => ({ Id: 0, OpenCheckinDataType: type as 0 | 1 }));
