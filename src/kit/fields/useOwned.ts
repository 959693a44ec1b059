import { useState } from 'react';

/** A value that a press changes at once, and that every new draw by the owner sets back to the owner's own. */
export function useOwned<V>(props: object, value: V): [V, (value: V) => void] {
  const [held, setHeld] = useState({ props, value });
  const set = (next: V) => setHeld((now) => ({ ...now, value: next }));
  if (held.props === props) return [held.value, set];
  setHeld({ props, value });
  return [value, set];
}
