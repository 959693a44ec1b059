import { locks } from '../context/locks';
import { dns } from '../context/site';
import { userConfig } from '../storage/dataCache';
import { getCurrentDate } from '../utils/dates';

const MOST = 3;

/** Counts how often a gift package has popped up for a buyer: at most three times a day for each. */
export const gifts = {
  /** Counts one showing; `done` hears whether it may take place. Guests are counted together, as buyer 0. */
  show(buyerFlag: number, buyerId: number, showId: number, done: (may: boolean) => void): void {
    const buyer = buyerFlag || 1;
    const lock = `gifts_${buyer}_${buyerId}_${showId}`;
    if (showId < 1 || locks.get(lock)) return done(false);
    locks.lock(lock);
    const end = (may: boolean) => {
      locks.unlock(lock);
      done(may);
    };
    const key = String(showId);
    const today = getCurrentDate();
    userConfig.get({ type: 'user_gifts', fkFlag: buyer, fkId: buyerId, key }, (rows) => {
      if (!rows.success) return end(false);
      const shown = rows.message.find((row) => row.addTime === today);
      const count = Number(shown?.value) || 0;
      if (count >= MOST) return end(false);
      userConfig.insert({
        proprietor: dns.proprietor,
        proprietorId: dns.proprietorId,
        fkFlag: buyer,
        fkId: buyerId,
        fkWay: buyer === 4 ? 1 : 2,
        type: 'user_gifts',
        key,
        value: count + 1,
        addTime: today,
        callback: end,
      });
    });
  },
};
