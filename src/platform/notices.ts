import * as Notifications from 'expo-notifications';
import { NativeModules, Platform } from 'react-native';
import { requestPermission, wishPermission } from './asking';

interface PushModule {
  setAlias(sequence: number, alias: string): void;
  deleteAlias(sequence: number): void;
  isPushStopped(answer: (stopped: boolean) => void): void;
  stopPush(): void;
  resumePush(): void;
}

/** The push service's SDK, where the native host carries it. */
const push = NativeModules.PushModule as PushModule | undefined;

export function setPushAlias(sequence: number, alias: string): void {
  if (!push) return;
  push.setAlias(sequence, alias);
  // Asked once, when something is to be told for the first time.
  wishPermission('notifications').catch(() => {});
}
export const deletePushAlias = (sequence: number): void => push?.deleteAlias(sequence);

let stopped = false;
export const isPushStopped = (): Promise<boolean> =>
  push ? new Promise((resolve) => push.isPushStopped(resolve)) : Promise.resolve(stopped);

export function setPushStopped(stop: boolean): void {
  stopped = stop;
  if (stop) push?.stopPush();
  else if (push) {
    push.resumePush();
    requestPermission('notifications').catch(() => {});
  }
}

/** The number on the app's icon; an iPhone shows it only when the user allows it. */
export async function setBadge(count: number): Promise<void> {
  if (Platform.OS === 'ios' && count > 0 && !(await wishPermission('notifications'))) return;
  await Notifications.setBadgeCountAsync(count);
}

/** An iPhone has what came along with a push in its trigger, unless Expo's own push service has sent it. */
function payloadOf({ notification }: Notifications.NotificationResponse): Record<string, unknown> {
  const { trigger, content } = notification.request;
  return { ...(trigger && 'payload' in trigger && trigger.payload), ...content.data };
}

/** Whether the user has opened a notification since `forgetNotice`. */
export const hasNotice = (): boolean => !!Notifications.getLastNotificationResponse();
export const forgetNotice = (): void => Notifications.clearLastNotificationResponse();

/** Calls back with the payload of a notification that the user opened, also the one that started the app. */
export function onNoticeOpened(opened: (payload: Record<string, unknown>) => void): () => void {
  const first = Notifications.getLastNotificationResponse();
  // New scripts start the app again, but nobody has opened it again.
  forgetNotice();
  if (first) opened(payloadOf(first));
  const watch = Notifications.addNotificationResponseReceivedListener((response) => opened(payloadOf(response)));
  return () => watch.remove();
}
