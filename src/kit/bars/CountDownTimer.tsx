import { useEffect, useRef, useState } from 'react';
import { AppState, View } from 'react-native';
import { format } from '@/core/utils/text';
import { Label, type LabelType } from '@/kit/Label';
import { useWhileSeen } from '@/kit/whileSeen';
import { TimeBoxes } from './TimeBoxes';

export interface CountDownTimerProps {
  millisUntilFinished?: number;
  /** {0} days, {1} hours, {2} minutes, {3} seconds. */
  templateText?: string;
  /** One line of text, or each part in a box. */
  type?: 'normal' | 'single';
  /** The colour of the line of text. */
  tone?: LabelType;
  /** The time is up, or the app came back: the owner works out a fresh span. */
  refreshData?: () => void;
}

const wholeSeconds = (span: number) => Math.max(0, Math.floor(span / 1000));
const two = (part: number) => String(part).padStart(2, '0');

/** Days, hours, minutes and seconds, each with at least two digits. */
const partsOf = (seconds: number): string[] => [
  two(Math.floor(seconds / 86_400)),
  two(Math.floor(seconds / 3600) % 24),
  two(Math.floor(seconds / 60) % 60),
  two(seconds % 60),
];

export function CountDownTimer({
  millisUntilFinished = 0,
  templateText,
  type = 'normal',
  tone = 'white',
  refreshData,
}: CountDownTimerProps) {
  const [left, setLeft] = useState(() => wholeSeconds(millisUntilFinished));
  const repeat = useWhileSeen();
  const refresh = useRef(refreshData);
  refresh.current = refreshData;

  useEffect(() => {
    // Counted against the clock: ticks come late when the phone is busy.
    const whole = wholeSeconds(millisUntilFinished);
    const last = Date.now() + whole * 1000;
    setLeft(whole);
    const end = repeat(() => {
      const rest = Math.round((last - Date.now()) / 1000);
      setLeft(Math.max(0, rest));
      // One second late, so that the owner, who counts milliseconds, finds its time over, too.
      if (rest >= 0) return;
      end();
      refresh.current?.();
    }, 1000);
    let before = AppState.currentState;
    const app = AppState.addEventListener('change', (now) => {
      // Until the owner has a fresh span, or where it can't get one, this one goes on.
      if (now === 'active' && /inactive|background/.test(before)) refresh.current?.();
      before = now;
    });
    return () => {
      end();
      app.remove();
    };
  }, [millisUntilFinished, repeat]);

  const parts = partsOf(left);
  if (type === 'normal') {
    return (
      <Label
        type={tone}
        size="xs"
        number
        role="timer"
        text={format(templateText || '请在{0}天{1}:{2}:{3}之内完成支付', ...parts)}
      />
    );
  }
  return (
    <View role="timer" aria-label={format('{0}天{1}时{2}分{3}秒', ...parts)}>
      <TimeBoxes parts={parts} light />
    </View>
  );
}
