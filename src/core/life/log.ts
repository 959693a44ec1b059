import { user } from '../context/account';
import { flags } from '../context/flags';
import { dblogger } from '../storage/logTable';

type Done = (ok: boolean, message?: string) => void;

/** The developer's log on this device; written in debug and developer mode only. */
export const log = {
  write(message: unknown, module: string, done?: Done): void {
    if (!flags.isDebugger && !flags.isDeveloper) return;
    dblogger.insert({ fkFlag: user.fkFlag, fkId: user.fkId, fkWay: 2, message, module }, done);
  },
  remove(id: number | undefined, done?: Done): void {
    if (!id || id < 1) done?.(false, '未指定数据标识！');
    else dblogger.delete({ id }, done);
  },
  clear: (done?: Done): void => dblogger.delete({ id: '[#]>=[#]0' }, done),
};
