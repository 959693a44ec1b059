import { Alert } from 'react-native';
import { expect, test, vi } from 'vitest';
import { BlePrinter } from './printer';
import { Alipay } from './wallets';
import { WeChat } from './wechat';

vi.mock('./outsideApp', () => import('./outsideApp.ts'));

test('a build for a live server has no pretend wallet and no pretend printer', async () => {
  const pay = () => Alipay.pay({ subject: '', totalAmount: 1, noticeUrl: '' } as Parameters<typeof Alipay.pay>[0]);
  // Presses the last button of the dialog.
  vi.spyOn(Alert, 'alert').mockImplementation((_title, _text, buttons) => void buttons?.at(-1)?.onPress?.());
  expect(await pay()).toMatchObject({ resultStatus: 9000 });
  vi.stubEnv('EXPO_PUBLIC_API', 'https://api.example.com');
  expect(await pay()).toMatchObject({ resultStatus: 6001 });
  // Nothing comes of these that anybody could wait for.
  await expect(WeChat.pay({} as Parameters<typeof WeChat.pay>[0])).rejects.toThrow();
  expect(await WeChat.launchMiniProgram({ userName: '', pagePath: '', miniProgramType: 0 })).toBe(false);
  await expect(BlePrinter.startScan()).rejects.toMatchObject({ message: '当前版本不支持蓝牙打印' });
});
