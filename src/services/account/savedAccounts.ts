import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { safeUrl, serverUrl } from '@/core/config/build';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { dns, type Site } from '@/core/context/site';
import { loadConfig } from '@/core/site/appConfig';
import { Setting } from '@/core/site/settings';
import { SqliteDatabase } from '@/core/storage/database';
import { answering } from '@/core/storage/logTable';
import { openText, sealText } from '@/core/storage/sealed';
import { StorageUtils } from '@/core/storage/storage';
import { sqliteConfig } from '@/core/storage/tables';
import { now } from '@/core/utils/clock';
import { text } from '@/core/utils/read';
import { isKept } from '@/platform/database';
import { tabStore } from '@/platform/tab';
import type { LoginEntity } from './authorize';

const TABLE = 'users';

type Done = (ok: boolean) => void;

function parse<T extends object>(text: unknown): Partial<T> {
  try {
    const read: unknown = JSON.parse(String(text ?? ''));
    return read && typeof read === 'object' ? (read as T) : {};
  } catch {
    return {};
  }
}

function toAccount(row: Data) {
  const entity = parse<LoginEntity>(openText(row.user));
  const managerName = Number(row.fkFlag) === 2 ? entity.manager?.ManagerName : '';
  return {
    show: true,
    fkFlag: Number(row.fkFlag) || 1,
    fkId: Number(row.fkId) || 0,
    name: managerName || text(row.name),
    userName: text(row.userName),
    siteName: managerName ? text(row.name) : text(row.siteName),
    apiDomain: text(row.apiDomain),
    h5Domain: text(row.h5Domain),
    domain: text(row.domain),
    expire: row.expire,
    lasted: Number(row.lasted) || 0,
    dns: parse<Site>(row.dns),
    user: entity,
    /** The account in use. */
    checked: row.domain === ApiConfig.domain && Number(row.lasted) === 1,
  };
}

/** An account that the user chose to remember. */
export type SavedAccount = ReturnType<typeof toAccount>;

/** Whether the row is that account's; without a domain: on any server. */
const isOf = (row: Data, account: Data) =>
  ['fkFlag', 'fkId', 'userName', 'domain'].every((name) => !(name in account) || row[name] === account[name]);

/** None are kept yet, or what is kept is damaged: that gives no rows. */
const rowsUnder = (key: string) =>
  [StorageUtils.getItem(key)].flat().filter((row) => row && typeof row === 'object') as Data[];

/** Whom a browser's tab is for. A new one knows no account; one that nobody is to come back to has the number 0. */
const ownAccount = {
  read: () => parse<Data>(tabStore.read(waiting.key)),
  write: ({ fkFlag, fkId = 0, userName, domain }: Data = {}) =>
    tabStore.write(waiting.key, JSON.stringify({ fkFlag, fkId, userName, domain })),
};

/**
 * What a start knows without the table: who has logged in last, who has left, and accounts that are not in the table
 * yet. In a browser SQLite may get lost on a weak line, another tab may hold it and sleep, and some give it no file.
 * `lasted` is 0 except for the account that has logged in last, and 1 once the table has that one.
 */
const waiting = {
  key: 'fresh_account_key',
  rows: () => rowsUnder(waiting.key),
  fresh: () => waiting.rows().find(({ lasted }) => lasted !== 0),
  forget: (account: Data) =>
    StorageUtils.setItem(
      waiting.key,
      waiting.rows().filter((row) => !isOf(row, account)),
      0,
    ),
  /** The table has the account. */
  written(account: Data): void {
    const row = waiting.fresh();
    if (row && isOf(row, account)) waiting.renew({ ...row, lasted: 1 });
    else waiting.forget(account);
  },
  /** Puts the account that has just logged in first. Without one, whoever was first has left. */
  renew(fresh?: Data): void {
    ownAccount.write(fresh);
    const others = waiting.rows().filter((row) => !fresh || (row.lasted !== 1 && !isOf(row, fresh)));
    StorageUtils.setItem(waiting.key, [fresh ?? [], others.map((row) => ({ ...row, lasted: 0 }))].flat(), 0);
  },
};

/**
 * Accounts that are still to be deleted from the table: another tab holds it, and may be asleep. Without this note they
 * would be logged in again once that tab has closed.
 */
const leaving = {
  key: 'leaving_account_key',
  add: (account: Data) => StorageUtils.setItem(leaving.key, [...rowsUnder(leaving.key), account], 0),
  remove(account: Data): void {
    const rows = rowsUnder(leaving.key);
    const others = rows.filter((row) => !isOf(account, row));
    if (others.length < rows.length) StorageUtils.setItem(leaving.key, others, 0);
  },
  /** Before the table is read. */
  deleteAll(): void {
    for (const { fkFlag, fkId, userName } of rowsUnder(leaving.key))
      UserService.deleteUser(Number(fkFlag), Number(fkId), text(userName));
  },
};

for (const { key } of [waiting, leaving]) StorageUtils.follow(key);

/** Writes an account's row and marks it as the one used last. */
function write(row: Data, done?: Done): void {
  const { fkId, fkFlag, userName, domain } = row;
  const account = { fkId, fkFlag, userName, domain };
  waiting.renew(row);
  leaving.remove(account);
  SqliteDatabase.insertOrUpdate(TABLE, row, account, {
    failed: () => done?.(false),
    success: () => {
      // The user has logged out or changed the account meanwhile: don't log him in automatically at the next start.
      if (!isOf(waiting.fresh() ?? {}, account)) {
        waiting.forget(account);
        return done?.(true);
      }
      UserService.writeLasted(Number(fkFlag), Number(fkId), text(userName), (ok) => {
        if (ok) waiting.written(account);
        done?.(true);
      });
    },
  });
}

/** The API server as its host and as scheme and host. */
export function readDomain(domain: string, apiDomain = domain): { domain: string; apiDomain: string } {
  const at = apiDomain.indexOf('//');
  if (at >= 0) {
    const host = apiDomain.slice(at + 2).split('/')[0];
    return { domain: host, apiDomain: safeUrl(apiDomain.slice(0, at + 2) + host) };
  }
  const host = apiDomain.split('/')[0];
  return { domain: apiDomain.indexOf('/') > 0 ? host : domain, apiDomain: host && serverUrl(host) };
}

/** The accounts remembered on this phone; their tokens are sealed. */
export const UserService = {
  saveUser(entity: LoginEntity, done?: Done): void {
    if (!flags.isLogin) return done?.(false);
    const { name, userName, fkFlag, fkId, proprietor, proprietorId, token } = entity;
    const row: Data = {
      name,
      userName,
      siteName: entity.siteName,
      fkFlag,
      fkId,
      user: sealText(JSON.stringify(entity)),
      dns: JSON.stringify(dns.get()),
      proprietor,
      proprietorId,
      apiDomain: ApiConfig.apiDomain,
      h5Domain: dns.h5Domain,
      domain: ApiConfig.domain,
      token: sealText(token),
      expire: String(entity.expireTime || 0),
    };
    write(row, done);
    const where = { fkId, fkFlag, userName, domain: row.domain };
    // Asked of the server: by the time it answers the account may have been forgotten, and stays so.
    Setting.Wholesale.loadConfig(
      ({ SiteName: siteName }, ok) => {
        if (ok && siteName) SqliteDatabase.update(sqliteConfig.getUpdateSql(TABLE, { siteName }, where));
      },
      { anew: true },
    );
  },

  /** Somebody has logged in who isn't to be remembered, nor to find another tab's account in his own. */
  passOver({ fkFlag, fkId, userName }: LoginEntity): void {
    ownAccount.write();
    UserService.deleteUser(fkFlag, fkId, userName);
  },

  /** Marks the account as the one used last, in one statement: an app closed between two would forget the login. */
  writeLasted(fkFlag: number, fkId: number, userName: string, done?: Done): void {
    const sql = `UPDATE ${TABLE} SET lasted = (fkFlag = ? AND fkId = ? AND userName = ? AND domain = ?)`;
    SqliteDatabase.executeSql(sql, [fkFlag, fkId, userName, ApiConfig.domain], answering(done));
  },

  /** The next start enters no account by itself; all stay remembered. */
  leave(done: Done): void {
    waiting.renew();
    UserService.writeLasted(0, 0, '', done);
  },

  /**
   * Makes the last used account the current user; in a browser the one that its tab has used last, as shops of one owner
   * may stand open side by side. Its token must still be exchanged for a new one.
   */
  autoLogin(done: Done): void {
    const restore = (row?: Data) => {
      const expire = Number(row?.expire || -1);
      if (!row || (expire !== 0 && expire <= now())) return done(false);
      const { dns: site, user: entity } = toAccount(row);
      if (!Object.keys(site).length || !Object.keys(entity).length) return done(false);
      UserService.changeDomain(text(row.domain), text(row.apiDomain), () => {
        const { proprietor, proprietorId } = entity;
        dns.set({ ...site, proprietor, proprietorId });
        user.set(entity);
        Setting.setJPushAlias(1, [proprietor, proprietorId, entity.fkId, entity.fkFlag, entity.fkId].join('_'));
        flags.isRememberMe = true;
        done(true);
      });
    };
    leaving.deleteAll();
    const row = waiting.fresh();
    const own = ownAccount.read();
    if (row && (own.fkId === undefined || isOf(row, own))) return restore(row);
    // The table may not have heard that somebody has left.
    const isIn = (account: Data) => !waiting.rows().some((left) => isOf(left, account));
    SqliteDatabase.query(sqliteConfig.getSearchSql(TABLE, row ? own : { lasted: 1 }), (rows) =>
      restore(rows.success ? rows.message.find(isIn) : undefined),
    );
  },

  /**
   * Moves the app to another API server; calls back in any case. An app that is bound to one site stays with the server
   * of its release: an account may still name the one on which that was tried out, or one that has moved since.
   */
  changeDomain(domain: string, apiDomain: string | undefined, done: () => void): void {
    const next = readDomain(domain, apiDomain || domain);
    const isHere = next.domain === ApiConfig.domain && next.apiDomain === ApiConfig.apiDomain;
    if (flags.isAlone || isHere || !next.apiDomain) return done();
    Object.assign(ApiConfig, next);
    dns.clear();
    loadConfig((ok, config) => {
      // A copy kept from before names the server that is being left.
      if (ok && !config.isKept) ApiConfig.setConfig();
      done();
    });
  },

  getUsers(done: (accounts: SavedAccount[]) => void): void {
    leaving.deleteAll();
    SqliteDatabase.query(sqliteConfig.getSearchSql(TABLE, { fkId: '[#]>[#]0' }), (rows) => {
      const kept = rows.success ? rows.message : [];
      const others = waiting.rows().filter((row) => !kept.some((there) => isOf(there, row)));
      const accounts = [...kept, ...others.map((row) => ({ lasted: 1, ...row }))].map(toAccount);
      if (rows.success || accounts.length) return done(accounts);
      const { apiDomain, h5Domain, domain } = ApiConfig;
      done([
        {
          show: true,
          fkFlag: user.fkFlag || 1,
          fkId: user.fkId,
          name: user.manager.ManagerName || user.name,
          userName: user.userName,
          siteName: '',
          apiDomain,
          h5Domain,
          domain,
          expire: user.expireTime,
          lasted: 1,
          checked: true,
          dns: dns.get(),
          user: user.source as Partial<LoginEntity>,
        },
      ]);
    });
  },

  /** Forgets the account on every API host. */
  deleteUser(fkFlag: number, fkId: number, userName: string, done?: Done): void {
    const account = { fkFlag, fkId, userName };
    const end = (ok: boolean) => {
      if (ok) leaving.remove(account);
      done?.(ok);
    };
    waiting.forget(account);
    leaving.remove(account);
    leaving.add(account);
    SqliteDatabase.delete(sqliteConfig.getDeleteSql(TABLE, account), {
      success: () => end(true),
      // If the browser gives SQLite no file, there is nothing to delete: that is a success.
      failed: () => void isKept().then((may) => end(!may)),
    });
  },
};
