import type { Position } from '@/platform/mapPosition';
import { AreaService } from './area';

/** How long a list waits for the first position, and for a newer one. */
const [FIRST, NEWER] = [5000, 1000];

/**
 * The device's position for lists that measure from it. It always answers: with the last one known, or none, when no new
 * one can be had in time. `late` hears of a first position that has come after the answer. If not even a first one could be
 * found, it is looked for again only when the user wishes it.
 */
export function positionFinder(late: () => void) {
  let known: Position | undefined;
  let failed = false;
  return (done: (place?: Position) => void, again = false): void => {
    if (failed && !known && !again) return done();
    let waits = true;
    const go = () => {
      if (waits) done(known);
      waits = false;
      clearTimeout(timer);
    };
    const timer = setTimeout(go, known ? NEWER : FIRST);
    AreaService.getCurrentLocation(
      (place) => {
        const isFirst = !known;
        failed = false;
        known = place;
        if (isFirst && !waits) late();
        go();
      },
      () => {
        failed = true;
        go();
      },
    );
  };
}
