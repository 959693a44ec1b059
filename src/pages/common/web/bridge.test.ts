import { expect, it } from 'vitest';
import { callScript, readMessage } from './bridge';

const read = (message: object) => readMessage(JSON.stringify(message));

it('reads what payment pages ask for and ignores the rest', () => {
  const open = { method: 'MicroPay.openWechatMiniProgram', params: { mp_username: 'gh_1', mp_version: 'trail' } };
  expect(read({ ...open, callback: 'pay.opened' })).toEqual({
    kind: 'program',
    program: { userName: 'gh_1', pagePath: '', miniProgramType: 2 },
    callback: 'pay.opened',
  });
  expect(read({ method: 'MicroPay.onPayComplete' })).toEqual({ kind: 'paid', params: {}, callback: '' });
  for (const other of ['', 'null', '{"method":"x"}', '[1']) expect(readMessage(other)).toBeUndefined();
});

it('runs nothing that a page puts in the place of a function name', () => {
  for (const callback of ['alert(1);f', 'a.b[c]', 'a..b', '1a', 'a\nb', 7]) {
    expect(read({ method: 'MicroPay.onPayComplete', callback })).toMatchObject({ callback: '' });
  }
  expect(callScript('a.b', { data: '"</script>' })).toBe('a.b({"data":"\\"</script>"})');
});
