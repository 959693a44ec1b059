import type { RefObject } from 'react';

/** Phones make a line's letters smaller by themselves. */
export const useFitting = (_line: RefObject<unknown>): void => {};
export const fitAgain = (): void => {};
