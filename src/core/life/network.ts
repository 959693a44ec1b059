import { readNetwork, watchNetwork } from '@/platform/network';
import { syncUpdate } from '@/platform/updates';
import { flags } from '../context/flags';
import { pushCommander } from '../events';
import { feedback } from '../feedback';

const TEXTS = {
  none: '设备处于离线状态，所有操作都是无效的哦，赶快连接网络吧！',
  wifi: '当前处于WiFi环境，去尽情欢购吧！',
  '4g': '设备处于移动网络，请注意数据流量的使用哦！',
  unknown: '',
};

export function getNetWorkConnected(done?: (connected: boolean) => void): void {
  readNetwork()
    .then((state) => {
      flags.appNetWorkConnected = state.isConnected;
    })
    .catch(() => {})
    .finally(() => done?.(flags.appNetWorkConnected));
}

/** Looks for newer scripts of the app; they are installed at the next start. */
export function codePushCheckUpdate(): void {
  if (!flags.isDebugger) syncUpdate().catch(() => {});
}

let watching = false;

/** Follows the network; the first report is silent, every change of kind after it is announced. */
export function monitorNetWorkStatus(): void {
  if (watching) return;
  watching = true;
  watchNetwork(({ type, isConnected }) => {
    const name = type.toLowerCase();
    const kind = name === 'none' || name === 'wifi' || name === 'unknown' ? name : '4g';
    flags.appNetWorkConnected = isConnected;
    if (!flags.appNetWorkStatus) flags.appNetWorkStatus = kind;
    if (flags.appNetWorkStatus === kind) return;
    flags.appNetWorkStatus = kind;
    pushCommander('app_network_changed');
    if (isConnected) codePushCheckUpdate();
    if (TEXTS[kind]) feedback.message(TEXTS[kind], 2);
  });
}
