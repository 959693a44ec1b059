import { useEffect, useState } from 'react';
import { getCurrentTime } from '@/core/utils/dates';
import { Label } from '@/kit/Label';

/** The time of day, by the server's clock. */
export function PunchClock() {
  const [time, setTime] = useState(getCurrentTime);
  useEffect(() => {
    const timer = setInterval(() => setTime(getCurrentTime()), 1000);
    return () => clearInterval(timer);
  }, []);
  return <Label size="clock" bold number role="timer" text={time} />;
}
