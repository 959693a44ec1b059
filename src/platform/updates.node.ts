export const syncUpdate = async (): Promise<'none' | 'installed'> => 'none';
export const hasUpdate = async (): Promise<boolean> => false;
export const restartApp = async (): Promise<void> => {};
export const isLeftBehind = hasUpdate;
export const keepRelease = async (): Promise<void> => {};
export const placeBefore = (): unknown => null;
