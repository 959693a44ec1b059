import { deletePushAlias, setPushAlias } from '@/platform/notices';
import type { Data, Done, Reply } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { user } from '../context/account';
import { flags } from '../context/flags';
import { dns } from '../context/site';
import { type AuthorityConfig, type CoreConfig, coreDefaults, wholesale } from '../context/wholesale';
import { thisLogin } from '../flow/thisLogin';
import { callList, callReply, callText } from '../http/http';
import { StorageUtils } from '../storage/storage';
import { toFloat } from '../utils/numbers';

const HOUR = 3600000;
/** The parts of a page that opens all want the site's settings anew: one answer does for them. */
const NEW = 5000;

interface Party {
  fkFlag: number;
  fkId: number;
}

interface Members {
  coreConfig: CoreConfig;
  mallConfig: Data;
  orderConfig: Data;
  siteConfig: Data;
  storeConfig: Data;
  supplierConfig: Data;
  functionConfig: Record<string, number>;
  authorityConfig: AuthorityConfig;
}

interface Group<T> {
  api: string;
  version: string;
  fields(party: Party, token: string): Data;
  /** Under which name the reply is kept for an hour. */
  cache(party: Party): string;
  read(content: Data): T;
}

/** "True" switches a setting on; anything but "False" leaves one on; whole numbers and texts have their defaults. */
function readCore(content: Data): CoreConfig {
  const config = { ...coreDefaults } as Record<keyof CoreConfig, unknown>;
  const on = (...names: (keyof CoreConfig)[]) => {
    for (const name of names) config[name] = content[name] === 'True';
  };
  const onUnlessFalse = (...names: (keyof CoreConfig)[]) => {
    for (const name of names) config[name] = content[name] !== 'False';
  };
  const whole = (...names: (keyof CoreConfig)[]) => {
    for (const name of names) {
      const fallback = coreDefaults[name];
      const missing = content[name] === undefined || content[name] === null;
      config[name] = missing ? fallback : toFloat(content[name], 0, (fallback as number) ?? 0);
    }
  };
  const text = (name: keyof CoreConfig, from: string = name) => {
    config[name] = String(content[from] || coreDefaults[name]);
  };
  const asSent = (...names: (keyof CoreConfig)[]) => {
    for (const name of names) config[name] = content[name] ?? coreDefaults[name];
  };

  on('EnableZeroStockBuy', 'IsStoreAffirmOrder', 'OpenComment', 'ShowRetailPrice', 'ShowProductSells');
  on('CODOrderAudit', 'OfflinePayOrderAudit', 'AddressAssignDepot', 'TravellingBill', 'IsOpenDeliveryTime');
  on('IsNecessityAddress', 'IsEnableSelfPickup', 'CloseBuyerCancel', 'IsEnableLogisticsExp');
  onUnlessFalse('IsRecharge', 'IsScanty');
  whole('PriceDigits', 'QuantityDigits', 'PTInvoiceRate', 'ZZInvoiceRate', 'FreightMode', 'GoodsDisplayMode');
  whole('NoLoginShowPrice', 'MIntroDefaultTab');
  for (const name of ['CartName', 'SiteName', 'ProprietorWaterMark', 'Currency'] as const) text(name);
  for (const name of ['FieldDisplayName', 'MClassDisplayField', 'MIntroDisplayField'] as const) text(name);
  text('SiteLogo', 'LogoForMobile');
  asSent('InvalidMinutes', 'DeliveryDeadLine', 'IsStoreManagerAccount');
  config.MinBalance = toFloat(content.MinBalance, 2, 0);
  config.IsPickingFromCart = content.PickingFromCart === 'True';
  config.IsGoodsTrading = String(content.IsGoodsTrading) === '1' || content.IsGoodsTrading === true;
  return config as CoreConfig;
}

const roleGroup = (GroupName: string, ModuleKey: string): Group<Data> => ({
  api: 'core.role.config.get',
  version: '2.0',
  fields: ({ fkFlag, fkId }) => ({ FKFlag: fkFlag, FKId: fkId, GroupName, ModuleKey }),
  cache: ({ fkFlag, fkId }) => `${fkFlag}_${fkId}_${GroupName}_${ModuleKey}`,
  read: (content) => content,
});

const staff = () => `${user.managerId}_${user.userName}`;

const groups: { [G in keyof Members]: Group<Members[G]> } = {
  coreConfig: {
    api: 'core.proprietor.wholesale.get',
    version: '2.0',
    fields: ({ fkFlag, fkId }) => ({
      ProprietorId: dns.proprietorId,
      FKFlag: fkFlag,
      FKId: fkId,
      GroupName: 'Wholesale',
    }),
    cache: ({ fkFlag, fkId }) => `${dns.proprietorId}_${fkFlag}_${fkId}_Wholesale`,
    read: readCore,
  },
  mallConfig: roleGroup('Wholesale', 'Mall'),
  orderConfig: {
    ...roleGroup('Wholesale', 'Order'),
    api: 'core.proprietor.config.get',
    fields: ({ fkId }) => ({ ProprietorId: fkId, GroupName: 'Wholesale', ModuleKey: 'Order' }),
  },
  siteConfig: roleGroup('Wholesale', 'Website'),
  storeConfig: roleGroup('Roles', 'StoreSetting'),
  supplierConfig: roleGroup('Roles', 'SupplierSetting'),
  functionConfig: {
    api: 'core.function.authority',
    version: '3.0',
    fields: ({ fkFlag, fkId }, Token) => ({ FKFlag: fkFlag, FKId: fkId, Token }),
    cache: ({ fkFlag, fkId }) => `${fkFlag}_${fkId}_${staff()}_function_authority`,
    read: (content) => content as Record<string, number>,
  },
  authorityConfig: {
    api: 'supplier.manager.authority',
    version: '3.0',
    fields: (_party, Token) => ({ Token }),
    cache: ({ fkFlag, fkId }) => `${fkFlag}_${fkId}_${staff()}_manager_authority`,
    read: (content) => content as AuthorityConfig,
  },
};

type Loaded<T> = (settings: T, success: boolean) => void;

/** Whose settings each group holds. Those of another party are loaded from the server. */
const held: Partial<Record<keyof Members, string>> = {};
/** Whose settings were asked for last: a late reply for another party or site is not taken over. */
const wanted: Partial<Record<keyof Members, string>> = {};
const waiting = new Map<string, Loaded<never>[]>();
/** Which site's came last, and when. */
let last = { key: '', time: 0 };

interface Asking {
  /** Asks the server, also where the settings of the last hour are here. */
  anew?: boolean;
  /** By itself the site. */
  party?: Party;
  token?: string;
}

function load<G extends keyof Members>(
  name: G,
  done?: Loaded<Members[G]>,
  { anew = false, party: asked, token = user.token }: Asking = {},
): void {
  const group = groups[name];
  const party = asked?.fkId ? asked : { fkFlag: dns.proprietor, fkId: dns.proprietorId };
  const cacheKey = `setting_cookie_${group.cache(party)}`;
  const members = wholesale as unknown as Members;
  wanted[name] = cacheKey;
  const install = ({ Content: content }: Partial<Reply>) => {
    const settings = group.read(content && typeof content === 'object' ? (content as Data) : {});
    if (wanted[name] !== cacheKey) return settings;
    members[name] = settings;
    held[name] = cacheKey;
    if (isCore) flags.currency = wholesale.coreConfig.Currency;
    return settings;
  };
  const isCore = name === 'coreConfig';
  if (!anew || (isCore && last.key === cacheKey && Date.now() - last.time < NEW)) {
    const here = held[name] === cacheKey && Object.keys(members[name]).length > 0;
    const kept = here ? null : (StorageUtils.getItem(cacheKey, 'json') as Partial<Reply> | null);
    if (kept?.Content) install(kept);
    if (here || kept?.Content) return done?.(members[name], true);
  }
  const question = `${anew || isCore}_${cacheKey}`;
  const others = waiting.get(question);
  if (others) {
    if (done) others.push(done);
    return;
  }
  const all: Loaded<Members[G]>[] = done ? [done] : [];
  waiting.set(question, all);
  const isSameLogin = thisLogin();
  callReply(
    group.api,
    group.fields(party, token),
    (reply) => {
      waiting.delete(question);
      // Another account has come meanwhile: its rights and settings are not these.
      const mine = isSameLogin() || (name !== 'functionConfig' && name !== 'authorityConfig');
      const ok = reply.Success && mine && !Array.isArray(reply.Content);
      if (ok) StorageUtils.setItem(cacheKey, reply, HOUR, 'json');
      if (ok && isCore) last = { key: cacheKey, time: Date.now() };
      // A refusal leaves the last good settings in place, but not another site's: until there are some the defaults stand.
      if (!ok && held[name] && held[name] !== cacheKey && wanted[name] === cacheKey) {
        install({});
        delete held[name];
      }
      const settings = ok ? install(reply) : members[name];
      for (const answer of all) answer(settings, ok);
    },
    { version: group.version },
  );
}

const loader =
  <G extends keyof Members>(name: G) =>
  (done?: Loaded<Members[G]>, asking?: Asking): void =>
    load(name, done, asking);

export const Setting = {
  /** The tenant's settings by group, each asked of the server once an hour. */
  Wholesale: {
    loadConfig: loader('coreConfig'),
    mallConfig: loader('mallConfig'),
    orderConfig: loader('orderConfig'),
    siteConfig: loader('siteConfig'),
    storeConfig: loader('storeConfig'),
    supplierConfig: loader('supplierConfig'),
    functionConfig: loader('functionConfig'),
    authorityConfig: loader('authorityConfig'),
  },

  getStoreConfig: (fkFlag: number, fkId: number, done?: Loaded<Data>): void =>
    load('storeConfig', done, { anew: true, party: { fkFlag, fkId } }),
  getSupplierConfig: (fkFlag: number, fkId: number, done?: Loaded<Data>): void =>
    load('supplierConfig', done, { anew: true, party: { fkFlag, fkId } }),

  /** Which site lives under a domain: the lookup's first record; after a refusal none, and `why`. */
  getProprietorDomain(
    terminal: string,
    domain: string,
    done: (record: Data, success: boolean, why?: string) => void,
  ): void {
    const fields = { terminal: terminal || 'pc', domain: domain || ApiConfig.domain };
    const found: Done<Data[]> = (ok, answer) => (ok ? done(answer[0] ?? {}, true) : done({}, false, answer));
    callList('core.domain.getproprietordomain', fields, found, { version: '2.0' });
  },

  getInvitationCode(proprietorId: number, done: (code: string, success: boolean) => void): void {
    callText('core.domain.getvirtualdir', { proprietorId }, (ok, code) => done(ok ? code : '', ok));
  },

  setJPushAlias: (sequence: number, alias: string): void => setPushAlias(sequence, alias),
  deleteJPushAlias: (sequence: number): void => deletePushAlias(sequence),
};
