import { latest } from '@/core/flow/latest';
import { Toast } from '@/kit/overlays/Toast';
import { GeoFence } from '@/platform/geofence';
import { watchPlace } from '@/platform/location';
import type { Position } from '@/platform/map';
import { distanceBetween } from '@/platform/mapPosition';
import { PermissionManager } from '@/services/account/permission';
import { AMapService, AreaService, type MapAddress } from '@/services/places/area';
import type { Fence } from './PunchMap';

/** Within so many metres an address holds. */
const NEAR = 100;
const isNear = (one: Position | null | undefined, other: Position) => !!one && distanceBetween(one, other) < NEAR;

/** What is known of the phone's place; never changed, but replaced. */
export interface Here {
  place: Position | null;
  /** It is in one of the circles in which staff may punch. */
  isInRange: boolean;
  address: string;
  fullAddress: string;
}

interface Page {
  redraw(): void;
  /** The phone has told where it is. */
  moved(place: Position, isInRange: boolean): void;
}

/** Follows the phone, and tells whether it is in one of the circles in which staff may punch. */
export class Whereabouts {
  here: Here = { place: null, isInRange: false, address: '', fullAddress: '' };
  /** The phone does not tell the app where it is. */
  isLost = false;
  /** The circles; missing until the rule has come, empty where it has none. */
  fences?: readonly Fence[];
  /** The user lets the app know where the phone is. */
  private isAllowed = false;
  private alive = true;
  /** The place that the address belongs to. */
  private named?: Position;
  private onlyAddress = latest();
  private endWatch = () => {};

  constructor(private page: Page) {}

  private know(part: Partial<Here>): void {
    this.here = { ...this.here, ...part };
    this.page.redraw();
  }

  /** Asks the user for the permission, and begins to follow the phone. */
  locate = (): void =>
    PermissionManager.checkLocation(() => {
      this.isAllowed = true;
      this.isLost = false;
      this.watch();
    }, this.lose);

  private lose = (): void => {
    this.isLost = true;
    this.know({ place: null, isInRange: false, fullAddress: '' });
  };

  /** Goes on with these circles, unless they are the same. */
  follow(fences: readonly Fence[]): void {
    if (JSON.stringify(fences) !== JSON.stringify(this.fences)) this.watch(fences);
  }

  /** Begins anew to follow the phone; without circles only its position. */
  watch(fences = this.fences): void {
    this.fences = fences;
    this.page.redraw();
    if (!this.isAllowed || !this.alive || !fences) return;
    this.endWatch();
    this.know({ place: null, isInRange: false });
    this.endWatch = fences.length
      ? this.watchFences(fences)
      : watchPlace((place) => this.stand(place, false), this.lose);
  }

  private watchFences(fences: readonly Fence[]): () => void {
    /** Whether the phone is in each of them, by the names that they got. */
    const within = new Map<string, boolean>();
    const endReports = GeoFence.onReport(({ errorCode, customID, fenceStatus, longitude, latitude }) => {
      if (!within.has(customID)) return;
      if (errorCode !== 0 || !longitude || !latitude) {
        for (const name of within.keys()) within.set(name, false);
        return this.lose();
      }
      within.set(customID, fenceStatus === 1 || fenceStatus === 3);
      this.stand({ longitude, latitude }, [...within.values()].includes(true));
    });
    let isOver = false;
    const fail = (why = '') => Toast.error(`地理围栏创建失败，原因：${why}`);
    for (const [at, fence] of fences.entries()) {
      const name = `ClockInGeoFence${at}`;
      within.set(name, false);
      GeoFence.addCircleRegion({ ...fence, customID: name }).then(
        ({ errorCode, errorInfo, customID }) => {
          // The page has gone, or follows other circles: a circle that was added too late must not stay.
          if (isOver) return void (this.alive || GeoFence.removeAllRegions());
          if (errorCode !== 0) return fail(errorInfo);
          if (customID) within.set(customID, within.get(customID) ?? false);
        },
        (error) => !isOver && fail(error?.message),
      );
    }
    return () => {
      isOver = true;
      endReports();
      GeoFence.removeAllRegions();
    };
  }

  private stand(place: Position, isInRange: boolean): void {
    this.isLost = false;
    // The address of another place would be stored with this one.
    this.know({ place, isInRange, ...(!isNear(this.named, place) && { address: '', fullAddress: '' }) });
    this.page.moved(place, isInRange);
  }

  /** Learns the address of the phone's place. */
  readAddress(): void {
    const { place } = this.here;
    if (!place) return;
    AMapService.getAddress(
      place.longitude,
      place.latitude,
      this.onlyAddress((ok: boolean, at: MapAddress) => {
        if (!ok || !isNear(this.here.place, place)) return;
        this.named = place;
        const fullAddress = AreaService.getShortAddress(at.province, at.city, at.area, at.fullAddress);
        this.know({ address: at.address, fullAddress });
      }),
    );
  }

  close(): void {
    this.alive = false;
    this.onlyAddress.cancel();
    this.endWatch();
  }
}
