interface BadgeNavigator {
  setAppBadge?: (count: number) => Promise<void>;
  clearAppBadge?: () => Promise<void>;
}

export const setPushAlias = (_sequence: number, _alias: string): void => {};
export const deletePushAlias = (_sequence: number): void => {};
export const isPushStopped = async (): Promise<boolean> => true;
export const setPushStopped = (_stop: boolean): void => {};

export async function setBadge(count: number): Promise<void> {
  const browser = navigator as BadgeNavigator;
  await (count > 0 ? browser.setAppBadge?.(count) : browser.clearAppBadge?.())?.catch(() => {});
}

/** Browsers get no push messages from the tenant. */
export const onNoticeOpened =
  (_opened: (payload: Record<string, unknown>) => void): (() => void) =>
  () => {};
