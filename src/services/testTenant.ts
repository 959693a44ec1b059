import { afterAll, beforeAll, beforeEach } from 'vitest';
import type { Done } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { setFeedback } from '@/core/feedback';
import { startTenant } from '../../scripts/lib.mjs';
import type { Fault } from '../../tenant/control';
import { type AccountRole, LoginService } from './account/account';

/** Calls a service and waits for the content that it answers with; a refusal is thrown. */
export const ask = <A extends unknown[], T>(service: (...args: [...A, Done<T>]) => void, ...args: A): Promise<T> =>
  new Promise((resolve, reject) =>
    service(...args, (ok, answer) => (ok ? resolve(answer) : reject(new Error(answer)))),
  );

export async function login(UserName = '13800002046', Password = 'linxi888', role: AccountRole = 'store') {
  const form = { UserName: { value: UserName }, Password: { value: Password } };
  const [account] = await ask(LoginService.verifyLogin, '', role, form);
  const enter = (passport: string, done: Done<unknown>) => LoginService.tokenLogin(role, passport, done);
  await ask(enter, account.Token);
}

/** The wholesaler's manager, and one of its sales clerks. */
export const loginManager = () => login('13800001111', 'guanli888', 'supplier');
export const loginClerk = () => login('13800001122', 'yewu888', 'supplier');

/** Runs a file's tests against a stand-in tenant, which starts anew for each, with 林溪便利店 logged in. */
export function withTenant({ dialect = false } = {}) {
  let tenant: Awaited<ReturnType<typeof startTenant>>;
  /** What was shown to the user. */
  const texts: string[] = [];
  const control = async (path: string, data?: object): Promise<unknown> => {
    const headers = { 'content-type': 'application/json' };
    const body = data && { method: 'POST', headers, body: JSON.stringify(data) };
    return (await fetch(`${tenant.url}/test/${path}`, body)).json();
  };

  beforeAll(async () => {
    tenant = await startTenant({ TENANT_PORT: '0', TENANT_DIALECT: dialect ? '1' : '' });
    Object.assign(ApiConfig, { apiDomain: tenant.url, uploadDomain: tenant.url, expressDomain: tenant.url });
    const say = (text: string, _seconds?: number, closed?: () => void) => {
      texts.push(text);
      closed?.();
    };
    setFeedback({ message: say, success: say, error: say, ask: ({ buttons }) => buttons?.[0].press?.() });
  });
  afterAll(() => void tenant.child.kill());
  beforeEach(async () => {
    await control('reset', {});
    texts.length = 0;
    await login();
  });

  return { texts, control, fault: (data: Fault) => control('fault', data) };
}
