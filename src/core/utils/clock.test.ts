import { afterEach, expect, test, vi } from 'vitest';
import { now, setClock } from './clock';

afterEach(() => vi.useRealTimers());

test('a phone that is hours off takes the server`s time, and keeps it from reply to reply', () => {
  vi.useFakeTimers({ now: Date.parse('2026-05-01T03:00:00Z') });
  const reply = (date: string | null) => setClock(date, Date.now() - 200);
  reply('Fri, 01 May 2026 10:30:00 GMT');
  expect(Math.abs(now() - Date.parse('2026-05-01T10:30:00Z'))).toBeLessThan(1000);

  const set = now();
  vi.advanceTimersByTime(1300);
  reply('Fri, 01 May 2026 10:30:01 GMT');
  reply(null);
  expect(now() - set).toBe(1300);
});
