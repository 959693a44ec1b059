import { StorageUtils } from '../storage/storage';
import { ekeys } from './ekeys';

export interface Site {
  proprietor: number;
  proprietorId: number;
  fkWay: number;
  fkFlag: number;
  fkId: number;
  zoneId: number;
  h5Domain: string;
  invitationCode: string;
}

const unresolved: Site = {
  proprietor: 2,
  proprietorId: 0,
  fkWay: 2,
  fkFlag: 2,
  fkId: 0,
  zoneId: 0,
  h5Domain: '',
  invitationCode: '',
};

let withoutCode: () => void = () => {};
/** The loader of invitation codes stands above this module and names itself here. */
export const onSiteWithoutCode = (load: () => void): void => {
  withoutCode = load;
};

/** The tenant's site that this app talks to. */
export const dns = {
  ...unresolved,
  /** The site must be resolved again. */
  reload: true,
  /** A resolved site is in place; only a forced set replaces it. */
  parsed: false,

  set(record: Partial<Site>, clear = false, force = false): void {
    if (!clear && dns.proprietorId > 0) dns.parsed = true;
    if (!force && !clear && dns.parsed) return;
    const from: Partial<Site> = clear ? {} : record;
    dns.proprietor = from.proprietor || 0;
    dns.proprietorId = from.proprietorId || 0;
    dns.fkWay = dns.proprietor === 2 ? 2 : from.fkWay || 0;
    dns.fkFlag = from.fkFlag || 0;
    dns.fkId = from.fkId || 0;
    dns.zoneId = from.zoneId || 0;
    dns.h5Domain = from.h5Domain || '';
    dns.invitationCode = from.invitationCode || '';
    dns.reload = clear;
    if (clear) {
      dns.parsed = false;
      StorageUtils.remove(ekeys.global_dns_key);
      return;
    }
    StorageUtils.setItem(ekeys.global_dns_key, dns.get(), 0);
    if (!dns.invitationCode) withoutCode();
  },

  get(): Site {
    const { proprietor, proprietorId, fkWay, fkFlag, fkId, zoneId, h5Domain, invitationCode } = dns;
    return { proprietor, proprietorId, fkWay, fkFlag, fkId, zoneId, h5Domain, invitationCode };
  },

  getKey: (): string => `${dns.proprietor}_${dns.proprietorId}_${dns.fkFlag}_${dns.fkId}`,
  clear: (): void => dns.set({}, true),
};
