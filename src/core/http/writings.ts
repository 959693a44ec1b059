/*
 * The servers of tenants are of several ages, and write the same in several ways: numbers and ids as texts, times with a
 * "T". It is read here, once, so that nothing else has to know of it.
 */
const NUMBER = /^-?\d{1,14}\.\d{4}$/;
/** What begins with a 0 or is too long for a number is a code. */
const ID = /^[1-9]\d{0,14}$|^0$/;
const TIME = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d(?::\d\d)?)(?:\.\d+)?Z?$/;
/** Whether there is any of it in a reply: most have none, and long ones must not be gone through for nothing. */
const SOME = /"(?:-?\d+\.\d{4}|\d{4}-\d\d-\d\dT[\d:.]+Z?)"|id":"\d/i;

function read(name: string, value: unknown): unknown {
  if (typeof value !== 'string') return value;
  if (NUMBER.test(value) || (/id$/i.test(name) && ID.test(value))) return Number(value);
  return value.replace(TIME, '$1 $2');
}

/** The record behind a reply's text; throws where there is none. */
export const parseReply = (text: string): unknown => JSON.parse(text, SOME.test(text) ? read : undefined);
