import { expect, test, vi } from 'vitest';
import { flags } from '../context/flags';
import { setFeedback } from '../feedback';
import { dblogger } from '../storage/logTable';
import { LoggerUtils } from './logger';

test('notes are taken in developer mode only, and never with secrets', () => {
  const shown = vi.fn();
  const insert = vi.spyOn(dblogger, 'insert').mockImplementation(() => {});
  setFeedback({ message: shown, error: shown });
  LoggerUtils.write('a');
  expect([shown.mock.calls, insert.mock.calls]).toEqual([[], []]);

  flags.isDeveloper = true;
  LoggerUtils.write('a', 'm');
  LoggerUtils.write({ Id: 1, Password: 'geheim' });
  expect(shown.mock.calls.map(([text]) => text)).toEqual(['[m]a', '[logger]{"Id":1,"Password":"…"}']);
  expect(JSON.stringify(insert.mock.calls)).not.toContain('geheim');
});
