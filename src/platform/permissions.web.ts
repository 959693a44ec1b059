import type { Permission, PermissionState } from './permissions';

const names: Partial<Record<Permission, string>> = { location: 'geolocation', camera: 'camera' };
const REFUSED = 1;

/** A browser asks by itself when a feature is used; a refusal for good is known beforehand. */
export async function checkPermission(permission: Permission): Promise<PermissionState> {
  if (permission === 'location' && !navigator.geolocation) return 'unavailable';
  const name = names[permission];
  if (!name) return 'granted';
  const found = await navigator.permissions?.query({ name: name as PermissionName }).catch(() => null);
  if (found?.state === 'denied') return 'blocked';
  return permission === 'location' && found?.state !== 'granted' ? 'denied' : 'granted';
}

/** The location is asked for by reading it. */
export const requestSystem = (permission: Permission): Promise<PermissionState> =>
  permission === 'location'
    ? new Promise((answer) =>
        navigator.geolocation.getCurrentPosition(
          () => answer('granted'),
          ({ code }) => answer(code === REFUSED ? 'denied' : 'granted'),
          { timeout: 10000, maximumAge: Number.POSITIVE_INFINITY },
        ),
      )
    : checkPermission(permission);

export async function openSettings(): Promise<void> {
  throw new Error('A browser keeps its settings to itself');
}
