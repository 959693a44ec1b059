import type { Permission, PermissionState } from './permissions';

const names: Partial<Record<Permission, string>> = { location: 'geolocation', camera: 'camera' };

/** A browser asks by itself when a feature is used; only a refusal for good is known beforehand. */
export async function checkPermission(permission: Permission): Promise<PermissionState> {
  if (permission === 'location' && !navigator.geolocation) return 'unavailable';
  const name = names[permission];
  if (!name) return 'granted';
  const found = await navigator.permissions?.query({ name: name as PermissionName }).catch(() => null);
  return found?.state === 'denied' ? 'blocked' : 'granted';
}

export const requestSystem = checkPermission;

export async function openSettings(): Promise<void> {
  throw new Error('A browser keeps its settings to itself');
}
