type GlobalHandler = (error: unknown, isFatal?: boolean) => void;

interface Runtime {
  ErrorUtils?: {
    getGlobalHandler(): GlobalHandler;
    setGlobalHandler(handler: GlobalHandler): void;
    reportError(error: unknown): void;
  };
  HermesInternal?: {
    enablePromiseRejectionTracker?(options: {
      allRejections: boolean;
      onUnhandled(id: number, reason: unknown): void;
    }): void;
  };
}

/** Hears every uncaught error and unhandled rejection; the platform's own handling still follows. */
export function onUncaught(report: (reason: unknown) => void): void {
  const { ErrorUtils, HermesInternal } = globalThis as Runtime;
  const previous = ErrorUtils?.getGlobalHandler();
  ErrorUtils?.setGlobalHandler((error, isFatal) => {
    report(error);
    previous?.(error, isFatal);
  });
  HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled: (_id, reason) => report(reason),
  });
}

/** Hands an error that the app has survived to those who hear uncaught ones. */
export const reportFailure = (error: unknown): void => (globalThis as Runtime).ErrorUtils?.reportError(error);
