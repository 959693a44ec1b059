import type { Data, Done } from '../answer';
import { onLogin, user } from '../context/account';
import { ekeys } from '../context/ekeys';
import { flags } from '../context/flags';
import { pushCommander } from '../events';
import { forThisLogin } from '../flow/thisLogin';
import { callNumber, callOptional } from '../http/http';
import { Md5Utils } from '../http/md5';
import { setIconBadgeNumber } from '../site/cartCount';
import { StorageUtils } from '../storage/storage';

const POLL = 300000;
let timer: ReturnType<typeof setInterval> | undefined;

/** How many messages the account has not read. */
export function hasNewMessage(done: Done<number>): void {
  const ManagerId = user.manager.ManagerId || 0;
  const fields = { FKId: user.fkId, FKFlag: user.fkFlag, ManagerId, RelateType: 'b2corder' };
  callNumber('info.info.hasnewmsg', fields, done);
}

/** One poll: the icon's badge and "app_has_newmessage". A refusal changes nothing. */
export function getHasNewMessage(): void {
  if (!flags.isLogin) return;
  hasNewMessage(
    forThisLogin((ok, count) => {
      if (!ok) return;
      setIconBadgeNumber(count);
      pushCommander('app_has_newmessage', { hasMessage: count > 0 });
    }),
  );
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
const isStaff = () => flags.isLogin && user.fkFlag === 2;

/** What is new for a staff member in the work feed, the reports and the visits. */
export function getMentionNewMessage(done?: (counts: Data) => void): void {
  if (!isStaff()) return;
  const fields = { UserId: user.managerId, FKId: user.fkId, Token: user.token };
  const loaded: Done<{ data?: Data } | null> = (ok, content) => {
    if (!ok) return;
    const counts = content?.data ?? {};
    const last = StorageUtils.getItem(ekeys.mention_newmessage_key) as Data | null;
    const changed = Md5Utils.getMd5(counts) !== Md5Utils.getMd5(last);
    pushCommander('mention_has_newmessage', { mentionNew: changed && COUNTS.some((name) => Number(counts[name]) > 0) });
    StorageUtils.setItem(ekeys.mention_newmessage_key, counts, 0);
    done?.(counts);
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

/** What is new in the office. Kinds 1, 2 and 3 mark reports, approvals and copies as seen; 0 only starts the record. */
export function getApprovalNewMessage(kind?: 0 | 1 | 2 | 3, done?: (mark: OfficeMark) => void): void {
  if (!isStaff()) return;
  const loaded: Done<Partial<OfficeMark> | null> = (ok, content) => {
    if (!ok) return;
    const now = toMark(content);
    const kept = StorageUtils.getItem(ekeys.office_newmessage_key) as Partial<OfficeMark> | null;
    const seen = toMark(kept);
    if (kind === 1) seen.RecordId = now.RecordId;
    if (kind === 2) seen.approvID = now.approvID;
    if (kind === 3) seen.ccId = now.ccId;
    const isNew = (name: keyof OfficeMark) => now[name] > 0 && now[name] !== seen[name];
    const differs = (Object.keys(now) as (keyof OfficeMark)[]).some((name) => now[name] !== seen[name]);
    pushCommander('office_has_newmessage', {
      dailyNew: isNew('RecordId'),
      approvalNew: isNew('approvID') || isNew('ccId'),
      officeNew: differs && (now.RecordId > 0 || now.approvID > 0 || now.ccId > 0),
    });
    if (kind || (kind === 0 && !kept)) StorageUtils.setItem(ekeys.office_newmessage_key, kind ? seen : toMark(null), 0);
    done?.(now);
  };
  callOptional('oa.approval.GetMark', { UserId: user.managerId, Token: user.token }, forThisLogin(loaded));
}
