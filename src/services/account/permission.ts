import { REFUSED_TEXT } from '@/core/answer';
import { feedback, toldBy } from '@/core/feedback';
import { requestPermission } from '@/platform/asking';
import { openSettings, type Permission } from '@/platform/permissions';

interface Texts {
  unavailable: string;
  refused: string;
  blocked: string;
}

const texts = {
  location: {
    unavailable: '您的设备不支持定位功能',
    refused: '您已经拒绝授权APP定位权限,无法获取到当前位置信息',
    blocked: '您已经禁用APP定位权限,无法获取到当前位置信息',
  },
  photo: {
    unavailable: '您的设备不支持访问相册功能',
    refused: '您已经拒绝授权APP访问相册权限,图片文件访问受限',
    blocked: '您已经禁用APP访问相册权限,图片文件访问受限',
  },
  write: {
    unavailable: '您的设备不支持写入SD功能',
    refused: '您已经拒绝授权APP写入SD权限,文件保存受限',
    blocked: '您已经禁用APP写入SD权限,文件保存受限',
  },
  bluetooth: {
    unavailable: '您的设备不支持蓝牙功能',
    refused: '您已经拒绝授权APP使用蓝牙权限,无法使用蓝牙打印设备',
    blocked: '您已经禁用APP使用蓝牙权限,无法使用蓝牙打印设备',
  },
} satisfies Partial<Record<Permission, Texts>>;

type Kind = keyof typeof texts;

/** Runs `granted` when the user allows it and says why when not; `refused` hears every other ending. */
async function check(kind: Kind, granted: () => void, refused?: () => void): Promise<void> {
  const text = texts[kind];
  try {
    const now = await requestPermission(kind);
    if (now === 'granted') return granted();
    if (now === 'denied') feedback.message(text.refused, 2);
    else if (now === 'unavailable') feedback.ask({ text: text.unavailable });
    else if (now === 'blocked') {
      const buttons = [{ text: '关闭' }, { text: '去设置开启权限', main: true, press: PermissionManager.openSetting }];
      feedback.ask({ title: '提示', text: text.blocked, buttons });
    }
  } catch (error) {
    feedback.message(toldBy(error) || REFUSED_TEXT, 2);
  }
  refused?.();
}

const checking =
  (kind: Kind) =>
  (granted: () => void, refused?: () => void): void =>
    void check(kind, granted, refused);

/** Asks for what a page needs of the phone before it uses it. */
export const PermissionManager = {
  openSetting: (): void => void openSettings().catch(() => feedback.ask({ title: '无法打开设置界面' })),
  checkLocation: checking('location'),
  /** No page of this app calls it: the album asks by itself. */
  checkPhoto: checking('photo'),
  checkWrite: checking('write'),
  checkBluetooth: checking('bluetooth'),
};
