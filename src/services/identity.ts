import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';

/** The tenant's site, as nearly every operation asks for it. */
export const siteFields = () => ({ ProprietorId: dns.proprietorId, Proprietor: dns.proprietor });

/** The logged-in party. */
export const partyFields = () => ({ FKId: user.fkId, FKFlag: user.fkFlag });

/** The party's token; operations of a staff member take `managerToken`. */
export const userToken = (): string => user.token;
export const managerToken = (): string => user.manager.Token || '';

/** Both together, as the supplier's operations ask for them. */
export const callerFields = () => ({ ...partyFields(), Token: userToken() });

/** The name under which whoever is logged in signs for what they do. */
export const operatorName = (): string => user.manager.ManagerName || user.role.Name || '';

/** Whether a record that names its writer can be one's own; servers keep this or that name of his. */
export const mayBeOwn = (writer = ''): boolean =>
  !writer || [operatorName(), user.userName, user.name].some((own) => own && writer.includes(own));

/** A sales clerk, who visits customers; other staff send them there. */
export const isClerk = (): boolean => Number(user.manager.DutyType) === 1;

/** Whose customers a list tells of: a clerk's own, for others everybody's (0). */
export const ownClerkId = (): number => (user.fkFlag === 7 ? user.fkId : isClerk() ? user.managerId : 0);

/** Who acts, as documents record it. */
export const operator = () => ({
  OperatorId: user.fkId,
  OperatorName: `${operatorName()}${isClerk() ? '【业务员】' : '【管理员】'}`,
});
