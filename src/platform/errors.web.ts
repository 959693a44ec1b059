export function onUncaught(report: (reason: unknown) => void): void {
  window.addEventListener('error', (event) => report(event.error ?? event.message));
  window.addEventListener('unhandledrejection', (event) => report(event.reason));
}

export const reportFailure = (error: unknown): void => window.reportError(error);
