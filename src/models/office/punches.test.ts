import { expect, test } from 'vitest';
import { isEarly, isUnderWay, planned } from './punches';

const shift = (...hours: string[]) =>
  hours.map((hour, type) => ({ OpenCheckinDataType: type, SchCheckinTime: `${hour}:00` }));
const NIGHT = shift('22:00', '06:00');
const LATE = shift('16:00', '00:00');
const DAY = shift('09:00', '18:00');
const OPEN = [0, 1].map((OpenCheckinDataType) => ({ OpenCheckinDataType }));
const BY_RULE = planned([...OPEN, { OpenCheckinDataType: 2 }], { WorkTime: '22:00', OffWorkTime: '06:00' });

test.each([
  ['04:05:00', NIGHT, NIGHT, true],
  ['06:20:00', NIGHT, NIGHT, true],
  ['21:50:00', NIGHT, NIGHT, false],
  ['08:40:00', NIGHT, DAY, false],
  ['09:00:00', NIGHT, [], true],
  ['00:04:00', LATE, LATE, true],
  ['00:04:00', DAY, DAY, false],
  ['08:40:00', [], DAY, false],
  ['04:05:00', BY_RULE, BY_RULE, true],
  ['04:05:00', OPEN, OPEN, false],
])('at %s yesterday’s shift is under way, or today’s', (time, before, today, is) => {
  expect(isUnderWay(before, today, time)).toBe(is);
});

test.each([
  ['17:59:59', DAY, true],
  ['18:00:00', DAY, false],
  ['23:10:00', NIGHT, true],
  ['05:59:00', NIGHT, true],
  ['06:00:00', NIGHT, false],
  ['12:00:00', OPEN, false],
])('whoever leaves at %s leaves early, or not', (time, slots, is) => {
  expect(isEarly(slots, time)).toBe(is);
});
