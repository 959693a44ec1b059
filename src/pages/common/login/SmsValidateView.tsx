import { useEffect, useRef, useState } from 'react';
import { allowCode, codeField } from '@/components/account/fields';
import type { Done } from '@/core/answer';
import { dns } from '@/core/context/site';
import { latest } from '@/core/flow/latest';
import { sendOnce, writeAction } from '@/core/flow/write';
import { Setting } from '@/core/site/settings';
import { Button } from '@/kit/Button';
import { AInput } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { LoginService } from '@/services/account/account';
import { MessageService } from '@/services/account/messages';
import { forms } from '@/services/orders/forms';
import { QuietLink } from './QuietLink';

interface Props {
  /** Where the account lives; tells its site when none is resolved. */
  domain: string;
  mobile: string;
  callBack: (ok: boolean) => void;
}

/** The second factor of a store's login: a code sent to its phone. */
export function SmsValidateView({ domain, mobile, callBack }: Props) {
  const input = useRef<AInput>(null);
  const [code, setCode] = useState('');
  const [isExecuting, setExecuting] = useState(false);
  const [actions] = useState(() => ({ send: writeAction(), check: writeAction(setExecuting), only: latest() }));
  const site = useRef(dns.proprietorId);

  const withSite = (next: (proprietorId: number) => void) => {
    if (site.current || !domain) return next(site.current);
    Setting.getProprietorDomain('pc', domain.replace(/^.+?\/\//, ''), (record) => {
      site.current = Number(record.ProprietorId) || 0;
      next(site.current);
    });
  };

  const bindSmsVerifyCode = (start: () => void) => {
    if (!mobile) return void Toast.message('手机号码不能为空');
    const ask = (done: Done<unknown>) =>
      withSite((proprietorId) =>
        MessageService.getSmsVerifyCode({ mobile, proprietorId }, 'info.smscode.get', done, false),
      );
    sendOnce(actions.send, ask, { again: true, over: (ok, _) => ok && start() });
  };

  const onValidate = () => {
    if (actions.check.busy) return;
    const form = {
      Mobile: { value: mobile, validate: 'mobile' },
      ValidateCode: { value: code, validate: 'isnull', error: '请输入正确的短信校验码' },
    };
    if (!forms.formValidate(form)) return;
    const check = (done: Done<unknown>) =>
      withSite((proprietorId) => LoginService.smsValidate({ mobile, code, proprietorId }, actions.only(done)));
    sendOnce(actions.check, check, {
      success: '手机验证成功，正在登录',
      failure: '手机验证失败，请稍后再试',
      over: (ok, _) => ok && callBack(true),
    });
  };

  useEffect(() => {
    allowCode(input.current, true);
    return actions.only.cancel;
  }, [actions]);
  useEffect(() => {
    if (input.current) input.current.bindCallBack = bindSmsVerifyCode;
  });

  return (
    <>
      <AInput type="phone" value={mobile} placeholder="手机号码" editable={false} />
      <AInput
        {...codeField}
        ref={input}
        value={code}
        returnKeyType="done"
        returnKeyLabel="验证"
        onBindInputChange={({ value }) => setCode(value)}
        onSubmitPress={onValidate}
      />
      <Button type="primary" size="lg" title={isExecuting ? '正在验证.........' : '验证登录'} onPress={onValidate} />
      <QuietLink title="暂不验证，返回登录" onPress={() => callBack(false)} />
    </>
  );
}
