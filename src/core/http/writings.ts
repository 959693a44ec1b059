/*
 * The servers of tenants are of several ages, and write the same in several ways: numbers and ids as texts, times with a
 * "T", null for what is missing. It is read here, once, so that nothing else has to know of it.
 */
const NUMBER = /^-?\d{1,14}\.\d{4}$/;
/** What people write stays a text, even if it looks like a number. "Is…" names a switch. */
const WORDS =
  /^(?!is)\w*(name|title|text|content|comment|remark|notes?|reason|address|contacts?|intro|tags|specvalue|goodscode|productcode)$/i;
/** The tenant's own records. Wallets and messengers want their ids as they came, and some names hold several, joined by ",". */
const OWNERS =
  'goods|product|order|item|store|fk|proprietor|depot|storage|staff|clerk|manager|user|customer|buyer|seller|supplier|vendor|' +
  'category|brand|tag|type|kind|level|parent|spec|unit|discount|rule|group|coupon|gift|prize|game|pay|payment|bill|account|' +
  'dispatch|retreat|delivery|consignee|address|point|section|interaction|comment|issue|contact|report';
const OWN = new RegExp(`^(?!prepay|record)(\\w*(${OWNERS})s?|sin|[dgp])?id$`, 'i');
/** Digits that begin with 0, or are too long for a number, are a code and stay a text. */
const ID = /^[1-9]\d{0,14}$|^0$/;
const TIME = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d(?::\d\d)?)(?:\.\d+)?Z?$/;
/** Whether there is any of it in a reply: long ones must not be gone through for nothing. */
const SOME = /"(?:-?\d+\.\d{4}|\d{4}-\d\d-\d\dT[\d:.]+Z?)"|id": ?"\d|": ?null/i;

function readText(name: string, value: string, isReply: boolean): unknown {
  if (NUMBER.test(value) && (isReply || !WORDS.test(name))) return Number(value);
  if (ID.test(value) && OWN.test(name)) return Number(value);
  return value.replace(TIME, '$1 $2');
}

/** Changes a record in place. Null becomes undefined, but the field stays: a missing field means something else. */
function read(record: Record<string, unknown>, isReply = false): void {
  for (const name of Object.keys(record)) {
    const value = record[name];
    if (typeof value === 'string') record[name] = readText(name, value, isReply);
    else if (value === null) record[name] = undefined;
    else if (typeof value === 'object') read(value as Record<string, unknown>);
  }
}

/** The record behind a reply's text; throws where there is none. */
export function parseReply(text: string): unknown {
  const reply: unknown = JSON.parse(text);
  if (reply && typeof reply === 'object' && SOME.test(text)) read(reply as Record<string, unknown>, true);
  return reply;
}
