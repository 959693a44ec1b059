import type { Data, Done } from '@/core/answer';
import { callOptional } from '@/core/http/http';
import { toUrlParameter } from '@/core/utils/records';

const HOUR = 3_600_000;
/** So many answers are at hand, each a page of some list: kept on the phone, those of a day would fill it. */
const MOST = 30;
const answers = new Map<string, { text: string; until: number }>();

/** As `call`, for records that may be an hour old; `reload` asks the server anyway. */
export function callCached<T extends object>(
  apiName: string,
  fields: Data,
  reload: boolean,
  done: Done<Partial<T>>,
): void {
  const key = `${apiName}?${toUrlParameter(fields)}`;
  const kept = answers.get(key);
  if (!reload && kept && Date.now() < kept.until) return done(true, JSON.parse(kept.text));
  callOptional<Partial<T>>(apiName, fields, (ok, answer) => {
    if (!ok) return done(false, answer);
    answers.delete(key);
    // An empty one counts as none.
    if (answer && Object.keys(answer).length)
      answers.set(key, { text: JSON.stringify(answer), until: Date.now() + HOUR });
    const [oldest] = answers.keys();
    if (answers.size > MOST) answers.delete(oldest);
    done(true, answer ?? {});
  });
}
