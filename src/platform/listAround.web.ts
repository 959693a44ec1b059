const scrolls = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowY);

/** The list in which an element stands: where it is seen, and how to move it. */
export function listAround(element: unknown) {
  let at = (element as Element).parentElement;
  while (at && !scrolls(at)) at = at.parentElement;
  if (!at) return null;
  const list = at;
  return { seen: list.getBoundingClientRect(), move: (top: number) => list.scrollBy({ top, behavior: 'smooth' }) };
}
