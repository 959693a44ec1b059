import { type Data, type Done, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { writeAction } from '@/core/flow/write';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime, getNowTime } from '@/core/utils/dates';
import { text } from '@/core/utils/read';
import { Toast } from '@/kit/overlays/Toast';
import { toPrintDetail } from '@/models/office/print';
import { print, printTemplate } from '@/services/office/printing';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { PrintedOrder } from '@/services/orders/supplierRecords';

const NO_PRINTER = '-1003';

/** What the server knows of a document, as it stands on paper. */
export function printedInfo(info: Data): Data {
  const driver = [info.RouteName, info.VehicleName, info.DriverName].map(text).join('  ');
  return {
    ...info,
    AddTime: formatDateTime(text(info.AddTime)),
    DeliveryTime: formatDateTime(text(info.DeliveryTime)),
    ConsigneeMobile: text(info.ConsigneeMobile).replace(/(\d{3})\d{4}(\d{4})/, '$1****$2'),
    Dispatcher: info.Dispatcher || user.role.Name,
    PrintTime: getNowTime(),
    DispatchInfo: Number(info.IsSelfDispatch) === 1 ? driver : '',
  };
}

const printing = writeAction();

/** Prints one paper at a time; says why when nothing comes out. */
function printDocument(type: 1 | 2, load: (done: Done<PrintedOrder>) => void): void {
  const isFree = printing.run((end) =>
    load((ok, answer) => {
      const [info] = (ok && answer.info) || [];
      if (!ok || !info) {
        end(false);
        return void Toast.message(ok ? '没有可打印的内容' : reasonOf(answer) || '获取打印内容失败');
      }
      const data = toPrintDetail(printTemplate(type), printedInfo(info), answer.items ?? []);
      const title = wholesale.coreConfig.SiteName || ApiConfig.appName;
      // Some printers never answer: after this time the next paper can be printed.
      setTimeout(() => end(false), 30_000);
      print({ title, type, data }, (failure) => {
        end(false);
        if (!failure) return;
        Toast.message(failure.message);
        if (failure.code === NO_PRINTER) NavigateHelper.navigate('BluetoothPrint');
      });
    }),
  );
  if (!isFree) Toast.message('正在打印，请稍候');
}

export const printOrder = (orderId: number): void =>
  printDocument(1, (done) => SupplierOrderService.printOrder(orderId, done));

export const printDispatch = (dispatchId: number): void =>
  printDocument(2, (done) => SupplierOrderService.printDispatch(dispatchId, done));
