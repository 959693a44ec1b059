import { StyleSheet } from 'react-native';
import { unkept } from '@/components/account/fields';
import { PasswordForm } from '@/components/account/PasswordForm';
import { BuildSettings } from '@/core/config/build';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { PasswordService } from '@/services/account/account';

const RULE = '支付密码只能是6~20位英文、数字或者下划线以及点';

const styles = StyleSheet.create({ forgotten: { alignSelf: 'flex-end', marginTop: -4, marginBottom: 12 } });

/** Changes the password with which a store pays from its balance or on credit. */
export default class ModifyPayPassword extends BasePage {
  override state: FrameState = { pageTitle: '修改支付密码' };

  private fields = {
    LoginPwd: {
      placeholder: '请输入登录密码',
      autoComplete: 'current-password',
      validate: 'isnull',
      error: '请输入登录密码',
    },
    OldPassword: {
      placeholder: '请输入旧支付密码',
      autoComplete: unkept,
      validate: 'isnull',
      error: '请输入旧支付密码',
      below: (
        <Touch role="link" reach={10} style={styles.forgotten} onPress={() => NavigateHelper.navigate('ForgetPayPwd')}>
          <Label type="link" size="sm" text="忘记支付密码？" />
        </Touch>
      ),
    },
    Password: {
      placeholder: '请输入新支付密码',
      autoComplete: unkept,
      validate: 'isnull|pwd',
      error: `新${RULE}`,
    },
    RepPassword: {
      placeholder: '请再次输入新支付密码',
      autoComplete: unkept,
      validate: 'isnull|pwd',
      error: `确认${RULE}`,
    },
  } as const;

  override _render() {
    return (
      <PasswordForm
        fields={this.fields}
        pictureError="请输入右侧验证码"
        cancel={() => NavigateHelper.navigate('StoreMain')}
        save={(form, saving) =>
          this.commit(saving, (done) => PasswordService.updatePayPassword('store', form, done), {
            success: '修改支付密码成功！',
            failure: '修改支付密码失败，请稍后再试',
          })
        }
      >
        <Label bold size="sm" text="重要提示：" />
        <Label
          type="gray"
          size="sm"
          text={`初始的旧支付密码为${BuildSettings.initialPayPassword}；如果您还没修改过支付密码，请立即修改后再使用预存款支付功能；已经修改过支付密码，请输入您设定的支付密码`}
        />
      </PasswordForm>
    );
  }
}
