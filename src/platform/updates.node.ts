export const syncUpdate = async (): Promise<'none' | 'installed'> => 'none';
export const restartApp = async (): Promise<void> => {};
