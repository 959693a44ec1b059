import { onUncaught } from '@/platform/errors';
import { flags } from '../context/flags';
import { log } from './log';

let installed = false;

/** Keeps a developer's record of uncaught errors; in normal use nothing is printed or stored. */
export function setupErrorGuard(): void {
  if (installed) return;
  installed = true;
  onUncaught((reason) => {
    if (!flags.isDebugger && !flags.isDeveloper) return;
    const isError = reason instanceof Error;
    const record = {
      message: String(isError ? reason : JSON.stringify(reason)),
      stack: (isError && reason.stack) || '',
    };
    console.log(record.message, record.stack);
    log.write(record, 'global_error');
  });
}
