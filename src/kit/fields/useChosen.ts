import { useState } from 'react';

/** A chosen position that the control moves by itself and that follows its owner's whenever that changes. */
export function useChosen(given = 0): [number, (index: number) => void] {
  const [owner, setOwner] = useState(given);
  const [index, setIndex] = useState(given);
  if (owner !== given) {
    setOwner(given);
    setIndex(given);
    return [given, setIndex];
  }
  return [index, setIndex];
}
