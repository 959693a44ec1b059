import { user } from '@/core/context/account';
import type { PageLink } from '@/core/navigation/pages';
import { Confirm } from '@/kit/overlays/Confirm';
import { Toast } from '@/kit/overlays/Toast';
import { AuthorizeService } from '@/services/account/authorize';

/** The user's home page: its name and its route. */
export const homeName = (): string => (user.isStore() ? '客户中心' : '管理中心');
export const homeRoute = () => (user.isStore() ? 'StoreMain' : user.staffHome());

/** Asks before the user leaves without paying. Call the returned function to close the question. */
export function askToLeave(leave: (...link: PageLink) => void): () => void {
  const { fkFlag, fkId } = AuthorizeService.getEntity();
  if (fkFlag < 1 || fkId < 1) {
    Toast.message('检测到您的登录身份信息已失效，请重新登录！', 1);
    leave('Login', { canBack: false });
    return () => {};
  }
  const hide = () => Confirm.hide(key);
  const go = () => {
    hide();
    leave(homeRoute());
  };
  const key = Confirm.show({
    title: '提示',
    description: `您确定要离开收银台,返回至${homeName()}吗？`,
    button: [
      { text: '确定', type: 'sure', onPress: go },
      { text: '取消', stays: true, onPress: hide },
    ],
  });
  return hide;
}
