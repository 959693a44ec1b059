import { StorageUtils } from '../storage/storage';
import { getCurrentDate } from '../utils/dates';

const MOST = 3;
const DAY = 86_400_000;

/** Counts how often a gift package has popped up for a buyer: at most three times a day for each. */
export const gifts = {
  /** Counts one showing, and tells whether it may take place. Guests are counted together, as buyer 0. */
  show(buyerFlag: number, buyerId: number, showId: number): boolean {
    const key = `gifts_${buyerFlag || 1}_${buyerId}_${showId}_${getCurrentDate()}`;
    const count = Number(StorageUtils.getItem(key)) || 0;
    if (showId < 1 || count >= MOST) return false;
    StorageUtils.setItem(key, count + 1, DAY);
    return true;
  },
};
