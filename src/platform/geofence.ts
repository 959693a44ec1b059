import { DeviceEventEmitter } from 'react-native';
import { isExact, watchPlace } from './location';
import { distanceBetween, type Position } from './mapPosition';
import { mapSdk } from './mapSdk';

export interface FenceRegion extends Position {
  /** In metres. */
  radius: number;
  customID: string;
}

/** An `errorCode` other than 0 says that the region was not added. */
export interface FenceAdded {
  errorCode: number;
  errorInfo: string;
  customID: string;
  regionCount: number;
}

export interface FenceReport extends Position {
  /** Other than 0: the phone's position is not known. */
  errorCode: number;
  customID: string;
  /** 1 or 3: inside. */
  fenceStatus: number;
}

const REPORT = 'AMap_GeoFence';
const INSIDE = 1;
const OUTSIDE = 2;

const watches: (() => void)[] = [];

/** The same by the phone's own positions, where the host carries no map SDK: one report for each. */
const own = {
  async addCircleRegion({ customID, radius, ...middle }: FenceRegion): Promise<FenceAdded> {
    const tell = (here: Position) => {
      const fenceStatus = distanceBetween(here, middle) <= radius ? INSIDE : OUTSIDE;
      DeviceEventEmitter.emit(REPORT, { ...here, errorCode: 0, customID, fenceStatus } satisfies FenceReport);
    };
    const fail = () =>
      DeviceEventEmitter.emit(REPORT, { ...middle, errorCode: 1, customID, fenceStatus: 0 } satisfies FenceReport);
    watches.push(watchPlace(tell, fail));
    const added = { errorCode: 0, errorInfo: '', customID, regionCount: watches.length };
    return (await isExact()) ? added : { ...added, errorCode: 1, errorInfo: '请在系统设置中允许APP使用精确位置' };
  },
  removeAllRegions(): void {
    for (const end of watches.splice(0)) end();
  },
};

const host = () => mapSdk() ?? own;

/** Tells whether the user is inside a circle on the map. It needs the location permission. */
export const GeoFence = {
  addCircleRegion: (region: FenceRegion): Promise<FenceAdded> => host().addCircleRegion(region),
  removeAllRegions: (): void => host().removeAllRegions(),

  /** Hears every report of every region; the returned function ends it. */
  onReport(heard: (report: FenceReport) => void): () => void {
    const watch = DeviceEventEmitter.addListener(REPORT, heard);
    return () => watch.remove();
  },
};
