import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { isLost, REFUSED_TEXT } from '@/core/answer';
import { setFeedback, stayingOf } from '@/core/feedback';
import { tellAsked } from '@/kit/fields/showMeant';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { hideLayer, removeLayer, showLayer } from './layers';
import { move } from './motion';

const pictures = {
  success: 'check-circle-line',
  fail: 'close-circle-line',
  smile: 'happy-line',
  sad: 'sad-line',
  info: 'information-line',
  stop: 'forbid-circle-line',
} as const;

export type ToastIcon = keyof typeof pictures | 'none';
export type ToastPosition = 'top' | 'center' | 'bottom';
type Closed = (params: object) => void;

export interface ToastOptions {
  text?: string | number;
  icon?: ToastIcon;
  position?: ToastPosition;
  /** Below 10 in seconds, else in milliseconds. */
  time?: number;
  callback?: Closed;
  params?: object;
}

interface ToastViewProps {
  text: string | number;
  icon?: ToastIcon;
  position?: ToastPosition;
}

function ToastView({ text, icon, position }: ToastViewProps) {
  const [shown] = useState(() => new Animated.Value(0));
  useEffect(() => move(shown, 1, undefined, 150), [shown]);
  const picture = icon && icon !== 'none' ? pictures[icon] : undefined;
  return (
    <View style={[styles.layer, position === 'top' && styles.top, position === 'bottom' && styles.bottom]}>
      <Animated.View role="alert" style={[styles.box, picture && styles.withPicture, { opacity: shown }]}>
        {picture ? <Icon icon={picture} size={theme.toastIconWidth} color={theme.toastIconTintColor} /> : null}
        <Label align="center" style={styles.text} text={text} />
      </Animated.View>
    </View>
  );
}

function lifetime(time: unknown): number {
  if (typeof time !== 'number' || !time) return 1500;
  return Math.max(500, time < 10 ? time * 1000 : time);
}

/** The message that stands at each position. */
const current: Partial<Record<ToastPosition, number>> = {};
/** A message stands that no other one may cover. */
let isHeld = false;
/** Said once nothing else stands. */
let next = '';

function show(options?: ToastOptions): number {
  const { text, icon, position = 'center', time, callback, params } = options ?? {};
  tellAsked(String(text));
  const end = () => typeof callback === 'function' && callback(params ?? {});
  if (isHeld) {
    setTimeout(end, lifetime(time));
    return 0;
  }
  // A new message takes the place of the one before it; each still reports its end at its own time.
  removeLayer(current[position] ?? 0);
  const key = showLayer(<ToastView text={text || '未设置提示内容'} icon={icon} position={position} />, true);
  current[position] = key;
  const close = () => {
    removeLayer(key);
    if (current[position] === key) delete current[position];
    if (next) outdated(next);
    end();
  };
  // Counted once it has been drawn: a slow phone would take that off the time to read it.
  setTimeout(() => setTimeout(close, lifetime(time)));
  return key;
}

type Shorthand = (text?: string | number, time?: number, callback?: Closed, position?: ToastPosition) => number;

const withIcon =
  (icon: ToastIcon): Shorthand =>
  (text, time, callback, position) =>
    show({ text, time, callback, position, icon });

const view = (
  text?: string | number,
  time?: number,
  callback?: Closed,
  position?: ToastPosition,
  icon: ToastIcon = 'none',
): number => show({ text, time: time || 2, callback, position, icon });

/** An empty text is a refusal of which the user has been told: nothing takes the place of that message. */
const message: Shorthand = (text, time, callback, position) => {
  if (text !== '') return view(text, time, callback, position);
  if (callback) setTimeout(() => callback({}), lifetime(time || 2));
  return 0;
};

/**
 * A page that stands there could not read again what it shows. This waits until what has just been said has been read,
 * and can't pass for the outcome of a write.
 */
function outdated(why: string): void {
  next = current.center ? why : '';
  const said = isLost(why) ? '网络繁忙，内容未能更新' : why;
  if (!next) message(said === REFUSED_TEXT ? '内容未能更新' : said);
}

/** The app's short messages: shown over the page for a moment, never in the way of a touch. */
export const Toast = {
  message,
  outdated,
  success: withIcon('success'),
  error: withIcon('fail'),
  smile: withIcon('smile'),
  sad: withIcon('sad'),
  info: withIcon('info'),
  stop: withIcon('stop'),
  hide: hideLayer,
};

function hold(text: string, seconds?: number, closed?: () => void): void {
  const end = () => {
    isHeld = false;
    closed?.();
  };
  view(text, seconds, end);
  isHeld = true;
}

setFeedback({
  // Until a page has brought the dialog along. A question that can't be shown counts as declined.
  ask: (question) =>
    void import('./laterAsk').then(
      ({ ask }) => ask(question),
      () => {
        Toast.message('加载失败，请稍后重试');
        stayingOf(question.buttons)?.press?.();
      },
    ),
  hold,
  outdated,
  message: (text, seconds, closed) => void Toast.message(text, seconds, closed),
  error: (text, seconds, closed) => void Toast.error(text, seconds, closed),
  success: (text, seconds, closed) => void Toast.success(text, seconds, closed),
  note: (text, seconds, closed) => void Toast.message(text, seconds, closed, 'top'),
});

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: theme.toastScreenPadding },
  top: { justifyContent: 'flex-start', paddingTop: 100 },
  bottom: { justifyContent: 'flex-end', paddingBottom: 100 },
  box: {
    alignItems: 'center',
    maxWidth: 280,
    gap: 8,
    backgroundColor: theme.toastColor,
    borderRadius: theme.toastBorderRadius,
    paddingHorizontal: theme.toastPaddingHorizontal,
    paddingVertical: theme.toastPaddingVertical,
  },
  withPicture: { minWidth: 120, paddingVertical: 18 },
  text: { color: theme.toastTextColor, fontSize: theme.toastFontSize },
});
