import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { unkept } from '@/components/account/fields';
import { BuildSettings } from '@/core/config/build';
import { locks } from '@/core/context/locks';
import { telling } from '@/core/feedback';
import { sheetWrite } from '@/core/flow/rowActions';
import { Input } from '@/kit/fields/Input';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { PaymentService } from '@/services/payment/payment';

const NOTHING = { loginPwd: '', oldPwd: '', payPwd: '', againPwd: '' };

type TypedPasswords = typeof NOTHING;

const rows: [name: keyof TypedPasswords, title: string, placeholder: string][] = [
  ['loginPwd', '登录密码：', '请输入登录密码'],
  ['oldPwd', '旧支付密码：', '请输入旧支付密码'],
  ['payPwd', '新支付密码：', '请输入新支付密码'],
  ['againPwd', '确认密码：', '请再次输入支付密码'],
];

function ModifyPayPasswordForm({ onChangeNotice }: { onChangeNotice: (typed: TypedPasswords) => void }) {
  const [typed, setTyped] = useState(NOTHING);
  const change = (part: Partial<TypedPasswords>) => {
    const next = { ...typed, ...part };
    setTyped(next);
    onChangeNotice(next);
  };
  return (
    <View>
      {rows.map(([name, title, placeholder]) => (
        <View key={name} style={pageStyles.formItem}>
          <Label type="gray" style={styles.title} text={title} />
          <Input
            secureTextEntry
            autoComplete={name === 'loginPwd' ? 'current-password' : unkept}
            value={typed[name]}
            placeholder={placeholder}
            onChangeText={(text) => change({ [name]: text })}
            style={styles.input}
          />
        </View>
      ))}
      <Label
        type="danger"
        size="sm"
        style={styles.hint}
        text={`提示：如果未修改过初始支付密码，请修改后再进行支付；初始旧支付密码为${BuildSettings.initialPayPassword}`}
      />
    </View>
  );
}

const LOCK = 'global_passport_modal';

/**
 * A store pays from its balance or credit only with a payment password of its own. Call the returned function to close
 * the sheet.
 */
export function openModifyPassword(recordToken: string, changed: () => void): (() => void) | undefined {
  if (locks.get(LOCK)) return undefined;
  locks.lock(LOCK);
  let modify = NOTHING;
  const saving = sheetWrite((ok, said) => {
    if (!ok) return;
    Toast.message(String(said), 2);
    changed();
  });
  const saveModify = (close: () => void) =>
    saving.send((done) => PaymentService.modifyPassport({ ...modify, recordToken }, telling(done)), close);
  const onChangeNotice = (typed: TypedPasswords) => {
    modify = typed;
  };
  return openSheet({
    title: '支付密码',
    render: () => <ModifyPayPasswordForm onChangeNotice={onChangeNotice} />,
    buttons: [{ text: '取消' }, { text: '确定', main: true, press: saveModify }],
    closed: () => {
      locks.unlock(LOCK);
      saving.closed();
    },
  });
}

const styles = StyleSheet.create({
  title: { width: 96 },
  input: { flex: 1, borderWidth: 0, backgroundColor: 'transparent' },
  hint: { padding: theme.cardPadding },
});
