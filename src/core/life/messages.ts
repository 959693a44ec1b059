import type { Data, Done } from '../answer';
import { onLogin, user } from '../context/account';
import { ekeys } from '../context/ekeys';
import { flags } from '../context/flags';
import { pushCommander } from '../events';
import { forThisLogin } from '../flow/thisLogin';
import { callNumber, callOptional } from '../http/http';
import { setIconBadgeNumber } from '../site/cartCount';
import { StorageUtils } from '../storage/storage';

const POLL = 300000;
let timer: ReturnType<typeof setInterval> | undefined;
let isDue = false;

/** How many messages the account has not read. */
export function hasNewMessage(done: Done<number>): void {
  const ManagerId = user.manager.ManagerId || 0;
  const fields = { FKId: user.fkId, FKFlag: user.fkFlag, ManagerId, RelateType: 'b2corder' };
  callNumber('info.info.hasnewmsg', fields, done);
}

function poll(): void {
  isDue = false;
  if (!flags.isLogin) return;
  hasNewMessage(
    forThisLogin((ok, count) => {
      if (!ok) return;
      setIconBadgeNumber(count);
      pushCommander('app_has_newmessage', { hasMessage: count > 0 });
    }),
  );
}

/**
 * One poll: the icon's badge and "app_has_newmessage". A refusal changes nothing. The login and the parts of a page that
 * opens ask one after the other, so all of them wait for one question.
 */
export function getHasNewMessage(): void {
  if (!isDue) setTimeout(poll, 500);
  isDue = true;
}

export function loadNewMessageTimer(): void {
  getHasNewMessage();
  if (!timer && flags.isLogin) timer = setInterval(getHasNewMessage, POLL);
}

export function stopNewMessageTimer(): void {
  clearInterval(timer);
  timer = undefined;
}

onLogin(loadNewMessageTimer);

const COUNTS = ['checkin', 'checkinEarly', 'checkinLate', 'daily', 'mention', 'moment', 'visit'];
const isStaff = () => flags.isLogin && user.isSupplier();

/** What an account has seen stays seen when the app starts again, or others log in meanwhile. */
const seenKey = (key: string) => [key, user.proprietorId, user.fkId, user.managerId].join('_');

/** What is new for a staff member in the work circle; `isSeen`: it is being shown. */
export function getMentionNewMessage(isSeen = false): void {
  if (!isStaff()) return;
  const fields = { UserId: user.managerId, FKId: user.fkId, Token: user.token };
  const loaded: Done<{ data?: Data } | null> = (ok, content) => {
    if (!ok) return;
    const counts = content?.data ?? {};
    const key = seenKey(ekeys.mention_newmessage_key);
    if (isSeen) StorageUtils.setItem(key, counts, 0);
    const seen = (StorageUtils.getItem(key) ?? {}) as Data;
    const isNew = (name: string) => Number(counts[name]) > 0 && Number(counts[name]) !== Number(seen[name]);
    pushCommander('mention_has_newmessage', { mentionNew: COUNTS.some(isNew) });
  };
  callOptional('oa.moment.getnewmessage', fields, forThisLogin(loaded));
}

/** The newest daily report, approval and copy item. */
export interface OfficeMark {
  RecordId: number;
  approvID: number;
  ccId: number;
}

const toMark = (record: Partial<OfficeMark> | null): OfficeMark => ({
  RecordId: Number(record?.RecordId) || 0,
  approvID: Number(record?.approvID) || 0,
  ccId: Number(record?.ccId) || 0,
});

/** What is new in the office. `show` tells which of the newest are being shown. */
export function getApprovalNewMessage(show: (newest: OfficeMark) => Partial<OfficeMark> = () => ({})): void {
  if (!isStaff()) return;
  const loaded: Done<Partial<OfficeMark> | null> = (ok, content) => {
    if (!ok) return;
    const now = toMark(content);
    const key = seenKey(ekeys.office_newmessage_key);
    const seen = { ...toMark(StorageUtils.getItem(key) as Partial<OfficeMark> | null), ...show(now) };
    StorageUtils.setItem(key, seen, 0);
    const isNew = (name: keyof OfficeMark) => now[name] > 0 && now[name] !== seen[name];
    const dailyNew = isNew('RecordId');
    const approvalNew = isNew('approvID') || isNew('ccId');
    pushCommander('office_has_newmessage', { dailyNew, approvalNew, officeNew: dailyNew || approvalNew });
  };
  callOptional('oa.approval.GetMark', { UserId: user.managerId, Token: user.token }, forThisLogin(loaded));
}
