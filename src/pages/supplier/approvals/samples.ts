import type { ApprovalRecord } from './kinds';

const day = (time: string) => `2026-12-${time}`;

/** One request of each kind: what the lists show as long as requests are kept nowhere. */
export const sampleRecords: readonly ApprovalRecord[] = [
  { Model: 1, Type: '差旅费', Reson: '去宁波仓库盘点', Content: '火车票 146元' },
  { Model: 2, Type: '采购费', Reson: '预订砂糖橘，先付果园定金', Amount: 8000 },
  { Model: 3, Reson: '元旦试吃会', Content: '在三家门店各摆一天试吃台' },
  { Model: 4, Type: '合同章', Reson: '续签冷库租约', UseTime: day('23 10:00') },
  { Model: 5, Type: '年假', Reson: '陪父母体检', StartTime: day('28 09:00'), EndTime: day('28 18:00') },
  { Model: 6, City: '宁波', Reson: '拜访新开的三家便利店', StartTime: day('24 08:00'), EndTime: day('24 20:00') },
  { Model: 7, City: '滨江区', Reson: '送样品给客户', StartTime: day('22 13:30'), EndTime: day('22 17:30') },
  { Model: 8, Reson: '年底盘点', StartTime: day('20 18:30'), EndTime: day('20 21:30') },
  { Model: 9, Type: '未打卡', Reson: '在客户店里卸货，忘了打卡', FillTime: day('18 18:05') },
  { Model: 10, Room: '二楼小会议室', StartTime: day('25 14:00'), EndTime: day('25 15:30') },
].map((record, at) => ({
  ...record,
  Id: at + 1,
  Name: ['陈思远', '周明慧', '林晓彤'][at % 3] ?? '',
  Status: '审核中',
  AddTime: day('21 09:12'),
}));
