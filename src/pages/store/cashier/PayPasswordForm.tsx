import { createRef, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { unkept } from '@/components/account/fields';
import type { Done } from '@/core/answer';
import { locks } from '@/core/context/locks';
import { Button } from '@/kit/Button';
import { Input } from '@/kit/fields/Input';
import { Label, Run } from '@/kit/Label';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { amountText } from '@/models/goods/prices';
import { AuthorizeService } from '@/services/account/authorize';
import { forgetPassword } from './forgetPassword';
import { codeTitle, useCountdown } from './useCountdown';

export interface PaySecrets {
  passport: string;
  mobileCode: string;
}

interface PayPasswordFormProps {
  /** Where the money comes from, and what is left there. */
  purse: string;
  balance: number;
  isPhoneVerify: boolean;
  mobileNumber: string;
  mobileValidated: boolean;
  getMobileCode: (done: Done<unknown>) => void;
  onClickValidate: () => void;
  onClosed: () => void;
  /** `end` runs once the request is over. */
  submitPay: (typed: PaySecrets, end: () => void) => void;
}

function PayPasswordForm(props: PayPasswordFormProps) {
  const { isPhoneVerify, mobileValidated, mobileNumber, onClosed } = props;
  const [passport, setPassport] = useState('');
  const [mobileCode, setMobileCode] = useState('');
  const [isSubmit, setIsSubmit] = useState(false);
  const { left, start, stop } = useCountdown();
  const closeForget = useRef<() => void>(undefined);
  useEffect(() => () => closeForget.current?.(), []);
  const mayPay = !isPhoneVerify || mobileValidated;

  const submit = () => {
    if (isSubmit) return;
    if (passport.length < 6) {
      setPassport('');
      // It is empty after each attempt, also when the network or the code was at fault.
      return void Toast.message(passport ? '您输入的支付密码不正确！' : '请输入支付密码！');
    }
    if (isPhoneVerify && mobileCode.length !== 4) return void Toast.message('您输入的验证码错误');
    setIsSubmit(true);
    props.submitPay({ passport, mobileCode }, () => {
      setIsSubmit(false);
      // The digits are hidden: nobody could correct them, so the password is typed anew.
      setPassport('');
    });
  };

  const sendCode = () => {
    if (left) return void Toast.message('短信验证码发送请求中，请耐心等待');
    start();
    props.getMobileCode((ok, message) => {
      if (ok) return void Toast.message('验证码发送成功，收到后，请尽快填入');
      stop();
      Toast.message(message);
    });
  };

  const pay = isSubmit ? { text: '请稍候' } : { text: '确定', main: true };
  return (
    <SheetFrame
      title="支付密码验证"
      close={onClosed}
      buttons={mayPay ? [{ text: '取消' }, { ...pay, press: submit }] : undefined}
    >
      <View style={styles.body}>
        <Label>
          {`可用${props.purse}：`}
          <Run bold number>
            {amountText(props.balance)}
          </Run>
        </Label>
        {mayPay ? (
          <View>
            <Input
              secureTextEntry
              autoFocus
              autoComplete={unkept}
              value={passport}
              placeholder="请输入支付密码"
              onChangeText={setPassport}
              onSubmitEditing={submit}
            />
            {AuthorizeService.checkLogin(1) ? (
              <Button
                type="link"
                size="sm"
                title="忘记密码？"
                onPress={() => {
                  closeForget.current = forgetPassword();
                }}
                style={styles.forget}
              />
            ) : null}
          </View>
        ) : (
          <View style={styles.row}>
            <Touch reach={12} onPress={props.onClickValidate}>
              <Label type="danger" text="您还未验证手机号，请" />
            </Touch>
            <Button type="link" size="sm" title="点此验证" onPress={props.onClickValidate} />
          </View>
        )}
        {isPhoneVerify && mobileValidated ? (
          <>
            <Label text={`手机号码：${mobileNumber || '未设置手机号码'}`} />
            <View style={styles.row}>
              <Input
                value={mobileCode}
                keyboardType="number-pad"
                autoComplete="one-time-code"
                placeholder="短信验证码"
                onChangeText={setMobileCode}
                style={styles.code}
              />
              <Button type="primary" title={codeTitle(left, '获取验证码')} onPress={sendCode} />
            </View>
          </>
        ) : null}
      </View>
    </SheetFrame>
  );
}

const LOCK = 'global_passport_verify';

/**
 * Asks a payer for the payment password, and for the code of a text message where the site wants one. The returned
 * function closes the sheet; there is none while one is open already.
 */
export function openPayPassword(form: Omit<PayPasswordFormProps, 'onClosed'>): (() => void) | undefined {
  if (locks.get(LOCK)) return undefined;
  locks.lock(LOCK);
  const sheet = createRef<OverlayHandle>();
  const key = Overlay.show(
    <Overlay.PullView ref={sheet} onDisappearCompleted={() => locks.unlock(LOCK)}>
      <PayPasswordForm {...form} onClosed={() => sheet.current?.close()} />
    </Overlay.PullView>,
  );
  return () => Overlay.hide(key);
}

const styles = StyleSheet.create({
  body: { gap: 14, padding: 16 },
  forget: { alignSelf: 'flex-end', marginTop: 6 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  code: { width: 120 },
});
