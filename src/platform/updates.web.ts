/** A browser loads the newest scripts by itself. */
export const syncUpdate = async (): Promise<'none' | 'installed'> => 'none';
export const hasUpdate = async (): Promise<boolean> => false;
export const restartApp = async (): Promise<void> => location.reload();
