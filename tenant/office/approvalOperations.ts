import type { Operations } from '../call.ts';
import { colleague, people } from './people.ts';
import { reports } from './reports.ts';

const FORMS = ['请假', '报销', '费用', '出差', '加班', '用章', '付款', '用车', '采购', '外出'];
const LEAVE = [
  ['年假', 5, 1],
  ['调休', 2.5, 1],
  ['病假', 3, 1],
  ['事假', 10, 1],
  ['补卡', 3, 3],
] as const;

/** Applications are made on paper here: the newest ones that the house knows of. */
const MARKS = { approvID: 2, ccId: 1 };

export const operations: Operations = {
  'oa.approval.getmark': (call) => {
    const { Id } = colleague(call);
    return { RecordId: reports(call).find((one) => one.receivers.includes(Id))?.Id ?? 0, ...MARKS };
  },
  'oa.approval.shownumber': () => ({ launch: 3, cc: 1, reviewer: 2 }),
  'oa.approval.menus': () => FORMS.map((TemplateName) => ({ TemplateName, Status: 1 })),
  'oa.approval.holidaybalance': () =>
    LEAVE.map(([vacationname, days, quotaType]) => ({ vacationname, days, quotaType })),
  'oa.approval.vacationtype': () => LEAVE.slice(0, -1).map(([vacationname]) => ({ vacationname })),
  'oa.approval.manager.userlist': people,
  'oa.approval.rule.userlist': people,
  'supplier.manager.list': people,
};
