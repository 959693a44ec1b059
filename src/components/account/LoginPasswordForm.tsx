import { user } from '@/core/context/account';
import { forThisLogin } from '@/core/flow/thisLogin';
import { sendOnce } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Toast } from '@/kit/overlays/Toast';
import { PasswordService } from '@/services/account/account';
import { PasswordForm } from './PasswordForm';

const RULE = '密码错误，密码只能是6~20位英文、数字或者下划线以及点';

const fields = {
  LoginPwd: {
    placeholder: '请输入旧密码',
    autoComplete: 'current-password',
    validate: 'isnull',
    error: `旧${RULE}`,
  },
  Password: {
    placeholder: '请输入新密码',
    autoComplete: 'new-password',
    validate: 'isnull|pwd',
    error: `新${RULE}`,
  },
  RepPassword: {
    placeholder: '请再次输入新密码',
    autoComplete: 'new-password',
    validate: 'isnull|pwd',
    error: '两次输入的密码不一致',
  },
} as const;

/** Changes the login password, with which the user then logs in anew. */
export const LoginPasswordForm = ({ role }: { role: 'store' | 'supplier' }) => (
  <PasswordForm
    fields={fields}
    pictureError="请输入正确的校验码"
    cancel={() => NavigateHelper.navigate(role === 'store' ? 'StoreMain' : user.staffHome())}
    save={(form, saving) =>
      sendOnce(saving, (done) => PasswordService.updateLoginPassword(role, form, forThisLogin(done)), {
        failure: '修改密码失败，请稍后再试',
        // The old login has ended, wherever the user is by now.
        over: (ok, _) =>
          ok &&
          Toast.message('修改密码成功,为保障您账号安全，请重新登录', 1, () =>
            GlobalContext.loginOut(true, () => NavigateHelper.navigate('Login', { canBack: false })),
          ),
      })
    }
  />
);
