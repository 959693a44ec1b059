/** A weekday of a slot: 0 for Sunday. Slots from the server hold its number as text. */
export interface WeekDay {
  name: string;
  value: number | string;
}

export interface RuleSlot<D extends WeekDay = WeekDay> {
  /** Hours that the server has not seen yet have none. */
  id?: number;
  workDays: D[];
  beginTime: string;
  endTime: string;
}

const weekday = (value: number | string) => ({ name: `周${'日一二三四五六'[Number(value)]}`, value });

/** Monday to Sunday, as they are chosen from. */
export const WEEKDAYS = [1, 2, 3, 4, 5, 6, 0].map(weekday);

export const daysOf = (text = ''): WeekDay[] => text.split(',').filter(Boolean).map(weekday);

/** "1,2" as "周一,周二". */
export const weekdays = (text?: string): string => namesOf(daysOf(text));

export const hasDay = (days: readonly WeekDay[], day: WeekDay): boolean =>
  days.some((one) => Number(one.value) === Number(day.value));

export const namesOf = (days: readonly WeekDay[]): string => days.map((one) => one.name).join(',');

export const slotText = ({ workDays, beginTime, endTime }: RuleSlot): string =>
  `${namesOf(workDays)} ${beginTime} - ${endTime}`;

interface Person {
  Name?: string;
  UserName?: string;
}

/** A few people by name, more of them by number. */
export function peopleText(people: readonly Person[]): string {
  const names = people.map(({ Name, UserName }) => Name || UserName || '');
  return names.length < 4 ? names.join(',') : `${names[0]}等${names.length}人`;
}

/** The radius in metres within which a place lets punch. */
export const SCOPES = [100, 200, 300, 400, 500, 600, 700, 800, 900, 1000, 1500, 2000, 2500, 3000];
export const USUAL_SCOPE = 400;

/** Close enough to see the edge of a circle on the map. */
export const zoomFor = (radius: number): number => {
  const steps = [2000, 1000, 500];
  const at = steps.findIndex((step) => radius >= step);
  return at < 0 ? 16 : 13 + at;
};
