import { describe, expect, it } from 'vitest';
import { fromBase64, toBase64 } from './text';
import { cdata, plainNumber, toXml } from './xml';

describe('xml', () => {
  it('keeps any text inside its element', () => {
    expect(toXml({ Name: `<a href="x">Tom & Jerry's</a>`, Spec: cdata('a]]>b]]>'), Unit: undefined })).toBe(
      '<Name>&lt;a href=&quot;x&quot;&gt;Tom &amp; Jerry&apos;s&lt;/a&gt;</Name>' +
        '<Spec><![CDATA[a]]]]><![CDATA[>b]]]]><![CDATA[>]]></Spec><Unit></Unit>',
    );
  });

  it('leaves out what would keep any server from reading it', () => {
    const pasted = '后门\v\u0000\uffff\t😀\n';
    expect(toXml({ Name: pasted, Remark: cdata(pasted) })).toBe(
      '<Name>后门\t😀\n</Name><Remark><![CDATA[后门\t😀\n]]></Remark>',
    );
  });

  it('nests and repeats elements, on lines when asked', () => {
    const fields = { root: { Id: 7, Good: [{ Q: 1 }, { Q: 2 }] } };
    expect(toXml(fields)).toBe('<root><Id>7</Id><Good><Q>1</Q></Good><Good><Q>2</Q></Good></root>');
    expect(toXml({ Good: { Id: 7 } }, true)).toBe('\n<Good>\n  <Id>7</Id>\n</Good>');
  });

  it.each([
    [0.1 + 0.2, '0.3'],
    [1.1 * 3, '3.3'],
    [Number.MAX_SAFE_INTEGER, '9007199254740991'],
    [1e-7, '0.0000001'],
    [-1e-7, '-0.0000001'],
    [1e21, '1000000000000000000000'],
    [-0, '0'],
    [Number.NaN, ''],
  ])('writes %d as %s', (value, text) => expect(plainNumber(value)).toBe(text));
});

describe('Base64', () => {
  it.each(['', 'a', 'ab', '规格：红色/大箱 é', '😀 <Goods>'])('carries "%s" both ways', (text) => {
    const coded = Buffer.from(text, 'utf8').toString('base64');
    expect(toBase64(text)).toBe(coded);
    expect(fromBase64(coded)).toBe(text);
  });

  it('survives broken input', () => {
    expect(fromBase64(toBase64('a\ud83d'))).toBe('a\ufffd');
    expect(fromBase64('//8=')).toBe('');
  });
});
