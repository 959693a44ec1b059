import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { callList, callRecord } from '@/core/http/http';
import { userToken } from '@/services/identity';

/** How many applications the user started, got a copy of, and has to decide on. */
export interface ApprovalCounts {
  launch?: number;
  cc?: number;
  reviewer?: number;
}

/** A form that the supplier uses or not. */
export interface ApprovalTemplate {
  TemplateName: string;
  /** 1: in use. */
  Status: number | string;
}

export interface HolidayBalance {
  vacationname: string;
  days: number;
  /** 3 counts times, anything else days. */
  quotaType?: number;
}

export const approvals = {
  getApprovalShowNumber: (done: Done<ApprovalCounts>): void =>
    callRecord('oa.approval.shownumber', { UserId: user.managerId, Token: userToken() }, done),

  getApprovalMenus: (done: Done<ApprovalTemplate[]>): void =>
    callList('oa.approval.menus', { FkId: user.fkId, Token: userToken() }, done),

  getHolidayBalance: (done: Done<HolidayBalance[]>): void =>
    callList('oa.approval.holidaybalance', { UserId: user.managerId, FKId: user.fkId, Token: userToken() }, done),

  getVacationType: (done: Done<{ vacationname: string }[]>): void =>
    callList('oa.approval.vacationtype', { FKId: user.fkId, Token: userToken() }, done),
};
