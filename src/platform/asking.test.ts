import { beforeEach, expect, test, vi } from 'vitest';
import { onAsking, requestPermission, wishPermission } from './asking';
import * as system from './permissions';

vi.mock('./permissions', () => ({ checkPermission: vi.fn(), requestSystem: vi.fn() }));

/** What was on the screen when the system asked. */
let card = '';
const questions: string[] = [];
let answer: system.PermissionState;

beforeEach(() => {
  questions.length = 0;
  answer = 'denied';
  vi.mocked(system.checkPermission).mockImplementation(async () => answer);
  vi.mocked(system.requestSystem).mockImplementation(async () => {
    questions.push(card);
    return answer;
  });
  onAsking(async (permission) => {
    card = permission;
    return () => {
      card = '';
    };
  });
});

test('what only helps asks once in all, beside its purpose; a press asks again', async () => {
  expect(await Promise.all([wishPermission('location'), wishPermission('location')])).toEqual([false, false]);
  expect(await wishPermission('location')).toBe(false);
  expect(questions).toEqual(['location']);

  vi.mocked(system.requestSystem).mockImplementationOnce(async () => {
    answer = 'granted';
    return answer;
  });
  expect(await requestPermission('location')).toBe('granted');
  expect(await wishPermission('location')).toBe(true);
  expect(card).toBe('');

  // Taken back in the system's settings: it may be wished for once more.
  answer = 'denied';
  await wishPermission('location');
  expect(questions).toHaveLength(2);
});

test('nobody is asked whom the system does not let answer', async () => {
  answer = 'blocked';
  expect([await requestPermission('camera'), await wishPermission('camera')]).toEqual(['blocked', false]);
  expect(questions).toEqual([]);
});
