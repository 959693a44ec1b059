import type { PermissionState } from './permissions';

export const checkPermission = async (): Promise<PermissionState> => 'granted';
export const requestSystem = checkPermission;
export const openSettings = async (): Promise<void> => {};
