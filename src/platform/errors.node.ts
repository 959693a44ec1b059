export function onUncaught(): void {}

/** A unit test in which something fails unseen is to fail itself. */
export const reportFailure = (error: unknown): void =>
  queueMicrotask(() => {
    throw error;
  });
