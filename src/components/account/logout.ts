import { callPhone } from '@/components/site/openLink';
import { ApiConfig } from '@/core/config/apiConfig';
import { BuildSettings } from '@/core/config/build';
import { user } from '@/core/context/account';
import { GlobalContext } from '@/core/GlobalContext';
import { tellLogout } from '@/core/life/loginOut';
import { NavigateHelper } from '@/core/navigation/navigate';
import { ask } from '@/kit/overlays/ask';
import { showWaiting } from '@/kit/overlays/waiting';
import { LoginService } from '@/services/account/account';
import { UserService } from '@/services/account/savedAccounts';
import { TaskManager } from '@/services/account/tasks';

function logout(): void {
  const end = showWaiting();
  tellLogout().catch(() => {});
  TaskManager.cancelAllTask();
  if (user.isStore()) LoginService.storeLogout();
  UserService.deleteUser(user.fkFlag, user.fkId, user.userName || String(user.source.userName ?? ''), () =>
    GlobalContext.loginOut(true, () => {
      end();
      NavigateHelper.navigate('Login', { canBack: false });
    }),
  );
}

export const askLogout = (): void =>
  ask({
    title: '提示',
    text: '您确定要退出吗？',
    buttons: [{ text: '确定', main: true, press: logout }, { text: '取消' }],
  });

/** Customer service closes accounts, on the phone. */
export function askAccountEnd(): void {
  const number = ApiConfig.serviceTel || BuildSettings.serviceTel;
  ask({
    title: '提示',
    text: `您是否现在要拨打${number}电话，联系客服注销账号？`,
    buttons: [{ text: '确定', main: true, press: () => callPhone(number) }, { text: '取消' }],
  });
}
