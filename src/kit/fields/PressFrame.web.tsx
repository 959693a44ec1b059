import { type ReactNode, useEffect } from 'react';
import { flushSync } from 'react-dom';
import { leaveFields, pressing } from './leave';

/** Stands around the whole app, so that every press leaves the fields before it does anything. */
export function PressFrame({ children }: { children: ReactNode }) {
  useEffect(() => {
    let pressed: EventTarget | null = null;
    const begin = ({ target }: Event) => {
      pressed = target;
      pressing(true);
      setTimeout(() => pressing(false));
    };
    // What is pressed reads the numbers at once: they are drawn before it hears of the press.
    const press = () => flushSync(() => leaveFields(pressed));
    // A press that was no click, as a drag, has left them too.
    const end = () => setTimeout(() => leaveFields(document.activeElement));
    const listeners = { mousedown: begin, click: press, mouseup: end };
    for (const [name, listener] of Object.entries(listeners)) document.addEventListener(name, listener, true);
    return () => {
      for (const [name, listener] of Object.entries(listeners)) document.removeEventListener(name, listener, true);
    };
  }, []);
  return children;
}
