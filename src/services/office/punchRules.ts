import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callRecord } from '@/core/http/http';
import { toXml } from '@/core/utils/xml';
import { userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';
import type { PunchPlace } from './punching';

/** The hours of some weekdays; `Day` joins these by ",", 0 for Sunday. */
export interface RuleHours {
  Id?: number;
  Day?: string;
  WorkTime?: string;
  OffWorkTime?: string;
}

export interface RuleRow {
  Id: number;
  groupname?: string;
  Reporter?: { UserName?: string }[];
  DateDiffer?: RuleHours[];
  Location?: { LocationTitle?: string }[];
}

export interface RulePerson {
  userid: number;
  Name?: string;
  UserName?: string;
}

export interface RuleDetail {
  wxcheckinoption?: { groupname?: string };
  /** To whom the rule applies, and who hears of their punches. */
  punchstaff?: RulePerson[];
  report?: RulePerson[];
  clocktime?: RuleHours[];
  punchposition?: (PunchPlace & { MapId?: string; LocationTitle?: string; Address?: string })[];
}

interface Person {
  Id: number | string;
  Name?: string;
  UserName?: string;
}

export interface RuleInput {
  /** 0: a new rule. */
  ruleId: number;
  ruleName: string;
  ruleStaff: readonly Person[];
  ruleTime: readonly {
    id?: number;
    workDays: readonly { value: number | string }[];
    beginTime: string;
    endTime: string;
  }[];
  /** `location`: longitude and latitude joined by ",". */
  rulePosition: readonly { id: string; name: string; address: string; location: string; scopeValue?: number }[];
  ruleUser: readonly Person[];
}

/** The id by which the server knows hours that are new. */
const NEW_HOURS = 0.84;

function documentOf(rule: RuleInput): string {
  return toXml({
    ...(rule.ruleId > 0 ? { Id: rule.ruleId } : { AddUserid: user.managerId }),
    ProprietorId: dns.proprietorId,
    VisitorFlag: user.fkFlag,
    groupname: rule.ruleName,
    UserList: rule.ruleStaff.map(({ Id, Name }) => ({ UserId: Id, ...(Name && { UserName: Name }) })),
    DateDiffer: rule.ruleTime.map(({ id, workDays, beginTime, endTime }) => ({
      Day: workDays.map((one) => one.value).join(','),
      WorkTime: beginTime,
      OffWorkTime: endTime,
      Id: id || NEW_HOURS,
    })),
    Location: rule.rulePosition.map(({ id, name, address, location, scopeValue }) => {
      const [Lng, Lat] = location.split(',');
      return { Address: address, MapId: id, Lng, Lat, LocationTitle: name, Distance: scopeValue };
    }),
    Reporter: rule.ruleUser.map(({ Id, Name, UserName }) => ({ UserId: Id, UserName: Name || UserName })),
  });
}

/** When and where staff punch. */
export const punchRules = {
  /** The server doesn't count them: a page that is not full is the last. */
  getClockInRuleList: (query: Paging, done: Done<ListPage<RuleRow>>): void =>
    callList<RuleRow>(
      'oa.approval.rule.list',
      { ...whichPage(query), Token: userToken() },
      reading((rows) => ({ rows }), done),
    ),

  getClockInRuleDetail: (ruleId: number, done: Done<RuleDetail>): void =>
    callRecord('oa.approval.rule.details', { wxoptionId: ruleId, Token: userToken() }, done),

  addClockInRule: (rule: RuleInput, done: Done<unknown>): void =>
    call(
      rule.ruleId > 0 ? 'oa.approval.rule.edit' : 'oa.approval.rule.add',
      { Content: documentOf(rule), Token: userToken() },
      done,
    ),

  deleteClockInRule: (ruleId: number, done: Done<unknown>): void =>
    call('oa.approval.rule.del', { GroupId: ruleId, Token: userToken() }, done),
};
