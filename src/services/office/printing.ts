import { type PrintTemplate, templateInUse } from '@/models/office/print';
import { BlePrinter, type PrintFailure, type PrintPayload } from '@/platform/printer';
import { AuthorizeService } from '@/services/account/authorize';

/** The width of the printer's paper in millimetres. */
export const paperWidth = (): '58' | '80' =>
  String(AuthorizeService.getUserBluetoothPrintSpec()) === '58' ? '58' : '80';

/** What the user wants printed: 1 of an order, 2 of a dispatch. */
export const printTemplate = (type: number): PrintTemplate =>
  templateInUse(AuthorizeService.getUserBluetoothPrint(type) as Partial<PrintTemplate> | null, type);

/** Prints on the chosen paper; `done` hears why nothing was printed, if so. */
export function print(payload: Omit<PrintPayload, 'spec'>, done: (failure?: PrintFailure) => void): void {
  BlePrinter.printf({ spec: paperWidth(), ...payload }).then(
    () => done(),
    (error?: Partial<PrintFailure>) =>
      done({ code: String(error?.code ?? ''), message: error?.message || '打印失败，请稍后重试！' }),
  );
}
