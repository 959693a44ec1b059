export const setPushAlias = (_sequence: number, _alias: string): void => {};
export const deletePushAlias = (_sequence: number): void => {};
export const isPushStopped = async (): Promise<boolean> => true;
export const setPushStopped = (_stop: boolean): void => {};
export async function setBadge(_count: number): Promise<void> {}
export const onNoticeOpened = (): (() => void) => () => {};
