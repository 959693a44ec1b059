import { text } from '@/core/utils/read';
import type { MiniProgram } from '@/platform/wechat';

/** What a payment web page asks of the app. */
export type Request =
  { kind: 'program'; program: MiniProgram; callback: string } | { kind: 'paid'; params: unknown; callback: string };

const TYPES: Record<string, number> = { develop: 1, trail: 2 };
/** `name` or `object.name`: nothing else of a page's making ever runs in a script of ours. */
const NAME = /^[A-Za-z_$][\w$]*(\.[A-Za-z_$][\w$]*)*$/;

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

/** Nothing for messages that are not for the app. */
export function readMessage(message: string): Request | undefined {
  let data: unknown;
  try {
    data = JSON.parse(message);
  } catch {
    return undefined;
  }
  if (!isRecord(data)) return undefined;
  const callback = NAME.test(text(data.callback)) ? text(data.callback) : '';
  const params = isRecord(data.params) ? data.params : {};
  if (data.method === 'MicroPay.onPayComplete') return { kind: 'paid', params, callback };
  if (data.method !== 'MicroPay.openWechatMiniProgram') return undefined;
  const program = {
    userName: text(params.mp_username),
    pagePath: text(params.mp_path),
    miniProgramType: TYPES[text(params.mp_version)] ?? 0,
  };
  return { kind: 'program', program, callback };
}

/** A script that calls a function of the page; it runs after the page's own. */
export const callScript = (name: string, value: unknown): string => `${name}(${JSON.stringify(value) ?? 'null'})`;

/** What a mini program says is JSON or plain text. */
export function readExtension(message: string): unknown {
  try {
    return JSON.parse(message);
  } catch {
    return message;
  }
}
