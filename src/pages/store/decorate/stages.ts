import type { MarketModel } from '@/models/marketing/markets';

/** Stages of an activity; 2 is sold out. */
export const COMING = 0;
export const RUNNING = 1;
export const ENDED = 3;

/** The activity after the moment that it counts down to. */
export function nextStage(item: MarketModel): MarketModel {
  if (item.showType === COMING) return { ...item, showType: RUNNING, downTime: item.endTime };
  return { ...item, showType: ENDED };
}
