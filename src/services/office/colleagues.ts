import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { callPage } from '@/core/http/http';
import { userToken } from '@/services/identity';
import { type Paging, whichPage } from '@/services/paged';

/** One of the supplier's people. */
export interface Colleague {
  Id: number;
  Name: string;
  /** The login; it stands for an empty name. */
  UserName?: string;
  Face?: string;
}

type Search = Paging & { keywords?: string };
/** `ruleId`: a clock-in rule, for which the people are asked. */
type RuleSearch = Search & { ruleId?: number };
type Found = Done<ListPage<Colleague>>;

const asked = (query: Search) => ({ Keyword: query.keywords || '', ...whichPage(query), Token: userToken() });
const forRule = ({ ruleId = 0, ...query }: RuleSearch) => ({
  CreatorUserId: user.managerId,
  ...asked(query),
  ...(ruleId > 0 && { Groupid: ruleId }),
});

/** The lists from which colleagues are chosen. */
export const colleagues = {
  getManagerList: (query: Search, done: Found): void =>
    callPage('supplier.manager.list', { Type: 'Manager', ...asked(query) }, done),

  /** Who receives reports, approves, and hears of punches. */
  getApprovalManagerList: (query: RuleSearch, done: Found): void =>
    callPage('oa.approval.manager.userlist', forRule(query), done),

  /** To whom a clock-in rule can apply. */
  getApprovalUserList: (query: RuleSearch, done: Found): void =>
    callPage('oa.approval.rule.userlist', forRule(query), done),
};
