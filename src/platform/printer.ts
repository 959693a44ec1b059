import { DeviceEventEmitter, NativeModules } from 'react-native';
import { visitApp } from './outsideApp';
import { refusal } from './visit';

export interface Printer {
  name: string;
  address: string;
}

export interface PrintedField {
  name: string;
  value: string;
}

export interface PrintDetail {
  header: PrintedField[];
  body: {
    /** Which columns the goods have, by the key of their field. */
    goodsField: Record<string, boolean>;
    goodsList: Record<string, unknown>[];
  };
  footer: PrintedField[];
}

/** One printout on paper that is 58 or 80 mm wide. */
export interface PrintPayload {
  spec: string;
  title: string;
  /** 0 a test page, 1 the shopping list of an order, 2 the list of one dispatch. */
  type: number;
  data?: PrintDetail;
}

/** What a printout fails with; the code "-1003" says that no printer is connected. */
export interface PrintFailure {
  code: string;
  message: string;
}

/** 101: connected, `data` being the address; 103: disconnected. */
export interface PrinterState {
  code: number;
  message: string;
  data: string;
}

/** Type 0: a printer was found; any other: the search has ended. */
export interface PrinterFound extends Printer {
  type: number;
}

interface Module {
  checkState(): Promise<unknown>;
  getConnected(): Promise<Printer | null>;
  startScan(): Promise<unknown>;
  stopScan(): Promise<unknown>;
  connect(address: string): Promise<unknown>;
  disconnect(address: string): Promise<unknown>;
  printf(payload: PrintPayload): Promise<unknown>;
}

const CONNECT = 'ble_connect';
const SCAN = 'ble_scan';

const nearby: Printer[] = [
  { name: '便携打印机 58mm', address: '5A:4C:31:00:58:01' },
  { name: '仓库打印机 80mm', address: '5A:4C:31:00:80:02' },
  { name: '前台打印机 80mm', address: '5A:4C:31:00:80:03' },
];
let connected: Printer | null = null;
let search: ReturnType<typeof setTimeout> | undefined;

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const tell = (code: number, message: string, data: string) =>
  DeviceEventEmitter.emit(CONNECT, { code, message, data } satisfies PrinterState);

function find(index: number): void {
  search = setTimeout(() => {
    const printer = nearby[index];
    DeviceEventEmitter.emit(SCAN, printer ? { type: 0, ...printer } : { type: 1, name: '', address: '' });
    if (printer) find(index + 1);
  }, 500);
}

function receipt({ title, type, data }: PrintPayload): string {
  const fields = (list: PrintedField[] = []) => list.map(({ name, value }) => `${name}：${value}`);
  const goods = (data?.body.goodsList ?? []).map((row) => `${row.Name}  ${row.AuxQty}${row.AuxUnit}  ${row.Payables}`);
  const heading = ['打印测试', '购物单', '发货单'][type];
  return [title, heading, ...fields(data?.header), ...goods, ...fields(data?.footer)].join('\n');
}

/** Printers that are always near: the same ways without the host's Bluetooth, and the paper is a message. */
const standIn: Module = {
  checkState: async () => true,
  getConnected: async () => connected,
  async startScan() {
    clearTimeout(search);
    find(0);
  },
  stopScan: async () => clearTimeout(search),
  async connect(address) {
    await wait(400);
    connected = nearby.find((printer) => printer.address === address) ?? null;
    if (!connected) throw { code: '-1002', message: '连接打印机失败' } satisfies PrintFailure;
    tell(101, '打印机已连接', address);
  },
  async disconnect(address) {
    await wait(200);
    connected = null;
    tell(103, '打印机已断开', address);
  },
  async printf(payload) {
    if (!connected) throw { code: '-1003', message: '打印机未连接，请先连接打印机' } satisfies PrintFailure;
    const done = await visitApp({ app: connected.name, text: receipt(payload), yes: '完成' });
    if (!done) throw { code: '-1001', message: '打印已取消' } satisfies PrintFailure;
  },
};

/** Why this build can't print at all. */
const missing = () => (NativeModules.BlePrinter ? undefined : refusal({ app: '蓝牙打印' }));

async function host(): Promise<Module> {
  const message = missing();
  if (message) throw { code: '', message } satisfies PrintFailure;
  return (NativeModules.BlePrinter as Module | undefined) ?? standIn;
}

const listen =
  <T>(event: string) =>
  (heard: (news: T) => void) => {
    const watch = DeviceEventEmitter.addListener(event, heard);
    return () => watch.remove();
  };

/** The Bluetooth receipt printer. A connection lasts beyond the page that made it; its changes arrive as events. */
export const BlePrinter = {
  missing,
  checkState: async () => (await host()).checkState(),
  getConnected: async () => (await host()).getConnected(),
  startScan: async () => (await host()).startScan(),
  stopScan: async () => (await host()).stopScan(),
  connect: async (address: string) => (await host()).connect(address),
  disconnect: async (address: string) => (await host()).disconnect(address),
  /** Rejects with a `PrintFailure`. */
  printf: async (payload: PrintPayload) => (await host()).printf(payload),

  /** These return their own end. */
  onConnect: listen<PrinterState>(CONNECT),
  onScan: listen<PrinterFound>(SCAN),
};
