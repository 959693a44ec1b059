import type { NamedLink } from '@/core/navigation/pages';
import type { IconName } from '@/kit/iconTable';

/** A request as the lists show it and hand it to its page. */
export interface ApprovalRecord {
  Id: number;
  Name: string;
  /** The kind, see `approvalKinds`. */
  Model: number;
  Status: string;
  AddTime: string;
  Type?: string;
  Reson?: string;
  Content?: string;
  Amount?: number;
  UseTime?: string;
  StartTime?: string;
  EndTime?: string;
  City?: string;
  FillTime?: string;
  Room?: string;
}

type Labelled<T> = readonly [label: string, value: T];

export interface ApprovalKind {
  name: string;
  icon: IconName;
  /** What a row of the lists shows of a request. */
  lines: readonly Labelled<keyof ApprovalRecord>[];
  /** What its page shows: samples, as long as requests are kept nowhere. */
  details: readonly Labelled<string>[];
  /** The parts of an expense, and their sum. */
  fees?: { rows: readonly Labelled<string>[]; total: string };
}

const SENT = ['提交时间', '2026-12-21 09:12:35'] as const;
const NO_FILES = ['说明附件', '无'] as const;
const added = ['申请时间：', 'AddTime'] as const;
const span = [['开始时间：', 'StartTime'], ['结束时间：', 'EndTime'], added] as const;
const from = (day: string, begin: string, end: string) =>
  [
    ['开始时间', `${day} ${begin}:00`],
    ['结束时间', `${day} ${end}:00`],
  ] as const;

/** The kinds of request by their numbers. */
export const approvalKinds: Readonly<Record<number, ApprovalKind>> = {
  1: {
    name: '报销',
    icon: 'bill-line',
    lines: [
      ['报销类型：', 'Type'],
      ['报销事由：', 'Reson'],
      ['报销明细：', 'Content'],
      ['报销时间：', 'AddTime'],
    ],
    details: [SENT, ['报销类型', '差旅费'], ['报销事由', '去宁波仓库盘点']],
    fees: {
      rows: [['费用类型', '火车票'], ['发生时间', '2026-12-18'], ['费用金额', '146元'], NO_FILES],
      total: '146元',
    },
  },
  2: {
    name: '借款',
    icon: 'hand-card-line',
    lines: [
      ['费用类型：', 'Type'],
      ['申请事由：', 'Reson'],
      ['借款金额：', 'Amount'],
      ['借款时间：', 'AddTime'],
    ],
    details: [
      SENT,
      ['费用类型', '采购费'],
      ['申请事由', '预订砂糖橘，先付果园定金'],
      ['借款金额', '8000元'],
      ['发生时间', '2026-12-26'],
      ['借款说明', '无'],
      ['借款凭证', '无'],
    ],
  },
  3: {
    name: '商务',
    icon: 'hand-heart-line',
    lines: [['商务名称：', 'Reson'], ['活动说明：', 'Content'], added],
    details: [SENT, ['商务名称', '元旦试吃会'], ['活动说明', '在三家门店各摆一天试吃台'], NO_FILES],
  },
  4: {
    name: '用章',
    icon: 'seal-line',
    lines: [['用章类型：', 'Type'], ['用章事由：', 'Reson'], ['用章时间：', 'UseTime'], added],
    details: [
      SENT,
      ['印章类型', '合同章'],
      ['用章事由', '续签冷库租约'],
      ['文件名称', '冷库租赁合同'],
      ['用章时间', '2026-12-23 10:00'],
      NO_FILES,
    ],
  },
  5: {
    name: '请假',
    icon: 'calendar-time-add-line',
    lines: [['请假类型：', 'Type'], ['请假事由：', 'Reson'], ...span],
    details: [
      SENT,
      ['请假类型', '年假'],
      ...from('2026-12-28', '09:00', '18:00'),
      ['请假时长', '1天'],
      ['请假事由', '陪父母体检'],
      NO_FILES,
    ],
  },
  6: {
    name: '出差',
    icon: 'suitcase-2-line',
    lines: [['出差地点：', 'City'], ['出差事由：', 'Reson'], ...span],
    details: [
      SENT,
      ['出差地点', '宁波'],
      ...from('2026-12-24', '08:00', '20:00'),
      ['出差时长', '1天'],
      ['出差事由', '拜访新开的三家便利店'],
      NO_FILES,
    ],
  },
  7: {
    name: '外出',
    icon: 'walk-line',
    lines: [['外出地点：', 'City'], ['外出事由：', 'Reson'], ...span],
    details: [
      SENT,
      ['外出地点', '滨江区'],
      ...from('2026-12-22', '13:30', '17:30'),
      ['外出时长', '0.5天'],
      ['外出事由', '送样品给客户'],
      NO_FILES,
    ],
  },
  8: {
    name: '加班',
    icon: 'moon-stars-line',
    lines: [['加班事由：', 'Reson'], ...span],
    details: [SENT, ['加班事由', '年底盘点'], ...from('2026-12-20', '18:30', '21:30'), ['加班时长', '3小时']],
  },
  9: {
    name: '打卡补卡',
    icon: 'fingerprint-line',
    lines: [['异常状态：', 'Type'], ['补卡事由：', 'Reson'], ['补卡时间：', 'FillTime'], added],
    details: [
      SENT,
      ['异常状态', '未打卡（18:00）'],
      ['补卡时间', '2026-12-18 18:05'],
      ['补卡事由', '在客户店里卸货，忘了打卡'],
      NO_FILES,
    ],
  },
  10: {
    name: '会议室预定',
    icon: 'presentation-1-line',
    lines: [['会议室名称：', 'Room'], ...span],
    details: [
      SENT,
      ['会议室名称', '二楼小会议室'],
      ...from('2026-12-25', '14:00', '15:30'),
      ['参会人数', '6人'],
      ['申请事由', '年货备货会'],
    ],
  },
};

export type ApplyMenuEntry = NamedLink & { title: string; icon: IconName; show: boolean };

/** The forms in the order of their menu. The server switches them by these titles. */
export const applyMenu: readonly ApplyMenuEntry[] = [
  { title: '请假', link: 'LeaveApply', icon: 'calendar-time-add-line', show: true },
  { title: '报销', link: 'ReimbursementApply', icon: 'bill-line', show: false },
  { title: '费用', link: 'BorrowingApply', icon: 'hand-card-line', show: false },
  { title: '出差', link: 'EvectionApply', icon: 'suitcase-2-line', show: false },
  { title: '加班', link: 'OvertimeApply', icon: 'moon-stars-line', show: false },
  { title: '用章', link: 'ChapterApply', icon: 'seal-line', show: false },
  { title: '付款', link: 'BusinessApply', icon: 'bank-card-line', show: false },
  { title: '用车', link: 'ReserveApply', icon: 'car-line', show: false },
  { title: '采购', link: 'SupplementApply', icon: 'shopping-cart-2-line', show: false },
  { title: '外出', link: 'ErrandsApply', icon: 'walk-line', show: false },
];
