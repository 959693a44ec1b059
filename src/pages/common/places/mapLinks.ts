import { BuildSettings } from '@/core/config/build';

/** The outside maps that lead the way, as the user reads them. */
export const navigations = [
  ['高德地图', 'gaode'],
  ['百度地图', 'baidu'],
  ['腾讯地图', 'qqmap'],
  ['浏览器', 'browser'],
] as const;

export type Navigation = (typeof navigations)[number][1];

export interface Target {
  longitude: number;
  latitude: number;
  address: string;
  city: string;
}

/** The link that opens the outside app, and the web page for phones that lack it. */
export function mapLinks(kind: Navigation, target: Target, system: string): { app: string; web: string } {
  const { longitude: lng, latitude: lat } = target;
  const { tencentKey, baiduApp, baiduWeb, amapHost, baiduHost, tencentHost } = BuildSettings.mapApps;
  const name = encodeURIComponent(target.address);
  const amap = `${amapHost}/navigation?to=${lng},${lat},${name}&mode=bus&coordinate=gaode`;
  const isPhone = system === 'ios' || system === 'android';
  if (!isPhone || kind === 'browser') return { app: amap, web: amap };

  if (kind === 'gaode') {
    const start = system === 'ios' ? 'iosamap://path' : 'androidamap://route';
    const query = `sourceApplication=appname&dev=0&m=0&t=1&dlon=${lng}&dlat=${lat}&dname=${name}`;
    return { app: `${start}?${query}`, web: amap };
  }
  if (kind === 'baidu') {
    const to = `destination=name:${name}%7Clatlng:${lat},${lng}&mode=transit&coord_type=gcj02`;
    const region = encodeURIComponent(target.city);
    const webTo = `destination=latlng:${lat},${lng}%7Cname:${name}&mode=transit&destination_region=${region}`;
    return {
      app: `baidumap://map/direction?${to}&src=${baiduApp}#Intent;scheme=bdapp;package=com.baidu.BaiduMap;end`,
      web: `${baiduHost}/direction?${webTo}&output=html&src=${baiduWeb}`,
    };
  }
  return {
    app: `qqmap://map/routeplan?type=drive&to=${name}&tocoord=${lat},${lng}&referer=${tencentKey}`,
    web: `${tencentHost}/uri/v1/marker?marker=coord:${lat},${lng};addr:${name}`,
  };
}
