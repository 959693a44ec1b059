type Data = Record<string, unknown>;

/** On phones the native host hands the start-up properties to the root component. */
export const startProperties = (): Data => ({});

/** Opens a page of the app by its route name. */
export type OpenPage = (route: string, params?: Data) => void;

/** Native hosts open pages through notifications, not through this. */
export const hostReady = (_open: OpenPage): void => {};
