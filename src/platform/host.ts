import type { Data } from '@/core/answer';

/** On phones the native host hands the start-up properties to the root component. */
export const startProperties = (): Data => ({});
