import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VerifyCode } from '@/components/account/VerifyCode';
import { telling } from '@/core/feedback';
import { sheetWrite } from '@/core/flow/rowActions';
import { regular } from '@/core/utils/validation';
import { Button } from '@/kit/Button';
import { Input } from '@/kit/fields/Input';
import { Label, Run } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { PaymentService } from '@/services/payment/payment';
import { codeTitle, useCountdown } from './useCountdown';

interface CodeRequest {
  mobile: string;
  /** The code of the picture, and the picture's token. */
  verifyCode: string;
  codeToken: string;
}

interface VerifyMobileFormProps {
  /** Empty: the account has none yet. The payer types one, and it is bound to the account. */
  mobileNumber: string;
  onSendValidate: (request: CodeRequest, done: (ok: boolean) => void) => void;
  onSubmit: (mobileCode: string) => void;
}

function VerifyMobileForm({ mobileNumber, onSendValidate, onSubmit }: VerifyMobileFormProps) {
  const [mobile, setMobile] = useState('');
  const [codeToken, setCodeToken] = useState('');
  const [verifyCode, setVerifyCode] = useState('');
  const [mobileCode, setMobileCode] = useState('');
  const { left, start, stop } = useCountdown();

  const sendCode = () => {
    if (!mobileNumber && !regular.isMobile(mobile)) return void Toast.error('请输入正确的手机号码');
    if (verifyCode.length !== 4) return void Toast.error('请输入正确的图片验证码');
    if (left) return void Toast.message('短信校验码发送请求中，请耐心等待');
    start();
    onSendValidate({ mobile, verifyCode, codeToken }, (ok) => {
      if (!ok) stop();
    });
  };

  return (
    <View style={styles.body}>
      <View style={pageStyles.formItem}>
        <Label type="gray" style={pageStyles.formName} text="手机号码：" />
        {mobileNumber ? (
          <Label number text={mobileNumber} />
        ) : (
          <Input
            size="sm"
            value={mobile}
            keyboardType="phone-pad"
            autoComplete="tel"
            placeholder="请输入手机号码"
            onChangeText={setMobile}
            style={pageStyles.flex1}
          />
        )}
      </View>
      <VerifyCode loadCompleted={(code) => setCodeToken(code.codeToken)} onInputChanged={setVerifyCode} />
      <View style={pageStyles.formItem}>
        <Label type="gray" style={pageStyles.formName}>
          <Run type="danger">*</Run>校 验 码：
        </Label>
        <Input
          size="sm"
          value={mobileCode}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          placeholder="短信校验码"
          onChangeText={setMobileCode}
          style={pageStyles.flex1}
        />
        <Button
          type="primary"
          size="sm"
          title={codeTitle(left, '获取短信校验码')}
          onPress={sendCode}
          style={styles.send}
        />
      </View>
      <Button type="primary" size="lg" title="立即验证" onPress={() => onSubmit(mobileCode)} style={styles.submit} />
    </View>
  );
}

interface Phone {
  /** Empty: the account has none yet. */
  mobile: string;
  /** Sent to the server in place of the number. */
  token: string;
  /** The payment that needs it. */
  recordToken: string;
}

/**
 * Opens a sheet: the payer types the code sent to the account's phone, or binds a phone. Call the result to close it.
 */
export function openVerifyMobile(
  { mobile: known, token, recordToken }: Phone,
  verified: (mobile: string) => void,
): () => void {
  let newMobile = '';
  const securityToken = () => (known ? token : newMobile);
  const onSendValidate: VerifyMobileFormProps['onSendValidate'] = ({ mobile, verifyCode, codeToken }, done) => {
    newMobile = mobile;
    PaymentService.getVerifyMobileCode({ verifyCode, codeToken, securityToken: securityToken() }, (ok, message) => {
      done(ok);
      Toast.message(ok ? '校验码短信，发送成功！' : message);
    });
  };
  const sending = sheetWrite((ok, _) => {
    if (!ok) return;
    Toast.message('恭喜您，手机号校验成功！请重新点击支付');
    verified(known || newMobile);
  });
  const onSubmitValidate = (mobileCode: string, close: () => void) => {
    const validateType = known ? 'valid' : 'bind';
    const request = { mobileCode, securityToken: securityToken(), validateType, recordToken } as const;
    sending.send((done) => PaymentService.verifyMobile(request, telling(done)), close);
  };
  return openSheet({
    title: '验证手机',
    render: (close) => (
      <VerifyMobileForm
        mobileNumber={known}
        onSendValidate={onSendValidate}
        onSubmit={(code) => onSubmitValidate(code, close)}
      />
    ),
    closed: sending.closed,
  });
}

const styles = StyleSheet.create({
  body: { paddingBottom: 16 },
  send: { marginLeft: 8 },
  submit: { marginTop: 20, marginHorizontal: 16 },
});
