import { useEffect, useState } from 'react';

const SECONDS = 90;

/** Seconds until another code may be sent; 0: now. */
export function useCountdown() {
  const [end, setEnd] = useState(0);
  const [left, setLeft] = useState(0);

  useEffect(() => {
    if (!end) return;
    const timer = setInterval(() => {
      // Counted against the clock: the phone may have slept meanwhile.
      const rest = Math.max(0, Math.round((end - Date.now()) / 1000));
      setLeft(rest);
      if (!rest) setEnd(0);
    }, 1000);
    return () => clearInterval(timer);
  }, [end]);

  const start = () => {
    setLeft(SECONDS);
    setEnd(Date.now() + SECONDS * 1000);
  };
  const stop = () => {
    setLeft(0);
    setEnd(0);
  };
  return { left, start, stop };
}

export const codeTitle = (left: number, idle: string): string => (left ? `${left}秒后再获取` : idle);
