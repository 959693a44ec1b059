import { type ReactNode, useEffect } from 'react';
import { flushSync } from 'react-dom';
import { noteTouch } from '@/core/flow/afterPress';
import { leaveFields, pressing } from './leave';

const isNumber = (part: unknown): part is HTMLInputElement =>
  part instanceof HTMLInputElement && ['numeric', 'decimal'].includes(part.inputMode);

/** Stands around the whole app, so that every press leaves the fields before it does anything. */
export function PressFrame({ children }: { children: ReactNode }) {
  useEffect(() => {
    let pressed: EventTarget | null = null;
    let focused: Element | null = null;
    const begin = ({ target }: Event) => {
      pressed = target;
      focused = document.activeElement;
      pressing(true);
      setTimeout(() => pressing(false));
    };
    const press = ({ target }: Event) => {
      // What is pressed reads the numbers at once: they are drawn before it hears of the press.
      flushSync(() => leaveFields(pressed));
      // The next key replaces the number. Any later than now it would replace what has been typed already.
      if (target !== focused && isNumber(target)) target.select();
    };
    // A press that was no click, as a drag, has left the fields too.
    const end = () => setTimeout(() => leaveFields(document.activeElement));
    // Browsers send no other event for a disabled button.
    const touch = (event: Event) => {
      const { pageX: x, pageY: y, timeStamp: at } = event as PointerEvent;
      noteTouch({ x, y, at });
    };
    const listeners = { pointerdown: touch, mousedown: begin, click: press, mouseup: end };
    for (const [name, listener] of Object.entries(listeners)) document.addEventListener(name, listener, true);
    return () => {
      for (const [name, listener] of Object.entries(listeners)) document.removeEventListener(name, listener, true);
    };
  }, []);
  return children;
}
