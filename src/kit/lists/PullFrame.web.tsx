import { useEffect, useRef } from 'react';
import { StyleSheet, type Text, View, type ViewStyle } from 'react-native';
import { Label } from '@/kit/Label';
import { ignoreNextClick } from '@/platform/drag';
import type { PullFrameProps } from './PullFrame';

/** From here on letting go reloads. */
const ENOUGH = 64;
const FARTHEST = 96;

/** Whether anything between the pressed element and the frame has been scrolled down. */
function isScrolled(from: EventTarget | null, frame: HTMLElement): boolean {
  for (let at = from as HTMLElement | null; at && at !== frame; at = at.parentElement)
    if (at.scrollTop > 0) return true;
  return false;
}

function watchPull(frame: HTMLElement, body: HTMLElement, hint: HTMLElement, pulled: () => void): () => void {
  let start: { x: number; y: number } | null = null;
  let distance = 0;
  let pulling = false;

  const place = (next: number, smooth: boolean) => {
    distance = next;
    for (const part of [body, hint]) {
      part.style.transition = smooth ? 'transform 0.2s' : '';
      part.style.transform = next ? `translateY(${next}px)` : '';
    }
    hint.textContent = next >= ENOUGH ? '松开刷新' : '下拉刷新数据';
  };
  const begin = (event: Event, x: number, y: number) => {
    start = isScrolled(event.target, frame) ? null : { x, y };
    pulling = false;
  };
  const move = (event: Event, x: number, y: number) => {
    if (!start) return;
    const [dx, dy] = [x - start.x, y - start.y];
    if (!pulling) {
      if (Math.abs(dx) < 8 && Math.abs(dy) < 8) return;
      if (dy < Math.abs(dx)) {
        start = null;
        return;
      }
      pulling = true;
    }
    event.preventDefault();
    window.getSelection()?.removeAllRanges();
    place(Math.min(Math.max(dy, 0) / 2, FARTHEST), false);
  };
  const end = () => {
    if (!start) return;
    start = null;
    if (!pulling) return;
    const reload = distance >= ENOUGH;
    place(0, true);
    if (reload) pulled();
  };

  const touchStart = (event: TouchEvent) => {
    if (event.touches.length === 1) begin(event, event.touches[0].clientX, event.touches[0].clientY);
  };
  const touchMove = (event: TouchEvent) => move(event, event.touches[0].clientX, event.touches[0].clientY);
  const mouseDown = (event: MouseEvent) => {
    const isText = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement;
    if (event.button === 0 && !isText) begin(event, event.clientX, event.clientY);
  };
  const mouseMove = (event: MouseEvent) => move(event, event.clientX, event.clientY);
  const mouseUp = () => {
    if (start && pulling) ignoreNextClick();
    end();
  };
  // A picture or link that is dragged away would swallow the movement.
  const dragStart = (event: Event) => event.preventDefault();

  frame.addEventListener('touchstart', touchStart, { passive: true });
  frame.addEventListener('touchmove', touchMove, { passive: false });
  frame.addEventListener('touchend', end);
  frame.addEventListener('touchcancel', end);
  frame.addEventListener('mousedown', mouseDown);
  frame.addEventListener('dragstart', dragStart);
  window.addEventListener('mousemove', mouseMove);
  window.addEventListener('mouseup', mouseUp);
  return () => {
    window.removeEventListener('mousemove', mouseMove);
    window.removeEventListener('mouseup', mouseUp);
  };
}

export function PullFrame({ onPull, style, children }: PullFrameProps) {
  const frame = useRef<View>(null);
  const body = useRef<View>(null);
  const hint = useRef<Text>(null);
  const latest = useRef(onPull);
  latest.current = onPull;
  const on = onPull !== undefined;

  useEffect(() => {
    const [box, inside, text] = [frame, body, hint].map((ref) => ref.current as unknown as HTMLElement | null);
    if (on && box && inside && text) return watchPull(box, inside, text, () => latest.current?.());
  }, [on]);

  return (
    <View ref={frame} style={[styles.frame, style]}>
      <Label type="gray" size="xs" align="center" ref={hint} style={styles.hint} aria-hidden text="下拉刷新数据" />
      <View ref={body} style={styles.body}>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // The browser's own reload of the whole page stays out of the way.
  frame: { flex: 1, overflow: 'hidden', overscrollBehaviorY: 'contain' } as ViewStyle,
  body: { flex: 1 },
  hint: { position: 'absolute', top: -40, left: 0, right: 0, lineHeight: 40 },
});
