import { expect, it } from 'vitest';
import { parseReply } from './writings';

it('reads numbers, ids and times alike, however a server writes them, what is null as missing, and leaves codes and words', () => {
  const plain = {
    Rows: [{ GoodsId: 17, Price: -39.5, Status: 1, AddTime: '2026-12-24 09:30:05', EndTime: '2026-12-24 09:30' }],
    Comments: [{ Content: '138.5000' }],
    BarCode: '6901234567892',
    OddNumber: '202612249061',
    ProductId: '0017',
    PartnerId: '1900000109',
    RecordUserId: '14',
    Userid: 14,
    OpenId: '98765432109876543210',
    Remark: '3.50',
    Goods: undefined,
  };
  const row = { GoodsId: '17', Price: '-39.5000', Status: '1.0000', AddTime: '2026-12-24T09:30:05.123Z' };
  const other = { ...plain, Userid: '14', Goods: null, Rows: [{ ...row, EndTime: '2026-12-24T09:30' }] };
  expect(parseReply(JSON.stringify(other))).toEqual(plain);
  expect(parseReply(JSON.stringify(plain))).toEqual(plain);
  expect(parseReply('{"GoodsId": "17"}')).toEqual({ GoodsId: 17 });
  expect(parseReply('{"Content": "37.0000"}')).toEqual({ Content: 37 });
});
