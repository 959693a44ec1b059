import { useEffect, useState } from 'react';
import { getCurrentTime } from '@/core/utils/dates';
import { Label } from '@/kit/Label';
import { useWhileSeen } from '@/kit/whileSeen';

/** The time of day, by the server's clock. */
export function PunchClock() {
  const [time, setTime] = useState(getCurrentTime);
  const repeat = useWhileSeen();
  useEffect(() => repeat(() => setTime(getCurrentTime()), 1000), [repeat]);
  return <Label size="clock" bold number role="timer" text={time} />;
}
