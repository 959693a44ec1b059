import { expect, it } from 'vitest';
import { mapLinks, type Navigation } from './mapLinks';

const target = { longitude: 120.12, latitude: 30.27, address: '文三路1号 A&B座|西门', city: '杭州市' };

it.each<[Navigation, string, string, Record<string, string>, Record<string, string>]>([
  ['gaode', 'ios', 'iosamap:', { dlon: '120.12', dlat: '30.27', dname: target.address }, { mode: 'bus' }],
  ['gaode', 'android', 'androidamap:', { dname: target.address, t: '1' }, { to: `120.12,30.27,${target.address}` }],
  [
    'baidu',
    'android',
    'baidumap:',
    { destination: `name:${target.address}|latlng:30.27,120.12`, mode: 'transit' },
    { destination: `latlng:30.27,120.12|name:${target.address}`, destination_region: '杭州市' },
  ],
  [
    'qqmap',
    'ios',
    'qqmap:',
    { to: target.address, tocoord: '30.27,120.12', type: 'drive' },
    { marker: `coord:30.27,120.12;addr:${target.address}` },
  ],
  ['browser', 'ios', 'https:', { to: `120.12,30.27,${target.address}` }, { coordinate: 'gaode' }],
])('%s on %s gets the whole address', (kind, system, scheme, inApp, onWeb) => {
  const { app, web } = mapLinks(kind, target, system);
  expect(new URL(app).protocol).toBe(scheme);
  expect(Object.fromEntries(new URL(app).searchParams)).toMatchObject(inApp);
  expect(Object.fromEntries(new URL(web).searchParams)).toMatchObject(onWeb);
});
