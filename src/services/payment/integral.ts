import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callOptional, callPage, WRITES } from '@/core/http/http';
import { userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';

/** An entry of the points ledger. */
export interface IntegralRow {
  Action?: string;
  Description?: string;
  Integral?: number;
  AddTime?: string;
  OddNumber?: string;
}

export interface CheckInRule {
  Day: number;
  Integral: number;
}

/** What a check-in tells; the rule stays as it was. */
type CheckedIn = Omit<CheckInInfo, 'checkinIntegralRule' | 'checkinIntegralEnable'>;

interface CheckInRecord {
  Id?: number;
  ContinuousDay?: number;
  LatestTime?: string;
  LatestIntegral?: number;
  IsCheckin?: number;
  NextDayCheckinIntegral?: number;
  CheckinIntegralRule?: CheckInRule[];
  CheckinIntegralEnable?: number;
}

const toCheckIn = (from: CheckInRecord) => ({
  id: Number(from.Id) || 0,
  /** Days in a row. */
  continuousDay: Number(from.ContinuousDay) || 0,
  latestTime: from.LatestTime || '',
  latestIntegral: Number(from.LatestIntegral) || 0,
  /** Done for today. */
  isCheckin: Number(from.IsCheckin) === 1,
  nextDayCheckinIntegral: Number(from.NextDayCheckinIntegral) || 0,
  checkinIntegralRule: from.CheckinIntegralRule || [],
  checkinIntegralEnable: Number(from.CheckinIntegralEnable) === 1,
});

export type CheckInInfo = ReturnType<typeof toCheckIn>;

/** A store's points and its daily check-in. */
export const IntegralService = {
  getIntegral: (done: Done<{ Integral?: number } | null>): void =>
    callOptional('store.integral.get', { StoreId: user.fkId || 0, Token: userToken() }, done),

  getIntegralPage(pageIndex: number, pageSize: number, done: Done<ListPage<IntegralRow>>): void {
    const page = { ...whichPage({ pageIndex, pageSize }), SortDirect: 'DESC' };
    callPage('store.integral.list', { ...page, StoreId: user.fkId || '', Token: userToken() }, done);
  },

  /** Checks the store in for today; the answer tells its new streak and points. */
  checkIn: (done: Done<CheckedIn>): void =>
    callOptional<CheckInRecord>(
      'integral.checkInInfo.checkIn',
      { Token: userToken() },
      (ok, answer) => {
        if (!ok) return done(false, answer);
        const { checkinIntegralRule, checkinIntegralEnable, ...checkedIn } = toCheckIn(answer ?? {});
        done(true, { ...checkedIn, isCheckin: true });
      },
      WRITES,
    ),

  getCheckInInfo: (done: Done<CheckInInfo>): void =>
    callOptional<CheckInRecord>('integral.checkInInfo.get', { Token: userToken() }, (ok, answer) =>
      ok ? done(true, toCheckIn(answer ?? {})) : done(false, answer),
    ),
};
