import { type ComponentType, memo, useRef } from 'react';

type Handlers = Record<string, (...given: unknown[]) => unknown>;

/**
 * A control that is drawn again only where something that it shows has changed. Pages hand it new functions whenever they
 * are drawn: it calls those that it was handed last. Not for what takes each drawing for its owner's answer (`useOwned`,
 * `Stepper`).
 */
export function still<P extends object>(Control: ComponentType<P>): (props: P) => React.JSX.Element {
  const Drawn = memo(Control) as unknown as ComponentType<P>;
  return function Still(props) {
    const latest = useRef(props as Handlers);
    latest.current = props as Handlers;
    const handlers = useRef<Handlers>({}).current;
    const given = { ...props } as Handlers;
    for (const name of Object.keys(given)) {
      if (!/^on[A-Z]/.test(name) || !given[name]) continue;
      handlers[name] ??= (...what) => latest.current[name]?.(...what);
      given[name] = handlers[name];
    }
    return <Drawn {...(given as P)} />;
  };
}
