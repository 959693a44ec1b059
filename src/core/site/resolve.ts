import type { Data } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { ekeys } from '../context/ekeys';
import { dns, onSiteWithoutCode, type Site } from '../context/site';
import { StorageUtils } from '../storage/storage';
import { Setting } from './settings';

const number = (value: unknown, fallback = 0) => Number(value) || fallback;

/** The site that a domain lookup names. */
function toSite(record: Data): Partial<Site> {
  return {
    proprietor: number(record.Proprietor),
    proprietorId: number(record.ProprietorId),
    fkWay: number(record.FKWay, 2),
    fkFlag: number(record.FKFlag),
    fkId: number(record.FKId),
    zoneId: number(record.FKFlag) === 3 ? number(record.FKId) : 0,
    invitationCode: String(record.VirtualDir ?? ''),
  };
}

/** Hears whether a site is in place, or what the server says instead. */
export type SiteFound = (found: boolean, why?: string) => void;

/** Resolves the tenant's site: the kept one, else by domain. */
export function getProprietor(done?: SiteFound): void {
  const kept = StorageUtils.getItem(ekeys.global_dns_key) as Partial<Site> | null;
  if (kept && typeof kept === 'object') dns.set(kept);
  if (dns.fkId > 0 && !dns.reload) {
    done?.(true);
    return;
  }
  Setting.getProprietorDomain('pc', ApiConfig.domain, (record, ok, why) => {
    const found = ok && Object.keys(record).length > 0;
    if (found) {
      dns.reload = false;
      dns.set(toSite(record));
    }
    done?.(found, why);
  });
}

export function loadInvitationCode(): void {
  if (!dns.proprietorId) return;
  const asked = dns.proprietorId;
  Setting.getInvitationCode(asked, (code, ok) => {
    if (ok && dns.proprietorId === asked) dns.invitationCode = code;
  });
}

onSiteWithoutCode(loadInvitationCode);
