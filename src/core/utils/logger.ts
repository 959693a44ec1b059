import { user } from '../context/account';
import { flags } from '../context/flags';
import { feedback } from '../feedback';
import { withoutSecrets } from '../http/debug';
import { dblogger } from '../storage/logTable';

const isLogging = () => flags.isDebugger || flags.isDeveloper;

const toText = (message: unknown, module: string) =>
  `[${module}]${typeof message === 'object' ? JSON.stringify(message) : message}`;

/** Notes for developers; in normal use nothing happens. */
export const LoggerUtils = {
  /** Keeps the message in the local log and shows it. */
  write(message: unknown, module = 'logger'): void {
    if (!isLogging()) return;
    const shown = withoutSecrets(message);
    dblogger.insert({ fkFlag: user.fkFlag, fkId: user.fkId, fkWay: 2, message: shown, module });
    feedback.message(toText(shown, module), 2);
  },
  /** Shows it only. Offered to pages still to come: no page of this app calls it. */
  alert(message: unknown, module = 'logger'): void {
    if (isLogging()) feedback.message(toText(withoutSecrets(message), module), 2);
  },
  console(message: unknown, module = 'logger'): void {
    if (isLogging()) console.log(`[${module}]`, withoutSecrets(message));
  },
};
