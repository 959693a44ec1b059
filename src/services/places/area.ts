import { type Done, reading } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { BuildSettings } from '@/core/config/build';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { on } from '@/core/events';
import { awaited } from '@/core/flow/awaited';
import { forThisLogin, thisLogin } from '@/core/flow/thisLogin';
import { HttpUtils } from '@/core/http/http';
import { text } from '@/core/utils/read';
import { wishPermission } from '@/platform/asking';
import { currentPlace, type Place } from '@/platform/location';
import { type AddressRow, type AreaAddress, StoreAddressService, toAreaAddress } from './address';

/** A place around a position, as the map service sends it. */
export interface Poi {
  id?: string;
  name: string;
  address?: string;
  location: string;
  pname?: string;
  cityname?: string;
  adname?: string;
  distance?: string;
}

// The map service writes an absent text as an empty list.

function toMapAddress(longitude: number, latitude: number, geo?: Record<string, unknown>) {
  const part = (geo?.addressComponent ?? {}) as Record<string, unknown>;
  const number = (part.streetNumber ?? {}) as Record<string, unknown>;
  return {
    longitude: longitude || 0,
    latitude: latitude || 0,
    country: text(part.country),
    province: text(part.province).replace('省', '').replace('市', ''),
    city: geo ? text(part.city).replace('市', '') || '市辖区' : '',
    citycode: text(part.citycode),
    area: text(part.district) || text(part.township),
    areaCode: text(part.adcode),
    township: text(part.township),
    towncode: text(part.towncode),
    street: '',
    address: text(number.street) + text(number.number),
    fullAddress: text(geo?.formatted_address),
  };
}

/** What the map service knows of a position. */
export type MapAddress = ReturnType<typeof toMapAddress>;

type MapReply = { status?: string; regeocode?: Record<string, unknown>; pois?: Poi[] };

function askMap(path: string, longitude: number, latitude: number, done: (reply: MapReply | null) => void): void {
  HttpUtils.get({
    url: BuildSettings.mapWebDomain + path,
    data: { key: ApiConfig.amap_web_key, location: `${longitude || 0},${latitude || 0}` },
    isApi: false,
    success: (body) => {
      let reply: MapReply | null = null;
      try {
        reply = JSON.parse(body) as MapReply;
      } catch {}
      done(reply?.status === '1' ? reply : null);
    },
    error: () => done(null),
  });
}

export const AMapService = {
  /** The address at a position. */
  getAddress: (longitude: number, latitude: number, done: (ok: boolean, address: MapAddress) => void): void =>
    askMap('/v3/geocode/regeo', longitude, latitude, (reply) =>
      done(Boolean(reply), toMapAddress(longitude, latitude, reply?.regeocode)),
    ),

  /** Places around a position. */
  getAround: (longitude: number, latitude: number, done: (ok: boolean, places: Poi[]) => void): void =>
    askMap('/v5/place/around', longitude, latitude, (reply) => done(Boolean(reply), reply?.pois ?? [])),
};

type AreaFound = (areaId: number, text: string) => void;

/** Sets the delivery area, unless another account has logged in or staff have changed to another customer. */
function installer() {
  const isSameLogin = thisLogin();
  const { buyerId } = user;
  return (areaId: number, name = '', detail = '', address: AreaAddress | null = null, names: string[] = []): void => {
    if (!isSameLogin() || buyerId !== user.buyerId) return;
    user.setArea(areaId, name, detail, address as unknown as Record<string, unknown> | null, names);
  };
}

type Install = ReturnType<typeof installer>;

/** Looks up where goods go: an order names that area, by which it gets to its depot. */
const lookups = awaited();

/** How long a page waits for the current position: the user may never answer the browser's question for it. */
const PATIENCE = 15_000;

/** Sets the area of the current position. `done` is always called, if it is unknown with 0 and an empty text. */
function findCurrentArea(install: Install, full: boolean, done: AreaFound): void {
  let isWaiting = true;
  const goOn: AreaFound = (...area) => {
    clearTimeout(timer);
    if (isWaiting) done(...area);
    isWaiting = false;
  };
  const timer = setTimeout(() => goOn(0, ''), PATIENCE);
  const none = () => {
    if (isWaiting) install(0);
    goOn(0, '');
  };
  const found = (names: string[], detail: string) =>
    AreaService.getAreaIdByAddress(names.join('-'), (areaId) => {
      // By then an address may have been chosen.
      if (isWaiting || !user.area.areaId) install(areaId, names[2], detail, null, names);
      goOn(areaId, areaId > 0 ? (full ? detail : names[2]) : '');
    });
  AreaService.getCurrentLocation((place) => {
    const names = [place.province, place.city, place.district];
    if (names.every(Boolean)) return found(names, place.address);
    if (place.longitude <= 0 || place.latitude <= 0) return none();
    AMapService.getAddress(place.longitude, place.latitude, (ok, at) =>
      ok ? found([at.province, at.city, at.area], at.fullAddress) : none(),
    );
  }, none);
}

export interface LocatedAddress {
  longitude: number;
  latitude: number;
  province: string;
  city: string;
  area: string;
  address: string;
}

export const AreaService = {
  /**
   * The current place, for what it sorts or fills in: a refusal is never asked about again, and `failed` hears of it
   * with an empty message. A press that can't do without it goes through `PermissionManager.checkLocation` first.
   */
  getCurrentLocation(done: (place: Place) => void, failed: (error: Error) => void): void {
    const refused = () => failed(new Error());
    wishPermission('location').then((may) => (may ? void currentPlace().then(done, failed) : refused()), refused);
  },

  /** The same with the address behind its region. */
  getCurrentAddress(done: (at: LocatedAddress) => void, failed: (error: Error) => void = () => {}): void {
    AreaService.getCurrentLocation(({ longitude, latitude, province, city, district: area, address: full }) => {
      const address = AreaService.getShortAddress(province, city, area, full);
      AreaService.addressed({ longitude, latitude, province, city, area, address }, done);
    }, failed);
  },

  /** A place with its address: where the phone didn't know it, the map may. */
  addressed(at: LocatedAddress, done: (at: LocatedAddress) => void): void {
    const { longitude, latitude, province, city, area, address } = at;
    const isKnown = [province, city, area, address].every(Boolean);
    if (isKnown || !(longitude > 0 && latitude > 0)) return done(at);
    AMapService.getAddress(longitude, latitude, (ok, found) => {
      if (!ok) return done(at);
      const short = AreaService.getShortAddress(found.province, found.city, found.area, found.fullAddress);
      done({ ...at, province: found.province, city: found.city, area: found.area, address: short });
    });
  },

  /**
   * The platform's id of a region named as province-city-area; 0 when it knows none, or could not tell: then with why.
   */
  getAreaIdByAddress: (region: string, done: (areaId: number, fault?: string) => void): void =>
    StoreAddressService.getRegionDetail(region, (ok, rows) =>
      ok ? done(Number(rows?.[0]?.AreaCode) || 0) : done(0, String(rows)),
    ),

  /**
   * Sets a buyer's delivery area: from his default address, or without one from the current position. `done` is always
   * called. If the address can't be loaded, the area stays unknown, and the next page that needs it tries again.
   */
  getDefaultAreaIdByBuyerId(buyerId: number, full: boolean, done: AreaFound): void {
    const install = installer();
    if (buyerId <= 0) return findCurrentArea(install, full, done);
    StoreAddressService.getBuyerAddress(buyerId, (ok, row) => {
      if (!ok) return done(0, '');
      if (!row) return findCurrentArea(install, full, done);
      const address = toAreaAddress(row);
      const names = [address.province, address.city, address.area];
      AreaService.getAreaIdByAddress(names.join('-'), (areaId) => {
        install(areaId, address.area, address.detail, address, names);
        done(areaId, areaId > 0 ? (full ? address.detail : address.area) : '');
      });
    });
  },

  /** Some sites have a depot for each area. There, a list of goods must wait until the buyer's area is known. */
  whenKnown(buyerId: number, done: () => void): void {
    if (!wholesale.coreConfig.AddressAssignDepot || user.area.areaId) done();
    else AreaService.getDefaultAreaIdByBuyerId(buyerId, false, () => done());
  },

  /**
   * Loads the delivery address: the one that the user has chosen if it still exists, otherwise the default one. Who has a
   * single address has no need to make it that.
   */
  getAddress(buyerId: number, done: Done<AreaAddress | null>): void {
    const { id, isDefault } = (user.area.selectAddress ?? { isDefault: true }) as Partial<AreaAddress>;
    const choose = (rows: AddressRow[]) => {
      const addresses = rows.map(toAreaAddress);
      const only = addresses.length === 1 ? addresses[0] : null;
      return addresses.find((one) => one.id === id) ?? addresses.find((one) => one.isDefault) ?? only;
    };
    const chooseOne = () => StoreAddressService.loadUserAddressList({ fkId: buyerId }, reading(choose, done));
    if (!isDefault) return chooseOne();
    StoreAddressService.getBuyerAddress(buyerId, (ok, row) => {
      if (!ok) done(false, row);
      else if (row) done(true, toAreaAddress(row));
      else chooseOne();
    });
  },

  /** Takes an address for that to which goods go. Until its area is known there is none, rather than a former one. */
  deliverTo(address: AreaAddress): void {
    const regionOf = ({ province, city, area }: Partial<AreaAddress>) => [province, city, area];
    const { selectAddress, areaId } = user.area;
    const region = regionOf(address) as string[];
    if (areaId && selectAddress && regionOf(selectAddress).join() === region.join()) {
      Object.assign(user.area, { selectAddress: address, detailAddress: address.detail });
      return;
    }
    const install = installer();
    const take = (found: number) => install(found, address.area, address.detail, address, region);
    take(0);
    lookups.ask((end) =>
      AreaService.getAreaIdByAddress(region.join('-'), (found) => {
        if (found && user.area.selectAddress?.id === address.id) take(found);
        end();
      }),
    );
  },

  /** Runs once the area of the address is known to which goods go, or after four seconds without it. */
  whenFound: lookups.after,

  /** The address without its leading region names. */
  getShortAddress(province: string, city: string, area: string, full: string): string {
    const name = [area, city, province].find((region) => region && full.includes(region));
    return name ? full.slice(full.lastIndexOf(name) + name.length) : full;
  },
};

// An address was changed or deleted: show the goods that can be delivered to the new one.
on('store_address_changed', () => {
  const { selectAddress, areaId } = user.area;
  if (!areaId || !selectAddress) return;
  const take: Done<AreaAddress | null> = (ok, address) => ok && address && AreaService.deliverTo(address);
  AreaService.getAddress(user.buyerId || user.fkId, forThisLogin(take));
});
