import type { PermissionState } from './permissions';

export const checkPermission = async (): Promise<PermissionState> => 'granted';
export const requestPermission = checkPermission;
export const openSettings = async (): Promise<void> => {};
