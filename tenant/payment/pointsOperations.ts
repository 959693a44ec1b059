import { type Call, type Operations, refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { records } from '../records.ts';
import { movePoints, pointsBalance, pointsOf } from './points.ts';

/** Points for the first seven days in a row; later days earn as the seventh. */
const REWARD = [5, 5, 8, 8, 10, 10, 20];
const RULE = REWARD.map((Integral, at) => ({ Day: at + 1, Integral }));
const rewardOn = (streak: number) => REWARD[Math.min(streak, REWARD.length) - 1] ?? 0;

interface CheckIn {
  StoreId: number;
  ContinuousDay: number;
  LatestTime: string;
  LatestIntegral: number;
}

const checkIns = records((): CheckIn[] => [
  { StoreId: 101, ContinuousDay: 3, LatestTime: day(-1, '08:06:00'), LatestIntegral: 8 },
]);

const isOn = (row: CheckIn | undefined, offset: number) => row?.LatestTime.slice(0, 10) === day(offset).slice(0, 10);

/** Where a store stands; a missed day ends the streak. */
function standing(call: Call) {
  const StoreId = call.caller.partyId;
  const row = checkIns(call).find((one) => one.StoreId === StoreId);
  const streak = isOn(row, 0) || isOn(row, -1) ? (row?.ContinuousDay ?? 0) : 0;
  return {
    Id: row ? StoreId : 0,
    ContinuousDay: streak,
    LatestTime: row?.LatestTime ?? '',
    LatestIntegral: row?.LatestIntegral ?? 0,
    IsCheckin: isOn(row, 0) ? 1 : 0,
    NextDayCheckinIntegral: rewardOn(streak + 1),
    CheckinIntegralRule: RULE,
    CheckinIntegralEnable: 1,
  };
}

export const operations: Operations = {
  'store.integral.get': (call) => ({ Integral: pointsBalance(call, call.number('StoreId') || call.caller.partyId) }),
  'store.integral.list': (call) => {
    const rows = pointsOf(call, call.number('StoreId') || call.number('FKId') || call.caller.partyId);
    return { count: rows.length, data: call.page(rows) };
  },
  'integral.integralrule.get': () => ({ CheckinIntegral: RULE }),
  'integral.checkininfo.get': standing,
  'integral.checkininfo.checkin': (call) => {
    const before = standing(call);
    if (before.IsCheckin) refuse('您今天已经签到过了');
    const StoreId = call.caller.partyId;
    const ContinuousDay = before.ContinuousDay + 1;
    const LatestIntegral = rewardOn(ContinuousDay);
    const now = { StoreId, ContinuousDay, LatestTime: stamp(new Date()), LatestIntegral };
    const row = checkIns(call).find((one) => one.StoreId === StoreId);
    if (row) Object.assign(row, now);
    else checkIns(call).push(now);
    const Description = `连续签到第${ContinuousDay}天`;
    movePoints(call, StoreId, { Action: '每日签到', Description, Integral: LatestIntegral });
    const { Id, NextDayCheckinIntegral } = standing(call);
    return { Id, ContinuousDay, LatestTime: now.LatestTime, LatestIntegral, NextDayCheckinIntegral };
  },
};
