import { describe, expect, it } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { Md5Utils } from '@/core/http/md5';
import { isSigned, readMessage, signature } from './protocol.ts';
import { settings } from './settings.ts';
import { readXml } from './xml.ts';

const body = (record: Record<string, unknown>) =>
  Object.entries(record)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&');

describe('signature', () => {
  it.each([
    { Keyword: 'a b', pageIndex: 1, method: 'ketu.x' },
    { FKId: 1, fkidText: 2, FKId2: 3, FK_Id: 4, Empty: '', Zero: 0, Flag: false, None: undefined },
    { Condition: '<a b="1">茶 & \'x\'(*)!~</a>', proprietor: 2, proprietorId: 8 },
  ])('agrees with the app for %j', async (fields) => {
    const record = { ...fields, appid: settings.appId };
    const sent = { ...record, sign: Md5Utils.getSign(record) };
    const form = 'application/x-www-form-urlencoded;charset=utf-8';
    expect(isSigned(await readMessage('POST', '', form, Buffer.from(body(sent))))).toBe(true);
    expect(isSigned(await readMessage('GET', body(sent), '', Buffer.alloc(0)))).toBe(true);
    const changed = { ...sent, proprietor: 3 };
    expect(isSigned(await readMessage('POST', '', form, Buffer.from(body(changed))))).toBe(false);
  });

  it('needs the right secret', () => {
    expect(ApiConfig.appSecret).toBe(settings.appSecret);
    expect(signature(['a=1'], 'another')).not.toBe(signature(['a=1']));
  });
});

it('reads XML with attributes, entities and split CDATA', () => {
  const xml = readXml('<a x="1&amp;2"><b>茶 &lt;1&gt;</b><b><![CDATA[x]]]]><![CDATA[>y]]></b><c/></a><d>2</d>');
  const a = xml.children[0];
  expect(a?.attributes.x).toBe('1&2');
  expect(a?.all('B').map((one) => one.text)).toEqual(['茶 <1>', 'x]]>y']);
  expect(xml.get('d')).toBe('2');
  expect(() => readXml('<a><b></a>')).toThrow(SyntaxError);
});
