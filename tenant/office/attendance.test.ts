import { afterEach, expect, test, vi } from 'vitest';
import { Call, tokenOf } from '../call.ts';
import { createState } from '../state.ts';
import { rules } from './attendance.ts';
import { operations } from './punchOperations.ts';

afterEach(() => void vi.useRealTimers());

test('a punch after midnight ends the shift that began the evening before', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const at = (time: string) => vi.setSystemTime(new Date(`2026-05-0${time}:00`));
  at('7T12:00');
  const state = createState();
  const account = state.accounts.find((one) => one.role === 'officeManager');
  const [rule] = rules({ state }).filter((one) => one.staff.includes(account?.managerId ?? 0));
  const [place] = rule?.places ?? [];
  if (!account || !rule || !place) throw new Error('Nobody punches.');
  rule.slots = [{ Id: 1, Day: '0,1,2,3,4,5,6', WorkTime: '22:00', OffWorkTime: '06:00' }];
  const ask = (name: string, fields: object = {}) =>
    operations[name]?.(new Call({ Token: tokenOf(account), ...fields } as Record<string, string>, state));
  const punch = (type: number) =>
    ask('oa.check.submit', { IsOut: String(type), Lng: String(place.Lng), Lat: String(place.Lat) });

  at('7T21:55');
  punch(0);
  at('8T05:40');
  punch(1);
  expect(ask('oa.check.detail.get', { Date: '2026-05-07' })).toMatchObject([
    { CheckinTime: '21:55:00', ExceptionType: 1 },
    { CheckinTime: '05:40:00', ExceptionMsg: '早退20分钟' },
  ]);
  at('8T22:10');
  punch(0);
  expect(ask('oa.check.detail.get', { Date: '2026-05-08' })).toMatchObject([{ ExceptionMsg: '迟到10分钟' }, { Id: 0 }]);
});
