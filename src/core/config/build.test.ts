import { Platform } from 'react-native';
import { expect, test, vi } from 'vitest';

test('a live build asks the servers that it names, and only these without encryption', async () => {
  vi.stubEnv('EXPO_PUBLIC_API', 'https://api.example.com/');
  vi.stubEnv('EXPO_PUBLIC_IMAGES', 'http://img.example.com:81/');
  const { BuildSettings, safeUrl, serverUrl } = await import('./build');
  const { start, servers, mapWebDomain } = BuildSettings;
  expect([start.app_domain, servers.h5Domain, servers.uploadDomain, mapWebDomain]).toEqual([
    'https://api.example.com',
    'https://api.example.com',
    'http://img.example.com:81',
    'https://restapi.amap.com',
  ]);
  const opened = () => ['http://img.example.com/a.png', 'http://other.example.com/a.png'].map(safeUrl);
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('android');
  expect(opened()).toEqual(['http://img.example.com/a.png', 'https://other.example.com/a.png']);
  expect(serverUrl('img.example.com')).toBe('http://img.example.com');

  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('web');
  vi.stubGlobal('location', { protocol: 'https:' });
  expect(opened()).toEqual(['https://img.example.com/a.png', 'https://other.example.com/a.png']);
});
