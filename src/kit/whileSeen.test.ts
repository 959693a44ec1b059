import { AppState } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { type Navigation, whileSeen } from './whileSeen';

// Plain Node.js can't load it, and only hooks need it.
vi.mock('@react-navigation/native', () => ({ NavigationContext: null }));

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('what repeats rests beneath other pages and behind other apps, and catches up on each return', () => {
  vi.useFakeTimers();
  const heard = new Set<() => void>();
  const listen = (_: string, listener: () => void) => {
    heard.add(listener);
    return () => heard.delete(listener);
  };
  let isFront = true;
  let app = 'active';
  vi.spyOn(AppState, 'currentState', 'get').mockImplementation(() => app as 'active');
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => ({
    remove: listen('', listener as () => void),
  }));
  const now = (front: boolean, state = 'active') => {
    isFront = front;
    app = state;
    for (const listener of [...heard]) listener();
  };
  const step = vi.fn();
  const end = whileSeen({ isFocused: () => isFront, addListener: listen } as unknown as Navigation, step, 1000);
  const steps = (seconds: number) => {
    step.mockClear();
    vi.advanceTimersByTime(seconds * 1000);
    return step.mock.calls.length;
  };
  expect(steps(3)).toBe(3);
  now(false);
  expect(steps(60)).toBe(0);
  now(true);
  expect(step).toHaveBeenCalledTimes(1);
  expect(steps(3)).toBe(3);
  now(true, 'background');
  expect(steps(60)).toBe(0);
  now(true);
  end();
  expect([steps(9), heard.size]).toEqual([0, 0]);
});
