import { type Done, reading } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { now } from '@/core/utils/clock';
import { getCurrentDate, stampToTime } from '@/core/utils/dates';
import type { OutPunch, PunchSlot, PunchType } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';

/** So long a punch without a reply is taken for the one that is made again. */
const AGAIN = 600_000;
/** The app's clock may be that much ahead of the server's. */
const LEEWAY = 5_000;

export const isMade = ({ Id, OpenCheckinDataType }: PunchSlot, type: PunchType): boolean =>
  Id > 0 && OpenCheckinDataType === type;

/**
 * Sends punches of a type. One whose reply got lost is looked for before it is sent again; `what` tells it from others of
 * its type.
 */
export const sentPunch = (type: PunchType, what: () => string) =>
  lookFirst<{ at: number }, true>({
    name: `punch${type}`,
    isHarmless: true,
    what: () => [what()],
    find: ({ at }, done) => {
      if (now() - at > AGAIN) return done(true, null);
      const since = stampToTime(at - LEEWAY);
      const [day, today] = [since.slice(0, 10), getCurrentDate()];
      const isSince = (on: string, { CheckinTime: time = '' }: { CheckinTime?: string }) =>
        !!time && `${on} ${time}` >= since.slice(0, 11 + time.length);
      if (type === 2) {
        const look = (on: string, next: Done<true | null>) => {
          const find = (rows: OutPunch[]) => rows.some((one) => isSince(on, one)) || null;
          SupplierWorkService.getClockInOutList(on, reading(find, next));
        };
        // Around midnight it may stand on either day.
        return look(today, (...answer) => (answer[0] && !answer[1] && day < today ? look(day, done) : done(...answer)));
      }
      const dayOf = ({ CheckinTime = '' }: PunchSlot) => (CheckinTime < '12' ? today : day);
      const find = (rows: PunchSlot[]) => rows.some((one) => isMade(one, type) && isSince(dayOf(one), one)) || null;
      SupplierWorkService.getOpenPunches(reading(find, done));
    },
  });
