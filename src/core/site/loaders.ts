import { type Data, type Done, NO_REPLY_TEXT } from '../answer';
import { ApiConfig } from '../config/apiConfig';
import { user } from '../context/account';
import { dns } from '../context/site';
import { callList, callOptional, HttpUtils } from '../http/http';
import { Md5Utils } from '../http/md5';
import { ProductStorage } from '../storage/productStorage';
import { StorageUtils } from '../storage/storage';
import { LoggerUtils } from '../utils/logger';
import { toUrlParameter } from '../utils/records';

const HOUR = 3_600_000;

/** What an earlier load left, if it has the shape that lists have in this release. An empty one counts as none. */
function kept<T>(key: string): T[] | null {
  const found = StorageUtils.getItem(key);
  const isRow = (row: unknown) => typeof row === 'object' && row !== null;
  return Array.isArray(found) && found.length && found.every(isRow) ? (found as T[]) : null;
}

/** Loads a list, or takes the one kept within the hour unless `reload` is set. */
function loadList<T>(key: string, reload: boolean, done: Done<T[]>, request: (loaded: Done<T[] | null>) => void): void {
  const found = reload ? null : kept<T>(key);
  if (found) return done(true, found);
  request((ok, answer) => {
    if (!ok) return done(false, answer);
    StorageUtils.setItem(key, answer ?? [], HOUR);
    done(true, answer ?? []);
  });
}

/** One part of a decorated page. */
export interface PageWidget extends Data {
  WidgetName?: string;
  Keyword?: string;
  WidgetHeight?: number;
}

const widgetFields = (userId: number): Data => ({
  FKFlag: dns.proprietor,
  FKWay: dns.fkWay,
  UserId: userId,
  sid: dns.proprietorId,
  ProprietorId: dns.proprietorId,
});

/** The parts of a decorated page; none while the site is unknown or when the load fails, for which `message` tells why. */
export function loadWidgets(
  reload: boolean,
  { pageId = 0, userId = 0 }: { pageId?: number; userId?: number },
  callback: (widgets: PageWidget[], message?: string) => void,
): void {
  if (!dns.proprietorId) return callback([]);
  loadList<PageWidget>(
    `global_widgets_api_key${pageId}_${dns.proprietorId}`,
    reload,
    (ok, answer) => (ok ? callback(answer) : callback([], answer)),
    (loaded) =>
      callList(
        'theme.data.widgetsdata',
        { ...widgetFields(userId), areaId: user.area.areaId || 0, Id: pageId },
        loaded,
      ),
  );
}

/** The data behind widgets, by their keyword; an entry is a widget's "Keyword|WidgetName". */
export function loadPageWidgets(
  widgets: readonly string[],
  { userId = 0 }: { userId?: number },
  done: Done<Record<string, Data[]> | null>,
): void {
  if (!widgets.length) return done(false, '');
  const area = user.area.areaId > 0 ? { areaId: user.area.areaId } : {};
  callOptional(
    'theme.data.getpagewidgetdbdata',
    { ...widgetFields(userId), Widgets: widgets.join(','), ...area },
    ProductStorage.reading(done),
  );
}

/** A page that the tenant wrote. */
export function loadWebPage<T extends object = Data>(
  page: { fkId?: number; fkFlag?: number; pageId?: number },
  done: Done<T | null>,
): void {
  const fields = {
    FKId: page.fkId || dns.proprietorId,
    FKFlag: page.fkFlag || dns.proprietor,
    FKWay: dns.fkWay,
    PageId: page.pageId || 0,
  };
  callOptional('theme.webpage.getwebpage', fields, done);
}

/** An item of the store's bottom bar as the server sends it. */
export interface FootbarLink {
  IsSelected?: number | string;
  Link?: string;
  Alias?: string;
}

/** Each site has its own. */
const footbarKey = () => `global_storage_key_footbar_${dns.proprietor}_${dns.proprietorId}`;

export const getFootbar = (): FootbarLink[] | null => kept<FootbarLink>(footbarKey());

/** Asks for the bottom bar anew; a failed load changes nothing. */
export function loadFootbar(callback: (items: FootbarLink[]) => void): void {
  const fields = {
    FKId: dns.proprietorId,
    FKFlag: dns.proprietor,
    Sid: dns.proprietorId,
    FKWay: dns.fkWay,
    UserId: user.fkId,
  };
  loadList<FootbarLink>(
    footbarKey(),
    true,
    (ok, items) => ok && callback(items),
    (loaded) => callList('theme.data.gettabbarwidgetdata', fields, loaded),
  );
}

/** Notes every answer for developers before it is handed on. */
const noted =
  <T>(module: string, done?: Done<T>): Done<T> =>
  (...answer) => {
    LoggerUtils.console(answer[0] ? answer[1] : `failed:${answer[1]}`, module);
    done?.(...answer);
  };

const mallFields = (userId: number): Data => ({
  Proprietor: dns.proprietor,
  ProprietorId: dns.proprietorId,
  FKFlag: dns.proprietor,
  FKId: dns.proprietorId,
  Token: user.token,
  ...(userId > 0 ? { UserId: userId } : {}),
});

export interface Category {
  Id: number;
  CateName: string;
  ParentId: number;
  TypeId: number;
  PriceRange?: { MinPrice: number; MaxPrice: number }[];
  Children?: Category[] | null;
}

/** The mall's categories as a tree, kept for each user. */
export function loadCategory(userId: number, reload: boolean, done?: Done<Category[]>): void {
  const Condition = '<ParentId>0</ParentId><IsUseCustom>false</IsUseCustom>';
  const fields = { ...mallFields(userId), Condition };
  // A digest, since the fields hold the login's token.
  const key = Md5Utils.toMd5(toUrlParameter(fields));
  loadList<Category>(
    key,
    reload,
    (...answer) => done?.(...answer),
    (loaded) => callList('mall.category.tree', fields, noted('load_category', loaded)),
  );
}

/** What the products of a category can be filtered by. */
export interface Screen {
  attrs?: { Id: number; AttrName: string; Candidate: string }[];
  brands?: { Id: number; Name: string }[];
  tags?: { Id: number; TagName: string }[];
}

export function loadScreen(
  { typeId = 0, userId = 0, supplierId = 0 }: { typeId?: number; userId?: number; supplierId?: number },
  done: Done<Screen>,
): void {
  const fields: Data = { ...mallFields(userId), tid: typeId };
  if (supplierId > 0) Object.assign(fields, { FKId: supplierId, FKFlag: 2 });
  else if (dns.proprietor !== 2) Object.assign(fields, { FKId: dns.fkId, FKFlag: dns.fkFlag });
  const loaded: Done<Screen | null> = (ok, answer) => (ok ? done(true, answer ?? {}) : done(false, answer));
  callOptional('mall.category.screen', fields, noted('load_screen', loaded));
}

/** Layer 1 is a province, 2 a city, 3 a district. */
export interface RegionRow {
  CodeId: number;
  ParentId: number;
  Name: string;
  Layer: number;
}

export const getCoreRegion = (reload: boolean, done: Done<RegionRow[]>): void =>
  loadList<RegionRow>('global_core_region_key', reload, done, (loaded) =>
    callList('core.region.get', {}, loaded, { version: '2.0', method: 'GET' }),
  );

export interface AreaNode {
  codeId: number;
  parentId: number;
  name: string;
  layer: number;
  children: AreaNode[];
}

export interface AreaTree {
  /** Every region, each after those inside it. */
  list: AreaNode[];
  /** The provinces. */
  layers: AreaNode[];
  /** The names for a picker of three columns: by province a record for each city with the names of its districts. */
  nameLayers: Record<string, Record<string, string[]>[]>;
  /** The first province, its first city and that city's first district. */
  province: string;
  city: string;
  area: string;
}

export function toAreaTree(rows: readonly RegionRow[]): AreaTree {
  const inside = new Map<number, RegionRow[]>();
  for (const row of rows) {
    const parent = Number(row.ParentId) || 0;
    const siblings = inside.get(parent);
    if (siblings) siblings.push(row);
    else inside.set(parent, [row]);
  }
  const list: AreaNode[] = [];
  const build = (parentId: number): AreaNode[] =>
    (inside.get(parentId) ?? []).map((row) => {
      const codeId = Number(row.CodeId) || 0;
      const layer = Number(row.Layer) || 0;
      const children = codeId && codeId !== parentId && layer < 3 ? build(codeId) : [];
      const node = { codeId, parentId, name: row.Name || '', layer, children };
      list.push(node);
      return node;
    });
  const layers = build(0);
  const names = layers.map((province) => [
    province.name,
    province.children.map((city) => ({ [city.name]: city.children.map((district) => district.name) })),
  ]);
  const [province] = layers;
  const city = province?.children[0];
  return {
    list,
    layers,
    nameLayers: Object.fromEntries(names),
    province: province?.name ?? '',
    city: city?.name ?? '',
    area: city?.children[0]?.name ?? '',
  };
}

export const loadAreas = (done: Done<AreaTree>): void =>
  getCoreRegion(false, (ok, rows) => (ok ? done(true, toAreaTree(rows)) : done(false, rows)));

export interface VerifyCode {
  imageBase64: string;
  /** Goes back to the server with the text that the user read. */
  codeToken: string;
}

/** A picture whose text a person has to type. */
export function getVerifyCode(done: Done<VerifyCode>): void {
  HttpUtils.get({
    url: `${ApiConfig.apiDomain}/VerifyCode.axd?base64=1`,
    success: (text, ok, headers) => {
      const isPicture = ok && /^[\w+/=\s]+$/.test(text);
      if (isPicture) done(true, { imageBase64: text, codeToken: headers.get('codetoken') ?? '' });
      else done(false, NO_REPLY_TEXT);
    },
    error: () => done(false, NO_REPLY_TEXT),
  });
}
