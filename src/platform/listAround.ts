/** What elements of a phone's page know of each other. A list carries its own way to scroll. */
interface Element {
  parentElement: Element | null;
  scrollTop: number;
  getBoundingClientRect(): { top: number; bottom: number };
  scrollTo?(to: { y: number }): void;
}

/** The list in which an element stands: where it is seen, and how to move it. */
export function listAround(element: unknown) {
  let at = element as Element | null;
  while (at && !at.scrollTo) at = at.parentElement;
  if (!at) return null;
  const list = at;
  return { seen: list.getBoundingClientRect(), move: (by: number) => list.scrollTo?.({ y: list.scrollTop + by }) };
}
