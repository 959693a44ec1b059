import { useReducer } from 'react';

/** For what a component shows and does not keep in its state. */
export const useRedraw = (): (() => void) => useReducer((times: number) => times + 1, 0)[1];
