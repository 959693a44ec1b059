import { type Data, type Done, NO_REPLY_TEXT } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callOptional, callPage, HttpUtils, readReply, WRITES } from '@/core/http/http';
import { cdata, toXml } from '@/core/utils/xml';
import { managerToken, partyFields, siteFields, userToken } from '@/services/identity';
import { type Form, forms } from '@/services/orders/forms';
import { everyRow, whichPage } from '@/services/paged';
import { ending, orElse, worded } from '@/services/refusals';
import { AuthorizeService, type LoginEntity } from './authorize';

/** What a store's account still lacks, and the token with which the profile page completes it. */
export interface ProfileMessage {
  message: string;
  /** The store must complete its profile before it may log in. */
  incomplete: boolean;
  profileToken: string;
}

export interface WeChatAccount {
  Id: number;
  Name?: string;
  IsReceiveMsg?: number;
}

/** A bill between store and supplier: 0 an order, 1 prepaid money, 2 a refund. */
export interface DealingRow {
  Id: number;
  Type?: number;
  StoreId?: number;
  OddNumber?: string;
  /** What the store owes, has paid in advance, and gets back. */
  Amount0?: number;
  Amount1?: number;
  Amount2?: number;
}

export type DealingTotals = Pick<DealingRow, 'Amount0' | 'Amount1' | 'Amount2'>;

/** A bill that the supplier keeps outside the app. */
export interface ErpDealingRow {
  BillCode?: string;
  billType?: string;
  TotalMoney?: number;
  NoCompleteTotal?: number;
  BillDate?: string;
}

export type TimeScope = 'Week' | 'CurrentMonth' | 'LastMonth' | 'NearlyThreeMonth';

/** A page of bills with the totals over all of them. */
export interface DealingPage<T> extends ListPage<T> {
  totals: DealingTotals;
  /** The bills can be narrowed to a branch. */
  hasStype: boolean;
}

interface DealingContent<T> {
  count?: number;
  data?: T[];
  properties?: DealingTotals;
  hasStype?: number;
}

/** One field of the form with which a store completes its profile. */
export interface ProfileField {
  Id: number;
  Name: string;
  InputType?: string;
  Required?: number;
  Express?: string;
  Placeholder?: string;
  Value?: string;
  Items?: { text: string; value: string; checked?: number }[];
  MaxCount?: number;
  Type?: number;
  TimeValue?: string;
  Tips?: string;
}

/** Where the profile stands: 1 the form, 2 its review, 3 complete. */
export interface ProfileSetting {
  stepIndex?: number;
  /** The form's fields, or the review. */
  data?: (ProfileField | { Status?: number; Remark?: string })[];
  /** Logs the store in once its profile is complete. */
  token?: string;
}

export interface Salesman {
  UserName?: string;
  mobile?: string;
  WXQRcode?: string;
}

/** A login of a store's staff. */
export interface StoreManager {
  Id: number;
  UserName?: string;
  Name?: string;
  NickName?: string;
  /** 1 may log in. */
  Status?: number;
}

export interface StoreManagerInput {
  userName: string;
  name: string;
  nickName?: string;
  /** Without one, the password stays. */
  password?: string;
}

type StoreManagerChange = Partial<StoreManagerInput> & { status?: number };

const dealings =
  <T>(done: Done<DealingPage<T>>): Done<DealingContent<T> | null> =>
  (ok, page) => {
    if (!ok) return done(false, page);
    const totals = page?.properties ?? {};
    done(true, {
      rows: page?.data ?? [],
      total: Number(page?.count) || 0,
      totals,
      hasStype: Number(page?.hasStype) === 1,
    });
  };

/** Two queries go to the API's address as plain, unsigned ones. */
function ask<T>(method: string, fields: Data, done: Done<T>): void {
  HttpUtils.get({
    url: ApiConfig.apiDomain + ApiConfig.path,
    data: { method, ...fields },
    isApi: false,
    success(text) {
      const reply = readReply(text);
      if (reply?.Success) done(true, reply.Content as T);
      else done(false, reply ? reply.Message : text && NO_REPLY_TEXT);
    },
    error: () => done(false, NO_REPLY_TEXT),
  });
}

const staffFields = ({ userName, password, name, nickName }: StoreManagerInput) => ({
  UserName: userName,
  ...(password && { Password: password }),
  Name: name,
  NickName: nickName ?? '',
  Token: userToken(),
});

const managerFields = () => ({ Token: managerToken(), ...partyFields() });

/** A store's account. */
export const StoreProfileService = {
  /** Whether a store in this state (0, 1 or 2) has still to complete its profile. */
  checkProfileStatus: (status: unknown): boolean =>
    status !== undefined && status !== null && [0, 1, 2].includes(Number(status)),

  /** Reads a login's refusal, which may come as "message|profile status|profile token". */
  readProfileMessage(text: string): ProfileMessage {
    const [message = '', status, profileToken = ''] = text.replace(/"/g, '').split('|');
    return { message, incomplete: StoreProfileService.checkProfileStatus(status), profileToken };
  },

  /** The store centre's own counts. */
  getIndexCount: (done: Done<{ RetreatWholesaleCount?: number } | null>): void =>
    callOptional('store.order.counts', { ...partyFields(), FKWay: dns.fkWay }, done, { version: '2.0' }),

  /** Saves the store's own data and takes them over into the login. */
  saveSetting(form: Form, done: Done<string>): void {
    const values = forms.getValues(form);
    const { fkId, fkFlag } = user;
    const fields = { ...values, FKId: fkId, FKFlag: fkFlag, Id: fkId, CoverKeyword: 'StoreCover' };
    const saved: typeof done = (...answer) => {
      if (answer[0] && user.fkId === fkId && user.fkFlag === fkFlag) {
        const { url, expireTime, virtualDir, softwareVersion } = user.source as Partial<LoginEntity>;
        const login = { role: { ...user.role, ...values }, manager: user.manager };
        AuthorizeService.setEntity('store', { ...login, url, expiretime: expireTime, virtualDir, softwareVersion });
      }
      done(...answer);
    };
    const failed = (message: string) => `保存失败:${message}`;
    call('store.shop.edit', fields, ending('保存成功', failed, saved));
  },

  /** The mobile number reserved for the account. */
  getInitiatorMobile: (done: Done<{ Mobile?: string; EllipsisMobile?: string } | null>): void =>
    callOptional('account.store.get.initiator.mobile', managerFields(), worded(done, orElse('获取预留手机号码失败'))),

  getDealingList(
    query: {
      storeId: number;
      pageIndex?: number;
      pageSize?: number;
      keyword?: string;
      /** -1 all. */
      orderType?: number;
      beginTime?: string;
      endTime?: string;
    },
    done: Done<DealingPage<DealingRow>>,
  ): void {
    const { orderType = -1 } = query;
    const fields = {
      ...whichPage(query),
      OddNumber: query.keyword || '',
      StoreId: query.storeId || 0,
      OrderType: orderType === -1 ? '' : orderType,
      BeginTime: query.beginTime || '',
      EndTime: query.endTime || '',
    };
    callOptional('store.dealing.list', { ...fields, ...siteFields() }, dealings(done));
  },

  getDealingErpPage(
    query: { storeId: number; pageIndex?: number; pageSize?: number; stypeId?: number; timeScope?: TimeScope },
    done: Done<DealingPage<ErpDealingRow>>,
  ): void {
    const fields = {
      ...whichPage(query),
      sid: query.stypeId || 0,
      StoreId: query.storeId || 0,
      TimeScope: query.timeScope || 'Week',
    };
    callOptional('store.underline.dealing.list', { ...fields, ...siteFields() }, dealings(done));
  },

  getProfileSetting: (profileToken: string, done: Done<ProfileSetting | null>): void =>
    callOptional('credit.profile.setting', { ProfileToken: profileToken || '' }, done),

  /** `customize`: the form's values as elements. */
  saveProfileSetting: (profileToken: string, customize: string, done: Done<ProfileSetting | null>): void =>
    callOptional('credit.profile.save', { ProfileToken: profileToken || '', Customize: customize || '' }, done, WRITES),

  /** Opens a rejected profile for another attempt. */
  reapplyProfileSetting: (profileToken: string, done: Done<unknown>): void =>
    call('credit.profile.reapply', { ProfileToken: profileToken }, done),

  getBusinessScopeList(
    query: { token: string; keyword?: string; pageIndex?: number; pageSize?: number },
    done: Done<ListPage<{ Id: number; Name: string }>>,
  ): void {
    const fields = {
      ...whichPage(query),
      Keyword: query.keyword || '',
      ProfileToken: query.token || '',
    };
    callPage('store.business.scope', fields, done);
  },

  /** The salesman who looks after the store. */
  getStoreFollow: (done: Done<Salesman>): void =>
    ask<Salesman[]>('wxgroup.store.follow.get', { StoreId: user.fkId, Token: userToken() }, (ok, rows) =>
      ok ? done(true, rows?.[0] ?? {}) : done(false, rows),
    ),

  /** Whether a page shows the way to the salesman. */
  getIsShowMySalesMan: (page: 'orderconfir' | 'customercenter', done: Done<boolean>, storeId = user.fkId): void =>
    ask<unknown>('wxgroup.store.customer.isshowlinkmanbutton', { StoreId: storeId, Page: page }, (ok, shown) =>
      ok ? done(true, String(shown) === 'true') : done(false, String(shown)),
    ),

  /** What the site writes beside the ways to the salesman. */
  getContactTips: (done: Done<{ ContactButtonTip?: string; ContactBottomTip?: string } | null>): void =>
    callOptional(
      'core.proprietor.wholesale.get',
      { ProprietorId: dns.proprietorId, FKFlag: dns.proprietor, FKId: dns.proprietorId, GroupName: 'Store' },
      done,
      { version: '2.0' },
    ),

  /** The logins of the store's staff. */
  getStoreManagerList(
    query: { keyword?: string; pageIndex?: number; pageSize?: number },
    done: Done<ListPage<StoreManager>>,
  ): void {
    const fields = {
      Condition: toXml({ Keyword: cdata(query.keyword) }),
      ...whichPage(query),
      Token: userToken(),
    };
    callOptional<{ Data?: StoreManager[]; TotalCount?: number }>('store.manager.list', fields, (ok, page) =>
      ok ? done(true, { rows: page?.Data ?? [], total: Number(page?.TotalCount) || 0 }) : done(false, page),
    );
  },

  addStoreManager: (input: StoreManagerInput & { password: string }, done: Done<unknown>): void =>
    call('store.manager.add', staffFields(input), done),

  /**
   * Loads the login first and changes only the given fields, so that changes by others stay, such as switching it off.
   */
  updateStoreManager({ Id }: StoreManager, change: StoreManagerChange, done: Done<unknown>): void {
    everyRow(StoreProfileService.getStoreManagerList, (ok, page) => {
      if (!ok) return done(false, page);
      const now = page.rows.find((row) => row.Id === Id);
      if (!now) return done(false, '该子账号已不存在');
      const { Status, UserName: userName = '', Name: name = '', NickName: nickName } = now;
      const { status = Status ?? 0, ...input } = change;
      call(
        'store.manager.update',
        { Id, Status: status, ...staffFields({ userName, name, nickName, ...input }) },
        done,
      );
    });
  },
};
