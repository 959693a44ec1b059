import { type Done, isLost, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callOptional, callPage } from '@/core/http/http';
import { joinPictures } from '@/core/http/upload';
import { getCurrentDate, getCurrentTime, getNextDate } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { isPlanned, isUnderWay, planned } from '@/models/office/punches';
import { partyFields, userToken } from '@/services/identity';
import { figuresOf, firstRow, type Paging, whichPage } from '@/services/paged';

/** 0 on duty, 1 off duty, 2 out of the office. */
export type PunchType = 0 | 1 | 2;

/** A punch of a day, made or still to be made. */
export interface PunchSlot {
  /** 0 as long as it is not made. */
  Id: number;
  OpenCheckinDataType: PunchType;
  /** The planned time. */
  SchCheckinTime?: string;
  CheckinTime?: string;
  /** 1: as it should be; otherwise `ExceptionMsg` says what is wrong. */
  ExceptionType?: number;
  ExceptionMsg?: string;
  PhotoURL?: string;
}

export interface PunchInput {
  clockType: PunchType;
  longitude: number;
  latitude: number;
  address?: string;
  fullAddress?: string;
  remark?: string;
  images?: readonly SelectImage[];
}

export interface PunchPlace {
  Lng?: number | string;
  Lat?: number | string;
  /** In metres. */
  Distance?: number | string;
}

/** The rule by which the user punches, with the first of its places. `Id` 0: there is none. */
export interface PunchRule extends PunchPlace {
  Id?: number;
  GroupId?: number;
  GroupName?: string;
  /** Weekdays joined by ",", 0 for Sunday. */
  Week?: string;
  WorkTime?: string;
  OffWorkTime?: string;
  LocationTitle?: string;
  Address?: string;
}

export interface PunchDetail extends PunchSlot {
  Lng?: number | string;
  Lat?: number | string;
  LocationTitle?: string;
  LocationDetail?: string;
  Notes?: string;
}

/** What was wrong on a day; the numbers may come as texts. */
export interface PunchDay {
  Year: number | string;
  Month: number | string;
  Day: number | string;
  Absences?: number;
  Arrival?: number;
  Departures?: number;
  Miss?: number;
}

export interface OutPunch {
  Id: number;
  CheckinTime?: string;
  LocationTitle?: string;
  LocationDetail?: string;
  PhotoURL?: string;
}

export type PunchStatus = 'Late' | 'LeaveEarly' | 'CardMissing' | 'Miner' | 'Normal' | 'Out';

export type PunchCounts = Partial<
  Record<'CardMissing' | 'Late' | 'LeaveEarly' | 'Miner' | 'Normal' | 'NotNormal', number>
>;

/** A kind of leave and how many took it, or for how many days. */
export interface LeaveCount {
  key: string;
  value: number;
}

export interface PunchFigures {
  Commuting?: PunchCounts;
  Leave?: LeaveCount[];
}

export interface PunchRow {
  Face?: string;
  Name?: string;
  CheckinDate?: string;
  Status?: string;
  STATUS?: string;
}

const staff = () => ({ ...partyFields(), UserId: user.managerId, Token: userToken() });
const house = (day: string) => ({ Date: day, ...partyFields(), Token: userToken() });

/** Punches of a day, with their hours. */
const plannedOn = (day: string, done: Done<PunchSlot[]>): void =>
  punching.getCheckInTodayRecord(day, (...answer) => {
    if (!answer[0] || isPlanned(answer[1])) return done(...answer);
    punching.getClockInRule(reading((rule) => planned(answer[1], rule), done));
  });

/** Punching, and what comes of it. Days are written "yyyy-MM-dd", months "yyyy-MM". */
export const punching = {
  /** Punches; a punch whose photo can't be stored is not sent. */
  submitClockIn(punch: PunchInput, done: Done<unknown>): void {
    joinPictures(punch.images, '|', (ok, photo) => {
      if (!ok) return done(false, photo);
      const fields = {
        PhotoURL: photo,
        Lng: punch.longitude || 0,
        Lat: punch.latitude || 0,
        IsOut: punch.clockType,
        LocationTitle: punch.address || '',
        LocationDetail: punch.fullAddress || '',
        Notes: punch.remark || '',
        ...staff(),
      };
      call('oa.check.submit', fields, (...answer) => {
        if (answer[0] || !answer[1] || isLost(answer[1])) done(...answer);
        else done(false, '打卡失败，请稍后再试');
      });
    });
  },

  getCheckInTodayRecord: (day: string, done: Done<PunchSlot[]>): void =>
    callList('oa.check.detail.get', { Date: day, ...staff() }, done),

  /** The punches of the shift under way: in the morning it may be yesterday's. */
  getOpenPunches(done: Done<PunchSlot[]>): void {
    const [today, time] = [getCurrentDate(), getCurrentTime()];
    plannedOn(today, (ok, slots) => {
      if (!ok) return done(false, slots);
      const begin = slots[0]?.SchCheckinTime;
      if (begin && begin <= time) return done(true, slots);
      plannedOn(getNextDate(today, -1), (isRead, before) => {
        if (isRead) return done(true, isUnderWay(before, slots, time) ? before : slots);
        // With today's hours yesterday's shift would have ended.
        if (slots.length && !isUnderWay(slots, slots, time)) done(true, slots);
        else done(false, before);
      });
    });
  },

  getClockInRule: (done: Done<PunchRule | null>): void =>
    callOptional('oa.check.group.get', { UserId: user.managerId, Token: userToken() }, done),

  getClockInDetail: (id: number, done: Done<PunchDetail | undefined>): void =>
    callList('oa.check.commutingdetail.get', { Id: id, FKId: user.fkId, Token: userToken() }, firstRow(done)),

  /** The days of the month in which the given day lies. */
  getClockInResult(day: string, done: Done<PunchDay[]>): void {
    const [Year, Month = 0] = day.split('-');
    callList('oa.check.getusercheckinresult', { Year, Month, ...staff() }, done);
  },

  getClockInOutList: (day: string, done: Done<OutPunch[]>): void =>
    callList('oa.check.out.list', { Date: day, ...staff() }, done),

  /** Punches of one kind in a month or on a day, the user's own or everybody's. */
  getClockInList(
    query: Paging & { exceptionType?: PunchStatus | ''; isPersonal: boolean; queryMonth: string },
    done: Done<ListPage<PunchRow>>,
  ): void {
    const [Year, Month, Day] = query.queryMonth.split('-');
    const fields = {
      Exceptiontype: query.exceptionType || '',
      IsPersonal: query.isPersonal ? 1 : 0,
      ...whichPage(query),
      ...staff(),
      Year,
      ...(Month && { Month }),
      ...(Day && { Day }),
    };
    callPage('oa.check.abnormalstatistics', fields, done);
  },

  getClockInTeamPunchStatistics: (day: string, done: Done<PunchCounts>): void =>
    callOptional('oa.check.punchstatistics', house(day), figuresOf(done)),

  getClockInTeamOutStatistics: (day: string, done: Done<{ data?: { Face?: string; UserName?: string }[] }>): void =>
    callOptional('oa.check.outstatistics', house(day), figuresOf(done)),

  getClockInTeamCheckStatistics: (day: string, done: Done<Pick<PunchFigures, 'Leave'>>): void =>
    callOptional('oa.check.teamtodaytatistics', house(day), figuresOf(done)),

  getClockInTeamStatistics: (month: string, done: Done<PunchFigures>): void =>
    callOptional('oa.check.teammstatistics', { Date: month, ...staff() }, figuresOf(done)),

  getClockInPersonalStatistics: (month: string, done: Done<PunchFigures>): void =>
    callOptional('oa.check.personalmstatistics', { Date: month, ...staff() }, figuresOf(done)),
};
