/** How far the server's clock is ahead of this device's, in milliseconds. */
let ahead = 0;

/** The present moment by the server's clock: that of a phone may be hours off. Durations are measured by `Date.now`. */
export const now = (): number => Date.now() + ahead;

export const present = (): Date => new Date(now());

/**
 * Sets the clock by a reply's date, which tells whole seconds and was written between `sent` and now. Where the two
 * agree that closely the clock stays as it is, so that it doesn't jump with every reply.
 */
export function setClock(date: string | null, sent: number): void {
  const received = Date.now();
  const earliest = Date.parse(date ?? '') - received;
  const latest = earliest + 1000 + received - sent;
  if (ahead < earliest || ahead > latest) ahead = (earliest + latest) / 2;
}
